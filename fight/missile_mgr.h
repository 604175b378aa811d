/*
 * Holds the state of a flight and the table of flights under way. MissileMgr owns each MissileBase
 * through a counted reference in its map and has its own Step, Save and Load. In a missile the
 * fields marked SAVED describe the flight itself, while the skill definition, effect, curve and
 * script stand unmarked as references, so a loaded missile has to obtain them anew.
 */
#pragma once
// What flies from a caster to its target.
#include "core/random/bezier.h"
#include "game/stage/effect_picture.h"
#include "npc/npc_records.h"

namespace Tolvaran {

class FightBody;
class FightSkillDef;
class Npc;
class SkillHelper;
class Thing;
namespace SaveLoad {
class SL_GAME;
}  // namespace SaveLoad

class MissileBase : public Object {
  GAME_CLASS(MissileBase)
 public:
  SAVED int Id = 0;
  SAVED Str Skill;
  SAVED int Caster = 0;
  SAVED float Ps = 0;  // 0 to 1 of its way
  SAVED float Speed = 0;
  SAVED int TKey = 0;
  SAVED int TThing = 0;
  SAVED List<float> BPos;
  SAVED int FId = 0;  // a treasure that it is aimed at
  SAVED bool IsVaild = false;
  SAVED float LastPs = 0;
  // Made per object, so no two missiles share a list, and saved, so that a load in mid-flight
  // keeps the keys gathered so far.
  SAVED List<int> KeyChecked = List<int>::make();
  SAVED Ref<NextSkillModifyInfo> nextSkillModifyInfo;
  Ref<FightSkillDef> Skilldef;
  Ref<EffectPicture> missile;
  Ref<Bezier> bezier;
  Ref<SkillHelper> skillhelper;

  MissileBase() = default;
  MissileBase(int id, FightSkillDef* skilldef, Thing* caster, int tkey, int tthing, int fid, Vec3 begin,
              NextSkillModifyInfo* nextMInfo);
  void Step(float dt);
  void HitPoint();
  void Bomb(float r);
  GAMES_OWN void Destroy();

 private:
  void setSpeed(Thing* caster, Vec3 begin, Vec3 target);
  void UpdateBezier();
  void UndateView();
  Vec3 seenAt(float part) const;
  void checkCells();
  void hitThing(Thing* caster);
  void apply(FightBody* target, Npc* caster, bool again, float more);
  float moreByScript(FightBody* target);
  void tellScriptOfEnd(Thing* caster);

  float beganAside_ = 0;
};

class MissileMgr : public Object {
  GAME_CLASS(MissileMgr)
 public:
  // Starts at 1, which keeps it apart from the 0 that a missile's Id has by default.
  int MID = 1;
  Dict<int, Ref<MissileBase>> m_mapMissiles = Dict<int, Ref<MissileBase>>::make();

  void Init() {}
  void AfterLoad(SL_GAME*) {}
  GAMES_OWN void Destroy() {}
  MissileBase* CreateMissile(FightSkillDef* skilldef, Thing* caster, int tkey, int tthing, int fid, Vec3 begin = {},
                             NextSkillModifyInfo* nextMInfo = nullptr);
  void Step(float dt);
  void Save(SL_GAME* data);
  void Load(SL_GAME* data);
};

}  // namespace Tolvaran
