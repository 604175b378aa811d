/*
 * Shows one place of the world map: its description, danger, owner, goods, neighbours and the ways
 * to deal with it. Init wires the buttons once; show then sets def_, which the handlers and the
 * private show methods read, and fills the panel from top to bottom. The selected index of
 * m_liliantype ties the parts together: showSchool picks a page, and showRegion may replace the
 * plain one or close the panel in favour of a region's window. RefreshNoopenboard can also run
 * alone to renew the hints on entering. The free functions beside the class word rumours,
 * exploration and danger for a place.
 */
#include "ui/windows/world/place_panel.h"

#include <set>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "online/comments/comment_mgr.h"
#include "practice/enums/gong_stage_level.h"
#include "story/events/map_story_mgr.h"
#include "things/item_defs.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_GongNameLableBak.h"
#include "ui/bindings/UI_Item.h"
#include "ui/bindings/UI_OtherPlaceItem.h"
#include "ui/bindings/UI_OtherPlaceList.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_SchoolLeader.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/show_window.h"
#include "ui/framework/window_extension.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/regions/region_page.h"
#include "ui/windows/regions/wnd_open_outs_window.h"
#include "ui/windows/school/wnd_school_info.h"
#include "ui/windows/trade/wnd_school_give_gift.h"
#include "ui/windows/trade/wnd_school_trade.h"
#include "ui/windows/world/trips.h"
#include "ui/windows/world/wnd_select_npc4_map.h"
#include "world/enums/school_relation_rank.h"
#include "world/people/facts.h"
#include "world/people/jianghu_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/sect_tasks/school_task_data.h"

