// Trees, grass and herbs of a new map. First each cell gets a plan, then the plans become plants.
#include "core/log/log.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world_debug_value.h"
#include "map/enums/biome_place_type.h"
#include "map/generation/map_sketch.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/terrain_mgr.h"
#include "things/plants/plant_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// An empty SowPlaceTag asks for nothing; with a tag, ground that has no TagData is refused.
static bool accepts(TerrainDef* ground, PlantData* plant) {
  return ground->CheckVaild(plant->SowPlaceKind) &&
         (plant->SowPlaceTag.empty() || (ground->TagData && ground->TagData->CheckTagString(plant->SowPlaceTag)));
}

// Fertility equal to the minimum is enough here, for a plant that already stands, while cluster
// centres and scatter ask for more than the minimum.
bool WildPlants::suits(TerrainDef* ground, ThingDef* plant) {
  return accepts(ground, plant->Plant) && ground->Fertility >= plant->Plant->FertilityMin;
}

// Plans of several calls share one slot per cell, so a later plant overwrites an earlier one. An
// unknown plant is passed over.
void WildPlants::plan(BiomePlantData* data, bool nearLing) {
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Plant, data->PlantName);
  if (!def || !def->Plant) return;
  if (data->Type == g_emBiomePlaceType::Cluster) {
    // Half of Param, cut to a whole number: 25 gives 12 clusters.
    cluster(def, int(data->Param * 0.5f), nearLing);
  } else if (data->Type == g_emBiomePlaceType::Random) {
    scatter(def, data);
  } else if (data->Type == g_emBiomePlaceType::Replace) {
    KLog::Err("{0}: wild plants replace nothing", data->PlantName);
  }
}

void WildPlants::cluster(ThingDef* def, int count, bool nearLing) {
  PlantData* plant = def->Plant;
  const List<int>& ling = sketch_.map->Ling->GetAllLing();
  // There would be no cell to draw from below.
  if (nearLing && ling.empty()) return;
  float harvest = def->Harvest ? std::max(def->Harvest->HarvestValueMin, 0.f) : 0;
  int failures = 0;
  for (int i = 0; i < count;) {
    int centre = nearLing ? ling[World::RandomRange(0, ling.Count())] : World::RandomRange(1, sketch_.count);
    TerrainDef* ground = sketch_.ground[centre];
    if (!accepts(ground, plant) || ground->Fertility <= plant->FertilityMin) {
      // Failures are free up to the 49th in a row; from the 50th each uses up a cluster, so the
      // loop ends even where nothing fits. With a count of 10 and no fitting ground it stops after
      // 59 tries.
      if (++failures >= 50) ++i;
      continue;
    }
    failures = 0;
    ++i;
    auto put = [&](int key) {
      // A harvest value of 1 on fertility 2 gives 1 * 50 + 2 * 10, so growth starts between 70 and
      // 100. The cap matters where that sum passes 100.
      plans_[key] = {def->Name, std::min(100.f, World::RandomRange(harvest * 50 + ground->Fertility * 10, 100.f))};
    };
    put(centre);
    if (plant->WildClusterRadius <= 0) continue;
    List<int> around = GridMgr::Inst->GetAroundGrid(centre, plant->WildClusterRadius);
    for (int m = 0; m < World::RandomRange(plant->WildClusterSizeRangemin, plant->WildClusterSizeRangemax); ++m) {
      int member = around[World::RandomRange(0, around.Count())];
      // Members need only some fertility, not the plant's minimum, so a cluster can reach onto
      // poorer ground than its centre.
      if (accepts(sketch_.ground[member], plant) && sketch_.ground[member]->Fertility > 0) put(member);
    }
  }
}

void WildPlants::scatter(ThingDef* def, BiomePlantData* data) {
  for (int key = 1; key < sketch_.count; ++key) {
    TerrainDef* ground = sketch_.ground[key];
    if (!accepts(ground, def->Plant) || ground->Fertility <= def->Plant->FertilityMin) continue;
    float ling = data->LoveLing ? sketch_.map->Ling->GetLing(key) : 0;
    // The chance is in thousandths: Param 20 on fertility 1.5 gives 20 * 2.5 = 50, or 5 in 100.
    // For a plant that loves ling, 100 ling raises it to 70.
    if (World::RandomRange(0.f, 1000.f) > data->Param * (ling * 0.01f + ground->Fertility + 1)) continue;
    plans_[key] = {data->PlantName, std::min(ling / 5 + 100, World::RandomRange(ground->Fertility * 10, 100.f))};
  }
}

// Run this after all calls of plan, as it turns whatever is planned by then into plants.
void WildPlants::sow() {
  Set<int> born = Set<int>::make();
  for (int key : sketch_.map->BornSpace) born.Add(key);
  for (int key = sketch_.count - 1; key > 0; --key) {
    auto& [name, progress] = plans_[key];
    if (name.isNull()) continue;
    PlantData* plant = ThingMgr::Instance->GetDef(g_emThingType::Plant, name)->Plant;
    bool isTree = plant->Kind == g_emPlantKind::HighPlant;
    // Keeps the starting place open: a tree planned there comes up in only 2 of 100 cases.
    if (isTree && born.Contains(key) && World::RandomRange(0, 100) > 1) continue;
    if (!WorldDebugValue::NoPlant) grow(sketch_, name, progress, key);
  }
}

void WildPlants::grow(MapSketch& sketch, const Str& name, float progress, int key) {
  // The plant is made with key 0 and moves to its own cell at the end, once growth and glow are
  // set.
  PlantThing* plant = ThingMgr::Instance->AddPlantThing(0, name, sketch.map);
  if (!plant) return;
  ThingDef* def = plant->def;
  bool isTree = def->Plant->Kind == g_emPlantKind::HighPlant, isLow = def->Plant->Kind == g_emPlantKind::LowPlant;
  if (!def->Plant->GlowTexPath.empty()) {
    if (isTree && World::RandomRate(0.05f)) {
      plant->GlowPlant = true;
      plant->AddLing(100);
    } else if (isLow && sketch.ground[key]->Name == "LingSoil" && World::RandomRate(0.3f)) {
      plant->GlowPlant = true;
    }
  }
  // Nine trees in ten start fully grown, whatever was planned for them.
  plant->GrowProgress = isTree && World::RandomRate(0.9f) ? 100 : progress;
  if (plant->GrowProgress >= 100) plant->HarvestProgress = World::RandomRange(50.f, 100.f);
  // The planned progress decides, not the one set above. At 0 about half of the bearing plants are
  // ripe at once, at 60 about 100 in 140, and near 100 almost all.
  if (def->bears() && World::RandomRange(progress, 200.f) > 100) plant->HarvestProgress = plant->GrowProgress = 100;
  plant->SetPostion(key);
  plant->UpdateSize();
}

}  // namespace Tolvaran
