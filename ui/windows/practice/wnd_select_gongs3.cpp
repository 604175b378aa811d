/*
 * Lists cultivation methods as entries that unfold in place, with at most one open, and hands the
 * chosen name to a callback. Select stores the request, and OnShowUpdate rebuilds the list and
 * opens the preset entry through OnSelectItem, which has UpdateGongData fill it. Each entry keeps
 * its method's name as data and its lock state in a controller, and the later steps read them from
 * there. Stages and charts are drawn with the static helpers of Wnd_SelectGongs2.
 */
#include "ui/windows/practice/wnd_select_gongs3.h"

#include "game/game_watch.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_BntGongTitle.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_FiveBaseShow.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_GongNameLableBak.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/windows/menu/base_value_chart.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/practice/wnd_select_gongs2.h"
#include "ui/windows/prompt.h"
#include "uikit/list_view.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using UI::InGame::UI_panel_Gong;

namespace {

// The first two are lock states, also used as controller pages, with 1 between them for a method
// not yet gained. NeverListed is a value of GongDef::Hide and not a lock state.
constexpr int Owned = 0, Hidden = 2, NeverListed = 3;

GongDef& gongNamed(const Str& name) { return *PracticeMgr::Instance->GetGongDef(name); }

}  // namespace

void Wnd_SelectGongs3::Select(Npc* who, const Action<Str>& cb, const Str& selected, const Action<>& hide) {
  npc = who;
  CallBack = cb;
  CloseCallBack = hide;
  selectGong = selected;
  ShowOrUpdate();
}

int Wnd_SelectGongs3::GetSortKValue(const Str& name) {
  return SchoolMgr::Instance->IsGongUnLocked(name) ? Owned : gongNamed(name).Hide <= 0 ? 1 : Hidden;
}

void Wnd_SelectGongs3::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->closeButton());
  CenterOn(Root::instance(), true);
}

void Wnd_SelectGongs3::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UIInfo->m_list->removeChildrenToPool();
  UI_panel_Gong* selected = nullptr;
  // One pass per lock state puts owned methods first and hidden ones last, and keeps the manager's
  // order within each.
  for (int lock = Owned; lock <= Hidden; ++lock)
    for (auto& name : PracticeMgr::Instance->GetAllGongName()) {
      auto& gong = gongNamed(name);
      if (gong.Hide == NeverListed || GetSortKValue(name) != lock) continue;
      auto entry = as<UI_panel_Gong>(UIInfo->m_list->addItemFromPool());
      entry->set_title(lock == Hidden ? tr("未知") : gong.DisplayName);
      entry->set_data(name);
      entry->m_element->m_Fouls->set_selectedIndex(int(gong.ElementKind));
      entry->m_lock->set_selectedIndex(lock);
      // `set` replaces the handler that an entry from the pool may still have from an earlier
      // showing. A click on an open entry passes null, which folds everything.
      entry->titleButton()->onClick().set(
          [this, entry] { OnSelectItem(entry->m_Mode->get_selectedIndex() ? nullptr : entry); });
      if (name == selectGong) selected = entry;
    }
  // Stays null if the preset name is not listed; all entries are then folded.
  OnSelectItem(selected);
  GameWatch::Instance()->PlayUIAudio("Sound/UI/Story");
}

void Wnd_SelectGongs3::OnHide() {
  SingletonWindowEx::OnHide();
  // Taken out before the calls, so a callback can open the window anew without losing its request.
  // The choice callback runs on every closing: if nothing was picked, it gets the name that was
  // given to Select.
  auto chosen = std::exchange(CallBack, {});
  auto closed = std::exchange(CloseCallBack, {});
  npc = nullptr;
  if (chosen) chosen(selectGong);
  if (closed) closed();
}

void Wnd_SelectGongs3::OnSelectItem(UI_panel_Gong* item) {
  for (int i = 0; i < UIInfo->m_list->get_childCount(); ++i) {
    auto entry = as<UI_panel_Gong>(UIInfo->m_list->getChildAt(i));
    // Folds every other entry in the same pass; a hidden method stays folded even when clicked.
    entry->m_Mode->set_selectedIndex(entry == item && entry->m_lock->get_selectedIndex() != Hidden);
  }
  if (!item) return;
  UpdateGongData(item);
  UIInfo->m_list->scrollToView(UIInfo->m_list->getChildIndex(item));
}

void Wnd_SelectGongs3::UpdateGongData(UI_panel_Gong* panel) {
  constexpr Color Needs{1, 0.56f, 0, 0.9f}, Own{0.44f, 0.79f, 0.79f, 0.67f};
  auto& gong = gongNamed(panel->get_data().toText());
  panel->m_desc->set_text(gong.Desc);
  panel->m_Select->set_selectedIndex(bool(npc));
  panel->chooseButton()->set_visible(bool(CallBack));
  const bool isOwned = panel->m_lock->get_selectedIndex() == Owned;
  panel->chooseButton()->set_enabled(isOwned);
  panel->chooseButton()->set_tooltip(isOwned ? Str() : tr("尚未获得。别派或愿以功法交易，游历和奇遇中也能得到。"));
  // The name is captured by value, and `set` keeps repeated openings of an entry from stacking
  // handlers, which would choose more than once.
  panel->chooseButton()->onClick().set([this, name = gong.Name] { OnSelectGong(name); });
  Wnd_SelectGongs2::showStages(*panel->m_stages, gong);
  Wnd_SelectGongs2::labelChart(*panel->baseValues(), gong, npc);
  StarofDavid::NewView(panel->m_FiveBaseUnder, Needs)->UpdateData(Wnd_SelectGongs2::needsOf(gong));
  // What follows reads the person's values, so it is left out when the window was opened without
  // one.
  if (!npc) return;
  StarofDavid::NewView(panel->m_FiveBaseNpc, Own)->UpdateData(BaseValueChart::valuesOf(*npc));
  panel->fit()->set_text(tr("匹配程度：{0:P0}", NpcPractice::GetFiveBaseEfficiency(&gong, npc)));
}

void Wnd_SelectGongs3::OnSelectGong(const Str& name) {
  auto& gong = gongNamed(name);
  // Holds its own copy of the name, since the confirmation may call it after this method has
  // returned. `selectGong` is set before Hide because OnHide passes it on.
  auto choose = [this, name] {
    selectGong = name;
    Hide();
  };
  gong.SelectDesc.empty() ? choose() : Prompt::confirm(gong.SelectDesc, choose, tr("《{0}》", gong.DisplayName));
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_select_gongs3.inc"
