#pragma once
#include "npc/npc.h"
#include "ui/bindings/UI_WindowBodyRollShow.h"
#include "ui/bindings/UI_item_rollshow.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/hud/wnd_game_main.h"

namespace Tolvaran {

// Goes through the results that wait at one part, and lists what each brought. Arguments: person and part.
class Wnd_BodyRollShow : public SingletonWindowEx<Wnd_BodyRollShow, UI::InGame::UI_WindowBodyRollShow> {
  GAME_CLASS(Wnd_BodyRollShow)
 public:
  HIDDEN static void opensWith(Npc* npc, const Str& part);
  static void Show(Npc* npc, const Str& part) { get_Instance()->ShowOrUpdate({npc, part}); }

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void ShowAll();
  void beginResult();
  void listGains();

  Ref<Npc> me;
  Str part;
  Ref<UI::InGame::UI_item_rollshow> row_;  // whose choice is being made
  Cadence pace_{0.5f};
};

}  // namespace Tolvaran
