/*
 * Lists the regions with their state, adds up what they yield and cost, and opens policies or a
 * running event at the side. QuickCityDic maps a region's name to its row and is rebuilt with the
 * list. Change events merely collect names in changed_; OnUpdate then redraws those rows, the
 * totals and the side view. The side view belongs to policies_, which also remembers the region it
 * is about.
 */
#include "ui/windows/regions/wnd_quick_city_window.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/player_news.h"
#include "ui/bindings/UI_ButtonMove.h"
#include "ui/bindings/UI_CTResTreeNode.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_CityEventBnt.h"
#include "ui/bindings/UI_QuickCityBtn.h"
#include "ui/bindings/UI_RichTextHelp.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/regions/region_goods.h"
#include "ui/windows/regions/region_summary.h"
#include "ui/windows/world/wnd_world.h"
#include "world/enums/outs_build_type.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// Page numbers of a row's m_state; SidePage below does the same for m_buildtype, so the order of
// both is fixed by the pages.
enum RowPage { NoAgent, BeingSetUp, RunBySect };
enum SidePage { Nothing, Policies, RunningEvent };

RowPage pageOf(const Region* region) {
  if (!region || !region->get_HasAgent()) return NoAgent;
  // Having an agent isn't enough: a region is still being set up while PMId isn't above 0 or the
  // region isn't open yet. A missing region counts as NoAgent.
  return region->UnionData->PMId > 0 && region->get_IsOpen() ? RunBySect : BeingSetUp;
}

void showCityStories(bool show) {
  if (auto screen = Wnd_GameMain::get_Ready()) screen->SetCitystoryShow(show);
}

}  // namespace

void Wnd_QuickCityWindow::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  useFrame(this, ui.m_frame);
  ConstructCommentUI(ui.m_frame->m_Btn_Comment, {CommentSecondaryUITypes::PowerManagement});
  ui.yields()->set_informationOnly(true);
  ui.prices()->set_informationOnly(true);
  ui.influence()->set_icon(GameDefine::GetInfluenceIcon());
  ui.influence()->set_tooltip(influenceTip());
  policies_.Init(
      PolicyView::in(ui),
      TFMgr::Get("让代理人落实政策。期间会发生对应事件，需要手段来处理。不采取政策则会每日损失代理势力吸引力。"));
  // A region changes many times when its day turns; its row is drawn once.
  events_.add(g_emEvent::OutsRegionChange, [this](Thing*, const List<Value>& names) {
    // changed_ is a set, so three changes of one region before the next OnUpdate still mean one
    // redraw.
    for (auto& name : names) changed_.insert(name.toText());
  });
  policies_.pausesWhileAsking = true;
  policies_.onWayChosen = [this] {
    UpdateEvent(policies_.region());
    PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"DealRegionEvent"});
  };
  ui.okButton()->onClick().set([this] {
    // Applied first, while policies_ still has its region on show; UpdateEvent(nullptr) then
    // closes the side view.
    policies_.applyPicked();
    UpdateEvent(nullptr);
  });
}

void Wnd_QuickCityWindow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // The rows have to exist before ToRegionView and OpenRegionEvent below, as both find their
  // region through QuickCityDic.
  UpdateRegionList();
  UpdateEvent(nullptr);
  UpdateProductAndCost();
  showCityStories(false);
  if (auto [region, withEvent] = openedWith<Wnd_QuickCityWindow>(objs); !region.empty()) {
    ToRegionView(region);
    if (withEvent) OpenRegionEvent(region);
  }
  // Events are heard only from here until OnHide. What changes while the window is hidden is
  // caught up by the full redraw above.
  events_.start();
}

void Wnd_QuickCityWindow::OnHide() {
  SingletonWindowEx::OnHide();
  events_.stop();
  showCityStories(true);
}

