/*
 * Keeps the ground of each cell in two layers, Top and the Under that a floor covers, with the
 * floor's material and direction. SetTerrain is the way by which play changes the layers: it draws
 * while the old top is still in place, stores the new layers, and has book pass the difference on
 * to walking cost, beauty, ling, elements and the water count. Loading fills the units directly,
 * and AfterLoad then books each cell as if it had been empty. tops_ repeats each Top by key and
 * must be written along with it.
 */
#include "map/terrain_data.h"

#include "core/log/log.h"
#include "defs/described_name.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/main_manager.h"
#include "map/effect_map_data.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/tile_map_type.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_mgr.h"
#include "map/things_data.h"
#include "save/save_check.h"
#include "things/thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using enum g_emTileMapType;

constexpr int WaterEdgeTile = -42;  // under floors that lie on water
// Ground that costs this much or more never becomes the layer under a floor.
constexpr int Blocked = 100;

static ItemDataBeMaterial* materialNamed(const Str& stuff) {
  ThingDef* def = stuff.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, stuff);
  return materialOf(def);
}
static Color floorColor(const Str& stuff) {
  ItemDataBeMaterial* material = materialNamed(stuff);
  return material ? material->get_ColorWhenBeFloor() : Color{1, 1, 1, 1};
}
static bool isWater(TerrainDef* def) { return def && def->get_IsWater(); }
static bool isFloor(TerrainDef* def) { return def && def->IsFloor >= 1; }

void TerrainData::Init(int, int) { clear(); }
void TerrainData::clear() {
  m_Data.ClearUp();
  // Sized by the grid, so the grid must have its size before this runs.
  tops_.assign(GridMgr::Inst->GridCount, nullptr);
}
Map* TerrainData::get_map() const { return currentMap(); }

// --- Reading ---

TerrainDef* TerrainData::GetTerrainUnder(int key) const {
  auto unit = m_Data.find(key);
  // Null both for a cell without a unit and for one with a single layer.
  return unit ? (*unit)->Under.get() : nullptr;
}
TerrainDef* TerrainData::GetTerrainUnder2Top(int key) const {
  TerrainDef* under = GetTerrainUnder(key);
  // The natural ground: what is under the floor, or the top where there is no floor.
  return under ? under : GetTerrain(key);
}
TerrainDef* TerrainData::GetTerrain(int x, int y, InOut<Str> stuff, InOut<g_emThingDir> dir) const {
  TerrainDataUnit* unit = GetTerrainDataUnit(GridMgr::Inst->P2Key(x, y));
  // Both are overwritten in any case, with no stuff and Down where the cell has no ground.
  stuff = unit ? unit->Stuff : Str();
  dir = unit ? unit->dir : g_emThingDir::Down;
  return unit ? unit->Top.get() : nullptr;
}
TerrainDef* TerrainData::GetTerrainUnder(int x, int y) const { return GetTerrainUnder(GridMgr::Inst->P2Key(x, y)); }
TerrainDef* TerrainData::GetTerrainUnder2Top(int x, int y) const {
  return GetTerrainUnder2Top(GridMgr::Inst->P2Key(x, y));
}

Str TerrainData::GetTerrainName(int key, bool down) const {
  TerrainDataUnit* unit = GetTerrainDataUnit(key);
  if (!unit) return nullptr;
  // The lower name is empty if there is no second layer or it is the same as the top.
  if (down) return unit->Under && unit->Under != unit->Top ? unit->Under->DisplayName : Str();
  ItemDataBeMaterial* material = materialNamed(unit->Stuff);
  if (!material) return unit->Top->DisplayName;
  return describedName(material->NamePrefix, unit->Top->DisplayName);
}

bool TerrainData::CheckTerrain(int key, const Str& name, const Str& stuff, g_emThingDir dir) const {
  TerrainDataUnit* unit = GetTerrainDataUnit(key);
  // The answer is turned round: true means that the cell is not as asked. A cell with a single
  // layer never matches, and a floor without stuff matches whatever stuff is asked for.
  bool asAsked = unit && unit->Under && unit->Top->Name == name && (unit->Stuff.empty() || unit->Stuff == stuff) &&
                 unit->dir == dir;
  return !asAsked;
}

