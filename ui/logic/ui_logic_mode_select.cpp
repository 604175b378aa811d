#include "ui/logic/ui_logic_mode_select.h"

#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using Engine::Input, Engine::KeyCode;
using Sort = g_emSelectThingSort;

namespace {

constexpr double DoubleClickSeconds = 0.3;
constexpr Vec3 Reach{0.25f, 0.25f, 0};  // somebody this near to a click is meant, too

bool shift() { return Input::held(KeyCode::LeftShift); }

}  // namespace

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

std::vector<UILogicMode_Select::Candidate> UILogicMode_Select::candidates(Vec3 position, int key) const {
  std::vector<Candidate> found;
  auto addThing = [&](Thing* t) {
    bool known = std::any_of(found.begin(), found.end(), [t](auto& c) { return c.thing == t; });
    if (t && !known && (JustThing == 0 || t->ID == JustThing)) found.push_back({t, {}, GetThingSelectType(t)});
  };
  for (auto& npc : NpcView::Between(position - Reach, position + Reach)) {
    if (npc->get_IsHide() || !npc->get_IsSelectAble() || !npc->AtG) continue;
    if (npc->get_IsPart())
      addThing(ThingMgr::Instance->FindThingByID(npc->ParentID));
    else if (npc->get_IsDeath() && npc->BodyBuildingID > 0)
      addThing(ThingMgr::Instance->FindThingByID(npc->BodyBuildingID));
    else
      addThing(npc);
  }
  auto map = World::Instance->map.get();
  if (!map->CheckKeyVaild(key) || map->IsInDark(key)) return found;
  for (auto type : {g_emThingType::Item, g_emThingType::Building, g_emThingType::Plant})
    if (auto t = map->Things->GetThingAtGrid(key, type); t && t->get_IsSelectAble() && !t->get_IsHide()) addThing(t);
  for (auto& building : map->Things->GetVirtualBuildings(key))
    if (building->get_IsSelectAble()) {
      addThing(building);
      break;
    }
  if (JustThing) return found;
  static constexpr std::pair<const char*, Sort> Areas[] = {
      {"Storage", Sort::StorageSpace},     {"Plant", Sort::PlantSpace}, {"DisciplePlant", Sort::PlantSpace},
      {"Room", Sort::RoomSpace},           {"Tang", Sort::TangSpace},   {"Breeding", Sort::BreedingSpace},
      {"MapFlagArea", Sort::MapFlagSpace}, {"Trade", Sort::TradeSpace}};
  for (auto [type, sort] : Areas)
    if (auto area = AreaMgr::Instance->CheckArea(key, type)) found.push_back({{}, area, sort});
  return found;
}

void UILogicMode_Select::OnClickMap(Vec3 position, int key, int button) {
  if (button == 0 && !beginpos_ && JustThing != -1) DoSelectKey(position, key, button, false);
}

void UILogicMode_Select::DoSelectKey(Vec3 position, int key, int, bool onlyselect) {
  double now = Engine::Time::real();
  bool again = key == lastk_;
  if (again && !onlyselect && now - lastclick_ < DoubleClickSeconds && get_CurSelectThing()) {
    chooseIndex = 0;
    lastclick_ = -1;
    return DoubleClickThing(nullptr);
  }
  chooseIndex = again && (get_CurSelectThing() || CurSelectArea) ? chooseIndex + 1 : 0;
  lastclick_ = now;
  lastk_ = CurSelectKey = key;
  List<Ref<Thing>> before(SelectThings.begin(), SelectThings.end());
  auto found = candidates(position, key);
  onlyselect ? DoClear() : ClearSelect();
  if (chooseIndex >= int(found.size())) chooseIndex = 0;
  if (!found.empty()) choose(found[chooseIndex], before, onlyselect);
  if (ChooseAction) ChooseAction();
}