void Wnd_QuickCityWindow::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  auto& regions = *OutspreadMgr::Instance;
  bool regroup = false;
  // Compares the page each row shows with the one its region now calls for, since a step in the
  // setting up may come without an event. A row leaving NoAgent calls for a new order; other
  // changes just redraw the row.
  for (auto& [name, row] : QuickCityDic) {
    Region* region = regions.GetRegion(name);
    // A region that opens keeps its place until the list is made anew.
    const int shown = row->m_state->get_selectedIndex(), page = pageOf(region);
    if (shown != page && shown == NoAgent)
      regroup = true;
    else if (shown != page)
      changed_.insert(name);
    if (page == BeingSetUp)
      showProgress(*row->m_rztimepr, region->GetWaitingBuild(OutspreadMgr::HallSlot, OutsBuildType::Region));
  }
  // Done after the loop, because it clears QuickCityDic, which the loop walks through.
  if (regroup) UpdateRegionList();
  if (!changed_.empty()) UpdateProductAndCost();
  // The set is emptied before the rows are drawn, so a name added meanwhile waits for the next
  // update and doesn't alter the set being walked.
  auto changed = std::exchange(changed_, {});
  for (auto& name : changed) UpRegionItemInfo(name);
  // With the side view closed there may be no region in policies_, and the lines below use it
  // without a test.
  if (UIInfo->m_buildtype->get_selectedIndex() == Nothing) return;
  // After a regroup the rows are new, so the selected one has to be marked again even if its
  // region didn't change.
  if (regroup || changed.contains(policies_.region()->RegionName)) UpdateEvent(policies_.region());
  policies_.showTimeLeft();
}

// --- The rows ---

void Wnd_QuickCityWindow::UpdateRegionList() {
  auto& regions = *OutspreadMgr::Instance;
  std::vector<Str> names;
  for (auto& name : regions.GetAllRegionName())
    if (name != "Region_Base" && !OutspreadMgr::GetRegionDef(name)->ClickPlace.empty()) names.push_back(name);
  // Open regions get 0, those not open yet 1 and those without a region 2; equals keep their
  // order. So A without a region, B open, C not open and D open come out as B, D, C, A.
  std::ranges::stable_sort(names, {}, [&](const Str& name) {
    Region* region = regions.GetRegion(name);
    return !region ? 2 : region->get_IsOpen() ? 0 : 1;
  });
  UIInfo->regions()->removeChildrenToPool();
  QuickCityDic.Clear();
  for (auto& name : names) {
    Str place = OutspreadMgr::GetRegionDef(name)->ClickPlace;
    PlaceDef& def = *PlacesMgr::Instance->GetPlaceDef(place);
    auto& row = QuickCityDic[name] = as<UI_QuickCityItem>(UIInfo->regions()->addItemFromPool());
    row->set_name(place);
    row->placeName()->set_text(def.DisplayName);
    row->placeButton()->set_icon(iconOf(def));
    row->placeButton()->onClick().set([place] { showWindow<Wnd_World>()->LocalPlace(place, true); });
    row->m_qingxiang->onClick().set([this, name] { OpenRegionEvent(name); });
    UpRegionItemInfo(name);
  }
}