// --- Changing ---

TerrainData::TerrainDataUnit* TerrainData::unitOf(int key) {
  return m_Data.getOrMake(key, [] { return make<TerrainDataUnit>(); });
}

void TerrainData::addLing(int key, float v) {
  if (v != 0) get_map()->Effect->AddEffect(key, g_emMapEffectKind::LingAddion, v);
}

void TerrainData::SetElements(int key, const Elements& elements, bool remove) {
  for (auto& element : elements)
    if (element) SetElement(key, element->Kind, element->Power, remove);
}

void TerrainData::SetElement(int key, g_emElementKind kind, float value, bool remove) {
  if (kind == g_emElementKind::None || value == 0) return;
  // Element kinds stand in the same order as their map effects, six places further on, so the two
  // enums must change together. Removing adds the negative value and has to use the same power as
  // adding did.
  get_map()->Effect->AddEffect(key, g_emMapEffectKind(int(kind) + 6), remove ? -value : value);
}

TerrainData::Elements TerrainData::GetElements(TerrainDef* def, const Str& stuff) const {
  if (!def) return nullptr;
  auto elements = Elements::make();
  auto add = [&](g_emElementKind kind, float power) {
    auto element = make<TerrainDef::TerrainElement>();
    element->Kind = kind;
    element->Power = power;
    elements.Add(element);
  };
  ItemDataBeMaterial* material = materialNamed(stuff);
  float more = material ? float(material->ElementPowerWhenBeMain) : 0;
  // The material strengthens each element of the ground: a power of 2 with a material of 3 gives
  // 5.
  for (auto& element : def->Elements) add(element->Kind, element->Power + more);
  // Ground without elements of its own takes the kind and power of its material.
  if (material && elements.empty()) add(ThingMgr::Instance->GetDef(g_emThingType::Item, stuff)->ElementKind, more);
  return elements;
}

void TerrainData::SetTerrain(int key, const Str& defname, bool draw, const Str& stuff, g_emThingDir dir, int brsuhindex,
                             bool keepfloor) {
  SetTerrain(key, TerrainMgr::GetTerraniDef(defname), draw, stuff, dir, brsuhindex, keepfloor);
}

void TerrainData::SetTerrain(int key, TerrainDef* def, bool draw, const Str& stuff, g_emThingDir dir, int,
                             bool keepfloor) {
  if (!def) return KLog::Err("SetTerrain null");
  TerrainDataUnit* unit = unitOf(key);
  // Copied before anything changes, because book needs the layers as they were.
  const Layers old{unit->Top, unit->Under, unit->Stuff};
  Ref<TerrainDef> prevUnder;
  // Natural ground has no layer beneath it, so the old Under is taken out and kept aside. A floor
  // needs one: it keeps the Under that is there, or turns the old top into it.
  if (def->OverLayer < 1) {
    prevUnder = std::exchange(unit->Under, nullptr);
  } else if (!unit->Under) {
    // A floor on ground that cannot be walked, or on an empty cell, gets sand beneath it.
    unit->Under = old.top && old.top->PathCost < Blocked ? old.top : TerrainMgr::Sand;
  }
  // Must come before Top and Stuff change: drawChange takes them from the unit as the old ones,
  // while Under is already changed.
  if (draw && old.top) drawChange(key, unit, def, prevUnder, stuff, keepfloor);
  unit->dir = dir;
  // New ground under a floor that stays. With a floor on sand, water and keepfloor give the same
  // floor on water; without keepfloor the water becomes the top and the floor is gone.
  if (prevUnder && keepfloor && unit->Top) {
    unit->Under = def;  // beneath the floor
  } else {
    unit->Stuff = stuff;
    unit->Top = tops_[key] = def;
  }
  book(key, old, {unit->Top, unit->Under, unit->Stuff});
  if (!draw) return;
  Thing* above = get_map()->Things->GetThingAtGrid(key, g_emThingType::Building);
  // A building that stands on this cell has its own mark on the small map, which stays.
  const bool isMarked = above && above->m_lisLastObstacle.Contains(key);
  if (!isMarked) mapPicture().MarkMiniMap(key, 0);  // shows the new ground
}

