// Where a thing stands, and what it does to the cells there.
#include <set>

#include "core/log/log.h"
#include "core/script/given_names.h"
#include "defs/enums/building_state.h"
#include "defs/enums/collider_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_collider_data.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/effect_map_data.h"
#include "map/enums/grid_dir.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/tile_map_type.h"
#include "map/fog_of_war.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/crowd.h"
#include "things/enums/plant_state.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "things/steps/thing_steps.h"
#include "things/thing.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// Compares squares, so two places count as one when they are less than 0.00001 apart. Against {}
// it tells whether a position has been set at all: the origin stands for none.
static bool isHere(Vec3 a, Vec3 b) { return (a - b).dot(a - b) < 1e-10f; }

// Cell 0 passes here, although LastWalkable, FixPosition and touchGrid take 0 to mean no cell.
static bool isCell(int key) { return key >= 0 && key < GridMgr::Inst->GridCount; }

// --- Putting down and moving ---

void Thing::SetKey(int key, bool must, bool updatecreattime) {
  // Off the map the old key means nothing. With -1 in its place, even a return to the same cell
  // counts as a change, and the hooks below learn that there was no cell before.
  if (!AtG) Key = -1;
  int old = Key;
  if (key == old && !must) return;
  if (!isCell(key)) throwNoCell(key);  // before anything has changed
  Key = key;
  if (ThingType == g_emThingType::Npc) Crowd::moved(old, key);
  // Cell 0 is never noted, because a LastWalkable of 0 means that none is known.
  if (key != 0 && get_map()->CheckGridWalkAble(key, false)) LastWalkable = key;
  // Something already on the map just moves. Anything else is put down in full, and so is a thing
  // on the map when must is set, even on its own cell. AtG has to be read here, as putDown sets
  // it.
  if (AtG && !must)
    OnMoved();
  else
    putDown(updatecreattime);
  get_map()->Things->UpdateThingKey(this, old);
  OnChangeKey(old);
  // From cell 50 to 51 is a move; from -1 to 51 is a putting down, and heat and light are left
  // alone.
  const bool moved = old != -1 && key != old;  // what was put down has got its sources, and may have put them out
  if (!moved || ThingType == g_emThingType::Npc || !CheckWorkingAfterPutdown()) return;
  SetHeat(false);
  SetLight(false);
}

void Thing::putDown(bool updatecreattime) {
  // A loaded thing keeps the creation time from its record.
  if (updatecreattime && !isLoading()) CreateTime = get_world()->get_TolSecond();
  auto building = as<BuildingThing>(this);
  if (!building && CheckWorkingAfterPutdown()) DoPreWorking();
  if (FightBody && ThingType != g_emThingType::Npc) FightBody->OnPutDown();
  if (luaclass) luaclass->PutDown();
  OnPutToGround();
  // Finished buildings enter the index when they are finished anew.
  bool finishedLater = isLoading() && building && building->get_BuildingState() > g_emBuildingState::Building &&
                       building->get_BuildingState() != g_emBuildingState::Destroied;
  // The hooks above run before the thing is in the index and, if it comes from off the map, before
  // AtG is set. They can't yet count on finding it at its cell.
  if (!finishedLater) get_map()->Things->AddThing(this);
  if (!isLoading() && def && !def->BindWeather.empty())
    get_world()->Weather->BeginWeather(def->BindWeather, true, ID, false, nullptr, 0);
  AtG = true;
  if (building && building->ProduceMachine && !building->ProduceMachine->m_lisProduceMenu.empty())
    ++ThingMgr::Instance->ProduckNum;
}

bool Thing::drawable() const {
  return ((def && def->VisualAble >= 1) || GameWatch::Instance()->Mode == g_emGameMode::EditorRPG) &&
         !HasSpecialFlag(g_emNpcSpecailFlag::FLAG_INVISIBLE_THING);
}

