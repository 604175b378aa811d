#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

class DifficultyMgr : public IManagerModule {
  GAME_CLASS(DifficultyMgr)
 public:
  static Ref<DifficultyMgr> Instance;
  static Set<DLC> ClosedDLC;

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
};

}  // namespace Tolvaran
