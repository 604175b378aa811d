// Where a building can stand.
#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/collider_kind.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/terrain_type.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/world_warehouse.h"
#include "ui/logic/ui_logic_mode_build.h"

namespace Tolvaran {

namespace {

// Holds what stays the same while the cells of one building are tested. It refers to the def, the
// map and the rules without copying them, so it mustn't outlive them, and the def must have
// Building data.
struct Place {
  ThingDef& def;
  int anchor;
  Map& map;
  ThingDef* stuff;
  g_emThingDir dir;
  const UILogicMode_Build::Rules& rules;

  BuildingData& data = *def.Building;
  Str material = stuff ? stuff->Name : Str();

  BuildingThing* buildingAt(int key) const {
    return as<BuildingThing>(map.Things->GetThingAtGrid(key, g_emThingType::Building));
  }
  PlantThing* plantAt(int key) const { return as<PlantThing>(map.Things->GetThingAtGrid(key, g_emThingType::Plant)); }
  bool isRock(PlantThing* plant) const {
    return plant && plant->def->Plant && plant->def->Plant->Kind == g_emPlantKind::Mine;
  }

  // A door may take the place of a wall that is still a plan.
  bool blocks(BuildingThing* there, bool workspace) const {
    if (!there) return false;
    // A workspace is blocked only by a building of collider kind Across or above that has obstacle
    // cells; a plan that reserves none leaves it free.
    if (workspace) return there->def->ColliderKind >= g_emColliderKind::Across && there->GetObstacleKeys().Count();
    return !(data.IsDoor > 0 && there->def->Building->CanMakeRoom > 0 &&
             there->get_BuildingState() == g_emBuildingState::WaitMats);
  }

  // The cell must be walkable and free of blocking buildings, rock and ling plants. Other plants
  // don't hinder.
  bool solidFits(int key, bool workspace) const {
    auto plant = plantAt(key);
    return (map.CheckGridWalkAble(key, false) || def.Name == "NormalPoint_RPG") &&
           !blocks(buildingAt(key), workspace) && !isRock(plant) && !(plant && plant->bLingPlant);
  }

  // A roof needs a building under it that can make a room and doesn't hide roofs. The same roof of
  // the same material is refused, both when it is there and when it is planned, but another
  // material may replace it.
  bool roofFits(int key) const {
    auto wall = buildingAt(key);
    if (!wall || wall->def->HideRoof > 0 || wall->def->Building->CanMakeRoom == 0) return false;
    if (wall->RoofDef == def.Name && wall->RoofStuff == material) return false;
    // Plans are looked up at the anchor, not at the cell that is being tested.
    for (auto& plan : map.Things->GetVirtualBuildings(anchor))
      if (plan->def == &def && plan->StuffDef == stuff) return false;
    return true;
  }

  // Filling is refused where the ground is already of that kind or where any plan to fill is
  // waiting, even one for another terrain.
  bool fillingFits(int key) const {
    auto ground = map.Terrain->GetTerrainUnder2Top(key);
    bool reachable = map.CheckGridWalkAble(key, false) || def.Name == "FillTarrainDebug";
    if (!reachable || (ground && ground->Name == data.FillTarrain)) return false;
    for (auto& plan : map.Things->GetVirtualBuildings(key))
      if (!plan->def->Building->FillTarrain.empty()) return false;
    return true;
  }