static void tellNoCell(int key) {
  const std::string fault = std::to_string(key) + " is no cell of the map";
  GivenNames::isByMod() ? GivenNames::tell(fault, [] { return ""; }) : KLog::Err("{0}", fault);
}

void Thing::SetPostion(int gridkey, bool must, bool udpatepos, bool updatecreattime, bool draw) {
  // The same cell is no work unless must is set. AfterLoad depends on must, because there the Key
  // already holds the target.
  if (gridkey == Key && !must) return;
  // Scripts reckon cells, and are wrong at times. Who left the map for that would be lost: he stays where he is, or
  // returns to where he last stood.
  const bool isAway = !AtG && gridkey == -1;  // and stays away
  // With LastWalkable 120, somebody off the map who is sent to a cell that doesn't exist lands on
  // 120. If he is on the map, he stays. If he is off it and no such cell is known, the bad key
  // goes on to SetKey, which throws.
  if (!isCell(gridkey) && !isAway && (AtG || LastWalkable > 0)) {
    tellNoCell(gridkey);
    if (AtG) return;
    gridkey = LastWalkable;
  }
  // Whatever throws while the thing is put down, a hook or a script included, ends with the thing
  // being removed. Callers can't take for granted that it is still in the world afterwards.
  try {
    SetKey(gridkey, must, updatecreattime);
    // The key must be set first, since the position is reckoned from it. A position that was never
    // set is filled in even if the caller didn't ask for that.
    if (udpatepos || isHere(Pos, {})) {
      Pos = GridMgr::Inst->Grid2Pos(Key);
      OnChangePos();
    }
    if (draw && !isLoading() && drawable()) Draw();
  } catch (const std::exception& e) {
    KLog::Err(e.what());
    ThingMgr::Instance->RemoveThing(this, true);
  }
}

// Keeps the exact place within the cell, where the form that takes a key goes to the cell's own
// position. The origin counts as no place, and a place off the grid is ignored without a message.
void Thing::SetPostion(Vec3 pos, bool nodraw) {
  if (isHere(pos, Pos) || isHere(pos, {})) return;
  int key = get_world()->Position2GridKey(pos);
  if (!GridMgr::Inst->KeyVaild(key)) return;
  Pos = pos;
  SetKey(key);
  OnChangePos();
  if (!nodraw && !isLoading() && drawable()) Draw();
}

// Goes round SetKey: the map's index, LastWalkable and AtG stay as they were, and OnChangeKey
// isn't called. The cell isn't checked either, so the caller must give a valid one and see to the
// rest.
void Thing::SetPostionOnly(int key) {
  Key = key;
  Crowd::changed();
  Pos = GridMgr::Inst->Grid2Pos(key);
  OnChangePos();
}

// Brings back who has strayed from his cell: 0.5 from the centre is left alone, 1.2 is put right.
// An NPC in a building may be farther off. A position at the origin was never set, so it is
// corrected in any case.
void Thing::FixPosition() {
  if (Key <= 0) return;
  Vec3 centre = GridMgr::Inst->Grid2Pos(Key);
  if (!isHere(Pos, {})) {
    auto npc = as<Npc>(this);
    if ((npc && npc->InBuilding) || distance(Pos, centre) <= 0.8f) return;
  }
  SetPostion(centre);
}

// Moves nothing itself: the cell is handed to a step, and it isn't checked here.
void Thing::TeleportNextStep(int gridkey) {
  auto step = make<ThingStep::TeleportNextStep>();
  step->key = gridkey;
  AddStep(step);
}

// Clears what the thing itself knows of its place. The map's index and the walking costs aren't
// undone here. LastWalkable stays, so SetPostion can still fall back on it.
void Thing::ClearKeyInfo() {
  AtRoom = nullptr;
  AtG = false;
  Key = 0;
  if (ThingType == g_emThingType::Npc) Crowd::changed();
  FrishRender = false;
  if (auto item = as<ItemThing>(this)) {
    item->UnBindNpc();
    item->InWhoseBag = item->InWhoseHand = 0;
    item->ClearHelian();
  }
  ChangeCount(1);
}

