// Walls, warmth and people. What a room is worth stands in room_judgement.cpp.
#include "map/areas/area_room.h"

#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/stage/effect_ids.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "map/walls.h"
#include "npc/npc.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/buildings/building_drive.h"
#include "things/buildings/building_helper_door.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/tag_data.h"

namespace Tolvaran {

using Kinds = g_emThingType;

// The untranslated key. OnInit names the room with its translation, and BeforeRemoveAllGrid
// compares a name with both forms.
static const Str Unnamed = "房间";

void AreaRoom::OnInit(AreaTypeDef*) {
  NeedUpdate = true;
  nameIt(TFMgr::Get(Unnamed));
  HasHUD = true;
}
void AreaRoom::OnAfterLoad() {
  for (int key : m_lisGrids) OnAddGird(key);
  // Comes after the cells: the lists of things, walls, doors and owners are not saved and are
  // built here from what stands on the map.
  UpdateRoom();
}

// --- Cells, walls and doors ---

void AreaRoom::enterAll(int key) {
  ThingsData& things = *get_map()->Things;
  // The loops run over copies, so a hook behind ThingEnter may change the map's lists without
  // upsetting them.
  for (auto& thing : things.GetThingsAtGrid(key).copy()) ThingEnter(key, thing);
  for (auto& npc : things.GetNpcByKey(key).copy()) ThingEnter(key, npc);
}

void AreaRoom::OnAddGird(int key) {
  enterAll(key);
  get_map()->AddLifeArea(key, true);
  mapPicture().AddGridShadow(key, nullptr);
}

void AreaRoom::OnRemoveGird(int key) {
  ThingsData& things = *get_map()->Things;
  for (auto& thing : things.GetThingsAtGrid(key).copy()) ThingLeave(key, thing);
  for (auto& npc : things.GetNpcByKey(key).copy()) ThingLeave(key, npc);
  get_map()->RemoveLifeArea(key, true);
  mapPicture().RemoveGridShadow(key, nullptr);
}

void AreaRoom::UpdateRoom() {
  // The old walls are unregistered while m_lisWalls still names them; after the Clear below nobody
  // would know which they were.
  AreaMgr::Instance->RegiestWall(this, m_lisWalls, true);
  m_lisThingsInRoom.Clear();
  m_lisWalls.Clear();
  m_lisDoors.Clear();
  // Owners come back through the beds: when enterAll brings in a bed, its owners are added again.
  m_lisOwner.Clear();
  for (int key : m_lisGrids) enterAll(key);
  findWalls();
  AreaMgr::Instance->RegiestWall(this, m_lisWalls, false);
  UpdateData(1);
}

// Looks once at each cell that borders the room. A building that counts as a wall is taken first,
// and failing that a plant that does, which sets m_bWallHasMine. A wall that covers two bordering
// cells puts both into hsMakeWallKey but stands once in m_lisWalls.
void AreaRoom::findWalls() {
  ThingsData& things = *get_map()->Things;
  m_bWallHasMine = false;
  hsMakeWallKey = Set<int>::make();
  Set<int> seen;
  for (int key : m_lisGrids) {
    for (int next : GridMgr::Inst->GetNeighbor(key)) {
      if (GridInArea(next) || !seen.Add(next)) continue;
      Thing* wall = things.GetThingAtGrid(next, Kinds::Building);
      if (wall && isWall(wall)) {
        if (wall->def->Building->IsDoor > 0 && !m_lisDoors.Contains(wall)) {
          m_lisDoors.Add(wall);
          if (wall->RoofDef.empty()) wall->RoofDef = "GrassRoof";
        }
      } else {
        wall = things.GetThingAtGrid(next, Kinds::Plant);
        // A neighbour without a wall is passed over; whether the room is closed is not tested
        // here.
        if (!wall || !isWall(wall)) continue;
        m_bWallHasMine = true;
      }
      hsMakeWallKey.Add(next);
      if (!m_lisWalls.Contains(wall)) m_lisWalls.Add(wall);
    }
  }
  // Wide doors: all forget which cell leads before any is chosen.
  auto doorOf = [](Thing* door) { return as<BuildingHelperDoor>(as<BuildingThing>(door)->Helper.get()); };
  for (auto& door : m_lisDoors)
    if (auto helper = doorOf(door)) helper->ClearHead();
  for (auto& door : m_lisDoors)
    if (auto helper = doorOf(door)) helper->MakeHead();
}

void AreaRoom::BeforeRemoveAllGrid() {
  const bool isNamed = Name != Unnamed && Name != TFMgr::Get(Unnamed);  // also in a save from another language
  // Has to run while the cells are still there, since a room without cells hands on no name.
  if (isNamed && !m_lisGrids.empty()) AreaMgr::Instance->keepName(*this);
}

void AreaRoom::OnWallLeave(Thing* thing) {
  if (!m_lisWalls.Contains(thing)) return;
  // Unregistered before the cells go, so that the walls do not stay tied to a dissolved room.
  AreaMgr::Instance->RegiestWall(this, m_lisWalls, true);
  RemoveAllGrid();
}

// --- Things and people ---

static BuildingThing* bedOf(Thing* thing) {
  bool isBed = thing->ThingType == Kinds::Building && thing->TagData && thing->TagData->CheckTag("Sleep") > 0;
  return isBed ? as<BuildingThing>(thing) : nullptr;
}

static bool isUnfinished(Thing* thing) {
  // Relies on the order of the enum: every state before Working counts as unfinished.
  return thing->ThingType == Kinds::Building &&
         as<BuildingThing>(thing)->get_BuildingState() < g_emBuildingState::Working;
}

void AreaRoom::OnThingEnter(int, Thing* thing) {
  if (BuildingThing* bed = bedOf(thing))
    for (auto& owner : bed->Owners) AddOwner(owner);
  thing->EnterRoom(this);
  if (!m_lisThingsInRoom.Contains(thing)) m_lisThingsInRoom.Add(thing);
  // An unfinished building is already listed, but its view is not told and no judgement is asked
  // for; OnBuildingFinished does that later.
  if (isUnfinished(thing)) return;
  if (thing->ThingType == Kinds::Building)
    if (auto& view = as<BuildingThing>(thing)->View) view->EnterRoom();
  if (thing->ThingType != Kinds::Npc) UpdateData(1);
}

void AreaRoom::OnThingLeave(int, Thing* thing) {
  if (BuildingThing* bed = bedOf(thing)) {
    // A copy keeps the loop sound should the bed's own list change on the way.
    List<Ref<Npc>> owners = bed->Owners.copy();
    for (auto& owner : owners) RemoveOwner(owner);
  }
  thing->LeaveRoom();
  m_lisThingsInRoom.Remove(thing);
  if (isUnfinished(thing)) return;
  if (thing->ThingType == Kinds::Building)
    if (auto& view = as<BuildingThing>(thing)->View) view->LeaveRoom();
  if (thing->ThingType == Kinds::Item) {
    auto item = as<ItemThing>(thing);
    if (!isLoading() && item->get_FengshuiActive())
      Stage::Get().ShowEffect(EffectId::FengshuiEnds, item->get_ViewPos(), 3);
    // The effect is left out during loading, but the state is reset either way, so an item does
    // not stay active outside.
    item->FengshuiActiveState = 0;
  }
  if (thing->ThingType != Kinds::Npc) UpdateData(1);
}

void AreaRoom::AddOwner(Npc* npc) {
  if (!npc || m_lisOwner.Contains(npc)) return;
  m_lisOwner.Add(npc);
  // Somebody who is not the player's is listed as an owner, without news, modifier or a new
  // judgement.
  if (!npc->get_IsPlayerThing()) return;
  PlayerNews::note(g_emTreasureBookCountKind::SetOwner, 1, {"Room"});
  // Counted after the Add, so 1 means that this is the first owner.
  if (m_lisOwner.Count() == 1 && npc->get_IsDisciple())
    PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"SetNeckRoom"});
  UpdateFengshuiModifier(npc, false);
  UpdateData(1);
}
void AreaRoom::RemoveOwner(Npc* npc) {
  if (!m_lisOwner.Remove(npc)) return;
  UpdateFengshuiModifier(npc, true);
  if (!isLoading()) UpdateData(1);
}

