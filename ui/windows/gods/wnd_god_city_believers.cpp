// Core believers and guardians: their lists, making one of the other, and enshrining.
#include "game/define/game_define.h"
#include "game/world.h"
#include "practice/gods/god_guard_def.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_NormalSelectItemBnt.h"
#include "ui/bindings/UI_NormlSelectItem.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_Obj_Believer.h"
#include "ui/bindings/UI_SelectedBuildingPanel.h"
#include "ui/bindings/UI_button3.h"
#include "ui/bindings/UI_godcity_hufaitem.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/gods/wnd_god_city.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/prompt.h"
#include "uikit/tweens.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

GodGuardDef& kindOf(const GCityGuardData& guardian) { return *PracticeMgr::Instance->GetGodGuardDef(guardian.cname); }
// Rounded down so that 100% is not shown too early: 0.996 gives 99, in keeping with the test for
// belive < 1 in Change2Guard.
float percentOf(const GCityCoreBeliever& believer) { return std::floor(believer.belive * 100); }
int daysOf(const GCityCoreBeliever& believer) { return World::Instance->DayCount - believer.dayadd; }

void pickOne(const Str& title, const List<Str>& names, int least, const List<int>& picked, const Fn<bool(int)>& listed,
             const Action<UI_NormlSelectItem*, int>& draw, const Action<List<int>>& chosen) {
  Wnd_SelectCommon::get_Instance()->Select(
      names, chosen, {.least = least, .title = title, .chosen = picked, .listed = listed, .draw = draw});
}

}  // namespace

void Wnd_GodCity::UpdateCoreBeliever() {
  auto& list = *UIInfo->believers();
  list.set_informationOnly(true);
  list.removeChildren(0, -1, true);
  for (auto& believer : god().lisCoreBelievers) {
    auto item = as<UI_Obj_Believer>(list.addItemFromPool());
    item->personName()->set_text(believer->name);
    item->faith()->set_text(formatText("{0:N0}%", percentOf(*believer)));
    item->guardianMark()->set_visible(!believer->guard.empty());
    item->set_tooltip(tr("{0}\n{1}\n入住天数：{3}\n信仰程度：{2:N0}%\n完成愿望：{5}/5\n提供信仰：{4:N2}/秒",
                         believer->name, believer->desc, percentOf(*believer), daysOf(*believer),
                         god().GetCoreBelieverFaith(believer->belive), believer->wcount));
    auto portrait = make<NpcRolepaintUI>(item->portrait());
    portrait->SetRoleJson(believer->rolep);
    // The row is handed the portrait, since the local reference ends with this pass.
    item->set_data(portrait);
  }
}

void Wnd_GodCity::ShowGuards() {
  auto& list = *UIInfo->guardians();
  list.set_informationOnly(true);
  list.removeChildrenToPool();
  for (auto& [id, guardian] : god().GodGuards) {
    const GodGuardDef& kind = kindOf(*guardian);
    auto item = as<UI_godcity_hufaitem>(list.addItemFromPool());
    item->set_title(formatText("{0}·{1}", kind.DisplayName, guardian->name));
    item->set_icon(kind.Icon);
    item->set_tooltip(formatText("{0}·{1}\n[{3}]\n{2}", kind.DisplayName, guardian->name, kind.Desc,
                                 guardian->used == 1 ? tr("已供奉") : tr("未供奉")));
    item->m_Mode->set_selectedIndex(guardian->used);
    // Three neighbouring rates share one page: 3, 4 and 5 all give 1.
    item->m_Rate->set_selectedIndex(kind.Rate / 3);
  }
}

void Wnd_GodCity::Change2Guard() {
  if (!SelectBuilding || !mayRule()) return;
  // The button carries the verdict on whether the step is open, and its tooltip the reason, so
  // both are taken from there.
  if (auto button = UIInfo->chosenBuilding()->makeGuardianButton(); button->get_greyed())
    return Prompt::tip(button->get_tooltip());
  const auto believers = god().lisCoreBelievers;
  auto names = List<Str>::make();
  // Names are in the order of the believers, so a picked row number serves as index into both.
  for (auto& believer : believers) names.Add(believer->name);
  auto draw = [believers](UI_NormlSelectItem* item, int index) {
    const GCityCoreBeliever& b = *believers[index];
    // Believers under 1, which is 100%, are shown grey; those who already have a guard are left
    // out by the filter passed to pickOne.
    const bool doubts = b.belive < 1;
    item->set_greyed(doubts);
    item->set_tooltip(tr("{0}\n{1}\n入住天数：{3}\n信仰程度：{4}{2:N0}%{5}\n{6}", b.name, b.desc, percentOf(b),
                         daysOf(b), doubts ? "[color=#ff0000]" : "", doubts ? "[/color]" : "", ""));
    item->set_data3(tr("无法选择该信徒"));
  };
  // The picker is free again only after it has closed.
  auto chosen = [this, believers, cost = investitureCost()](List<int> picked) {
    if (picked.empty()) return;
    // The cost was worked out when the first picker opened and travels along, so that same price
    // is charged at the end.
    UI::Tweens::wait(this, 0, [this, believer = believers[picked[0]], cost] { Change2Guard2(believer, cost); });
  };
  pickOne(
      tr("选择信仰程度达到100%的核心信徒"), names, 1, {}, [believers](int i) { return believers[i]->guard.empty(); },
      draw, chosen);
}

