#pragma once
// Tells more about the weather, about what the orders lack, or about the modifiers of an NPC.
#include "ui/bindings/UI_InfoWindow.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/hud/wnd_game_main.h"

namespace Tolvaran {

class Wnd_InfoWindow : public SingletonWindowEx<Wnd_InfoWindow, UI::InGame::UI_InfoWindow> {
  GAME_CLASS(Wnd_InfoWindow)
 public:
  HIDDEN static void opensWith(const char* page);
  HIDDEN static void opensWith(Npc* npc);
  void ShowWeather() { ShowOrUpdate({"weather"}); }
  void ShowItem() { ShowOrUpdate({"items"}); }
  void ShowBuff(OrNull<Npc> npc);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  enum Page { Weathers, Shortages, Buffs };
  void UpList();
  int listWeathers(UI::ListView* list);
  int listShortages(UI::ListView* list);
  int listBuffs(UI::ListView* list);

  Page type = Weathers;
  Ref<Npc> buffthing;
  Cadence refresh_{1};
};

}  // namespace Tolvaran