namespace Tolvaran {

namespace {

// These values are used directly as the selected index of m_liliantype, so their order must match
// the pages of that controller.
enum Page { PlainPlace, Stranger, Acquainted, Submitted, OfRegion };

// From how many points on a sect thinks so of us; below all of them it hates us.
Str relationScale() {
  // Writes one line for each rank in the order of the map and stops at Hatred, which gets no
  // figure. Ranks stored after Hatred would not be listed.
  Str text;
  for (auto& [least, rank] : GameDefine::SchoolRelationValue2Rank) {
    if (rank == g_emSchoolRelationRank::Hatred) return text + GameDefine::SchoolRelationRankTxt.get(rank);
    text += formatText("{0} ≥ {1:F0}\n", GameDefine::SchoolRelationRankTxt.get(rank), least);
  }
  return text;
}

// Places of mods may lead in a circle.
void FindChildrenPlaces(const Str& name, std::vector<PlaceDef*>& list) {
  // The list doubles as the record of visited places, which ends a circle. A locked place is left
  // out with all that is reached only through it. A parent comes before its children: A with
  // children B and C, and D under B, gives A, B, D, C.
  PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(name);
  if (PlacesMgr::Instance->IsLocked(name) || std::ranges::count(list, def) > 0) return;
  list.push_back(def);
  for (auto& child : def->Children) FindChildrenPlaces(child, list);
}

bool hidesWanted(const Str& place) {
  return std::ranges::any_of(MapStoryMgr::Instance->GetSecretsByPlace(place),
                             [](auto& secret) { return SchoolTaskData::IsSchoolTaskSecret(secret); });
}

// No sect holds it, and there is no fight map or one of power below 2: power 1 seems harmless, 2
// doesn't. Both show and showDanger use this, so that a wanted person is told of in one spot only.
bool seemsHarmless(const PlaceDef& place) {
  constexpr int PowerFromWhichItIsTold = 2;
  return place.School <= 0 && (!place.FightMap || place.FightMap->PowerLevel < PowerFromWhichItIsTold);
}

}  // namespace

Str describeRumour(const SecretData& secret, const SecretDef& def) {
  const Str tip = secret.told();
  return def.NeedEnter ? formatText(TFMgr::Get("{0}\n[color=#990000](这是一个需要进入地图完成的秘闻)[/color]"), tip)
                       : tip;
}

// With nothing to explore the share is full even without data, which also keeps the division from
// zero. Otherwise 3 arrivals of 12 give 25 percent, and 15 of 12 are capped at 100.
Str exploredShare(const PlaceDef& def, const PlaceData* place) {
  if (def.ExploreNum < 1) return "100%";
  if (!place) return "?";
  return formatText("{0:P0}", std::min(float(place->ArrivedCount) / float(def.ExploreNum), 1.f));
}

// Returns early without touching the label if the place has no data or no fight map, so the caller
// must clear text and colour first. The factor light scales the colour, to suit the ground it
// stands on.
void showDanger(UI::TextField& label, const PlaceDef& def, const PlaceData* place, float light) {
  constexpr int PowerOfSect = 9999, PowerOfStrangers = 8;
  constexpr float RedFromPower = 18;
  // Comes before the check for data, so the task's target is told even at a place we have no data
  // for.
  if (seemsHarmless(def) && hidesWanted(def.Name)) {
    label.set_text(TFMgr::Get("任务要除的人在此"));
    return label.set_color(Color(light, 0, 0, 1));
  }
  if (!place || !def.FightMap) return;
  if (place->ArrivedCount == 0) return label.set_text(TFMgr::Get("危险未知"));
  // A place held by a sect counts as 9999 whatever its map says, and strangers lift a weaker place
  // to at least 8. Power 9 gives red 0.5, an even mix of red and green; from 18 on it is pure red.
  int power = place->School > 0 ? PowerOfSect : def.FightMap->PowerLevel;
  if (drawsStrangers(def)) power = std::max(power, PowerOfStrangers);
  float red = std::clamp(float(power) / RedFromPower, 0.f, 1.f);
  label.set_text(GameDefine::GetValueByMap(GameDefine::FightPlacePowerDesc, power));
  label.set_color(Color(red * light, (1 - red) * light, 0, 1));
}

Str iconOf(const PlaceDef& place) { return place.Icon.empty() ? Str("res/Sprs/map/map_tongyong01") : place.Icon; }
Vec2 locationOf(const PlaceDef& place) {
  return place.Location ? Vec2(float(place.Location->X), float(place.Location->Y)) : Vec2();
}

// Meant to run once for a panel, before show, which needs panel_. The handlers read def_ at the
// click and not now, so the same ones serve whichever place is shown.
void PlacePanel::Init(UI::InGame::UI_LiLianCom* panel, const std::function<void(const Str&)>& goToNeighbour) {
  panel_ = panel;
  auto& ui = *panel;
  ui.set_visible(false);
  ui.m_frame->closeButton()->onClick().set([this] { show({}); });
  ui.products()->set_informationOnly(true);
  ui.surroundings()->m_schoollisttitle->set_text(TFMgr::Get("周边"));
  // The entry's data is the place's name, put there by showNeighbours.
  ui.surroundings()->places()->onClickItem().set(
      [goToNeighbour](UI::Event* event) { goToNeighbour(clickedEntry<Element>(event)->get_data().toText()); });
  ui.m_goexp->set_tooltip(TFMgr::Get("建立门派后，派遣内门弟子前往历练"));
  ui.m_gostay->set_tooltip(
      TFMgr::Get("建立门派后，派遣内门弟子前往驻扎，弟子会持续历练直到28天后或者发生受伤。\n（驻扎中每隔2到4天触发一次"
                 "事件且随时可以召回）"));
  for (auto [button, stay] : {std::pair(ui.m_goexp.get(), false), std::pair(ui.m_gostay.get(), true)})
    button->onClick().set([this, stay = stay] {
      // While no sect is founded, show greys these buttons; this check is what keeps a click from
      // sending anybody.
      if (SchoolMgr::Instance->Created) sendDisciples(def_->Name, stay);
    });
  for (Element* button : std::initializer_list<Element*>{ui.m_gobaishan, ui.m_gogift, ui.m_gotrade})
    button->set_tooltip(TFMgr::Get("只有放在交易区里的物品才能送出或交易，灵石也是。"));
  // Must follow the loop above: it replaces the tooltip set there and takes the shared line over
  // from the gift button.
  ui.m_gobaishan->set_tooltip(TFMgr::Get("登门送上一份见面礼，往后才能与他们做买卖。") + "\n" +
                              ui.m_gogift->get_tooltip());
  ui.m_gobaishan->onClick().set([this] {
    Wnd_SchoolGiveGift::get_Instance()->ShowSchool(def_->School, TFMgr::Get("拜山"), TFMgr::Get("见面礼"));
  });
  ui.m_gogift->onClick().set(
      [this] { Wnd_SchoolGiveGift::get_Instance()->ShowSchool(def_->School, TFMgr::Get("送礼")); });
  ui.m_gotrade->onClick().set([this] { Wnd_SchoolTrade::get_Instance()->ShowSchool(def_->School); });
  ui.m_beginatk->onClick().set([this] { Wnd_SelectNpc4Map::ShowPlace(def_->Name); });
}

// A name without a definition hides the panel and leaves def_ null. The close button and
// showRegion rely on this by passing an empty name.
void PlacePanel::show(const Str& name) {
  auto& ui = *panel_;
  def_ = PlacesMgr::Instance->GetPlaceDef(name);
  ui.set_visible(def_);
  if (!def_) return;
  PlaceData* place = PlacesMgr::Instance->GetPlaceData(name);
  ui.m_frame->set_text(def_->DisplayName);
  ui.picture()->set_url(iconOf(*def_));
  // If the place seems harmless, showDanger puts the warning in the danger label; otherwise that
  // label tells the power, and the warning goes under the description.
  const bool tellsDanger = !seemsHarmless(*def_);  // where it stands, other places tell whom they hide
  ui.m_desc->set_text(tellsDanger && hidesWanted(name)
                          ? formatText("{0}\n[color=#990000]{1}[/color]", def_->Desc, TFMgr::Get("任务要除的人在此"))
                          : def_->Desc);
  ConstructCommentUI(ui.m_Btn_Comment_Region,
                     CommentMgr::GenCommentUIDef(CommentSecondaryUITypes::Location, def_->Name, def_->DisplayName,
                                                 def_->Desc, {}, !def_->FromMod.empty()));
  SchoolData* school = SchoolGlobleMgr::Instance->GetSchoolData(def_->School);
  // Stays null for a place without a sect and is passed on all the same, so the button is set up
  // anew for each place.
  Ref<CommentUIDef> ofSchool;
  if (school)
    ofSchool = CommentMgr::GenCommentUIDef(CommentSecondaryUITypes::SectSummary, std::to_string(school->ID),
                                           school->Name, school->Desc, {}, !school->FromMod.empty());
  ConstructCommentUI(ui.m_Btn_Comment_School, ofSchool);
  ui.m_allunlock->set_text(exploredShare(*def_, place));
  constexpr float OnPaper = 0.55f;
  // Clears what the last place left, because showDanger may return without writing.
  ui.m_danger->set_text({});
  ui.m_danger->set_color(Color(0, 0, 0, 1));
  showDanger(*ui.m_danger, *def_, place, OnPaper);
  // Has to come after showDanger, since an empty label gets no tooltip.
  ui.m_danger->set_tooltip(
      ui.m_danger->get_text().empty() ? Str() : TFMgr::Get("说的是进去动起手来有多险。历练、驻扎和登门拜访不在此列。"));
  ui.m_goexp->set_greyed(!SchoolMgr::Instance->Created);
  ui.m_gostay->set_greyed(!SchoolMgr::Instance->Created);
  ui.m_beginatk->set_visible(def_->get_HasFight() || RPGMapMgr::Instance->HasUnlockWorldInPlace(name));
  // The title speaks of conquest only if a sect holds the place by its data, there is a classic
  // fight, and we have no right of passage; otherwise it speaks of entering.
  const bool shut = def_->get_HasClassicFight() && !TradeMgr::Instance->IsPlaceOpenBoard(name);
  ui.m_beginatk->set_title(TFMgr::Get(place && place->School > 0 && shut ? "征伐" : "进入"));
  // showSchool must come before showRegion, which goes on only from the plain page. showRegion
  // stands last because it may call show with an empty name and so set def_ to null; the lines
  // after it may use only the widgets.
  showSchool();
  showOwner(place);
  showProduce();
  showNeighbours();
  RefreshNoopenboard();
  showRegion();
  const int page = ui.m_liliantype->get_selectedIndex();
  // Text 120 high keeps its height on the plain page but is cut to 98 on a sect's page; 76 is the
  // least on both.
  const float room = page == PlainPlace || page == OfRegion ? 160 : 98;  // a school fills the panel itself
  ui.m_desc->set_height(std::clamp(ui.m_desc->m_title->get_textHeight(), 76.f, room));
}

// Renews what depends on passage, on our people at the place and on the founding of the sect. The
// tooltip grows step by step, each line wrapping or extending the text so far, so the order of the
// steps is the order of its lines.
void PlacePanel::RefreshNoopenboard() {
  if (!def_) return;
  bool closed = !TradeMgr::Instance->IsPlaceOpenBoard(def_->Name);
  Str tip = TFMgr::Get("派遣弟子进入此地");
  const bool isEmpty = !Wnd_SelectNpc4Map::canBeEntered(def_);
  // Asked only if nobody can enter yet; it then takes the place of the call to send somebody, here
  // and in the hint below.
  const Str coming = isEmpty ? whoComesToCamp(def_->Name) : Str();
  if (isEmpty) tip += "\n" + (coming.empty() ? TFMgr::Get("此处还没有我们的弟子，先派人来驻扎吧。") : coming);
  SchoolPower* power = def_->School > 0 ? SchoolGlobleMgr::Instance->GetSchoolPower(def_->School) : nullptr;
  if (power)
    tip = formatText(TFMgr::Get("{0}\n守山长老：{1}位，境界：{2}"), tip, power->Elders.Count(),
                     GameDefine::GetGongStageLevelTxt(g_emGongStageLevel::God2));
  const Str foes = whoRoamsAt(*def_);
  if (!foes.empty()) tip += "\n" + foes;
  if (closed)
    tip = formatText("{0}\n[color=#990000]{1}[/color]", tip, TFMgr::Get("未获得通行权，贸然进入将会受到攻击"));
  panel_->m_noopenboard->set_selectedIndex(closed);
  panel_->m_beginatk->set_tooltip(tip);
  const bool isFounded = SchoolMgr::Instance->Created;
  // A sect that has submitted to us gets no warning of enmity.
  const bool meetsSect = power && !power->IsSubmission();
  const Str shut = Wnd_SelectNpc4Map::whyShut(def_);
  // Half alpha only changes the look; the button isn't disabled here.
  panel_->m_beginatk->set_alpha(isEmpty || !shut.empty() ? 0.5f : 1);
  panel_->m_hint->set_visible(panel_->m_beginatk->get_visible());
  // The first obstacle wins: a reason from whyShut, then the missing sect, then people on their
  // way, then an empty place. Only a place that can be entered gets one of the last two texts.
  panel_->m_hint->set_text(!shut.empty() ? shut
                                         : TFMgr::Get(!isFounded        ? "先点“门派”，建立门派。"
                                                      : !coming.empty() ? "来驻扎的人到了，就能进入。"
                                                      : isEmpty         ? "有弟子在此驻扎，才能进入。"
                                                      : meetsSect ? "进去打了其中一人，便是与满门为敌。"
                                                                  : "由你带队进去走一遭，门派里不耗时辰。"));
  panel_->m_stayHint->set_text(
      TFMgr::Get(isFounded ? "住下来，最多28天。到后不久便遇一件事，此后每两到四天一件。" : "先点“门派”，建立门派。"));
  panel_->m_tripHint->set_text(TFMgr::Get(isFounded ? "去一趟就回，遇一件事。" : "先点“门派”，建立门派。"));
}

// Once its hall stands, a region has a window in place of this panel.
void PlacePanel::showRegion() {
  // Goes on only for a founded sect and a place in a region, and only if showSchool chose the
  // plain page, so a sect's page is not replaced.
  Str region = OutspreadMgr::GetRegionNameByPlace(def_->Name);
  if (region.empty() || !SchoolMgr::Instance->Created || panel_->m_liliantype->get_selectedIndex() != PlainPlace)
    return;
  if (RegionPage::hasOwnWindow(region)) {
    // Closing sets def_ to null, so from here on only the local copy of the region's name is used.
    show({});
    return Wnd_OpenOutsWindow::get_Instance()->ShowRegion(region);
  }
  panel_->m_liliantype->set_selectedIndex(OfRegion);
  // The callback may come after the panel is gone, so it asks its own copy of the panel before it
  // touches this object.
  RegionPage::show(panel_, region, [this, panel = panel_] {
    if (!panel->get_disposed()) onRegionChanged();
  });
}

// Chooses the page by how we stand with the sect and fills in its leader, likes and relation.
// Without a founded sect of ours, or without a trade definition for theirs, the page stays plain
// and the rest is skipped.
void PlacePanel::showSchool() {
  auto& ui = *panel_;
  auto& schools = *SchoolGlobleMgr::Instance;
  int id = def_->School;
  if (id < 1 || !SchoolMgr::Instance->Created || !TradeMgr::Instance->GetSchoolTradeDef(id))
    return ui.m_liliantype->set_selectedIndex(PlainPlace);
  // Submission outranks gifts: a sect that has submitted shows that page even if it never got any.
  // One gift is enough to be acquainted.
  Page page = schools.IsSubmissionToPlayer(id) ? Submitted : schools.giftsTo(id) > 0 ? Acquainted : Stranger;
  ui.m_liliantype->set_selectedIndex(page);
  auto trade = TradeMgr::Instance->SchoolTrade->Get(id);
  WindowExtension::ShowSchoolData(ui.leader(), trade);
  auto& leader = *trade->FindLeader();
  UI::InGame::UI_Item* slots[] = {ui.slot1(), ui.slot2(), ui.slot3(), ui.slot4()};
  // The number i serves three times: as place in the leader's likes, as entry in hsFinishLike and
  // as offset from Fact::LikeItem. These must keep the same order. With three likes the fourth
  // slot is emptied; a like neither finished nor known shows as unknown.
  for (int i = 0; i < int(std::size(slots)); ++i) {
    if (i >= leader.like.Count())
      WindowExtension::ShowItem(slots[i], {}, 1);
    else if (leader.hsFinishLike.Contains(i) || JianghuMgr::Instance->IsKnowNpc(leader.lseed, Fact::LikeItem + i))
      WindowExtension::ShowItem(slots[i], leader.like[i], 1);
    else
      WindowExtension::ShowUnknow(slots[i]);
    // Set for each slot, also to hide a mark left by the sect shown before.
    slots[i]->m_specflag->set_visible(leader.hsFinishLike.Contains(i));
  }
  ui.m_friendpoint->set_text(std::to_string(trade->get_CanUseFriendPoint()));
  ui.m_rpoint->set_text(GameDefine::SchoolRelationRankTxt.get(SchoolMgr::Instance->GetSchoolRelationRank(id)));
  ui.m_relationFigure->set_text(formatText("{0:F0}", SchoolMgr::Instance->GetSchoolRelation(id)));
  for (Element* label : std::initializer_list<Element*>{ui.m_rdesc, ui.m_rpoint, ui.m_relationFigure})
    label->set_tooltip(relationScale());
}

// The owner comes from the place's data, while showSchool goes by the definition, so the two may
// name different sects. Without data the place counts as having no owner.
void PlacePanel::showOwner(const PlaceData* place) {
  auto& label = *panel_->m_school;
  SchoolData* owner = place ? SchoolGlobleMgr::Instance->GetSchoolData(place->School) : nullptr;
  label.set_text(owner ? Str(formatText(TFMgr::Get("{0}({1})"), owner->Name, GameDefine::PrestigeTxts.get(owner->Rank)))
                       : TFMgr::Get("无"));
  label.set_tooltip(owner ? owner->Desc : Str());
  // The label is reused for each place; without clearing, one click would open a window for every
  // owner shown so far. The handler keeps the number of the sect, not a pointer to it.
  label.onClick().clear();
  if (owner) label.onClick().add([id = owner->ID] { showWindow<Wnd_SchoolInfo>(id); });
}

void PlacePanel::showProduce() {
  auto& list = *panel_->products();
  list.removeChildrenToPool();
  for (auto& drops : {def_->Produce, def_->HighProduce}) {
    // The set is new for each of the two lists: an item repeated within one is shown once, but one
    // found in both appears twice. Goods without a definition are skipped.
    std::set<ThingDef*> listed;
    for (auto& drop : drops) {
      ThingDef* item = itemDefOrNull(drop->ThingDef);
      if (!item || !listed.insert(item).second) continue;
      auto entry = as<UI::InGame::UI_Button_iconOnly>(list.addItemFromPool());
      showThingIcon(entry->m_icon, item);
      entry->set_tooltip(formatText("{0}\n{1}", item->get_ThingName(), item->get_Desc()));
    }
  }
  panel_->m_chanchu->set_visible(list.get_childCount() > 0);
}

// Climbs to the topmost parent and lists everything below it, so siblings and cousins appear as
// well as children. The set stops parents that lead in a circle: A under B under A climbs to B,
// back to A, and ends there.
void PlacePanel::showNeighbours() {
  PlaceDef* top = def_;
  for (std::set<PlaceDef*> passed; !top->ParentPlace.empty() && passed.insert(top).second;)
    top = PlacesMgr::Instance->GetPlaceDef(top->ParentPlace);
  std::vector<PlaceDef*> group;
  FindChildrenPlaces(top->Name, group);
  // The group includes the place itself, so more than one is needed for neighbours. Places without
  // a location count here, though the loop below leaves them out.
  panel_->m_ShowPlaceList->set_selectedIndex(group.size() > 1);
  auto& list = *panel_->surroundings()->places();
  list.clearSelection();
  list.removeChildrenToPool();
  for (PlaceDef* place : group) {
    if (!place->Location) continue;  // nothing on the map to lead to
    auto entry = as<UI::InGame::UI_OtherPlaceItem>(list.addItemFromPool());
    Region* region = OutspreadMgr::Instance->GetRegion(OutspreadMgr::GetRegionNameByPlace(place->Name));
    entry->m_c1->set_selectedIndex(region && region->get_HasAgent());
    entry->set_text(place->DisplayName);
    entry->set_data(place->Name);
    // The entry just added is the last child, hence the count minus one. The selection was cleared
    // above, so it stays below zero if this place isn't listed, and then nothing is scrolled.
    if (place == def_) list.set_selectedIndex(list.get_childCount() - 1);
  }
  if (int shown = list.get_selectedIndex(); shown >= 0) list.scrollToView(shown);
}

}  // namespace Tolvaran