void Wnd_GodCity::Change2Guard2(GCityCoreBeliever* data, float cost) {
  // The window may have closed during the wait, which leaves npc null and god() unusable.
  if (!npc) return;
  auto kinds = List<Str>::make();
  // Choices are the kinds the god already has among the guardians, each once: two guardians of one
  // kind give a single row.
  for (auto& [id, guardian] : god().GodGuards)
    if (!kinds.Contains(guardian->cname)) kinds.Add(guardian->cname);
  auto draw = [kinds](UI_NormlSelectItem* item, int index) {
    const GodGuardDef& kind = *PracticeMgr::Instance->GetGodGuardDef(kinds[index]);
    item->m_icon->set_title(kind.DisplayName);
    item->m_icon->set_icon(kind.Icon);
    item->set_tooltip(formatText("{0}\n{1}", kind.DisplayName, kind.Desc));
    item->set_data3(tr("无法选择该护法类型"));
  };
  auto chosen = [this, record = Ref<GodPractice>(&god()), believer = Ref<GCityCoreBeliever>(data), kinds,
                 cost](List<int> picked) {
    // Picking nothing is allowed here, as the least is 0, and the believer may have gained a guard
    // while the picker was open.
    if (picked.empty() || !believer->guard.empty()) return;
    // Faith has to exceed the cost: at a cost of 100, 100 is refused and 101 leaves 1.
    if (record->Faith > cost) {
      record->AddFaith(-cost);
      record->UpgradGuard(believer, kinds[picked[0]]);
    } else {
      Prompt::tip(tr("信仰不足"));
    }
    // OnHide clears the selection, so after the window has closed there is no panel to bring up to
    // date.
    if (SelectBuilding) ShowBuilding(SelectBuilding->id);
  };
  pickOne(tr("选择护法类型"), kinds, 0, {}, {}, draw, chosen);
}

void Wnd_GodCity::BuildingSetGuard() {
  if (!SelectBuilding || !mayRule()) return;
  // Record and building are held here because the answer can come after the window has closed and
  // dropped its own references.
  const Ref<GodPractice> record = &god();
  const Ref<GCityBuilding> shrine = SelectBuilding;
  const List<int> ids = record->GodGuards.Keys();
  auto names = List<Str>::make();
  auto present = List<int>::make();
  for (int id : ids) {
    const GCityGuardData& guardian = *record->GetGuardData(id);
    // The picker wants row numbers, not ids; before the name is added, the count is the number of
    // its row, 2 for the third guardian.
    if (id == shrine->nParam) present.Add(names.Count());
    names.Add(formatText("{2} {0}·{1}", kindOf(guardian).DisplayName, guardian.name,
                         GameDefine::BindUBBColor(GameDefine::GetRateColor(kindOf(guardian).Rate), "■")));
  }
  auto draw = [record, shrine, ids](UI_NormlSelectItem* item, int index) {
    const GCityGuardData& guardian = *record->GetGuardData(ids[index]);
    // The guardian enshrined here stays open to choice though it counts as used; those used
    // elsewhere are grey.
    item->set_greyed(guardian.id != shrine->nParam && record->IsGodGuardUsed(guardian.id));
    item->m_icon->set_icon(kindOf(guardian).Icon);
    item->set_tooltip(formatText("{0}·{2}\n{1}", kindOf(guardian).DisplayName, kindOf(guardian).Desc, guardian.name));
    item->set_data3(tr("无法选择该护法"));
  };
  auto chosen = [this, record, shrine, ids](List<int> picked) {
    if (picked.isNull() || !record->GetBuilding(shrine->id)) return;  // it may have been removed meanwhile
    // An empty pick stores 0, which takes the guardian out, whereas a null one has already left
    // things as they were.
    record->SetGodGuard(shrine, picked.empty() ? 0 : ids[picked[0]]);
    // Another building may be selected by now, and its panel must stay.
    if (SelectBuilding == shrine) ShowBuilding(shrine->id);
  };
  pickOne(tr("选择护法"), names, 0, present, {}, draw, chosen);
}

}  // namespace Tolvaran
