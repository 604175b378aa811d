#pragma once
// The heads at the edge of the main screen: spirit beasts, disciples, workers. Only those in view exist, and they are
// refreshed a few times a second, so that a large sect costs no more than a small one.
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/tips/wnd_public_tips.h"

namespace Tolvaran {

namespace UI::InGame {
class UI_Bnt_NpcHeadSimple;
}  // namespace UI::InGame

class NpcHeadList : public Object {
  GAME_CLASS(NpcHeadList)
 public:
  NpcHeadList() = default;
  HIDDEN explicit NpcHeadList(UI::InGame::UI_WindowGameMain* screen);

  List<Ref<Npc>> Listed = List<Ref<Npc>>::make();
  bool ShowDisciple = true, ShowWorker = true;
  int SortType = 0;  // 0 by joining, 1 by becoming a disciple, 2 by rank, 3 by stage

  void OnUpdate();
  void UpdateNpcs();
  void refreshSoon() { refresh_.hurry(); }
  void showGroups(bool disciples, bool workers);

 private:
  void gather();
  void fitScreen();
  void render(int index, Element* entry);
  void fill(UI::InGame::UI_Bnt_NpcHead& head, Npc* npc) const;  // npc_heads.cpp
  void fill(UI::InGame::UI_Bnt_NpcHeadSimple& head, Npc* npc) const;
  void click(UI::Event* event);
  void follow(UI::Event* event);
  void StepHeadShow();
  Str GetNpcShowConditionTip(Element*, const Value&) const;

  Ref<UI::InGame::UI_WindowGameMain> screen_;
  Cadence refresh_{0.2f}, order_{1};
  Ref<Npc> sought_;  // clicked last, and away
  Ref<Wnd_PublicTips> whereabouts_;
  int style_ = -1, population_ = 0;
  bool ShowNpcState = false;  // jobs instead of names
  float ChangeHeadShowTimer = 0;
};

}  // namespace Tolvaran
