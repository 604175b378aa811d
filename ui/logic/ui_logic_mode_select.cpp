/*
 * Keeps what is selected on the map and turns clicks into changes of it. A click clears the old
 * selection, offers itself to what windows draw on the map, then gathers the candidates on the
 * cell and chooses one by chooseIndex, which moves on when the same cell is clicked again.
 * SelectThings, CurSelectArea and CurSelectType describe one selection and change together,
 * through DoClear, add, toggle and choose. Those helpers leave the display alone, so callers
 * follow them with announce or showSelection.
 */
#include "ui/logic/ui_logic_mode_select.h"

#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "engine/input/pointer.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/enums/grid_dir.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "save/globle_data_mgr.h"
#include "save/player_settings.h"
#include "things/buildings/building_thing.h"
#include "things/enums/select_thing_sort.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "view/map/map_camera.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using Engine::Input, Engine::KeyCode;
using Sort = g_emSelectThingSort;

namespace {

constexpr double DoubleClickSeconds = 0.3;
constexpr Vec3 Reach{0.25f, 0.25f, 0};  // somebody this near to a click is meant, too

// Where something lies under a name, a click means that.
bool isBare(int key) {
  auto& map = *World::Instance->map;
  // The key has to be valid before the things are asked about it.
  return map.CheckKeyVaild(key) && map.Things->GetVirtualBuildings(key).empty() &&
         std::ranges::none_of(std::array{g_emThingType::Item, g_emThingType::Building, g_emThingType::Plant},
                              [&](auto type) { return map.Things->GetThingAtGrid(key, type); });
}

}  // namespace

bool UILogicMode_Select::shift() { return Input::held(KeyCode::LeftShift); }

Sort UILogicMode_Select::GetThingSelectType(Thing* t) {
  switch (t ? t->ThingType : g_emThingType::None) {
    case g_emThingType::Npc: return Sort::Npc;
    case g_emThingType::Item: return Sort::Item;
    case g_emThingType::Plant: return Sort::Plant;
    case g_emThingType::Building: return Sort::Building;
    default: return Sort::None;
  }
}

// --- Clicks ---

std::vector<UILogicMode_Select::Candidate> UILogicMode_Select::candidates(Vec3 position, int key, Npc* named) const {
  // The order of the list matters, as a first click takes index 0: persons, then item, building,
  // plant, one virtual building, and areas last.
  std::vector<Candidate> found;
  auto addThing = [&](Thing* t) {
    // Several figures can lead to the same thing, such as a body and its part, and it is offered
    // once. A failed lookup gives null and is dropped here. JustThing other than 0 lets a single
    // ID through.
    bool known = std::any_of(found.begin(), found.end(), [t](auto& c) { return c.thing == t; });
    if (t && !known && (JustThing == 0 || t->ID == JustThing)) found.push_back({t, {}, GetThingSelectType(t)});
  };
  for (auto& npc : NpcView::Between(position - Reach, position + Reach, named)) {
    if (npc->get_IsHide() || !npc->get_IsSelectAble() || !npc->AtG) continue;
    // A part stands for its owner, and a dead person whose body is kept as a building stands for
    // that building.
    if (npc->get_IsPart())
      addThing(ThingMgr::Instance->FindThingByID(npc->ParentID));
    else if (npc->get_IsDeath() && npc->BodyBuildingID > 0)
      addThing(ThingMgr::Instance->FindThingByID(npc->BodyBuildingID));
    else
      addThing(npc);
  }
  auto map = World::Instance->map.get();
  if (!map->CheckKeyVaild(key)) return found;
  bool dark = map->IsInDark(key);
  const int above = GridMgr::Inst->GetGrid(key, g_emGridDir::Up);
  // The cell above has to be dark too before a person counts as standing in full darkness.
  const bool allDark = dark && map->CheckKeyVaild(above) && map->IsInDark(above);
  // An attacker in full darkness is returned alone, so nothing else there is offered beside him.
  for (auto& one : found)
    if (allDark && one.sort == Sort::Npc && one.thing->FightBody && one.thing->FightBody->IsAttacker) return {one};
  // In the dark, items, buildings and plants are left out, while the persons found above stay.
  for (auto type : {g_emThingType::Item, g_emThingType::Building, g_emThingType::Plant})
    if (auto t = map->Things->GetThingAtGrid(key, type); !dark && t && t->get_IsSelectAble() && !t->get_IsHide())
      addThing(t);
  for (auto& building : map->Things->GetVirtualBuildings(key))
    if (building->get_IsSelectAble()) {
      addThing(building);
      break;
    }
  // Areas are no choice when a certain thing is demanded or during a fight.
  if (JustThing || World::Instance->GameMode == g_emGameMode::Fight) return found;
  static constexpr std::pair<const char*, Sort> Areas[] = {
      {"Storage", Sort::StorageSpace},     {"Plant", Sort::PlantSpace}, {"DisciplePlant", Sort::PlantSpace},
      {"Room", Sort::RoomSpace},           {"Tang", Sort::TangSpace},   {"Breeding", Sort::BreedingSpace},
      {"MapFlagArea", Sort::MapFlagSpace}, {"Trade", Sort::TradeSpace}};
  for (auto [type, sort] : Areas)
    if (auto area = AreaMgr::Instance->CheckArea(key, type)) found.push_back({{}, area, sort});
  return found;
}