void Wnd_QuickCityWindow::UpRegionItemInfo(const Str& name) {
  UI_QuickCityItem* row = QuickCityDic.get(name);
  // Changes are also reported for regions that have no row, such as the ones UpdateRegionList
  // leaves out.
  if (!row) return;
  Region* region = OutspreadMgr::Instance->GetRegion(name);
  row->m_state->set_selectedIndex(pageOf(region));
  if (pageOf(region) == BeingSetUp) {
    row->newRegionName()->set_text(region->get_DisplayName());
    // PMId tells the two stages apart: above 0 the agent is there and the hall is being built,
    // otherwise the agent is still on the way.
    row->beginning()->set_text(TFMgr::Get(region->UnionData->PMId > 0 ? "正在建造主殿..." : "代理人正在赶来..."));
  }
  if (pageOf(region) != RunBySect) return;
  row->regionName()->set_text(region->get_DisplayName());
  row->m_city->set_selectedIndex(!isCity(*region));
  RegionSummary{.products = row->products(),
                .treasures = row->treasures(),
                .treasureLabel = row->treasureLabel(),
                .believers = row->believers(),
                .cityLine = row->cityLine(),
                .policy = row->m_qingxiang,
                .eventMark = row->m_has,
                .collect = row->collectButton(),
                .storehouse = row->m_ckpr,
                .focus = row->focus()}
      .show(region);
  OutspreadDisasterDef* disaster = region->Disaster ? region->Disaster->def.get() : nullptr;
  row->m_NeedEPoint->set_visible(disaster);
  if (disaster) row->disaster()->set_text(formatText(TFMgr::Get("正处于{0}!"), disaster->DisplayName));
}

void Wnd_QuickCityWindow::UpdateProductAndCost() {
  auto &yields = *UIInfo->yields(), &prices = *UIInfo->prices();
  UIInfo->influence()->set_text(std::to_string(OutspreadMgr::Instance->get_Influence()));
  Dict<Str, float> products;
  List<Ref<PolicyCostInfo>> costs;
  OutspreadMgr::Instance->GetOutsInfo(products, costs);

  yields.removeChildrenToPool();
  float gained = 0;
  for (auto& [product, amount] : products)
    if (auto def = OutspreadMgr::GetProductDef(product)) {
      // Influence counts for each product with a def, even one that has no item to show. An amount
      // of 3.5 at 2 influence each adds 7.
      gained += def->Influence * amount;
      if (!def->Products.empty()) addItemIcon(yields, def->Products[0], formatText("{0}", amount));
    }
  if (gained != 0) addInfluenceIcon(yields, formatText("{0}", gained));

  prices.removeChildrenToPool();
  int spent = 0;
  Dict<Str, int> items;
  for (auto& info : costs) {
    // Rounded down for each policy before adding: two policies of 5 at a scale of 0.5 cost 2 each,
    // so 4 and not 5.
    spent += int(float(info->Cost->Influence) * info->Scale);
    for (auto& mat : info->Cost->Mats)
      if (!mat->ItemName.empty()) items[mat->ItemName] += mat->CountAt(info->Scale);
  }
  // Materials were summed by item name first, so an item that several policies need gets one icon
  // with the total.
  for (auto& [item, count] : items) addItemIcon(prices, item, std::to_string(count));
  if (spent != 0) addInfluenceIcon(prices, std::to_string(spent));
}

// --- The side view ---

void Wnd_QuickCityWindow::ToRegionView(const Str& regionname) {
  if (auto row = QuickCityDic.get(regionname)) UIInfo->regions()->scrollToView(UIInfo->regions()->getChildIndex(row));
}

void Wnd_QuickCityWindow::OpenRegionEvent(const Str& regionname) {
  Region* region = OutspreadMgr::Instance->GetRegion(regionname);
  // The side view is for regions that are listed and already run by the sect; for others the call
  // does nothing.
  if (QuickCityDic.ContainsKey(regionname) && pageOf(region) == RunBySect) UpdateEvent(region);
}

void Wnd_QuickCityWindow::UpdateEvent(Region* region) {
  // Marks the row of the given region and unmarks the rest; with null none stays marked.
  for (auto& [name, row] : QuickCityDic) row->m_qingxiang->set_selected(region && name == region->RegionName);
  // Has to come before showsEvent is asked, which decides between the event page and the policies
  // page.
  if (region) policies_.show(region);
  SidePage page = !region ? Nothing : policies_.showsEvent() ? RunningEvent : Policies;
  UIInfo->m_buildtype->set_selectedIndex(page);
  UIInfo->m_ShowTips->set_selectedIndex(page == Policies);
}

}  // namespace Tolvaran

#include "ui/windows/regions/wnd_quick_city_window.inc"
