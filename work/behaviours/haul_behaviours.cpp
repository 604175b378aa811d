/*
 * Finds hauling jobs: carrying things that lie about, bringing what bags ask for, clearing
 * building sites, and fetching water or tools. Carrying and requests both weigh orders with a sort
 * value that is added to the squared distance, so a negative value makes an order seem nearer. A
 * request for a building first goes through GetCarryOutJob, which other building behaviours use as
 * well. Searching is not free of effects, since an order without a destination may be finished on
 * the way.
 */
#include "work/behaviours/haul_behaviours.h"

#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "things/buildings/building_thing.h"
#include "things/enums/plant_state.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/tool_ids.h"
#include "work/behaviours/find.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/jobs/carry_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/work_jobs.h"
#include "work/orders/haul_commands.h"
#include "work/reach.h"

namespace Tolvaran {

// --- Carrying ---

bool BehaviourCarry::Check(Command* c) {
  // An order is open only while its owner has a lock with something free, so things already
  // reserved in full are passed over.
  Thing* owner = c->get_OwnerThing();
  return owner && owner->Lock && owner->Lock->get_FreeCount() > 0;
}

// Old orders, fine things and things in rooms come first.
int BehaviourCarry::SqrCheck(Command* c) {
  Thing* owner = c->get_OwnerThing();
  if (!owner) return 0;
  // Lower values win. An order 30 seconds old gets -60; in a room that becomes -200060, and with a
  // rate of 5 it is -700060, which outweighs ordinary distances.
  int value = -int(std::ceil(2 * (World::Instance->get_TolSecond() - c->CreateTime)));
  if (owner->AtRoom) value -= 200000;
  if (int rate = owner->get_Rate(); rate > 3) value -= rate * 100000;
  return value;
}

_CommandCarry* BehaviourCarry::FindCarryCommand(Npc* npc, int seachr, bool) {
  // These types go before plain carrying, whatever the distance. They are not tested with Check;
  // FindJob looks at the free count afterwards.
  for (auto type : {"TradeCarry", "ZhenCarry", "PutCarry"})
    if (Command* cmd = nearestOrder(npc, seachr, type)) return as<_CommandCarry>(cmd);
  auto open = [](Command* c) { return Check(c); };
  return as<_CommandCarry>(nearestOrder(npc, seachr, "Carry", {.test = open, .sort = &BehaviourCarry::SqrCheck}));
}

Ref<JobBase> BehaviourCarry::FindJob(Npc* npc, int seachr, bool tryfind) {
  auto cmd = lostHands(npc) ? nullptr : FindCarryCommand(npc, seachr, tryfind);
  auto item = cmd ? as<ItemThing>(cmd->get_OwnerThing()) : nullptr;
  if (!item || item->get_FreeCount() <= 0) return nullptr;
  auto carry = as<CommandCarry>(cmd);
  bool anywhere = carry && carry->MaybeCarryOut;
  // Only a CommandCarry with MaybeCarryOut can do without a destination. Other orders lacking one
  // are finished here, or the search would keep finding them.
  if (!anywhere && !cmd->get(Param::Destination)) {
    cmd->FinishCommand(true);
    return nullptr;
  }
  return newJob(cmd->get_CarryJobName(), cmd);
}

// --- Requests ---

Ref<JobBase> BehaviourBagBeg::Check(Npc* npc, int seachr, bool) {
  using Beg = ThingsBag::emBegType;
  if (lostHands(npc)) return nullptr;
  auto mine = [this](Command* c) {
    auto cmd = as<CommandBagBegItem>(c);
    Thing* owner = cmd->get_OwnerThing();
    // A behaviour for all bag types leaves fresh requests alone for a minute, except those of
    // Building_YiTui. One made for a certain type takes them at once.
    if (m_BagType == Beg::None && !oldEnough(cmd) && !(owner && owner->def->Name == "Building_YiTui")) return false;
    // A MakeItem request that names a work kind is kept for behaviours of that kind, though
    // general carriers may serve it too.
    if (cmd->BegType == Beg::MakeItem && BehaviourWorkKind != g_emBehaviourWorkKind::Carry &&
        cmd->Workkind != g_emBehaviourWorkKind::None && cmd->Workkind != BehaviourWorkKind)
      return false;
    return m_BagType == Beg::None || m_BagType == cmd->BegType;
  };
  auto waiting = [](Command* c) {
    // A building that waits for materials gains 20 on the squared distance: at 30 it counts as 10
    // and beats another owner at 16.
    auto building = as<BuildingThing>(c->get_OwnerThing());
    return building && building->get_BuildingState() == g_emBuildingState::WaitingMats ? -20 : 0;
  };
  auto cmd = as<CommandBagBegItem>(nearestOrder(npc, seachr, "BagBegItem", {.test = mine, .sort = waiting}));
  if (!cmd) return nullptr;
  auto building = cmd->BegType == Beg::Build ? as<BuildingThing>(cmd->get_OwnerThing()) : nullptr;
  // While materials are being changed, the site is not cleared and the request is served directly.
  if (building && building->get_BuildingState() != g_emBuildingState::WaitChangeMats &&
      building->get_BuildingState() != g_emBuildingState::ChangeMats)
    if (auto job = GetCarryOutJob(building, npc)) return job;
  bool water = cmd->get(Param::WaterKind) > 0;
  return newJob(water ? "JobCarryWater" : "JobCarry", cmd, {cmd->get_getdata()});
}

Ref<JobBase> BehaviourBagBeg::GetCarryOutJob(BuildingThing* building, Npc* npc) {
  bool isBeingCleared = false;
  return GetCarryOutJob(building, npc, isBeingCleared);
}

// Walks over the grids of the site and collects plants and items, then returns a job for the
// plants, or for the items if there are no plants. Items found beside plants are left for a later
// call.
Ref<JobBase> BehaviourBagBeg::GetCarryOutJob(BuildingThing* building, Npc* npc, bool& isBeingCleared) {
  auto things = npc->get_map()->Things.get();
  auto plants = List<Ref<PlantThing>>::make();
  auto items = List<Ref<ItemThing>>::make();
  for (int key : building->site()) {
    auto plant = as<PlantThing>(things->GetThingAtGrid(key, g_emThingType::Plant));
    // Only plants that nobody has reserved and that aren't hidden are taken. On such a grid the
    // item is not looked at.
    if (plant && plant->Lock->get_FreeCount() == 1 && plant->get_PlantState() != g_emPlantState::Hide) {
      plants.Add(plant);
    } else if (auto item = building->IsVirtualBuilding ? nullptr : things->GetItemAtGrid(key)) {
      // One fully reserved item stops the whole search, even if plants were collected before: the
      // result is null with the flag set, and the caller can wait.
      isBeingCleared = item->get_FreeCount() < 1;
      if (isBeingCleared) return nullptr;
      // Items out of reach are left out without a sign, so a null result does not prove that the
      // ground is empty.
      if (npc->get_map()->CheckPath(npc, key, g_emPathEndMode::Touch)) items.Add(item);
    }
  }
  if (!plants.empty()) {
    // The axe comes first if one can be fetched; otherwise the plants are cut without it.
    if (auto job = fetchTool(npc, ToolId::Axe)) return job;
    return newJob<JobCutoff>(plants, true);
  }
  return items.empty() ? nullptr : newJob<JobCarryOut>(items);
}

// --- Water, things to move, tools ---

Ref<JobBase> BehaviourCarryWater::Check(Npc* npc, int seachr, bool) {
  return lostHands(npc) ? nullptr : jobForNearest(npc, seachr, "CarryWater", "JobCarryWater");
}

Ref<JobBase> BehaviourMoveThingTo::Check(Npc* npc, int seachr, bool) {
  // The order of the types in MoveThingToCmd is their priority; distance only counts within one
  // type.
  for (auto& type : CommandMgr::MoveThingToCmd)
    if (auto job = jobForNearest(npc, seachr, type, "JobMoveThingTo")) return job;
  return nullptr;
}

Ref<JobBase> BehaviourEquipItem::Check(Npc* npc, int, bool) {
  if (npc->HealthState != g_emNpcHealthState::Normal) return nullptr;
  return jobForOwn(npc, {{"EquipItem", "JobEquipItem"}});
}

}  // namespace Tolvaran

#include "work/behaviours/haul_behaviours.inc"