  // The order of the tests matters. SkipCheck accepts a cell before anything else, even in the
  // dark; DoCheck and darkness then refuse before the building's own needs are looked at.
  bool fits(int key, bool workspace) const {
    if (rules.SkipCheck && rules.SkipCheck(key)) return true;
    if ((rules.DoCheck && !rules.DoCheck(key)) || map.IsInDark(key, true)) return false;
    // A wall's blueprint may run over finished walls of the same def, so a line drawn across them
    // isn't broken there.
    if (auto there = buildingAt(key); rules.IsBlueprint && data.IsWall > 0 && there && there->def == &def) return true;
    if (data.IsVirtualBuilding <= 0 && !solidFits(key, workspace)) return false;
    if (data.IsRoof > 0 && !roofFits(key)) return false;
    // Rock always refuses a floor. The terrain's own check is left out for blueprints.
    if (data.IsFloor > 0 &&
        (isRock(plantAt(key)) || (!rules.IsBlueprint && !map.Terrain->CheckTerrain(key, def.Name, material, dir))))
      return false;
    if (!data.FillTarrain.empty() && !fillingFits(key)) return false;
    auto needed = data.TerrainAffordanceNeeded;
    // With a floor the terrain below no longer counts, except for buildings that need water: those
    // are refused.
    if (rules.HadFloor) return needed != g_emTerrainType::DepthWater && needed != g_emTerrainType::ShallowWater;
    auto terrain = map.Terrain->GetTerrain(key);
    return terrain && terrain->CheckVaild(needed);
  }
};

}  // namespace

// Returns 1 if the building can stand here, -1 for a missing def or a cell off the map, -2 if the
// limit is reached and -3 if the place doesn't fit. With a MaxCount of 1 and one already counted,
// the result is -2 wherever the player points.
int UILogicMode_Build::CheckThing(ThingDef* def, int key, Map* map, CollierData* coldata, ThingDef* StuffDef,
                                  g_emThingDir dir, const Rules& rules, std::vector<Cell>* cells) {
  if (!def || !def->Building || !map->CheckKeyVaild(key)) return -1;
  if (World::Instance->Warehouse->GetBuildingCount(def->Name) >= def->Building->MaxCount) return -2;
  return CheckPutDown(def, key, map, coldata, StuffDef, dir, rules, cells) ? 1 : -3;
}

// Tests the covered cells and, if the caller wants a list, the workspaces too. Only covered cells
// and the middle of a gate decide the result; a building in that middle is accepted only if it is
// rules.Moved, the one being moved.
bool UILogicMode_Build::CheckPutDown(ThingDef* def, int key, Map* map, CollierData* coldata, ThingDef* StuffDef,
                                     g_emThingDir dir, const Rules& rules, std::vector<Cell>* cells) {
  Place place{*def, key, *map, StuffDef, dir, rules};
  auto covered = coldata->GetObstacle(key).copy();
  // The anchor is tested as well for doors and for buildings without any obstacle cells, which
  // would otherwise pass with nothing tested.
  if (!covered.Contains(key) && (def->Building->IsDoor > 0 || covered.empty())) covered.Add(key);
  bool all = true;
  auto test = [&](int cell, bool workspace) {
    // The grid's range is checked first, so that fits never looks up a cell off the map.
    bool fits = GridMgr::Inst->KeyVaild(cell) && place.fits(cell, workspace);
    if (cells) cells->push_back({cell, workspace, fits});
    all &= fits || workspace;
  };
  for (int cell : covered) test(cell, false);
  // A gate doesn't cover its middle, where something may stand.
  if (!covered.Contains(key) && def->Building->IsVirtualBuilding <= 0 && !(rules.SkipCheck && rules.SkipCheck(key)))
    if (auto middle = place.buildingAt(key)) all &= middle == rules.Moved;
  // Blocked workspaces can't change the result, so they are worked out only for a caller that
  // collects cells.
  if (!cells) return all;
  for (Vec2 space : coldata->Workspaces)
    if (int cell = coldata->GetKey(key, space); !covered.Contains(cell)) test(cell, true);
  return all;
}

// Gives the same answer in the form of number pairs: the cell, then 1 for covered or 2 for
// workspace, negative if it doesn't fit. Cell 120 as a blocked workspace becomes {120, -2}.
bool UILogicMode_Build::CheckPutDown(ThingDef* def, int key, Map* map, CollierData* coldata, ThingDef* StuffDef,
                                     List<List<int>>& ob, bool justchek, g_emThingDir dir, bool IsBlueprint,
                                     bool HadFloor, const CellTest& DoCheck, const CellTest& SkipCheck) {
  std::vector<Cell> cells;
  const Rules rules{IsBlueprint, HadFloor, DoCheck, SkipCheck};
  const bool all = CheckPutDown(def, key, map, coldata, StuffDef, dir, rules, &cells);
  for (auto& cell : cells) {
    // Covered cells were collected before workspaces, so the first workspace ends the part that
    // matters for a mere check. Such a check also stops after the first cell that doesn't fit.
    if (justchek && cell.workspace) break;
    const int kind = cell.workspace ? 2 : 1;
    ob.Add({cell.key, cell.fits ? kind : -kind});
    if (justchek && !cell.fits) break;
  }
  return all;
}

}  // namespace Tolvaran
