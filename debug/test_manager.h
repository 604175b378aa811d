#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// The developers' menu of commands, and what stands on a test map.
class TestManager : public IManagerModule {
  GAME_CLASS(TestManager)
 public:
  void InitConfig() override {}
  void Init() override {}
  void Destroy() override {}

  void InitMenu() { LATER("the developers' commands"); }
  void GameStart() { LATER("filling a test map"); }
};

}  // namespace Tolvaran
