#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// What the scripted tutorial needs: above all a lock on the player's input, which may be held several times.
class TeachExMgr : public IManagerModule {
  GAME_CLASS(TeachExMgr)
 public:
  static inline Ref<TeachExMgr> Instance;
  int LockCount = 0;

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }

  bool get_IsLockInput() const { return LockCount > 0; }
  void LockInput() { ++LockCount; }
  void UnLockInput() { LockCount = std::max(0, LockCount - 1); }
  void Test() { LATER("the scripted first tutorial"); }
};

}  // namespace Tolvaran
