/*
 * Lets the player choose a destination on the left and a party on the right, then sends that party
 * off. OnShowUpdate turns the opening arguments into place_ and worlds_, and showDestinations
 * lists them and chooses the first. SelectPlace and SelectWorld work out who may go and how many,
 * then hand the people to offer, which rebuilds the list. The limits have to be set before offer
 * runs, because it ends by counting the ticks against them. clickEntry and tick change the ticks,
 * and confirm reads the party from the list.
 */
#include "ui/windows/world/wnd_select_npc4_map.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_Bnt_SelectNpcItem.h"
#include "ui/bindings/UI_Btn_Check_new.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_HelpItemBnt.h"
#include "ui/bindings/UI_IllHandMenuItem.h"
#include "ui/bindings/UI_InfoDescriptionPanel.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/framework/enter_key.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/windows/pickers/npc_entries.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "ui/windows/world/wnd_world.h"
#include "world/enums/school_state.h"
#include "world/enums/world_enter_npc_flag.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/rpg_world_info_def.h"
#include "world/schools/school_globle_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

using Flag = g_emNpcSpecailFlag;
constexpr int LargestParty = 15, LargestAdventureParty = 30;

Str nobodyIsThere() { return TFMgr::Get("没有可用的弟子，请先派遣弟子抵达此处。\n在世真仙可以直接降临。"); }

// Copied, because SelectWorld removes people from the result and the map's own list has to stay
// whole.
List<Ref<Npc>> ourPeople() { return World::Instance->map->Things->GetPlayerActiveNpcs().copy(); }

// Gives a null list for a place without data. Both callers use the result unchecked and so rely on
// a null list acting as an empty one.
List<int> stayingAt(PlaceDef* place) {
  PlaceData* data = PlacesMgr::Instance->GetPlaceData(place->Name);
  return data ? data->Stay : nullptr;
}

// An immortal needs no journey.
bool CanBefall(Npc* npc) {
  return npc->get_Practice()->get_GongStateLevel() == g_emGongStageLevel::God2 && !npc->IsGod && npc->get_CanDoAction();
}

// The flags in refused are bits, and one match is enough to turn somebody away. With NoWorker and
// NoBody set, a worker is refused whatever their way, and a disciple whose way is Body is refused
// as well.
bool CheckNpc(Npc* npc, g_emWorldEnterNpcFlag refused) {
  auto refuses = [&](g_emWorldEnterNpcFlag kind, bool isSuch) { return (int(refused) & int(kind)) && isSuch; };
  using enum g_emWorldEnterNpcFlag;
  g_emGongKind way = npc->get_GongKind();
  return !refuses(NoDisciple, npc->get_IsDisciple()) && !refuses(NoWorker, npc->get_IsWaiMen()) &&
         !refuses(NoDao, way == g_emGongKind::Dao) && !refuses(NoBody, way == g_emGongKind::Body) &&
         !refuses(NoGod, way == g_emGongKind::God);
}

// Null is tested first because Npc::byId can find nobody for an id, and the tests after it read
// the npc.
bool canNeverGo(Npc* npc) {
  return !npc || !npc->IsValid || npc->get_IsDeath() || npc->get_IsPuppet() || npc->get_IsZombie() || npc->IsGod ||
         npc->get_IsVistor() || !npc->AtG || npc->HasSpecialFlag(Flag::EnterFightMapReal);
}

// Those who camp there, and whoever needs no journey.
List<Ref<Npc>> thoseWhoCanEnter(PlaceDef* place) {
  auto candidates = List<Ref<Npc>>::make();
  for (int id : stayingAt(place)) candidates.Add(Npc::byId(id));
  // The immortals come after those who camp there. The Contains test keeps an immortal who also
  // camps at the place from being listed twice.
  for (auto& npc : ourPeople())
    if (CanBefall(npc) && !candidates.Contains(npc)) candidates.Add(npc);
  // Runs last, so that it also drops the nulls left by ids that no longer lead to anybody.
  candidates.RemoveAll([](auto& npc) { return canNeverGo(npc); });
  return candidates;
}

