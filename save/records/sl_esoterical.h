#pragma once

namespace Tolvaran {
class EsotericaData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

// What differs between esoterica that are kept together.
class EsoOtherData : public Object {
  GAME_CLASS(EsoOtherData, RECORD)
 public:
  Str N;
  Str D;
  int E = 0;
  Str T;
  Str S;
  float V = 0;
  int L = 0;
  Dict<int, float> P;
};

class SL_EsoDatasZip : public Object {
  GAME_CLASS(SL_EsoDatasZip, RECORD)
 public:
  template <class T>
  using By = Dict<int, T>;
  using Same = Dict<Str, List<Ref<EsoOtherData>>>;
  // By version, learned, of the system, level, stage, element, type, difficulty and text of the value.
  Dict<int, By<By<By<By<By<By<By<Same>>>>>>>> ks2data;
};

class SL_ESOTERICAL : public Object {
  GAME_CLASS(SL_ESOTERICAL, RECORD)
 public:
  List<Ref<EsotericaData>> Data = List<Ref<EsotericaData>>::make();
  Ref<SL_EsoDatasZip> zipData;
  int ID = 0;

  void Zip();  // Data becomes zipData
  void Unzip();
};

}  // namespace Tolvaran::SaveLoad
