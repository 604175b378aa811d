/*
 * Tracks the cells of a breeding area, the cells bordering it, and the NPCs inside, counted by
 * race. The hooks for added and removed cells keep these sets up to date one cell at a time, while
 * BuildNearGrid makes the cell sets anew. HasPlant searches both cell sets and remembers the plant
 * names for a while.
 */
#include "map/areas/area_breeding.h"

#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"

namespace Tolvaran {

void AreaBreeding::OnInit(AreaTypeDef*) {
  HasHUD = true;
  nameIt(TFMgr::Get("养殖区"));
}

void AreaBreeding::BuildNearGrid() {
  nearGrid = Set<int>::make();
  hsGrid = Set<int>::make();
  // All cells go in before any neighbour is looked at, or cells of the area not yet reached would
  // count as border.
  for (int key : m_lisGrids) hsGrid.Add(key);
  for (int key : m_lisGrids) _AddNearGrid(key);
}
void AreaBreeding::_AddNearGrid(int grid) {
  for (int key : GridMgr::Inst->GetNeighbor(grid))
    if (!hsGrid.Contains(key)) nearGrid.Add(key);
}

void AreaBreeding::AfterRemoveAllGrid() {
  removeAll = false;
  hsGrid.Clear();
  nearGrid.Clear();
}

void AreaBreeding::OnAddGird(int key) {
  AreaBase::OnAddGird(key);
  hsGrid.Add(key);
  nearGrid.Remove(key);
  _AddNearGrid(key);
  for (auto& npc : get_map()->Things->GetNpcByKey(key)) AddNpcToArea(npc);
}

void AreaBreeding::OnRemoveGird(int key) {
  AreaBase::OnRemoveGird(key);
  for (auto& npc : get_map()->Things->GetNpcByKey(key)) RemoveNpcFromArea(npc);
  // AfterRemoveAllGrid clears both sets at once, so the work for each cell is spared.
  if (removeAll) return;
  hsGrid.Remove(key);
  auto isPen = [this](int cell) { return hsGrid.Contains(cell); };
  for (int near : GridMgr::Inst->GetNeighbor(key)) {
    const List<int>& around = GridMgr::Inst->GetNeighbor(near);
    if (std::none_of(around.begin(), around.end(), isPen)) nearGrid.Remove(near);
  }
}

void AreaBreeding::AddNpcToArea(Npc* npc) {
  // Add is true only for an NPC not yet inside, so none is counted twice.
  if (hsNpcInArea.Add(npc)) ++raceCount[npc->RaceDefName];
}
void AreaBreeding::RemoveNpcFromArea(Npc* npc) {
  if (hsNpcInArea.Remove(npc)) --raceCount[npc->RaceDefName];
}

bool AreaBreeding::HasPlant(const Str& plantName, bool force) {
  double now = World::Instance->TolSecondD;
  // Names found at second 100 still serve at 109 and are gathered again from 110 on, or at once
  // with force.
  if (!hsPlants || force || now - dLastPlantT >= 10) {
    dLastPlantT = now;
    hsPlants = Set<Str>::make();
    for (auto& cells : {nearGrid, hsGrid})
      for (int key : cells)
        if (Thing* plant = get_map()->Things->GetThingAtGrid(key, g_emThingType::Plant)) hsPlants.Add(plant->def->Name);
  }
  return hsPlants.Contains(plantName);
}

}  // namespace Tolvaran

#include "map/areas/area_breeding.inc"