void askToEnter(const Ref<PlaceDef>& place, const List<Ref<Npc>>& party) {
  Str names;
  for (auto& npc : party) {
    bool hasBlank = npc->GetName().sv().find(' ') != std::string_view::npos;
    // Names are parted by a blank, so a name that holds a blank itself gets a comma unless it is
    // the last. "Li Wei" and "Chen" become "Li Wei, Chen ".
    names += npc->GetName() + (hasBlank && npc != party[party.Count() - 1] ? ", " : " ");
  }
  Str question = formatText(TFMgr::Get("确定派遣弟子要进入{0}吗？\n\t参与弟子有：\n{1}"), place->DisplayName, names);
  const bool returnsAtOnce = RuntimeVar::get_Var()->OpenRealFightMapTime < 1;  // a mutation can keep the party away
  if (place->get_HasClassicFight() && returnsAtOnce)
    question += "\n" + TFMgr::Get("那里时辰照走；等他们离开，门派里仍是进去的那一刻。");
  // Wraps the whole question built so far, so the red warning stands below the note about time.
  if (place->get_HasClassicFight() && !TradeMgr::Instance->IsPlaceOpenBoard(place->Name))
    question =
        formatText("{0}\n[color=#990000]{1}[/color]", question, TFMgr::Get("未获得通行权，贸然进入将会受到攻击"));
  // The callback keeps its own references to the place and the party, since the window may have
  // changed its choice by the time the answer comes. A place without a classic fight is entered as
  // the world of adventures named by its RPGFightMap.
  Prompt::confirm(question, [place, party] {
    if (place->get_HasClassicFight())
      FightMapMgr::Instance->Change2FightMap(party, place->Name);
    else
      RPGMapMgr::Instance->EnterRPGWorld(party, place->RPGFightMap, place->Name);
  });
}

}  // namespace

// An empty answer means that no sect bars the way, which includes a place without data, without a
// sect or without a classic fight, and one whose sect has submitted. When a sect is both closed
// and has locked its place, the closed state gives the reason.
Str Wnd_SelectNpc4Map::whyShut(PlaceDef* place) {
  PlaceData* data = PlacesMgr::Instance->GetPlaceData(place->Name);
  if (!data || data->School < 1 || !place->get_HasClassicFight()) return nullptr;
  SchoolPower* owner = SchoolGlobleMgr::Instance->GetSchoolPower(data->School);
  if (!owner || owner->IsSubmission()) return nullptr;
  if (owner->State == g_emSchoolState::Close) return TFMgr::Get("此门派已经闭关戒严，暂时无法进入。");
  return owner->LockPlace > 0 ? TFMgr::Get("此地已封山戒严，暂时无法进入。") : Str();
}

// Tells only whether somebody could go. It does not ask whyShut, so a place barred by its sect can
// still give true here.
bool Wnd_SelectNpc4Map::canBeEntered(PlaceDef* place) { return !thoseWhoCanEnter(place).empty(); }
void Wnd_SelectNpc4Map::ShowPlace(const Str& place) { showWindow<Wnd_SelectNpc4Map>(place); }
void Wnd_SelectNpc4Map::ShowRPGWorld(const List<Str>& worlds) { get_Instance()->ShowOrUpdate({Value(Str()), worlds}); }

void Wnd_SelectNpc4Map::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  UIInfo->people()->set_selectionMode(UI::SelectionMode::Multiple);
  UIInfo->people()->onClickItem().add(this, &Wnd_SelectNpc4Map::clickEntry);
  // The tick box belongs to the window and not to a row, so it has to be moved again when the list
  // scrolls.
  UIInfo->people()->on(UI::EventType::Scroll).add([this] {
    bringTickTo(UIInfo->people(), curNpcPageIndex, UIInfo->tickGroup());
  });
  UIInfo->okButton()->onClick().add(this, &Wnd_SelectNpc4Map::confirm);
  UIInfo->tickBox()->onClick().add(this, &Wnd_SelectNpc4Map::tick);
  UIInfo->tickBox()->caption()->set_text(TFMgr::Get("已选"));
  enterPresses(this, UIInfo->okButton());
}

void Wnd_SelectNpc4Map::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& adventures = *RPGMapMgr::Instance;
  auto [place, listed] = openedWith<Wnd_SelectNpc4Map>(objs);
  place_ = place.empty() ? nullptr : PlacesMgr::Instance->GetPlaceDef(place);
  worlds_ = List<Ref<RPGWorldInfoDef>>::make();
  // Worlds listed by the caller are shown even if they are not unlocked. Without such a list, the
  // worlds of the place are taken and the locked ones left out.
  for (auto& name : listed ? listed : adventures.GetWorldsInPlace(place)) {
    RPGWorldInfoDef* world = RPGMapMgr::WorldInfos.get(name);
    if (!world)
      KLog::Err("there is no world of adventures called {0}", name);
    else if (listed || adventures.IsWorldUnlock(name))
      worlds_.Add(world);
  }
  // Both choices are forgotten before showDestinations, because SelectPlace and SelectWorld return
  // at once for what is already chosen. Without this, opening the window again on the same world
  // would leave its list empty.
  selectworld = nullptr;
  placeIsChosen_ = false;
  MaxCount = 0;
  // Clears what the last showing left behind, and is what stays on screen when there is nowhere to
  // go.
  offer({}, titleOrDefault({}), "", {});
  showDestinations();
  BringToFront();
}