bool Thing::get_InLight() const { return get_map()->IsInLight(Key); }
bool Thing::get_InDark() const { return get_map()->IsInDark(Key, false); }

// Only the ID is kept, so a slot that has been removed leaves no dangling pointer. If the ID finds
// nothing, or something that is no SpaceThing, it is set to 0 and later calls return at once.
SpaceThing* Thing::get_SpaceThing() {
  if (m_SpaceID <= 0) return nullptr;
  auto slot = as<SpaceThing>(ThingMgr::Instance->FindThingByID(m_SpaceID));
  if (!slot) m_SpaceID = 0;
  return slot;
}

void Thing::set_SpaceThing(SpaceThing* slot) { m_SpaceID = slot ? slot->ID : 0; }

// --- Footprint and obstacles ---

void Thing::Rot(g_emThingDir dir) {
  if (Dir == dir) return;
  Dir = dir;
  // The footprint depends on the direction, so it is built anew. Costs already laid on the map
  // stay where they were until RemoveObstacle or SetupObstacle takes them off.
  if (def && def->Collider) InitCollider(def->Collider);
  OnRot(dir);
}

// The stored cells belong to the old collider and must go, or GetObstacle would go on giving them
// out as long as the Key is the same.
void Thing::InitCollider(ThingColliderData* data) {
  ColliderData = new CollierData;
  ColliderData->Init(data->GetGridsData(Dir, def), data->GetOffset(Dir, def));
  m_lisObstacles = nullptr;
}

// The cells are reckoned once and kept until the Key changes. A thing without a collider gives
// null, which most users below read as "only its own cell".
List<int> Thing::GetObstacle() {
  if (!ColliderData) return nullptr;
  if (m_lisObstacles.empty() || ObstacleStartKey != Key) {
    m_lisObstacles = ColliderData->GetObstacle(Key);
    ObstacleStartKey = Key;
  }
  return m_lisObstacles;
}

// The cost is added by SetupObstacle and taken off by RemoveObstacle, so both must get the same
// number. If the kind changed from Slow to the default in between, 4 would be added and 100 taken,
// and the cell would be left with -96.
static int walkCost(ThingDef* def) {
  switch (def->ColliderKind) {
    case g_emColliderKind::Slow: return 4;
    case g_emColliderKind::Across: return 16;
    case g_emColliderKind::ThrowOver: return 32;
    default: return 100;
  }
}

// NoMark must stay 0: the callers test the mark as a truth value, and it is also what wipes a cell
// of the mini map.
enum MiniMapMark { NoMark, MineMark, WallMark, BuildingMark };

// A building always gets a mark, as a wall if it can bound a room. A plant gets one only if it can
// do so too.
static MiniMapMark markOf(ThingDef* def) {
  if (def->Building) return def->Building->CanMakeRoom >= 1 ? WallMark : BuildingMark;
  return def->Plant && def->Plant->CanMakeRoom > 0 ? MineMark : NoMark;
}

// Starts by lifting what it laid before, so calling it twice doesn't double the costs. It needs a
// def.
void Thing::SetupObstacle() {
  RemoveObstacle();
  if (def->CastShadow > 0 && !m_bSetShadow && def->VisualAble > 0) {
    CastOrCleanShadow(false);
    m_bSetShadow = true;
  }
  MiniMapMark mark = markOf(def);
  for (int key : GetObstacle()) {
    // Part of a footprint can lie beyond the edge of the map. Such cells are neither charged nor
    // noted, so m_lisLastObstacle holds exactly what has to be taken back.
    if (!GridMgr::Inst->KeyVaild(key)) continue;
    get_map()->AddNodeWalkCost(key, walkCost(def));
    m_lisLastObstacle.Add(key);
    // A building clears away only plants in the state Hide; others stay under it.
    if (def->Building) {
      Thing* plant = get_map()->Things->GetThingAtGrid(key, g_emThingType::Plant);
      if (plant && as<PlantThing>(plant)->get_PlantState() == g_emPlantState::Hide)
        ThingMgr::Instance->RemoveThing(plant);
    }
    if (mark) mapPicture().MarkMiniMap(key, mark);
  }
}

