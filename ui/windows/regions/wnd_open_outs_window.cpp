/*
 * Runs the window of one opened region, with three pages and a side panel for builds, policies and
 * events. ShowRegion sets the region, OnShowUpdate fills the window and goes to the first page,
 * and refresh redraws the contents after each change. The handlers are bound once and read the
 * region when clicked, so one window serves all regions. Which side is open is kept in the panel's
 * own controller, and the OK button reads it there to decide what to apply.
 */
#include "ui/windows/regions/wnd_open_outs_window.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "game/world.h"
#include "online/comments/comment_mgr.h"
#include "things/item_defs.h"
#include "ui/bindings/UI_ButtonMove.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_GongNameLableBak.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_RichTextHelp.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_XinYangSlider.h"
#include "ui/bindings/UI_citypobtn2.h"
#include "ui/bindings/UI_zjlable.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "ui/windows/regions/region_goods.h"
#include "ui/windows/regions/region_summary.h"
#include "ui/windows/world/place_panel.h"
#include "ui/windows/world/trips.h"
#include "ui/windows/world/wnd_select_npc4_map.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// The position of a name is the index of its tab, of its page and of its comment topic, so the
// order has to match all three.
constexpr std::string_view Pages[] = {"daili", "zhuchi", "xinyang"};

// The difference is formed in double before it is narrowed, as a long game time would lose its
// seconds in a float. Half a day ahead gives 0.5, and a time already past gives a negative number.
float daysUntil(double time) { return float(time - World::Instance->TolSecondD) / DaySeconds; }

// What supervision asks for, or how far it is.
Str supervisionTip(Region& region) {
  // A running supervision comes first, as then only the days left matter. The conditions are told
  // only while none is running.
  if (region.SupData) {
    const float days = daysUntil(region.SupData->StopTime);
    return formatText(TFMgr::Get("正在监管，还需{0:N1}天。"), days, lengthOfTime(days * DaySeconds));
  }
  OutspreadRegionSuprvise* rule = region.get_def()->Suprivise;
  if (!rule) return TFMgr::Get("此地无法监管。");
  // The needed share is a fraction: 0.6 reads as 60%. The price is listed unscaled.
  return formatText(TFMgr::Get("信众须占人口的{0:P0}，并保持{1}天。此后其他门派的信众尽数散去。{2}"), rule->NeedPercent,
                    rule->NeedDay, priceLines(rule->Cost, 1));
}

}  // namespace

void Wnd_OpenOutsWindow::HideIfShown() {
  if (auto window = shown()) window->Hide();
}

// A name without an opened region shows nothing.
void Wnd_OpenOutsWindow::ShowRegion(const Str& regionname) {
  region = OutspreadMgr::Instance->GetRegion(regionname);
  if (region) ShowOrUpdate();
}

void Wnd_OpenOutsWindow::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  useFrame(this, ui.m_frame);
  npcRolepaintsmall = make<NpcRolepaintUI>(main().m_zcnr.get());
  npcRolepaintn = make<NpcRolepaintUI>(main().m_zcnrb.get());
  // The entries of the head carry the page names as element names; ToPage ignores any other.
  ui.m_Head->onClickItem().set([this](UI::Event* event) { ToPage(clickedEntry<Element>(event)->get_name()); });
  ui.m_goexp->onClick().set([this] { sendDisciples(region->get_def()->ClickPlace, false); });
  ui.m_gostay->onClick().set([this] { sendDisciples(region->get_def()->ClickPlace, true); });
  ui.m_into->onClick().set([this] { Wnd_SelectNpc4Map::ShowPlace(region->get_def()->ClickPlace); });
  ui.okButton()->onClick().set([this] { _DoSet(); });
  main().m_qingxiang->onClick().set([this] { OpenEvent(); });
  main().m_goexp->onClick().set([this] { DoSupervise(); });
  policies_.Init(
      PolicyView::in(ui),
      TFMgr::Get("让代理人落实政策。政策期间会发生对应事件，不同手段处理会有不同结果，直接影响此地的信众、总人口、我方"
                 "代理的吸引力，以及其他门派的势力。不采取政策，信众则会认为代理人不作为，每日损失信众。"));
  // Settling an event may change believers, population and policy, so the pages are redrawn first.
  // The panel is then filled again and falls back to the policies if no event is left.
  policies_.onWayChosen = [this] {
    refresh();
    OpenEvent();
  };
  initSlots();
  initPeople();
}