void UILogicMode_Select::OnClickMap(Vec3 position, int key, int button) {
  if (UILogicMgr::Instance->m_Global->IsCheckTips) return;
  if (UILogicMgr::Instance->StartInUi && GameWatch::Instance()->Mode == g_emGameMode::EditorRPG) return;
  // A press that has become a drag is no click, and JustThing at -1 switches clicks off
  // altogether.
  if (button == 0 && !beginpos_ && JustThing != -1) DoSelectKey(position, key, button, false);
}

void UILogicMode_Select::DoSelectKey(Vec3 position, int key, int button, bool onlyselect) {
  double now = Engine::Time::real();
  bool again = key == lastk_;
  // A double click needs the same cell, less than 0.3 seconds and something selected by the first
  // click.
  if (again && !onlyselect && now - lastclick_ < DoubleClickSeconds && (get_CurSelectThing() || CurSelectArea)) {
    chooseIndex = 0;
    // Keeps a third quick click from counting as another double: after clicks at 10.0 and 10.2,
    // one at 10.3 measures 11.3 seconds from -1.
    lastclick_ = -1;
    if (!inLesson()) DoubleClickThing(nullptr);
    return;
  }
  bool sameAgain = shift() && !CurSelectArea;  // Shift takes back what the last click has taken
  // Another cell, or nothing selected, starts at the first candidate. A slow second click moves to
  // the next, so three candidates come as 0, 1, 2 and then 0 again. With Shift the index stays, so
  // that the same one is toggled.
  if (!again || !(sameAgain || get_CurSelectThing() || CurSelectArea))
    chooseIndex = 0;
  else if (!sameAgain)
    ++chooseIndex;
  lastclick_ = now;
  lastk_ = CurSelectKey = key;
  // Copied before clearing, because Shift builds on the old selection further down.
  auto before = SelectThings.copy();
  onlyselect ? DoClear() : ClearSelect();
  // A window's drawing takes the whole click. The old selection is gone by then.
  if (clickSources(position, key, button)) return;
  Npc* named = !onlyselect && isBare(key) ? ModeScreen::whoseNameIsAt(position) : nullptr;
  auto found = candidates(position, key, named);
  if (found.empty()) ModeScreen::showThingTip(nullptr);
  // With Shift and a person selected, the first person of the same sort on the cell joins or
  // leaves the old selection, whatever chooseIndex says.
  if (shift() && before.Count() && as<Npc>(before[0])) {
    auto joins = [&](const Candidate& one) { return as<Npc>(one.thing) && IsSameThing(before[0], one.thing, false); };
    if (auto one = std::ranges::find_if(found, joins); one != found.end()) {
      replace(before);
      toggle(one->thing);
      lastk_ = 0;  // the next click there means this person alone
      if (!onlyselect) ModeScreen::showSelection(SelectThings, nullptr);
      return;
    }
  }
  // Wraps round past the last candidate, and also covers a list that has become shorter since the
  // last click.
  if (chooseIndex >= int(found.size())) chooseIndex = 0;
  if (!found.empty()) choose(found[chooseIndex], before, onlyselect);
  if (!onlyselect) announce();
  found.size() > 1 && get_NeedOpenTargetSelect() ? offer(found, onlyselect) : ModeScreen::hideCandidates();
  if (ChooseAction) ChooseAction();
}