// Goes by the cells noted when the costs were laid, not by the present footprint. If the thing has
// moved from 50 to 51 since, the cost still comes off 50.
void Thing::RemoveObstacle() {
  MiniMapMark mark = def ? markOf(def) : NoMark;
  for (int key : m_lisLastObstacle) {
    get_map()->AddNodeWalkCost(key, -walkCost(def));
    if (mark) mapPicture().MarkMiniMap(key, NoMark);
  }
  // The shadow still needs the cells.
  if (m_bSetShadow) {
    CastOrCleanShadow(true);
    m_bSetShadow = false;
  }
  m_lisLastObstacle.Clear();
  m_lisObstacles = nullptr;
}

// Takes the present footprint; if that is empty when cleaning, the cells last laid; and if there
// are none either, the thing's own cell.
void Thing::CastOrCleanShadow(bool clean) {
  List<int> cells = GetObstacle();
  if (clean && cells.empty()) cells = m_lisLastObstacle;
  if (cells.empty()) cells = {Key};
  for (int key : cells) clean ? mapPicture().RemoveGridShadow(key, this) : mapPicture().AddGridShadow(key, this);
}

// The cells hold sums over several things, so only the difference is added: from 5 to 8 each cell
// gets 3. The new value is stored last, since the difference is reckoned from the old one. Off the
// map just the value changes.
void Thing::ChangeBeauty(int v) {
  if (AtG) {
    List<int> cells = GetObstacle();
    for (int key : cells.empty() ? List<int>{Key} : cells) get_map()->AddBeauty(key, v - get_Beauty());
  }
  m_nBeauty = v;
}

// --- Light, fog and missiles ---

bool Thing::CheckBlockFog() {
  // Of the things that block light, only plants other than mines count everywhere. On a fight map
  // the rest do, too.
  if (!def || def->BlockLight <= 0) return false;
  return (def->Plant && def->Plant->Kind != g_emPlantKind::Mine) || GameMain::Instance->FightMap;
}

bool Thing::CheckBlockMissile() {
  return def && def->BlockMissile >= 1 && def->ColliderKind == g_emColliderKind::NoPass;
}

// An empty list means the thing's own cell. The callers pass tile 0 to clear.
void Thing::markOnMap(g_emTileMapType layer, int tile, const List<int>& cells) {
  for (int key : cells.empty() ? List<int>{Key} : cells) mapPicture().SetTileData(layer, key, 0, tile);
}

void Thing::SetLightObstacle(bool remove) {
  // The flag tells whether the block is laid, so asking twice for the same state does nothing. The
  // cells come from the present footprint: the block should be lifted before the thing moves or
  // turns, or other cells would be cleared.
  if (!def || def->BlockLight < 1 || m_bSetLightBlock == !remove) return;
  m_bSetLightBlock = !remove;
  List<int> cells = GetObstacle();
  if (cells.empty()) cells = {Key};
  if (def->Building && def->Building->CanMakeRoom > 0) {  // walls are drawn one cell higher
    List<int> higher;
    for (int key : cells) higher.Add(GridMgr::Inst->GetGrid(key, g_emGridDir::Up));
    cells = higher;
  }
  markOnMap(g_emTileMapType::LightObs, remove ? 0 : 1, cells);
}