void Wnd_OpenOutsWindow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  if (!region) return;
  Str place = region->get_def()->ClickPlace;
  PlaceDef& def = *PlacesMgr::Instance->GetPlaceDef(place);
  UIInfo->m_frame->set_text(def.DisplayName);
  UIInfo->m_allunlock->set_text(
      formatText("{0} {1}", TFMgr::Get("探索度"), exploredShare(def, PlacesMgr::Instance->GetPlaceData(place))));
  // Comes before refresh, so that the pages are drawn from the state it leaves behind.
  region->GetOrAddUnion()->ResumeAllMember();
  refresh();
  // Also closes the side panel, so each update of the window starts over at the first page.
  ToPage(Pages[0]);
}

// Both portraits are hidden along with the window, before the base class finishes the hiding.
void Wnd_OpenOutsWindow::OnHide() {
  npcRolepaintsmall->UIHide();
  npcRolepaintn->UIHide();
  SingletonWindowEx::OnHide();
}

// An unknown name leaves page and side panel as they are. A known one closes the side panel, since
// what is open there was chosen from the page being left.
void Wnd_OpenOutsWindow::ToPage(const Str& rname) {
  auto page = std::ranges::find(Pages, rname.sv());
  if (!UIInfo || page == std::end(Pages)) return;
  closeSide();
  UIInfo->m_Head->set_selectedIndex(int(page - Pages));
  main().m_showtype->set_selectedIndex(int(page - Pages));
  Str topic = CommentMgr::GetCommentNameInOutspreadInfo(int(page - Pages));
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {topic, region->get_def()->Name});
  UIInfo->onTheirWay()->set_visible(rname == "zhuchi");
}

// --- The side panel ---

void Wnd_OpenOutsWindow::openSide(Side side, const Str& title) {
  UIInfo->m_liliantype->set_selectedIndex(1);
  // The controller's pages follow the order of Side. _DoSet turns the index back into a Side, so a
  // new value must be added in both places.
  UIInfo->m_buildtype->set_selectedIndex(int(side));
  UIInfo->m_ShowTips->set_selectedIndex(side == Side::Policies);
  UIInfo->eventTitle()->set_text(title);
  // The button is shared by all sides, so a state left over from the side shown before must not
  // remain.
  UIInfo->okButton()->set_enabled(true);
}

void Wnd_OpenOutsWindow::closeSide() {
  UIInfo->m_liliantype->set_selectedIndex(0);
  UIInfo->m_ShowTips->set_selectedIndex(0);
}

// The view has to be filled first, since showsEvent depends on it. For an event it has set the
// title itself, so that text is read back and passed on unchanged.
void Wnd_OpenOutsWindow::OpenEvent() {
  policies_.show(region);
  if (policies_.showsEvent()) return openSide(Side::Event, UIInfo->eventTitle()->get_text());
  openSide(Side::Policies, TFMgr::Get("政策"));
  UIInfo->eventText()->set_text(TFMgr::Get("当前没有事件发生"));
}

void Wnd_OpenOutsWindow::_DoSet() {
  // Builds are handled entirely by buildPicked, which is why nothing is refreshed or closed here
  // for them. Any other side goes to the policy view.
  if (Side(UIInfo->m_buildtype->get_selectedIndex()) == Side::Builds) return buildPicked();
  policies_.applyPicked();
  refresh();
  closeSide();
}

// --- The pages ---

void Wnd_OpenOutsWindow::refresh() {
  // Redraws all pages, not just the visible one, so switching pages needs no redraw. The page and
  // the side panel stay as they are. The region must be set.
  auto& page = main();
  Str place = region->get_def()->ClickPlace;
  // The way in is offered for places with a fight and for those where a world has been unlocked.
  UIInfo->m_into->set_visible(PlacesMgr::Instance->GetPlaceDef(place)->get_HasFight() ||
                              RPGMapMgr::Instance->HasUnlockWorldInPlace(place));
  page.regionName()->set_text(region->get_DisplayName());
  RegionSummary{.products = page.products(),
                .treasures = page.treasures(),
                .treasureLabel = page.treasureLabel(),
                .believers = page.believers(),
                .cityLine = page.cityLine(),
                .policy = page.m_qingxiang,
                .eventMark = page.m_has,
                .collect = page.collectButton(),
                .storehouse = page.m_ckpr,
                .focus = page.focus()}
      .show(region);
  // State 1 stands for a chosen policy, 0 for none.
  page.m_qingxiang->m_state->set_selectedIndex(!region->get_Policy().empty());
  showDisaster();
  showBelievers();
  showSupervision();
  UpPointData();
  UpdateRegionZhuChiData();
  UpdateDZList();
}