// Ways, beauty and ling follow what lies on top; elements and water count in both layers.
void TerrainData::book(int key, const Layers& old, const Layers& now) {
  auto water = [](const Layers& layers) { return isWater(layers.top) + isWater(layers.under); };
  // A floor laid on water leaves the count as it was: the water only moves from top to under.
  WaterCount += water(now) - water(old);
  Map* map = get_map();
  if (now.top != old.top) {
    // Stands in for the missing old top of an empty cell, so that the new ground counts in full.
    static const Ref<TerrainDef> nothing = [] {
      auto def = make<TerrainDef>();
      def->PathCost = def->Beauty = 0;
      def->AddionLing = 0;
      return def;
    }();
    TerrainDef* gone = old.top ? old.top.get() : nothing.get();
    if (now.top->PathCost != gone->PathCost) map->AddNodeWalkCost(key, now.top->PathCost - gone->PathCost);
    map->AddBeauty(key, float(now.top->Beauty - gone->Beauty));
    addLing(key, now.top->AddionLing - gone->AddionLing);
    map->Ling->somethingCame(key);
  }
  if (now.top != old.top || now.stuff != old.stuff) {
    // The old elements are worked out again from the old ground and stuff, so that exactly what
    // was added is taken away.
    SetElements(key, GetElements(old.top, old.stuff), true);
    SetElements(key, GetElements(now.top, now.stuff), false);
  }
  if (now.under != old.under) {
    // The stuff belongs to the floor, so the lower layer counts without it.
    SetElements(key, GetElements(old.under, {}), true);
    SetElements(key, GetElements(now.under, {}), false);
  }
}

void TerrainData::drawEdge(int key, const Str& stuff) {
  mapPicture().SetTileData(FloorEdge, key, 0, WaterEdgeTile);
  mapPicture().SetTileColor(FloorEdge, key, 0, floorColor(stuff));
}

void TerrainData::drawChange(int key, TerrainDataUnit* unit, TerrainDef* def, TerrainDef* prevUnder, const Str& stuff,
                             bool keepfloor) {
  MapPicture& picture = mapPicture();
  if (!isFloor(unit->Top)) {
    picture.DrawTerrain(key, def, true);
    // A floor comes onto open water: its edge takes the colour of the floor.
    if (isWater(unit->Top) && isFloor(def)) drawEdge(key, stuff);
    return;
  }
  if (!keepfloor) picture.RemoveFloor(key);
  if (!keepfloor && isWater(def)) {
    // The floor is gone and the cell is open water, so no edge may remain.
    picture.SetTileData(FloorEdge, key, 0, 0);
  } else if (isFloor(def) && isWater(unit->Under)) {
    // One floor replaces another above water.
    drawEdge(key, stuff);
  } else if (prevUnder && keepfloor) {
    // Only the ground beneath changes. The edge appears or goes with the water, in the colour of
    // the floor that stays.
    if (isWater(def))
      drawEdge(key, unit->Stuff);
    else
      picture.SetTileData(FloorEdge, key, 0, 0);
  }
  if (!isFloor(def)) picture.DrawTerrain(key, def, true);
}

void TerrainData::RemoveTerrain(int key, bool draw) {
  // The layer beneath becomes the top again; a cell with a single layer stays as it is. The Ref
  // holds the ground while SetTerrain clears Under.
  if (Ref<TerrainDef> under = GetTerrainUnder(key)) SetTerrain(key, under, draw);
}

void TerrainData::SetTerrainStuff(int key, const Str& stuff) { unitOf(key)->Stuff = stuff; }
void TerrainData::RemoveTerrainStuff(int key) {
  if (TerrainDataUnit* unit = GetTerrainDataUnit(key)) unit->Stuff = nullptr;
}

