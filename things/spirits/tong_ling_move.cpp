// How spirits hop about, and swallow things.
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/lock_tool.h"

namespace Tolvaran {

// Seconds of both the flight of the picture and the wait before the next hop, so one flight is
// over when the next begins.
static constexpr float HopTime = 0.3f;

static bool canMove(Thing* me) {
  // A building with even one worker stays where it is, as does anything locked or off the ground.
  auto building = as<BuildingThing>(me);
  return me->IsValid && me->AtG && !me->Lock->get_IsLocked() && !(building && building->WorkerCount >= 1);
}

static List<int> cellsAt(Thing* me, int key) {
  List<int> cells = me->ColliderData ? me->ColliderData->GetObstacle(key) : List<int>();
  // Without a collider, or with one that yields no cells, the thing covers just its key, so
  // callers get at least one cell.
  return cells.empty() ? List<int>{key} : cells;
}

static bool buildingFits(BuildingThing* me, int target) {
  Map& map = *me->get_map();
  for (int key : cellsAt(me, target)) {
    auto ground = GridMgr::Inst->KeyVaild(key) ? map.Terrain->GetTerrain(key) : nullptr;
    if (!ground || map.IsInDark(key, true) || !ground->CheckVaild(me->def->Building->TerrainAffordanceNeeded))
      return false;
    for (auto& thing : map.Things->GetThingsAtGrid(key)) {
      // A hop goes one cell far, so the new footprint of a larger building overlaps the old one;
      // its own cells must not block it.
      if (thing == me) continue;
      auto item = as<ItemThing>(thing);
      // Loose items don't block, since moveThere lifts them out of the way; a locked one does, and
      // so does any other thing that can be selected.
      if (item ? item->Lock->get_IsLocked() : thing->get_IsSelectAble()) return false;
    }
  }
  return true;
}

static bool fits(Thing* me, int key) {
  Map& map = *me->get_map();
  switch (me->ThingType) {
    // The whole stack has to find room at the cell, not just one piece.
    case g_emThingType::Item: return map.IsInLight(key) && map.GirdCanDrop(key, me->Count, me->def, false, me);
    case g_emThingType::Plant: {
      Thing* plant = map.Things->GetThingAtGrid(key, g_emThingType::Plant);
      return !(plant && plant->get_IsSelectAble()) && !map.Things->GetThingAtGrid(key, g_emThingType::Building);
    }
    case g_emThingType::Building: return buildingFits(as<BuildingThing>(me), key);
    default: return false;
  }
}

// A neighbouring cell, searched from a random one on; 0: none.
int TongLingMgr::moveTarget(Thing* me) {
  // Cell 0 stands for no target. The first pass starts at a random neighbour and the second at 0,
  // to catch those skipped: from 6, it tries 6 and up, then all of them again from the start.
  int target = 0;
  for (int from : {World::RandomRange(0, 9), 0}) {
    GridMgr::Inst->DoAroundKey(me->Key, 1, [&](int i, int key) {
      if (i >= from && key != me->Key && fits(me, key)) target = key;
      return target == 0;
    });
    if (target) break;
  }
  return target;
}

static void leaveShelf(ItemThing* item) {
  if (as<BuildingThing>(ThingMgr::Instance->FindThingByID(item->InWhoseBag))) item->DoDropFromBag();
}

void TongLingMgr::moveThere(Thing* me, int key) {
  Map& map = *me->get_map();
  if (auto item = as<ItemThing>(me)) {
    // PickUp clears AtG and Key, so each branch has to follow it with SetPostion or the thing
    // would stay off the map.
    leaveShelf(item);
    item->nodropanim = true;
    item->PickUp();
    item->SetPostion(key);
  } else if (auto plant = as<PlantThing>(me)) {
    plant->MustSetScale = true;
    plant->PickUp();
    map.ClearPlantArea(plant->def->Name, key, {.harvest = true});
    plant->SetPostion(key);
  } else if (auto building = as<BuildingThing>(me)) {
    // Items under the new footprint are lifted before the building comes down and dropped around
    // the target afterwards; the references hold them while they are on no cell.
    std::vector<Ref<ItemThing>> items;
    for (int cell : cellsAt(me, key))
      if (ItemThing* item = map.Things->GetItemAtGrid(cell)) {
        items.push_back(item);
        item->PickUp();
      }
    building->WaitMove(nullptr, true);
    building->PickUp();
    building->SetPostion(key);
    building->QuitWaitMove();
    for (auto& item : items) map.DropItem(item, key);
  }
}

bool TongLingMgr::hop(Thing* me) {
  int target = canMove(me) ? moveTarget(me) : 0;
  if (!target) return false;
  Ref<Thing> kept = me;
  // Taken before the move, since the flight has to start from the old place.
  Vec3 from = me->Pos;
  moveThere(me, target);
  if (me->picture()) me->picture()->FlyFrom(from, HopTime);
  return true;
}

// One hop, and up to two more; mcount sets how many more.
void TongLingMgr::DoTongLingMove(Thing* me, int mcount) {
  if (!me || !IsJingGuai(me->ID)) return;
  // A spirit already under way doesn't hop at once: a positive mcount replaces the hops it has
  // left, and 0 changes nothing.
  if (auto moving = moves_.find(me->ID); moving != moves_.end()) {
    if (mcount >= 1) moving->second.hops = mcount;
  } else if (hop(me)) {
    moves_[me->ID] = {mcount >= 1 ? mcount : World::RandomRange(0, 3), HopTime};
  }
}

void TongLingMgr::stepMoves(float dt) {
  for (auto it = moves_.begin(); it != moves_.end();) {
    auto& [hops, time] = it->second;
    time -= dt;
    bool ended = false;
    if (time <= 0) {
      Thing* me = ThingMgr::Instance->FindThingByID(it->first);
      // The thing is looked up anew, as it may be gone since the last hop. With hops at 1 it hops
      // once more, and the entry is erased one HopTime later.
      ended = hops-- <= 0 || !me || !hop(me);
      time = HopTime;
    }
    it = ended ? moves_.erase(it) : std::next(it);
  }
}

// --- Swallowing ---

bool TongLingMgr::JGTunShi(int id, ItemThing* item) {
  TongLingData* data = GetTongLingData(id);
  Thing* me = ThingMgr::Instance->FindThingByID(id);
  if (!data || !me) return false;
  auto element = item->get_ElementKind();
  // Only the five elements from Jin to Tu feed Property; any other kind is swallowed without
  // adding power of its own.
  if (element >= g_emElementKind::Jin && element <= g_emElementKind::Tu) {
    float power = item->get_ElementPower();
    // An item whose power is 0 still adds 1.
    data->Property[int(element) - 1] += power == 0 ? 1 : power;
    PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"JGTunShi_ChangeElement"});
  }
  Stage::Get().Fly(item->get_ViewPos(), me->get_ViewPos(), 0.2f, GameDefine::GetElementColor(element));
  if (TongLingData* eaten = GetTongLingData(item->ID)) {
    // A swallowed spirit hands over its own five powers as well: 3 here and 2 there make 5.
    for (int i = 0; i < 5; ++i) data->Property[i] += eaten->Property[i];
    RemoveTongLingData(item->ID);
  }
  // Told before the item is removed, because the story may speak of it.
  TriggerJingGuaiStory("JGTunShi", me, false, item);
  ThingMgr::Instance->RemoveThing(item);
  return true;
}

}  // namespace Tolvaran