// Uses the cells noted by SetupObstacle, so that has to come before blocking. Unblocking has to
// come before RemoveObstacle, which empties the list: after it only the thing's own cell would be
// freed.
void Thing::SetFogObstacle(bool remove) {
  if (!CheckBlockFog() || m_bSetFogBlock == !remove) return;
  m_bSetFogBlock = !remove;
  auto& fog = get_map()->Fog;
  if (!fog) return;
  for (int key : m_lisLastObstacle.empty() ? List<int>{Key} : m_lisLastObstacle) fog->SetBlock(key, !remove);
}

// Bound to the same order as the fog, since it reads the same noted cells.
void Thing::SetMissileObstacle(bool remove) {
  if (!CheckBlockMissile() || m_bSetMissileBlock == !remove) return;
  m_bSetMissileBlock = !remove;
  markOnMap(g_emTileMapType::MissileObs, remove ? 0 : 8, m_lisLastObstacle);
}

// --- Rooms, roofs, areas ---

void Thing::EnterRoom(AreaRoom* room) {
  AtRoom = room;
  OnEnterRoom(room);
}

// By the time the hook runs, AtRoom is already null; a handler can't learn from it which room was
// left.
void Thing::LeaveRoom() {
  AtRoom = nullptr;
  OnLeaveRoom();
}

// Null for a footprint of fewer than two cells. Neighbouring cells share some of their
// surroundings; the set lets each key in once, while the list keeps the order in which they were
// found.
List<int> Thing::GetRoomCheckKeys() {
  List<int> cells = GetObstacle();
  if (cells.Count() < 2) return nullptr;
  auto keys = List<int>::make();
  std::set<int> seen;
  for (int cell : cells)
    GridMgr::Inst->DoAroundKey(cell, 1, [&](int, int key) {
      if (seen.insert(key).second) keys.Add(key);
      return true;
    });
  return keys;
}

// The colour of the stuff comes first, unless the roof is marked NoColor or the stuff has no
// material; then the roof's own is used. RoofDef must name a building that exists.
Color Thing::roofColor() const {
  ThingDef* roof = ThingMgr::Instance->GetDef(g_emThingType::Building, RoofDef);
  if (!RoofStuff.empty() && !(roof->Building && roof->Building->NoColor > 0)) {
    ThingDef* stuff = ThingMgr::Instance->GetDef(g_emThingType::Item, RoofStuff);
    if (auto material = materialOf(stuff)) return material->get_ColorWhenBeRoof();
  }
  return roof->get_Color();
}

void Thing::ShowRoof() {
  if (!def || def->HideRoof > 0) return;
  constexpr auto Layer = g_emTileMapType::PlantBuildingRoof;
  if (RoofDef.empty()) {
    // While loading, a thing without a roof leaves the layer as it is and calls no hook.
    if (isLoading()) return;
    mapPicture().SetTileData(Layer, Key, 0, 0);
    return OnShowRoof(false);
  }
  ThingDef* roof = ThingMgr::Instance->GetDef(g_emThingType::Building, RoofDef);
  auto building = as<BuildingThing>(this);
  if (building && building->get_BuildingState() == g_emBuildingState::Destroied) {
    mapPicture().SetTileData(Layer, Key, 0, 0);  // it has come down with the wall
    return OnShowRoof(false);
  }
  // A building gets its roof tile only once it is in the state Working. The colour is set and the
  // hook is told before that, too.
  if (!building || building->get_BuildingState() == g_emBuildingState::Working)
    mapPicture().SetTileData(Layer, Key, 0, roof->TileID);
  mapPicture().SetTileColor(Layer, Key, 0, roofColor());
  OnShowRoof(true);
}

// Takes the cell out of these four kinds of area only; a room keeps it.
void Thing::RemoveObstacleGridArea(int k) {
  for (const char* kind : {"Storage", "Plant", "DisciplePlant", "Trade"})
    if (AreaBase* area = AreaMgr::Instance->CheckArea(k, kind)) area->RemoveGrid(k);
}