// --- Where to ---

void Wnd_SelectNpc4Map::showDestinations() {
  std::vector<Destination> places, worlds;
  if (place_ && place_->get_HasFight())
    places.push_back({place_->DisplayName, place_->Desc, [this] { SelectPlace(place_); }});
  for (auto& world : worlds_) worlds.push_back({world->Title, world->Desc, [this, world] { SelectWorld(world); }});
  UIInfo->categories()->removeChildrenToPool();
  addCategory(TFMgr::Get("探索"), "place", places);
  addCategory(TFMgr::Get("冒险"), "world", worlds);
  if (places.empty() && worlds.empty()) return;
  (places.empty() ? worlds : places)[0].choose();
  // choose() fills the right side but marks no row, so the mark is set here. Empty categories are
  // not added, so child 0 is the category that the chosen destination came from.
  as<UI_IllHandMenuItem>(UIInfo->categories()->getChildAt(0))->m_childitem->set_selectedIndex(0);
}

void Wnd_SelectNpc4Map::addCategory(const Str& title, const Str& key, const std::vector<Destination>& destinations) {
  if (destinations.empty()) return;
  auto category = as<UI_IllHandMenuItem>(UIInfo->categories()->addItemFromPool());
  category->set_data(key);
  category->head()->set_title(title);
  category->shareBar()->set_visible(false);
  category->shareText()->set_visible(false);
  auto& entries = *category->m_childitem;
  entries.set_selectionMode(UI::SelectionMode::Single);
  // Categories come from a pool and may still hold the rows and the mark of their earlier use.
  entries.clearSelection();
  entries.removeChildrenToPool();
  for (auto& destination : destinations) {
    auto entry = entries.addItemFromPool();
    entry->set_text(destination.title);
    entry->set_tooltip(destination.description);
    // set replaces the handler a pooled row may still carry, where add would leave the old
    // destination to be chosen too.
    entry->onClick().set([this, category, choose = destination.choose] {
      // Each category marks its rows on its own, so the others are cleared by hand to leave one
      // mark in the window.
      for (int i = 0; i < UIInfo->categories()->get_childCount(); ++i)
        if (auto other = as<UI_IllHandMenuItem>(UIInfo->categories()->getChildAt(i)); other != category)
          other->m_childitem->clearSelection();
      choose();
    });
  }
}

void Wnd_SelectNpc4Map::SelectPlace(PlaceDef* place) {
  // A second click on the chosen place changes nothing, so the ticks made so far are kept.
  if (std::exchange(placeIsChosen_, true)) return;
  // confirm takes the way of the place only while no world is set, and the same world can then be
  // chosen again later.
  selectworld = nullptr;
  Str reason = whyShut(place);
  // For a shut place nobody is gathered, and the sect's reason is shown rather than the one about
  // missing people.
  auto candidates = reason.empty() ? thoseWhoCanEnter(place) : List<Ref<Npc>>::make();
  if (reason.empty() && candidates.empty()) reason = nobodyIsThere();
  MinCount = 1;
  // Twenty candidates give 15 and four give 4. With none the limit is 0, below MinCount, so the
  // button stays off.
  MaxCount = std::min(candidates.Count(), LargestParty);
  offer(candidates, place->DisplayName, place->Desc, reason);
}

void Wnd_SelectNpc4Map::SelectWorld(RPGWorldInfoDef* world) {
  // selectworld takes the new world here, before the filter below, because WorldNpcCheck reads its
  // flags.
  if (std::exchange(selectworld, world) == world) return;
  placeIsChosen_ = false;
  // A minimum of 0 becomes 1 and a maximum of 40 becomes 30. The number of candidates does not
  // lower the maximum here, as it does for a place.
  MinCount = std::max(world->MinEnterNpc, 1);
  MaxCount = std::min(world->MaxEnterNpc, LargestAdventureParty);
  List<Ref<Npc>> candidates = ourPeople();
  candidates.RemoveAll([this](auto& npc) { return canNeverGo(npc) || !WorldNpcCheck(npc); });
  Str reason = !candidates.empty() ? Str() : place_ ? nobodyIsThere() : TFMgr::Get("无可用弟子");
  offer(candidates, world->Title, world->Desc, reason);
}

