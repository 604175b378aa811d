#pragma once
// Watches one boss: its energy and that of its parts, what it does, its treasures and modifiers.
#include "ui/bindings/UI_BossFouseWindow.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/hud/wnd_game_main.h"

namespace Tolvaran {

class Wnd_BossFouseWindow : public WindowEx<UI::InGame::UI_BossFouseWindow> {
  GAME_CLASS(Wnd_BossFouseWindow)
 public:
  static inline Ref<Wnd_BossFouseWindow> Newest;
  bool _Fixed = false;  // it stays when something else is selected

  static Wnd_BossFouseWindow* Get(Thing* thing);  // the boss's window; a new one if it has none
  static Wnd_BossFouseWindow* Find(OrNull<Thing> thing);
  static void follow(Thing* selected);  // opens the one that belongs to it, closes those that aren't pinned

  void OnInit() override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void showParts();
  void showState();
  void showTreasures();

  static inline std::vector<Wnd_BossFouseWindow*> open_;
  Ref<Npc> _thing;
  Cadence refresh_{0.5f};
};

}  // namespace Tolvaran
