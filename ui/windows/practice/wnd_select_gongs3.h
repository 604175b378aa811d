#pragma once
#include "npc/npc.h"
#include "ui/bindings/UI_WindowSelectGong2.h"
#include "ui/bindings/UI_panel_Gong.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// All methods in one plain list of folding entries. Whichever way it closes, the callback hears the selected one.
class Wnd_SelectGongs3 : public SingletonWindowEx<Wnd_SelectGongs3, UI::InGame::UI_WindowSelectGong2> {
  GAME_CLASS(Wnd_SelectGongs3)
 public:
  void Select(Npc* who = nullptr, const Action<Str>& cb = {}, const Str& selected = {}, const Action<>& hide = {});
  static int GetSortKValue(const Str& name);  // 0 the sect has it, 1 not yet, 2 hidden

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void OnSelectItem(UI::InGame::UI_panel_Gong* item);
  void UpdateGongData(UI::InGame::UI_panel_Gong* panel);
  void OnSelectGong(const Str& name);

  Action<Str> CallBack;
  Action<> CloseCallBack;
  Str selectGong;
  Ref<Npc> npc;
};

}  // namespace Tolvaran