bool UILogicMode_Select::get_NeedOpenTargetSelect() const {
  // The list of what lies under the pointer is on once the settings have been seen; before that nobody would know how
  // to be rid of it.
  return !inLesson() && GlobleDataMgr::Instance &&
         GlobleDataMgr::Instance->GetInt(PlayerSettings::UITargetSelect.key) == 1;
}

void UILogicMode_Select::offer(const std::vector<Candidate>& found, bool quiet) {
  List<Str> names;
  for (auto& one : found) names.Add(one.thing ? one.thing->GetName() : one.area->Name);
  // The list is captured by value, as the choice is made long after this call has ended.
  auto pick = [this, found, quiet](int index) {
    double now = Engine::Time::real();
    // Has to be worked out before lastclick_ and chooseIndex are overwritten. Picking the entry
    // that is already chosen, quickly, counts as a double click.
    bool twice = index == chooseIndex && now - lastclick_ < DoubleClickSeconds;
    lastclick_ = now;
    chooseIndex = index;
    DoClear();
    choose(found[index], {}, quiet);
    if (!quiet) twice ? DoubleClickThing(nullptr) : announce();
    if (ChooseAction) ChooseAction();
    // Shows the list again with the new entry marked, which also hands over a new callback.
    offer(found, quiet);
  };
  ModeScreen::showCandidates(GridMgr::Inst->Grid2Pos(CurSelectKey) + Vec3(0.4f, 0.4f), names, chooseIndex, pick);
}

// --- What windows draw on the map ---

void UILogicMode_Select::AddVirtualSelect(ISelectAdditionUpdate* source) {
  if (!sources_.Contains(source)) sources_.Add(source);
}

bool UILogicMode_Select::clickSources(Vec3 position, int key, int button) {
  // Runs over a copy, since a click may add or remove sources. The first one that reports a hit
  // gets the click, and later ones aren't asked.
  for (auto& source : sources_.copy())
    if (Value hit = source->Check(position, key); !hit.isNull()) {
      CurSelectType = Sort::Virtual;
      source->Click(position, key, button, hit);
      return true;
    }
  return false;
}

void UILogicMode_Select::OnUpdate(int key, float dt) {
  // Nothing is updated while the pointer is over the interface.
  if (sources_.empty() || (Engine::Pointer::overInterface && Engine::Pointer::overInterface(Input::pointer()))) return;
  for (auto& source : sources_.copy())
    if (source->Update(key, dt)) return;
}

// --- Going back ---

void UILogicMode_Select::RightClick_Global() {
  ModeScreen::cancelSelection(true);
  ClearSelect();
}

void UILogicMode_Select::Esc_Global() {
  // One press closes one thing: a panel, then the selection, and with neither the system menu
  // opens.
  if (ModeScreen::closeOnePanel()) return;
  get_CurSelectThing() || CurSelectArea ? ClearSelect() : ModeScreen::openSystemMenu();
}

bool UILogicMode_Select::Esc_Global_HasAction() {
  return get_CurSelectThing() || CurSelectArea || ModeScreen::hasOpenPanel();
}

void UILogicMode_Select::choose(const Candidate& chosen, const List<Ref<Thing>>& before, bool quiet) {
  Thing* t = chosen.thing;
  CurSelectArea = chosen.area;
  // With Shift, something of the same sort as the first selected thing is added to the old
  // selection or taken out of it; anything else is selected alone.
  if (t && shift() && before.Count() && (before[0] == t || IsSameThing(t, before[0], true))) {
    replace(before);
    toggle(t);
    // Remove fails if the toggle has just taken t out, so only a newly added thing of another def
    // moves to the front.
    if (t->def != before[0]->def && SelectThings.Remove(t)) SelectThings.Insert(0, t);  // its buttons are offered
  } else if (t) {
    add(t);
  }
  // Read from the selection and not from t, because the toggle may have removed t.
  CurSelectType = t ? GetThingSelectType(get_CurSelectThing()) : chosen.sort;
  if (t && !quiet && chosen.sort == Sort::Npc) {
    t->FixPosition();
    EventMgr::Instance->EventTrigger(g_emEvent::SelectNpc, t);
  }
  // This event is sent for a quiet choice as well, unlike the one for persons.
  if (t && TongLingMgr::Instance->IsJingGuai(t->ID)) EventMgr::Instance->EventTrigger(g_emEvent::SelectJG, t);
}

