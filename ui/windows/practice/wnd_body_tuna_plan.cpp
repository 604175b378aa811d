/*
 * Lets the player tick the double hours for one person's breathing. OnShowUpdate fills the twelve
 * entries from the person's record, and OnHide writes the ticked ones back through takeChoices, so
 * nothing is stored while the window is open.
 */
#include "ui/windows/practice/wnd_body_tuna_plan.h"

#include "game/define/game_define.h"
#include "ui/bindings/UI_item_tunaplan.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/practice/body_views.h"

namespace Tolvaran {
namespace {

constexpr int DoubleHours = 12;

UI::InGame::UI_item_tunaplan& hour(UI::ListView& list, int k) {
  return *as<UI::InGame::UI_item_tunaplan>(list.getChildAt(k));
}

}  // namespace

void Wnd_BodyTunaPlan::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  useFrame(this, UIInfo->m_frame);
}

void Wnd_BodyTunaPlan::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto npc = openedWith<Wnd_BodyTunaPlan>(objs);
  if (!npc) return;
  me = npc;
  for (int k = 0; k < DoubleHours; ++k) {
    auto& entry = hour(*UIInfo->hours(), k);
    entry.set_title(TFMgr::Get(GameDefine::ChineseTime2Txt(g_emChineseTime(k + 1))));
    // The day begins at 23: k = 0 gives (23-1), k = 1 gives 25 % 24, so (1-3), and k = 11 gives
    // (21-23).
    entry.hours()->set_text(formatText("({0}-{1})", (23 + 2 * k) % 24, 2 * k + 1));
    entry.set_selected(BodyViews::recordOf(*me).CheckTunaTime(g_emChineseTime(k + 1)));
  }
}

void Wnd_BodyTunaPlan::OnHide() {
  SingletonWindowEx::OnHide();
  // Must come before me is cleared, since takeChoices writes to that person's record.
  takeChoices();
  me = nullptr;
}

void Wnd_BodyTunaPlan::takeChoices() {
  auto plan = List<int>::make();
  for (int k = 0; k < DoubleHours; ++k)
    if (hour(*UIInfo->hours(), k).get_selected()) plan.Add(k + 1);
  if (me) BodyViews::recordOf(*me).SetTunaTime(plan);
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_body_tuna_plan.inc"
