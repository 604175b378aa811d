#pragma once
#include "ui/bindings/UI_NpcSetting.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// How one person fights, and the shape of one who was an animal.
class Wnd_NpcSetting : public SingletonWindowEx<Wnd_NpcSetting, UI::InGame::UI_NpcSetting> {
  GAME_CLASS(Wnd_NpcSetting)
 public:
  HIDDEN static void opensWith(Npc* npc);
  static void ShowSet(OrNull<Npc> npc);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void refresh();

  Ref<Npc> _npc;
};

}  // namespace Tolvaran