void Thing::ClearRoomAtObstacle() {
  for (int key : GetObstacleKeys()) RemoveObstacleGridArea(key);
}

// Works only with QuickBuild on. Whatever kinds the caller lists, only items and plants are
// removed. The loop runs over a copy, because removing a thing changes the list of its cell.
void Thing::ClearThingAtObstacle(const List<g_emThingType>& types) {
  if (!GameMain::Instance->QuickBuild) return;
  for (int key : GetObstacleKeys())
    for (auto& thing : get_map()->Things->GetThingsAtGrid(key).copy())
      if (types.Contains(thing->ThingType) &&
          (thing->ThingType == g_emThingType::Item || thing->ThingType == g_emThingType::Plant))
        ThingMgr::Instance->RemoveThing(thing);
}

// --- Where one can touch it ---

static bool inOtherClosedRoom(AreaRoom* room, int key) {
  return room && !room->get_IsConnected() && AreaMgr::Instance->CheckArea(key, "Room") != room;
}

// Gives a cell from which the thing can be touched, or 0 if there is none; failed searches, which
// may be negative, become 0 as well. If onlycheck is set, the first one found will do.
int Thing::touchGrid(Thing* walker, int okey, g_emPathEndMode mode, bool onlycheck, bool fogfind) {
  Map* m = get_map();
  auto reach = [&](int key) {
    int found = walker ? m->CheckPath(walker, key, mode, !onlycheck, fogfind)
                       : m->CheckPath(okey, key, mode, !onlycheck, fogfind);
    return std::max(found, 0);
  };
  List<int> cells = GetObstacle();
  // The order of these tests matters: with a walker, a thing without a footprint is tried at once,
  // without asking about rooms. With only a cell to start from, the closed room rules it out
  // first.
  if (cells.empty() && walker) return reach(Key);
  if (inOtherClosedRoom(AtRoom, okey)) return 0;
  if (cells.empty()) return reach(Key);
  int best = 0, least = INT32_MAX;
  for (int cell : cells) {
    int key = reach(cell);
    if (key == 0) continue;
    // Without a walker, the starting cell is taken as soon as it turns up. With one the loop goes
    // on, but a distance of 0 weighs 0, and nothing can be less.
    if (onlycheck || (!walker && key == okey)) return key;
    int locked = int(m->Effect->GetEffect(key, g_emMapEffectKind::MoveLock, 0, false));
    // Each lock makes a cell count as farther: a squared distance of 4 with one lock weighs 8 and
    // loses to a free cell at 5. Between equals the first stays.
    int weight = GridMgr::Inst->sqrDistance(okey, key) * (locked + 1);
    if (weight < least) {
      least = weight;
      best = key;
    }
  }
  return best;
}

static g_emPathEndMode touchMode(bool nobase) { return nobase ? g_emPathEndMode::TouchOnly : g_emPathEndMode::Touch; }

int Thing::GetWalkAbleTouchGrid(int okey, g_emPathEndMode mode, bool onlycheck, bool fogfind) {
  return touchGrid(nullptr, okey, mode, onlycheck, fogfind);
}
int Thing::GetWalkAbleTouchGrid(int okey, bool nobase, bool onlycheck, bool fogfind) {
  return touchGrid(nullptr, okey, touchMode(nobase), onlycheck, fogfind);
}
// The walker must not be null here, for his Key is read before touchGrid is called. Its own test
// for null serves the forms that give only a cell.
int Thing::GetWalkAbleTouchGrid(Thing* walker, g_emPathEndMode mode, bool onlycheck, bool fogfind) {
  return touchGrid(walker, walker->Key, mode, onlycheck, fogfind);
}
int Thing::GetWalkAbleTouchGrid(Thing* walker, bool nobase, bool onlycheck, bool fogfind) {
  return touchGrid(walker, walker->Key, touchMode(nobase), onlycheck, fogfind);
}

}  // namespace Tolvaran