BuildingThing* AreaRoom::FindBuilding(Npc* npc, int r, const Str& tag, int okey, bool needworkspace, bool issort,
                                      int tagmin, int tagmax, const Fn<bool(BuildingThing*)>& con,
                                      const Str& thingname) {
  return get_map()->Things->FindBuilding(m_lisThingsInRoom, npc, r, tag, okey, needworkspace, issort, tagmin, tagmax,
                                         con, thingname, false);
}

// Takes for each door a walkable cell near it that lies in no room, and keeps the one closest to
// okey. The result is 0 if no door has such a cell.
int AreaRoom::GetNearestEnterSpace(int okey) {
  int best = 0;
  for (auto& door : m_lisDoors) {
    int key =
        get_map()->GetWalkableAround(door->Key, 3, true, 0, [](int cell) { return !AreaMgr::Instance->roomAt(cell); });
    if (key < 1) continue;
    if (!best || GridMgr::Inst->sqrDistance(key, okey) < GridMgr::Inst->sqrDistance(best, okey)) best = key;
  }
  return best;
}

// --- Warmth ---

float AreaRoom::warmthFrom(const HeatData& heat, int cells, float amount) {
  // Failing counts squared: with RoomValue 2 in 25 cells, Failing 1 gives 2 and Failing 0.5 gives
  // 0.5. The number of cells must not be 0; Step returns early for a room without any.
  return heat.Failing * heat.Failing * (amount * heat.RoomValue * 25 / float(cells));
}