void UILogicMode_Select::choose(const Candidate& chosen, const List<Ref<Thing>>& before, bool quiet) {
  Thing* t = chosen.thing;
  CurSelectArea = chosen.area;
  if (t && shift() && before.Count() && (before[0] == t || IsSameThing(t, before[0], true))) {
    replace(before);
    toggle(t);
  } else if (t) {
    add(t);
  }
  CurSelectType = t ? GetThingSelectType(get_CurSelectThing()) : chosen.sort;
  if (t && !quiet && chosen.sort == Sort::Npc) {
    t->FixPosition();
    EventMgr::Instance->EventTrigger(g_emEvent::SelectNpc, t);
  }
  if (t && TongLingMgr::Instance->IsJingGuai(t->ID)) EventMgr::Instance->EventTrigger(g_emEvent::SelectJG, t);
}

// --- The selection ---

void UILogicMode_Select::add(Thing* t) {
  if (!SelectThings.Contains(t)) SelectThings.Add(t);
  t->Selected(true);
}

void UILogicMode_Select::toggle(Thing* t) {
  if (!SelectThings.Remove(t)) return add(t);
  t->Selected(false);
}

void UILogicMode_Select::replace(const List<Ref<Thing>>& things) {
  List<Ref<Thing>> kept(things.begin(), things.end());
  DoClear();
  for (auto& t : kept) add(t);
  CurSelectType = GetThingSelectType(get_CurSelectThing());
}

void UILogicMode_Select::DoClear() {
  for (auto& t : SelectThings) t->Selected(false);
  SelectThings.Clear();
  CurSelectArea = nullptr;
  CurSelectType = {};
}

void UILogicMode_Select::ClearSelect() {
  DoClear();
  if (MapCamera::Instance) MapCamera::Instance->LockAtThing(nullptr);
}

void UILogicMode_Select::SelectNpcs(const List<Ref<Thing>>& npcs) { replace(npcs); }

void UILogicMode_Select::SelectThing(Thing* t) {
  if (SelectLock) return;
  ClearSelect();
  if (!t) return;
  CurSelectKey = t->Key;
  choose({t, {}, GetThingSelectType(t)}, {}, false);
}

bool UILogicMode_Select::SelectNpc(Npc* npc) {
  auto plainDisciple = [](Thing* t) {
    auto who = as<Npc>(t);
    return who && who->get_IsRealPlayerThing() && who->get_IsAlive() && who->get_CanDoDiscipleWork();
  };
  if (!shift() || !plainDisciple(get_CurSelectThing()) || !plainDisciple(npc)) return false;
  toggle(npc);
  return true;
}

void UILogicMode_Select::CancelSelect(Thing* t) {
  if (SelectThings.Contains(t)) toggle(t);
}

// --- All like things in sight ---

bool UILogicMode_Select::IsSameThing(Thing* t, Thing* ot, bool click) const {
  if (!t || !ot || t == ot || !ot->IsValid || !ot->AtG || ot->ThingType != t->ThingType) return false;
  bool anyItem = click && t->ThingType == g_emThingType::Item;
  if (!anyItem && ot->def != t->def) return false;
  if (ot->get_IsHide() || !ot->get_IsSelectAble() || ot->get_InDark()) return false;
  if (MapCamera::Instance && !MapCamera::Instance->InScreenAccurate(ot->Pos)) return false;
  if (t->Camp != ot->Camp && t->Camp != g_emFightCamp::None && ot->Camp != g_emFightCamp::None) return false;
  if (auto item = as<ItemThing>(t)) return item->InWhoseBag <= 0 && item->InWhoseHand <= 0;
  if (auto plant = as<PlantThing>(t)) return plant->get_IsAlive() == static_cast<PlantThing*>(ot)->get_IsAlive();
  if (auto building = as<BuildingThing>(t))
    return building->get_BuildingState() == static_cast<BuildingThing*>(ot)->get_BuildingState();
  auto npc = as<Npc>(t);
  if (!npc) return true;
  auto gone = [](Npc& who) { return who.IsCorpse || who.get_IsLingering(); };
  auto guest = [](Npc& who) { return who.get_IsVistor() || who.Camp == g_emFightCamp::Friend; };
  auto& other = *static_cast<Npc*>(ot);
  if (npc->get_RaceType() != other.get_RaceType() || npc->get_IsLingShou() != other.get_IsLingShou() ||
      npc->get_ThinkableAnimal() != other.get_ThinkableAnimal() || gone(*npc) != gone(other))
    return false;
  if (gone(*npc)) return guest(*npc) == guest(other);
  return npc->get_IsVistor() == other.get_IsVistor() && npc->get_IsPuppet() == other.get_IsPuppet();
}