bool Wnd_SelectNpc4Map::WorldNpcCheck(Npc* npc) const {
  if (!CheckNpc(npc, selectworld->EnterFlag) || Wnd_World::MustStayInMap(npc) || npc->isFighting()) return false;
  // From a place, those who camp there or need no journey may go. Without a place, whoever is
  // hidden or out exploring is left out.
  if (place_) return CanBefall(npc) || stayingAt(place_).Contains(npc->ID);
  return !npc->get_IsHide() && !npc->HasSpecialFlag(Flag::MapExploring);
}

// --- Who ---

// Ticks are places in the list, so they go with it.
void Wnd_SelectNpc4Map::offer(List<Ref<Npc>> candidates, const Str& title, const Str& description,
                              const Str& whyNobody) {
  auto& ui = *UIInfo;
  selectedNpcIndex.clear();
  ui.m_Info->set_selectedIndex(0);
  ui.people()->clearSelection();
  ui.people()->removeChildrenToPool();
  // Sorted before the rows are made, because the ticks and the opened page refer to people by
  // their row.
  sortDisciplesFirst(candidates);
  for (int i = 0; i < candidates.Count(); ++i)
    addNpcEntry(ui.people(), candidates[i], i)->set_greyed(Wnd_World::MustStayInMap(candidates[i]));
  ui.m_frame->set_title(title);
  ui.description()->set_text(description);
  ui.description()->get_scrollPane()->scrollTop();
  ui.whyNobody()->set_text(whyNobody);
  ui.nobodyBox()->set_visible(!whyNobody.empty());
  ui.hint()->set_visible(whyNobody.empty());
  showCount();
}

// A click only opens the page; the box that comes with it takes somebody along.
void Wnd_SelectNpc4Map::clickEntry(UI::Event* event) {
  auto& ui = *UIInfo;
  auto entry = clickedEntry<UI_Bnt_SelectNpcItem>(event);
  int position = ui.people()->getChildIndex(entry);
  // The list takes several selections, so a click may change the mark of the row. This puts it
  // back to what the ticks say.
  entry->set_selected(selectedNpcIndex.contains(position));
  Npc* npc = Npc::byId(entry->get_data());
  if (!npc) return;
  // Returns before curNpcPageIndex changes, so the tick box stays with the person opened before.
  if (entry->get_greyed()) return Stage::Get().ShowTip(Wnd_World::MustStayInMapReason(npc));
  curNpcPageIndex = position;
  highlightOnly(ui.people(), position);
  ui.m_Info->set_selectedIndex(1);
  bringTickTo(ui.people(), position, ui.tickGroup());
  offerTick(ui.tickBox(), selectedNpcIndex.contains(position));
  ui.details()->text()->m_title->set_text(
      formatText(TFMgr::Get("姓名:{0}\n{1}\n{2}"), npc->GetName(), describeForChoice(npc), Str()));
  ui.m_readiness->text()->m_title->set_text(readinessOf(*npc));
}

void Wnd_SelectNpc4Map::tick() {
  takeTicked(UIInfo->people(), curNpcPageIndex, *UIInfo->tickBox(), selectedNpcIndex, MaxCount);
  showCount();
}

void Wnd_SelectNpc4Map::showCount() {
  int count = int(selectedNpcIndex.size());
  // With limits of 2 and 5, the button works for 2 to 5 ticks. Since MinCount is at least 1, an
  // empty party cannot set out.
  UIInfo->okButton()->set_enabled(count >= MinCount && count <= MaxCount);
  UIInfo->countText()->set_text(countText(count, MinCount, MaxCount));
  Str missing = UIInfo->people()->get_childCount() > 0 ? howToTake(count, MinCount) : Str();
  // Too few people is the more urgent message; who is unarmed is told only when howToTake has
  // nothing to say.
  UIInfo->m_missing->set_text(missing.empty() ? whoIsUnarmed(UIInfo->people()) : missing);
}

void Wnd_SelectNpc4Map::confirm() {
  auto party = List<Ref<Npc>>::make();
  // The party is read from the rows' own ids, and anybody who no longer exists is passed over.
  for (int id : selectedData(UIInfo->people()))
    if (Npc* npc = Npc::byId(id)) party.Add(npc);
  if (party.empty()) return;
  // A world is entered at once and without the name of a place, even when the window was opened
  // from one. A place asks first.
  if (selectworld)
    RPGMapMgr::Instance->EnterRPGWorld(party, selectworld->Name, {});
  else
    askToEnter(place_, party);
}

}  // namespace Tolvaran

#include "ui/windows/world/wnd_select_npc4_map.inc"
