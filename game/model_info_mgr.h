#pragma once

namespace Tolvaran {

class ModelInfo : public Object {
  GAME_CLASS(ModelInfo)
 public:
  Str Brand;
  float RAM = 0;  // in gigabytes
  bool IsTop = false;
  int FixLevel = 0;  // of quality; 0 for none
};

// Known machines, from the tables in Settings/Model.
class ModelInfoMgr : public Object {
  GAME_CLASS(ModelInfoMgr)
 public:
  static bool isInit;
  static Dict<Str, Ref<ModelInfo>> modelinfos;

  static void InitData();
  static Ref<ModelInfo> GetModelInfo();  // of this machine; null before InitData
};

}  // namespace Tolvaran