List<Ref<Thing>> UILogicMode_Select::FindSameThings(Thing* t) const {
  List<Ref<Thing>> found{t};
  auto& spirits = *TongLingMgr::Instance;
  if (spirits.GetTongLingData(t->ID)) return found;
  for (auto& other : ThingMgr::Instance->GetThingList(t->ThingType))
    if (IsSameThing(t, other, false) && !spirits.GetTongLingData(other->ID)) found.Add(other);
  std::stable_sort(found.items().begin(), found.items().end(), [t](auto& a, auto& b) {
    return GridMgr::Inst->sqrDistance(t->Key, a->Key) < GridMgr::Inst->sqrDistance(t->Key, b->Key);
  });
  return found;
}

void UILogicMode_Select::DoubleClickThing(Thing* t) {
  if (t) SelectThing(t);
  Thing* first = get_CurSelectThing();
  if (!first) return;
  auto same = FindSameThings(first);
  if (SelectThings.Count() < 2) DoClear();
  for (auto& other : same) add(other);
  CurSelectType = GetThingSelectType(first);
  selectAllSame = SelectThings.Count() > 1;
}

// --- Dragging ---

void UILogicMode_Select::OnDragBegin(Vec3 position, int, int) {
  beginpos_ = position;
  if (MapCamera::Instance) MapCamera::Instance->DrawRectBegin = position;
}

void UILogicMode_Select::OnDragEnd(Vec3 position, int, int) {
  auto from = beginpos_;
  DisDragging();
  if (from) DragSelectThings(*from, position);
}

void UILogicMode_Select::DisDragging() {
  beginpos_ = {};
  if (MapCamera::Instance) MapCamera::Instance->DrawRectBegin = {};
}

// The player's own disciples come before visitors, friends, enemies and animals.
int UILogicMode_Select::GetSelectNpcType(Npc* npc) const {
  bool own = npc->get_IsRealPlayerThing();
  int camp = 0;
  switch (npc->Camp) {
    case g_emFightCamp::Player: camp = own ? 5 : 4; break;
    case g_emFightCamp::Friend: camp = 4; break;
    case g_emFightCamp::Enemy: camp = 3; break;
    case g_emFightCamp::None: camp = 2; break;
    default: break;
  }
  int kind = npc->get_IsSmartRace() ? 4 : npc->get_IsLingShou() ? 3 : 1;
  return (own ? 2000 : 1000) + (npc->get_IsDeath() ? 200 : 100) + 10 * camp + kind;
}

void UILogicMode_Select::DragSelectThings(Vec3 from, Vec3 to) {
  Thing* first = get_CurSelectThing();
  bool more = shift() && first;
  if (!more || CurSelectType != Sort::Item) {
    auto firstNpc = as<Npc>(first);
    int wanted = more && firstNpc ? GetSelectNpcType(firstNpc) : 0, best = 0;
    List<Ref<Thing>> npcs;
    for (auto& npc : NpcView::Between(from, to)) {
      if (!npc->get_IsSelectAble() || npc->BodyBuildingID > 0) continue;
      int rank = GetSelectNpcType(npc);
      if (rank < best || (wanted && rank != wanted)) continue;
      if (rank > std::exchange(best, rank)) npcs.Clear();
      npcs.Add(npc);
    }
    if (npcs.Count() && wanted) {
      for (auto& npc : npcs) toggle(npc);
      return;
    }
    if (npcs.Count()) {
      ClearSelect();
      return replace(npcs);
    }
    if (wanted) return;
  }
  List<Ref<Thing>> items;
  auto& map = *World::Instance->map;
  for (int key : GridMgr::Inst->GetRectGrid(toWorld(from.xy()), toWorld(to.xy()), true)) {
    auto item = map.CheckKeyVaild(key) ? map.Things->GetItemAtGrid(key) : nullptr;
    if (item && item->IsValid && item->AtG && !item->get_IsHide() && item->get_IsSelectAble()) items.Add(item);
  }
  if (items.empty()) return;
  if (!more || CurSelectType != Sort::Item) ClearSelect();
  for (auto& item : items) toggle(item);
  CurSelectType = Sort::Item;
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_select.inc"
