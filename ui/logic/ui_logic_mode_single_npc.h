#pragma once
// Takes the place of selecting while the player leads one person: the left button walks, the right one offers actions.
#include "game/enums/ui_logic_mode.h"
#include "ui/logic/ui_logic_mode_base.h"

namespace Tolvaran {

class UILogicMode_SingleNpc : public UILogicModeBase {
  GAME_CLASS(UILogicMode_SingleNpc)
 public:
  static inline Ref<UILogicMode_SingleNpc> Instance;
  List<Ref<Thing>> ClickThings = List<Ref<Thing>>::make();  // under the last right click

  UILogicMode_SingleNpc() { Mode = g_emUILogicMode::SingleNpc; }

  void OnClickMap(Vec3 position, int key, int button) override;
  void OnDraging(Vec3, int key, int button) override {
    if (button == 0) MoveCheck(key);
  }
  void OnDestroy() override { Instance = nullptr; }
  bool CheckThing(Vec3 position, int key);
  void MoveCheck(int key);
};

}  // namespace Tolvaran