// --- The selection ---

void UILogicMode_Select::announce() {
  ModeScreen::showSelection(SelectThings, CurSelectArea);
  Thing* only = SelectThings.Count() == 1 ? get_CurSelectThing() : nullptr;
  ModeScreen::showThingTip(only, true);
  // The search stays open only for a single thing that it can point out.
  if (!only || !ModeScreen::pointOut(only)) ModeScreen::closeSearch();
}

void UILogicMode_Select::add(Thing* t) {
  // A thing already in the list isn't entered twice, but it is marked again and added still goes
  // up.
  if (!SelectThings.Contains(t)) SelectThings.Add(t);
  t->Selected(true);
  ++added;
}

void UILogicMode_Select::toggle(Thing* t) {
  if (!SelectThings.Remove(t)) return add(t);
  t->Selected(false);
}

void UILogicMode_Select::replace(const List<Ref<Thing>>& things) {
  // Own references are taken first, as things may be the very list that DoClear empties.
  List<Ref<Thing>> kept(things.begin(), things.end());
  DoClear();
  for (auto& t : kept) add(t);
  CurSelectType = GetThingSelectType(get_CurSelectThing());
}

// Resets the selection without touching the display, the camera or a pending order; ClearSelect
// does that on top.
void UILogicMode_Select::DoClear() {
  for (auto& t : SelectThings) t->Selected(false);
  SelectThings.Clear();
  CurSelectArea = nullptr;
  CurSelectType = {};
}

void UILogicMode_Select::ClearSelect() {
  DoClear();
  selectAllSame = false;
  if (MapCamera::Instance) MapCamera::Instance->LockAtThing(nullptr);
  ModeScreen::showSelection(SelectThings, nullptr);
  ModeScreen::cancelSelection(false);  // ends an order that is being chosen, too
}

void UILogicMode_Select::SelectNpcs(const List<Ref<Thing>>& npcs) {
  // Forgets the last clicked cell, so the next click there starts at the first candidate.
  lastk_ = 0;
  replace(npcs);
  ModeScreen::showSelection(SelectThings, nullptr);
}

void UILogicMode_Select::DoSelectThing(Thing* t, bool clear) {
  if (SelectLock) return;
  // Whoever goes back to a cell after looking at something else means the first there again, not the next.
  if (t != get_CurSelectThing()) lastk_ = 0;
  // The lighter clearing leaves the camera and an order that is being chosen as they are.
  clear ? ClearSelect() : DoClear();
  if (!t) return;
  CurSelectKey = t->Key;
  // The empty list of former things keeps a held Shift from joining t to the last selection.
  choose({t, {}, GetThingSelectType(t)}, {}, false);
  ModeScreen::showSelection(SelectThings, nullptr);
  ModeScreen::showThingTip(t, true);  // what the last one is told by doesn't stay
}

// 0 is nobody the player can select this way. Otherwise the first match counts: visitor 1,
// IsLingShou 3, thinkable animal 4, and 2 for those left over.
int UILogicMode_Select::GetSelectPlayerType(Npc* npc) {
  if (!npc || !npc->get_IsPlayerThing() || npc->get_IsPuppet() || npc->IsCorpse || npc->get_IsZombie() ||
      npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_CANTSELECT))
    return 0;
  return npc->get_IsVistor() ? 1 : npc->get_IsLingShou() ? 3 : npc->get_ThinkableAnimal() ? 4 : 2;
}

bool UILogicMode_Select::SelectNpc(OrNull<Thing> npc) {
  // Joins persons only with Shift held and both of type 2. False tells the caller that nothing was
  // changed here.
  if (!shift() || GetSelectPlayerType(as<Npc>(get_CurSelectThing())) != 2 || GetSelectPlayerType(as<Npc>(npc)) != 2)
    return false;
  ModeScreen::cancelSelection(true);
  toggle(npc);
  ModeScreen::showSelection(SelectThings, nullptr);
  return true;
}

void UILogicMode_Select::CancelSelect(Thing* t) {
  // Needed because toggle would add a thing that isn't selected.
  if (!SelectThings.Contains(t)) return;
  toggle(t);
  CurSelectType = GetThingSelectType(get_CurSelectThing());
  ModeScreen::showSelection(SelectThings, nullptr);
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_select.inc"
