#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// Keeps the pictures moving, also while the game is paused.
class ScriptUpdateMgr : public IManagerModule {
  GAME_CLASS(ScriptUpdateMgr)
 public:
  static inline Ref<ScriptUpdateMgr> Instance;

  bool get_NotPauseRender() const override { return true; }
  void InitConfig() override {}
  void Init() override;
  void Destroy() override { Instance = nullptr; }
  void Render(float dt) override;
};

}  // namespace Tolvaran
