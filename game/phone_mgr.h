/*
 * A manager module that only publishes itself as Instance from Init to Destroy and reports a fixed
 * platform number.
 */
#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

class PhoneMgr : public IManagerModule {
  GAME_CLASS(PhoneMgr)
 public:
  static inline Ref<PhoneMgr> Instance;

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }

  static int GetPlatform() { return 1; }
};

}  // namespace Tolvaran
