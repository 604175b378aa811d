/*
 * Wraps the cosmetics panel in a window that can hold definitions for it.
 */
#pragma once
#include "ui/framework/window_ex.h"
#include "ui/windows/cosmetics/panel_cosmetics.h"

namespace Tolvaran {

// Holds the wardrobe.
class Wnd_Cosmetics : public SingletonWindowEx<Wnd_Cosmetics, UI::InGame::UI_PlayerCosmeticsPanel> {
  GAME_CLASS(Wnd_Cosmetics)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

  Ref<Panel_Cosmetics> panel;

 private:
  struct Definitions;
  // A shared_ptr can be declared here although Definitions is still incomplete.
  std::shared_ptr<Definitions> definitions_;
};

}  // namespace Tolvaran
