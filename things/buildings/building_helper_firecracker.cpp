/*
 * Burns down on two timers: when the first runs out it lights the nearest unlit ones, when the
 * second runs out it goes out. Turning on and turning off change the map's count and its hot-free
 * point in opposite ways, so they must stay in pairs, and Runing guards both against a second
 * call.
 */
#include "things/buildings/building_helper_firecracker.h"

#include "map/map.h"
#include "map/things_data.h"
#include "save/records/sl_building.h"
#include "things/buildings/building_thing.h"

namespace Tolvaran {

void BuildingHelperFirecracker::OnInit() { switchLight(false); }

void BuildingHelperFirecracker::OnPutDown() {
  if (!loading()) switchLight(false);
}

void BuildingHelperFirecracker::TurnOn(bool) {
  if (Runing) return;
  building->get_map()->AddFirecrackerCount(1);
  building->get_map()->AddHotFreePoint(building->Key);
  // A time left over from loading is kept, and a zero starts it anew.
  if (ft == 0) ft = 0.4f;
  if (keept == 0) keept = 120;
  Runing = true;
  switchLight(true);
}

void BuildingHelperFirecracker::TurnOff(bool) {
  if (!Runing) return;
  building->get_map()->AddFirecrackerCount(-1);
  building->get_map()->RemoveHotFreePoint(building->Key);
  ft = keept = 0;
  Runing = false;
  switchLight(false);
}

void BuildingHelperFirecracker::OnStep(float dt) {
  if (!Runing) return;
  if (ft > 0 && (ft -= dt) <= 0) {
    // Zero marks the lighting as done: 0.4 with steps of 0.25 gives 0.15, then -0.1, and later
    // steps skip this.
    ft = 0;
    lightNeighbours();
  }
  if ((keept -= dt) <= 0) TurnOff();
}

// The nearest that don't burn yet, all that are equally near.
void BuildingHelperFirecracker::lightNeighbours() {
  auto unlit = [](BuildingThing* b) {
    auto helper = as<BuildingHelperFirecracker>(b->Helper);
    return helper && !helper->Runing;
  };
  for (auto& next : building->get_map()->Things->FindBuildingsNearly(3, building->Key, unlit, "Firecracker"))
    as<BuildingHelperFirecracker>(next->Helper)->TurnOn();
}

void BuildingHelperFirecracker::OnGetSaveData(SL_Building* data) {
  data->nP1 = Runing;
  data->fP1 = ft;
}

void BuildingHelperFirecracker::OnLoadSaveData(SL_Building* data) {
  Runing = data->nP1 == 1;
  ft = data->fP1;
}

// The map counts it anew.
void BuildingHelperFirecracker::OnAfterLoad(SL_Building*) {
  // Runing is cleared first, because TurnOn returns at once while it is set.
  if (std::exchange(Runing, false))
    TurnOn();
  else
    switchLight(false);
}

}  // namespace Tolvaran

#include "things/buildings/building_helper_firecracker.inc"
