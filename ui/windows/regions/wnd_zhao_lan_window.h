#pragma once
#include "ui/bindings/UI_LingGuanDianWin.h"
#include "ui/bindings/UI_ZhaoLanBtn.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"

namespace Tolvaran {

class Npc;

// Candidates who live as long as this window. Those who are taken go to the sect, or to a region as members.
class Wnd_ZhaoLanWindow : public WindowEx<UI::InGame::UI_LingGuanDianWin>, public IEscOverride {
  GAME_CLASS(Wnd_ZhaoLanWindow)
 public:
  using People = List<Ref<Npc>>;

  // `from`: the region where they are; none: near the sect. `back` hears an empty list when the player confirms, and
  // then has to hide the window; no list when it is closed.
  static Wnd_ZhaoLanWindow* GetNpc(int showcount, int selectcount, const Str& from = {},
                                   const Action<People>& back = {});

  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;
  void Esc() override { confirm(); }

 private:
  void confirm();
  bool passesFilters(Npc& npc) const;
  void UpdateList();
  void NpcRenderer(Npc& npc, UI::InGame::UI_ZhaoLanBtn& entry);
  void GetNpcToCity(Npc* npc);
  void SetNpcCity(Npc* npc, const Str& region);  // none: to the sect

  int _showcount = 0, _selectcount = 0;
  Str _form;
  Action<People> _back;
  People _npcalllist, _shownpclist;
};

}  // namespace Tolvaran
