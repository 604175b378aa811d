#pragma once

namespace Tolvaran {
class FightSkillDef;
class FightSkillEffects;
class MissileData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

// What differs between skills that are kept together.
class FsOther : public Object {
  GAME_CLASS(FsOther, RECORD)
 public:
  Str N;
  int F = 0;
  Str D;
  Str H;
  Str T;
  Str De;
  int No = 0;
  int C = 0;
  float L = 0;
  int I = 0;
  float CD = 0;
  float St = 0;
  float Ct = 0;
  float Ce = 0;
  int Cc = 0;
  int Sc = 0;
  float Sr = 0;
  float Ar = 0;
  int ME = 0;
  int HE = 0;
  int BE = 0;
  float V = 0;
  float V2 = 0;
  Str S;
  Str S2;
  float R = 0;
  Ref<FightSkillEffects> E;
  int Sf = 0;
  Str Cn;
  Str Ic;
  Ref<MissileData> M;
};

class SL_FightSkillZip : public Object {
  GAME_CLASS(SL_FightSkillZip, RECORD)
 public:
  template <class T>
  using By = Dict<int, T>;
  template <class T>
  using ByText = Dict<Str, T>;
  using Same = ByText<ByText<ByText<ByText<List<Ref<FsOther>>>>>>;
  // By shown, camp and type of the target, shape, element, kind, parent, both movements and the way to select.
  Dict<int, By<By<By<By<By<Same>>>>>> ks2data;
};

class SL_SKILL : public Object {
  GAME_CLASS(SL_SKILL, RECORD)
 public:
  Dict<Str, Ref<FightSkillDef>> SkillDefs = Dict<Str, Ref<FightSkillDef>>::make();
  Dict<Str, int> SkillDefIndex = Dict<Str, int>::make();
  Ref<SL_FightSkillZip> zipData;

  void Zip();  // SkillDefs becomes zipData
  void UnZip();
};

}  // namespace Tolvaran::SaveLoad
