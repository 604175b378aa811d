/*
 * Shows how full a tank is and orders water to be carried to it. An update of its bag redraws the
 * level and tops up the carrying order, as does putting it down outside loading. The handler
 * registered on putting down is removed on picking up.
 */
#include "things/buildings/building_helper_water_tank.h"

#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/things_bag.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran {

static constexpr int Full = 180, Batch = 60;

int BuildingHelperWaterTank::water() const { return building->Bag->GetItemCount("Item_Water"); }

void BuildingHelperWaterTank::OnPutDown() {
  EventMgr::Instance->RegisterEvent(g_emEvent::BagUpdate, method(this, &BuildingHelperWaterTank::OnBagUpdate));
  if (!loading()) OnBagUpdate(building, {});
}

void BuildingHelperWaterTank::OnPickUp() {
  EventMgr::Instance->RemoveEvent(g_emEvent::BagUpdate, method(this, &BuildingHelperWaterTank::OnBagUpdate));
  const auto state = building->get_BuildingState();
  const bool planned = state > g_emBuildingState::WaitMove && state < g_emBuildingState::Working;
  if (!planned) building->Bag->DelAll();  // the water; a plan holds what it is to be built of
}

void BuildingHelperWaterTank::OnBagUpdate(Thing* t, const List<Value>&) {
  const bool works = building->get_BuildingState() == g_emBuildingState::Working;  // also while it is being put down
  if (loading() || t != building || !building->IsValid || !works) return;
  showLevel();
  // Whole batches: 70 in the tank leaves room for 110, so 1; above 120 there is no room for
  // another and nothing is ordered.
  int batches = (Full - water()) / Batch;
  if (batches < 1) return;
  auto order = giveOnce<CommandCarryWater>(building, batches);
  if (!order) return;
  // What is still to be carried counts: for 3 batches, an order of 2 with 1 done has 1 left, so 2
  // are added.
  if (int missing = batches - (order->TotalCount - order->DidCount); missing > 0) order->AddCount(missing);
}

void BuildingHelperWaterTank::OnDraw(bool) { showLevel(); }
void BuildingHelperWaterTank::OnAfterLoad(SL_Building*) { showLevel(); }

// "Tank_a_PF" stands empty, "Tank_b_PF" holds some water, "Tank_c_PF" is full.
void BuildingHelperWaterTank::showLevel() {
  if (!IsBuildingDataValid()) return;
  std::string path(building->def->GetTexPath(-1));
  if (int n = water(); n > 0) {
    size_t last = path.rfind('_');
    bool hasSuffix = last != std::string::npos && path.find("PF", last) != std::string::npos;
    size_t end = hasSuffix ? last : path.size();
    // In "Tank_a_PF" the letter before the last underscore is swapped; without such a suffix it is
    // the path's last character. An empty path is left alone.
    if (end > 0) path[end - 1] = n >= Full ? 'c' : 'b';
  }
  building->View->ChangeSpr(path, true);
}

}  // namespace Tolvaran

#include "things/buildings/building_helper_water_tank.inc"