void TerrainData::FullTerrain(int key, const Str& defname, bool keepfloor) {
  TerrainDef* def = TerrainMgr::GetTerraniDef(defname);
  if (GetTerrainUnder2Top(key) == def) return;
  bool firstLayer = def->GetLayer() == 1;
  if (firstLayer) mapPicture().ClearTerrain(key, 2);
  // With the floor taken off first, the new ground becomes the top; otherwise it slides in
  // beneath.
  if (!keepfloor) RemoveTerrain(key);
  SetTerrain(key, def, true, {}, g_emThingDir::Down, -1, true);
  GridMgr::Inst->ForeachAroundGrid(key, 2, [&](int at, int dx, int dy) {
    if (firstLayer && dx + dy <= 2 && def->NextBase == 0) mapPicture().ClearTerrain(at, 2);
    TerrainDef* now = GetTerrainUnder2Top(at);
    // The cells around get the border ground OutFix, unless they have no ground, have the new
    // ground or the border already, or lie in the same layer as the new ground.
    if (!now || now == def || def->OutFix.empty() || now->GetLayer() == def->GetLayer() || now->Name == def->OutFix)
      return;
    if (!keepfloor) RemoveTerrain(at);
    SetTerrain(at, def->OutFix, true, {}, g_emThingDir::Down, -1, true);
  });
}

void TerrainData::RefuseFloor(int key, bool updateedge, bool updateCost) {
  TerrainDataUnit* unit = GetTerrainDataUnit(key);
  if (!unit) return;
  Color color = unit->Stuff.empty() ? unit->Top->get_Color() : floorColor(unit->Stuff);
  mapPicture().SetTileData(Floor, key, 0, unit->Top->TiledID, unit->dir);
  mapPicture().SetTileColor(Floor, key, 0, color);
  if (updateedge && isWater(unit->Under) && isFloor(unit->Top)) drawEdge(key, unit->Stuff);
  // Adds the whole cost and not a difference, so it may be asked for only while the cell's cost is
  // not counted yet.
  if (updateCost) get_map()->AddNodeWalkCost(key, unit->Top->PathCost);
}

// --- Searching ---

int TerrainData::FindTerrain(int key, const Fn<bool(TerrainDef*, int)>& con, g_emPathEndMode endmode, int disr, int r,
                             int okey) {
  // With disr 3 and r 10 the cells within 3 are passed over and the search goes out to 13; an r of
  // 0 means 50 more. It goes around okey if that is given, but paths are still checked from key.
  int inner = std::min(disr, 50), found = -1;
  int skipped = disr ? GridMgr::Inst->cellsWithin(inner) : 0;
  GridMgr::Inst->DoAroundKey(okey ? okey : key, inner + (r ? r : 50), [&](int i, int at) {
    TerrainDef* ground = i < skipped ? nullptr : GetTerrain(at);
    if (!ground || !con(ground, at)) return true;
    // Asked last, only for ground that con has accepted. In this callback true goes on and false
    // ends the search.
    if (endmode != g_emPathEndMode::None && !get_map()->CheckPath(key, at, endmode, {.any = true, .seen = false}))
      return true;
    found = at;
    return false;
  });
  return found;
}

int TerrainData::RandomTerrain(int key, const Fn<bool(TerrainDef*, int)>& con, bool walkable, int disr, int r) {
  GridMgr& grid = *GridMgr::Inst;
  int inner = std::min(disr, 50);
  // An r below 1 opens the whole spiral; otherwise the end is kept within it.
  int end = r < 1 ? grid.spiralLength() : std::min(grid.cellsWithin(r + inner), grid.spiralLength());
  // A single draw without a second try: if the cell does not fit, the result is 0, where
  // FindTerrain would give -1.
  int at = grid.Base50ToKey(key, World::RandomRange(grid.cellsWithin(inner), end));
  TerrainDef* ground = grid.KeyVaild(at) ? GetTerrain(at) : nullptr;
  if (!ground || (con && !con(ground, at))) return 0;
  if (walkable && get_map()->CheckPath(key, at, g_emPathEndMode::OnPos, {.seen = false}) <= 0) return 0;
  return at;
}

