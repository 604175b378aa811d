// Selecting many things: all that are alike, or those within a rectangle.
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "engine/input/input.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/enums/select_thing_sort.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mode_select.h"
#include "ui/teaching/teaching_mgr.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using Sort = g_emSelectThingSort;

// --- All like things in sight ---

bool UILogicMode_Select::IsSameThing(Thing* t, Thing* ot, bool click) const {
  // ThingType is compared up here because the casts of ot further down are dereferenced without a
  // null test. Refusing t itself lets FindSameThings enter it by hand without getting it twice.
  if (!t || !ot || t == ot || !ot->IsValid || !ot->AtG || ot->ThingType != t->ThingType) return false;
  // With click set, two items match whatever their def; FindSameThings passes false, so a double
  // click on an item takes only those of its own def.
  bool anyItem = click && t->ThingType == g_emThingType::Item;
  if (!anyItem && ot->def != t->def) return false;
  if (ot->get_IsHide() || !ot->get_IsSelectAble() || ot->get_InDark()) return false;
  if (MapCamera::Instance && !MapCamera::Instance->InScreenAccurate(ot->Pos)) return false;
  if (t->Camp != ot->Camp && t->Camp != g_emFightCamp::None && ot->Camp != g_emFightCamp::None) return false;
  if (auto item = as<ItemThing>(t)) return item->InWhoseBag <= 0 && item->InWhoseHand <= 0;
  if (auto plant = as<PlantThing>(t)) return plant->get_IsAlive() == as<PlantThing>(ot)->get_IsAlive();
  if (auto building = as<BuildingThing>(t))
    return building->get_BuildingState() == as<BuildingThing>(ot)->get_BuildingState();
  auto npc = as<Npc>(t);
  if (!npc) return true;
  auto gone = [](Npc& who) { return who.IsCorpse || who.get_IsLingering(); };
  auto guest = [](Npc& who) { return who.get_IsVistor() || who.Camp == g_emFightCamp::Friend; };
  auto& other = *as<Npc>(ot);
  if (npc->get_Race() != other.get_Race() || npc->get_IsLingShou() != other.get_IsLingShou() ||
      npc->get_ThinkableAnimal() != other.get_ThinkableAnimal() || gone(*npc) != gone(other))
    return false;
  // Among corpses and lingering npcs a visitor and one of camp Friend count alike; among the
  // others get_IsVistor and get_IsPuppet must both agree.
  if (gone(*npc)) return guest(*npc) == guest(other);
  return npc->get_IsVistor() == other.get_IsVistor() && npc->get_IsPuppet() == other.get_IsPuppet();
}

List<Ref<Thing>> UILogicMode_Select::FindSameThings(Thing* t) const {
  List<Ref<Thing>> found{t};
  auto& spirits = *TongLingMgr::Instance;
  if (spirits.GetTongLingData(t->ID)) return found;
  bool shelf = t->TagData && t->TagData->CheckTag("ItemShelf", 1, 99) > 0;
  auto load = [](Thing* thing) { return thing->Bag ? thing->Bag->m_lisItems.Count() : 0; };
  // Shelves are compared by the number of entries in their bags, 0 without a bag: one with 3 finds
  // others with 3, not with 2. For the rest, things with data in TongLingMgr are left out.
  for (auto& other : ThingMgr::Instance->GetThingList(t->ThingType))
    if (IsSameThing(t, other, false) && (shelf ? load(t) == load(other) : !spirits.GetTongLingData(other->ID)))
      found.Add(other);
  // t is sorted along with the others, at distance 0; the stable sort keeps it ahead of others on
  // the same cell.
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
  // The like things were gathered before this, as first comes from the selection that is emptied
  // here. Two or more selected things stay, and the like ones join them.
  if (SelectThings.Count() < 2) DoClear();
  for (auto& other : same) add(other);
  CurSelectType = GetThingSelectType(first);
  selectAllSame = SelectThings.Count() > 1;
  announce();
}

// --- Dragging ---

void UILogicMode_Select::OnDragBegin(Vec3 position, int, int) {
  beginpos_ = position;
  if (MapCamera::Instance) MapCamera::Instance->DrawRectBegin = position;
}

void UILogicMode_Select::OnDragEnd(Vec3 position, int, int) {
  // Copied before DisDragging empties it, which happens even when the drag is then refused.
  auto from = beginpos_;
  DisDragging();
  if (!from || (inLesson() && TeachingMgr::Instance && !TeachingMgr::Instance->SelectM)) return;
  if (DragSelectThings(*from, position)) ModeScreen::showSelection(SelectThings, CurSelectArea);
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
  // Each part has its own decimal place, so a lower one cannot outweigh a higher. A living npc of
  // ours with camp Player and a smart race gets 2000 + 100 + 50 + 4 = 2154, a living enemy of a
  // smart race 1134.
  return (own ? 2000 : 1000) + (npc->get_IsDeath() ? 200 : 100) + 10 * camp + kind;
}

// False: there was nothing, and all stays as it is.
bool UILogicMode_Select::DragSelectThings(Vec3 from, Vec3 to) {
  Thing* first = get_CurSelectThing();
  bool more = shift() && first;
  if (!more || CurSelectType != Sort::Item) {
    auto firstNpc = as<Npc>(first);
    // With Shift and an npc selected, only npcs of exactly its rank are taken. 0 stands for no
    // demand and is free for that, since every rank is above 1000.
    int wanted = more && firstNpc ? GetSelectNpcType(firstNpc) : 0, best = 0;
    List<Ref<Thing>> npcs;
    for (auto& npc : NpcView::Between(from, to)) {
      if (!npc->get_IsSelectAble() || npc->get_IsPart() || npc->BodyBuildingID > 0) continue;
      int rank = GetSelectNpcType(npc);
      if (rank < best || (wanted && rank != wanted)) continue;
      // exchange hands back the old best, so a higher rank empties the list before it enters:
      // 1134, 2154, 1134, 2154 leaves the two of 2154.
      if (rank > std::exchange(best, rank)) npcs.Clear();
      npcs.Add(npc);
    }
    if (npcs.Count() && wanted) {
      for (auto& npc : npcs) toggle(npc);
      return true;
    }
    if (npcs.Count()) {
      ClearSelect();
      if (npcs.Count() == 1) npcs[0]->FixPosition();
      replace(npcs);
      return true;
    }
    // Extending a selection of npcs does not fall back to items.
    if (wanted) return false;
  }
  List<Ref<Thing>> items;
  auto& map = *World::Instance->map;
  for (int key : GridMgr::Inst->GetRectGrid(toWorld(from.xy()), toWorld(to.xy()), true)) {
    auto item = map.CheckKeyVaild(key) ? map.Things->GetItemAtGrid(key) : nullptr;
    if (item && item->IsValid && item->AtG && !item->get_IsHide() && item->get_IsSelectAble()) items.Add(item);
  }
  if (items.empty()) return false;
  // Only Shift on a selection of items keeps what was there. The clearing waits until here, when
  // there is something to put in its place.
  if (!more || CurSelectType != Sort::Item) ClearSelect();
  for (auto& item : items) toggle(item);
  CurSelectType = Sort::Item;
  return true;
}

}  // namespace Tolvaran
