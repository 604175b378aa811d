/*
 * Ties the layers of one map together: path search, fog, ling, snow, terrain, things and spreading
 * effects. A new map gets its layers from Init(); a loaded one runs LoadSaveData(), which rebuilds
 * those that startLayers() makes, and then AfterLoad(), which wakes the others. Step() drives the
 * layers that change with time. The rest keeps count of the cells in use and picks random ones,
 * where 0 means that none was found.
 */
#include "map/map.h"

#include "core/events/global_event.h"
#include "core/log/log.h"
#include "defs/biome_def.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/thing_dir.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "map/a_star_utils.h"
#include "map/areas/area_base.h"
#include "map/effect_map_data.h"
#include "map/fog_of_war.h"
#include "map/generation/biomen_mgr.h"
#include "map/ling_map_data.h"
#include "map/map_touch_cache.h"
#include "map/running.h"
#include "map/snow_data.h"
#include "map/spread_map_data.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "save/save_check.h"
#include "things/remote_storage.h"

namespace Tolvaran {

Map::Map() : SpaceRing(new RemoteStorage) {}
Map::Map(int s) : Map() {
  Size = s;
  _Init();
}
Map::~Map() = default;

// Needs Size. The search through fog starts with the extra cost on its cells unless the fog is
// off.
void Map::_Init() {
  Astar = new AStarUtils(Size, Size, 1);
  FogAstar = new AStarUtils(Size, Size, isFogOff() ? 1 : 1 + UnseenCost);
  pathTouch = new MapTouchCache(Astar);
  pathTouchFog = new MapTouchCache(FogAstar);
  Fog = new FogOfWar;
  Fog->Reinitialize(Size);
  listen(true);
}

void Map::listen(bool on) {
  // Loading may run _Init() on a map that listens already; the flag keeps it from registering
  // twice. Destroy() takes the handlers off, the destructor doesn't.
  if (on == std::exchange(listening_, on)) return;
  auto fire = method(this, &Map::OnSpreadChange);
  auto fog = method(this, &Map::OnOpenFog);
  if (on) {
    if (EventMgr::Instance) EventMgr::Instance->RegisterEvent(g_emEvent::SpreadChange, fire);
    if (GlobleEvent::Instance) GlobleEvent::Instance->RegisterEvent(g_emGlobleEventType::OpenFog, fog);
  } else {
    if (EventMgr::Instance) EventMgr::Instance->RemoveEvent(g_emEvent::SpreadChange, fire);
    if (GlobleEvent::Instance) GlobleEvent::Instance->RemoveEvent(g_emGlobleEventType::OpenFog, fog);
  }
}

// Shared by new and loaded maps. Terrain, Ling and Snow aren't made here, because on loading they
// would replace what the save brought.
void Map::startLayers(BiomeDef* biomedef) {
  Effect = new EffectMapData;
  Things = new ThingsData;
  Things->Init(Size, Size);
  Spread = new SpreadMapData;
  Spread->Init(Size, Size);
  mapPicture().Init(biomedef, Size);
}

void Map::Init(BiomeDef* biomedef) {
  set_Biomedef(biomedef);
  startLayers(biomedef);
  Terrain = new TerrainData;
  Terrain->Init(Size, Size);
  Ling = new LingMapData;
  Ling->Init(Size, Size);
  Snow = new SnowData;
  Snow->Init(Size, Size);
}

BiomeDef* Map::get_Biomedef() {
  if (!_Biomedef) _Biomedef = BiomenMgr::GetBiomenDef(BiomeName);
  return _Biomedef;
}
// Only the name is kept. Emptying the cached pointer makes get_Biomedef() look the definition up
// by the new name.
void Map::set_Biomedef(BiomeDef* def) {
  BiomeName = def ? def->Name : Str();
  _Biomedef = nullptr;
}

void Map::SetNoFog() {
  NoFog = true;
  Fog->Run = !isFogOff();
}

void Map::Draw() {
  KLog::Dbg("GameStart__Map_Draw_1");
  FogOfWar::current = Fog;
  Fog->Run = !isFogOff();
  mapPicture().DrawTerrain(this);
  if (GameMain::Instance && GameMain::Instance->get_SpecialMap()) return;
  for (int key : BornSpace) OpenFog(key);
}

// On a map of 100 x 100, ling gets ceil(10000 / 16 / 15) = 42 cells a step, so a round takes about
// 240 steps.
void Map::Step(float dt) {
  pathTouch->Step(dt);
  pathTouchFog->Step(dt);
  StepFog(dt);
  // A sixteenth of the map in 15 steps.
  Ling->UpdateLQ(dt, int(std::ceil(GridMgr::Inst->GridCount * 0.0625f / 15)));
  Snow->Step(dt);
  Spread->Step(dt);
  if (!AnimalData.empty()) bringBackAnimal();
  if (!DelayJoiners.empty()) letArrive();
}

void Map::Destroy() {
  listen(false);
  if (Spread) Spread->Destroy();
  if (Snow) Snow->Destroy();
  if (Fog) Fog->Destroy();
  Things = nullptr;
}

// --- Saving ---

Ref<SL_Map> Map::GetSaveData() {
  // Tells AddLifeArea() not to count again while a save with these counts is loading.
  ArdSaveLifeArea = true;
  auto data = make<SL_Map>();
  Spread->GetSaveData(data);
  data->NoFog = NoFog;
  data->Size = Size;
  return data;
}

void Map::LoadSaveData(SL_Map* data) {
  if (Size < 1 && data) Size = data->Size;
  checkMapSize(Size);
  if (!Terrain || !Ling) throw std::runtime_error("the saved map is not whole");
  // Has to come before the layers are built, as keys are reckoned with GridMgr's size.
  if (GridMgr::Inst->Size != Size) GridMgr::Inst->Init(Size);
  NoFog = data && data->NoFog;
  // The list is derived from the counts, so both name the same cells.
  LifeAreaGrids = m_mapLifeAreaCount.Keys();
  if (!GlobleModofier) GlobleModofier = Dict<Str, int>::make();
  _Init();
  startLayers(get_Biomedef());
  Spread->LoadSaveData(data);
}

void Map::AfterLoad() {
  for (auto& [kind, sum] : MapProperty)
    if (!std::isfinite(sum)) sum = 0;  // a mod's script had divided by nought
  if (!SpaceRing) SpaceRing = new RemoteStorage;
  SpaceRing->AfterLoad();
  if (Snow) {
    Snow->LoadInit(Size, Size);
  } else {
    Snow = new SnowData;
    Snow->Init(Size, Size);
  }
  Terrain->AfterLoad();
  Ling->AfterLoad();
  Spread->AfterLoad();
  // startLayers() made Effect anew, so the fertility has to be entered again.
  for (auto& [key, value] : FertilityAddtion)
    if (KeyVaild(key)) Effect->AddEffect(key, g_emMapEffectKind::Fertility, value);
  pathTouchFog->Clear();
  if (isFogOff())  // it couldn't be asked before this map was the world's
    for (int key = 0; key < Size * Size; ++key) OpenFogPathNode(key);
}

// --- Cells ---

bool Map::KeyVaild(int key) const { return GridMgr::Inst->KeyVaild(key); }
List<int> Map::GetAroundKey(int key, int r) { return GridMgr::Inst->GetAroundGrid(key, r); }

void Map::AddLifeArea(int key, bool room) {
  if (isLoading() && ArdSaveLifeArea) return;  // the counts came with the save
  // Areas may overlap: a second one on a cell only raises the count to 2, and the cell is listed
  // once. RemoveLifeArea() drops it when the count is back at 0.
  if (m_mapLifeAreaCount[key]++ > 0) return;
  int x, y;
  GridMgr::Inst->Key2P(key, x, y);
  if (room && !isLoading()) Fog->Lightfog(x, y);
  LifeAreaGrids.Add(key);
}

void Map::RemoveLifeArea(int key, bool room) {
  int* count = m_mapLifeAreaCount.find(key);
  if (!count || --*count > 0) return;
  m_mapLifeAreaCount.Remove(key);
  LifeAreaGrids.Remove(key);
  int x, y;
  GridMgr::Inst->Key2P(key, x, y);
  if (room) Fog->UnLightfog(x, y);
}

Set<int> Map::GetHsLifeAreaGrid() const {
  auto keys = Set<int>::make();
  for (int key : LifeAreaGrids) keys.Add(key);
  return keys;
}

// The life area counts once it has at least as many cells as BornSpace; until then the latter
// stands in for it.
List<int> Map::GetActivityScope() const {
  return LifeAreaGrids.Count() >= BornSpace.Count() ? LifeAreaGrids : BornSpace;
}
bool Map::IsInActivityScope(int key) const {
  // Must choose by the same test as GetActivityScope(); the counts merely answer faster than the
  // list.
  return LifeAreaGrids.Count() >= BornSpace.Count() ? m_mapLifeAreaCount.ContainsKey(key) : BornSpace.Contains(key);
}

// Relies on RandomRange() leaving out its upper end, or the index could run past the list.
static int anyOf(const List<int>& keys) { return keys.empty() ? 0 : keys[World::RandomRange(0, keys.Count())]; }

int Map::RandomBronGrid() { return anyOf(BornSpace); }
int Map::GetRandomInLifeArea() { return anyOf(GetActivityScope()); }
int Map::GetRandomWalkAbleKeyinLifeArea() { return anyOf(WalkAbleCache.empty() ? GetActivityScope() : WalkAbleCache); }

int Map::GetRandomInLifeAreaSafe(int border) {
  auto keys = List<int>::make();
  for (int key : GetActivityScope()) {
    int x, y;
    GridMgr::Inst->Key2P(key, x, y);
    // With Size 100 and border 10, x and y from 10 to 90 pass, both ends included.
    if (std::min(x, y) >= border && std::max(x, y) <= Size - border) keys.Add(key);
  }
  return anyOf(keys);
}

int Map::GetRandomWalkableInMap() {
  int from = int(Size * 0.1f), to = int(Size * 0.9f);
  int x = World::RandomRange(from, to), y = World::RandomRange(from, to);
  // The random cell may be blocked, so a walkable one is sought around it.
  return GetWalkableAround(GridMgr::Inst->P2Key(x, y), 50);
}

int Map::GetRandomSideKey(g_emThingDir dir) {
  // Keeps to the middle stretch of the side, away from the corners: with Size 100, from 30 up to
  // 60.
  int a = World::RandomRange(int(Size * 0.3f), int(Size * 0.6f));
  if (dir == g_emThingDir::None) dir = g_emThingDir(World::RandomRange(1, 5));
  auto key = [](int x, int y) { return GridMgr::Inst->P2Key(x, y); };
  switch (dir) {
    case g_emThingDir::Up: return key(a, Size - 1);
    case g_emThingDir::Right: return key(Size - 1, a);
    case g_emThingDir::Down: return key(a, 0);
    case g_emThingDir::Left: return key(0, a);
    default: return 0;
  }
}

// Yields a cell on the top edge, not in the middle of the map.
int Map::GetRandomCenterKey() { return GetRandomSideKey(g_emThingDir::Up); }

}  // namespace Tolvaran

#include "map/map.inc"
