#pragma once
#include "npc/npc.h"
#include "ui/bindings/UI_WindowBodyTunaPlan.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The double hours in which a cultivator of the body, its argument, breathes. The plan holds when the window closes.
class Wnd_BodyTunaPlan : public SingletonWindowEx<Wnd_BodyTunaPlan, UI::InGame::UI_WindowBodyTunaPlan> {
  GAME_CLASS(Wnd_BodyTunaPlan)
 public:
  HIDDEN static void opensWith(Npc* npc);
  void Show(Npc* npc) { ShowOrUpdate({npc}); }

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  HIDDEN void takeChoices();

 private:
  Ref<Npc> me;
};

}  // namespace Tolvaran