void Wnd_OpenOutsWindow::showDisaster() {
  auto& ui = *UIInfo;
  Region::DisasterData* disaster = region->Disaster;
  // Data without a definition counts as no disaster: the box is hidden and nothing else is
  // touched.
  ui.disasterBox()->set_visible(disaster && disaster->def);
  if (!disaster || !disaster->def) return;
  // Only full days are counted: 2.7 days left read as 2, and the last day as 0.
  ui.disaster()->set_text(formatText(TFMgr::Get("正处于{0}！\n剩余时间：{1}天"), disaster->def->DisplayName,
                                     int(std::floor(daysUntil(disaster->DisasterEndTime)))));
  OutspreadDisasterAid* aid = disaster->def->Aid;
  // A disaster may ask for no aid, or for an item that is not defined; the name is then left
  // empty.
  ThingDef* item = aid ? itemDefOrNull(aid->Item) : nullptr;
  ui.itemName()->set_text(item ? item->get_ThingName() : Str());
  showShare(*ui.m_zzaidpr, float(disaster->AidReceive), float(disaster->AidNeed),
            formatText("{0}/{1}", disaster->AidReceive, disaster->AidNeed));
  std::string helpers;
  for (auto& [school, given] : disaster->SchoolAidReceive)
    helpers += formatText("\n{0}:{1}", believedSchoolName(school), given);
  // With no helpers the tip is emptied, or it would still list those of an earlier disaster.
  ui.m_zzaidpr->set_tooltip(helpers.empty() ? Str() : Str(formatText(TFMgr::Get("各门派赈灾情况：{0}"), helpers)));
}

void Wnd_OpenOutsWindow::showBelievers() {
  auto& page = main();
  page.stability()->set_text(
      formatText(TFMgr::Get("城市稳定度：{0}"), GameDefine::OutsStabiltyTitle.get(int(region->GetStabilityLevel()))));
  page.stability()->set_tooltip(stabilityTip(*region));
  page.beliefs()->removeChildrenToPool();
  for (auto& [school, religion] : region->SchoolReligion) {
    auto row = as<UI_zjlable>(page.beliefs()->addItemFromPool());
    row->m_name->set_text(believedSchoolName(school));
    row->m_num->set_text(std::to_string(religion->Population));
    row->m_des->set_text(GameDefine::GetOutsAttractiveTxt(religion->Attractive));
    // Only the row of the player's own sect explains attraction. The others get an empty tip
    // explicitly, because a pooled row may have served the own sect before.
    row->m_des->set_tooltip(school != Region::OwnSect
                                ? Str()
                                : TFMgr::Get("吸引力\n我方代理势力的吸引力，吸引力越高越容易吸引其他势力的信徒。主要通"
                                             "过布施获得。吸引力会每日衰减。"));
  }
  Str growth = GameDefine::GetPopulationAddDes(OutspreadMgr::Instance->GetRegionPopulationAddPerday(region));
  page.m_n_399->set_text(std::to_string(region->Population));
  page.m_n_399->set_tooltip(
      formatText(TFMgr::Get("城市人口每日{0}\n普通群众有{1}人"), growth, region->get_UnbelieverCount()));
  auto& faith = *page.m_xinyangv;
  // Faith can be negative, and each direction has its own bar. At -30 of 100 the first bar gets 30
  // and the second is clamped to 0; at 30 it is the other way round.
  showShare(*faith.against(), float(-region->Faith), float(region->MaxFaith), {});
  showShare(*faith.faith(), float(region->Faith), float(region->MaxFaith), {});
  faith.m_text->set_text(TFMgr::Get("信仰值"));
  faith.numbers()->set_text(formatText("{0}/{1}", region->Faith, region->MaxFaith));
}

void Wnd_OpenOutsWindow::showSupervision() {
  // The button is only greyed, and DoSupervise answers a click with the reason.
  main().m_goexp->set_greyed(!OutspreadMgr::Instance->CanSupervise(region));
  main().supervision()->set_text(supervisionTip(*region));
}

void Wnd_OpenOutsWindow::DoSupervise() {
  auto& regions = *OutspreadMgr::Instance;
  if (!regions.CanSupervise(region)) {
    // If no supervision is running and enough people believe, the price is named as what is
    // lacking. Otherwise the tip tells the days left, the conditions, or that this region cannot
    // be supervised.
    bool onlyPrice = !region->SupData && regions.IsPopulationEnough(region);
    return Prompt::tip(onlyPrice ? regions.CanAddErrorCodeDesc(OutspreadMgr::TooDear) : supervisionTip(*region));
  }
  regions.StartSupervise(region);
  // Redraws the supervision text too, which changes from the conditions to the days left once
  // SupData is there.
  refresh();
}

}  // namespace Tolvaran

#include "ui/windows/regions/wnd_open_outs_window.inc"