void TerrainData::RandomKillSchool() {
  // Each cell with a second layer loses its top with a chance of 70 percent. Removing changes
  // units that exist and adds none, so the list of keys can be walked meanwhile.
  for (int key : m_Data.GetExistDataKeys())
    if (GetTerrainUnder(key) && World::RandomRate(0.7f)) RemoveTerrain(key);
}

// --- Saving ---

Ref<SL_TerrainData> TerrainData::GetSaveData() {
  auto data = make<SL_TerrainData>();
  data->Size = GridMgr::Inst->Size;
  for (int key : m_Data.GetExistDataKeys()) {
    TerrainDataUnit* unit = GetTerrainDataUnit(key);
    if (unit->Top) data->Top[unit->Top->Name].Add(key);
    if (unit->Under) data->Under[unit->Under->Name].Add(key);
    if (!unit->Stuff.empty()) data->Stuff[unit->Stuff].Add(key);
    // Down is left out because a unit without a saved direction is taken to have it.
    if (unit->dir != g_emThingDir::Down) data->Dir[unit->dir].Add(key);
  }
  data->DoZip();
  return data;
}

void TerrainData::LoadSaveData(SL_TerrainData* data) {
  if (!data) return;
  checkRecord(data);
  // The size is checked before the grid is built from it, and the grid must stand before clear
  // sizes tops_.
  checkMapSize(data->Size);
  GridMgr::Inst->Init(data->Size);
  if (MainManager::Instance) MainManager::Instance->PreRun();
  clear();
  WaterCount = 0;
  data->DoUnZip();
  auto each = [&](const List<int>& keys, auto&& put) {
    // Drops keys outside the grid; a negative one becomes a huge number and is dropped as well.
    for (int key : keys)
      if (size_t(key) < size_t(GridMgr::Inst->GridCount)) put(unitOf(key));
  };
  auto lay = [&](const Dict<Str, List<int>>& cells, Ref<TerrainDef> TerrainDataUnit::*layer) {
    for (auto& [name, keys] : cells) {
      Ref<TerrainDef> def = TerrainMgr::savedDef(name);
      each(keys, [&](TerrainDataUnit* unit) { unit->*layer = def; });
      // The water is counted here, in both layers, since the units are filled without book.
      if (isWater(def)) WaterCount += keys.Count();
    }
  };
  lay(data->Top, &TerrainDataUnit::Top);
  lay(data->Under, &TerrainDataUnit::Under);
  for (auto& [name, keys] : data->Stuff) each(keys, [&](TerrainDataUnit* unit) { unit->Stuff = name; });
  for (auto& [dir, keys] : data->Dir) each(keys, [&](TerrainDataUnit* unit) { unit->dir = dir; });
  // A save lists the cells by kinds of ground. In memory they stand as on a new map, by their keys: the next save lists
  // the kinds in the order in which these cells show them.
  List<int> cells = m_Data.GetExistDataKeys();  // the layer's own list, no copy
  cells.Sort();
  // Done after both layers are in, as the units were written without tops_.
  for (int key : cells) tops_[key] = GetTerrainDataUnit(key)->Top;
}

void TerrainData::AfterLoad() {
  // book counts water too, and LoadSaveData has already done so; the number is put back at the
  // end.
  int water = WaterCount;
  for (int key : m_Data.GetExistDataKeys()) {
    TerrainDataUnit* unit = GetTerrainDataUnit(key);
    if (!unit->Top) continue;
    // The empty old layers make everything on the cell count in full, so this may run only once
    // after a load.
    book(key, {}, {unit->Top, unit->Under, unit->Stuff});
    if (isWater(unit->Under) && isFloor(unit->Top)) drawEdge(key, unit->Stuff);
  }
  WaterCount = water;
}

}  // namespace Tolvaran

#include "map/terrain_data.inc"