// What a thing's material gives off into the room.
float AreaRoom::heatOf(ThingDef* stuff, int count) const {
  HeatData* heat = stuff ? stuff->Heat.get() : nullptr;
  // A quarter for each piece, and a count of 0 is taken as 1: 8 pieces make an amount of 2, none
  // makes 0.25.
  return heat ? warmthFrom(*heat, m_lisGrids.Count(), float(std::max(count, 1)) * 0.25f) : 0;
}

float AreaRoom::heatOf(Thing* thing) const {
  if (!thing->IsValid) return 0;
  if (thing->ThingType == Kinds::Building) {
    auto building = as<BuildingThing>(thing);
    if (isUnfinished(building) || (building->DriveMachine && !building->DriveMachine->Driving)) return 0;
  }
  // The thing's own heat goes before that of its material; the two are not added.
  if (HeatData* heat = thing->def->Heat) return warmthFrom(*heat, m_lisGrids.Count());
  return heatOf(thing->StuffDef, thing->StuffCount);
}

float AreaRoom::heatOfThings() const {
  float sum = 0;
  for (auto& thing : m_lisThingsInRoom) sum += heatOf(thing);
  return sum;
}

void AreaRoom::Step(float dt) {
  if (isLoading() || m_lisGrids.empty()) return;
  if (lastupdate > 0) {
    lastupdate -= dt;
    return;
  }
  // A random wait spreads the work of many rooms over different steps.
  lastupdate = World::RandomRange(0.1f, 0.5f);
  float outside = get_map()->GetGlobleTemperature(), heat = heatOfThings() + m_fTemperatureWall;
  // A room not yet measured starts at its goal at once instead of creeping up from 0.
  if (m_fTemperature == 0) {
    m_fTemperature = outside;
    m_fTemperatureOffset = heat;
  } else {
    // Moves a share of the way: with dt 0.1, a room at 10 and 20 outside, it gains 0.05. The clamp
    // stops a long step from overshooting, and the offset below follows twice as fast.
    m_fTemperature += std::clamp(dt * 0.05f, 0.f, 1.f) * (outside - m_fTemperature);
    m_fTemperatureOffset += std::clamp(dt * 0.1f, 0.f, 1.f) * (heat - m_fTemperatureOffset);
  }
  if (UpdateDataFlag <= 0) return;
  DoUpdateData();
  // Cleared after the judgement, which can thus still read whether it was 1 or 2. Several changes
  // between two runs cost one judgement.
  UpdateDataFlag = 0;
}

}  // namespace Tolvaran

#include "map/areas/area_room.inc"
