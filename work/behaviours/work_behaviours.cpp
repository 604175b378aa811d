/*
 * Hands out work in the open, on fields and in workshops. A Check finds the nearest suitable order
 * and returns its job, or first a job that fetches the tool. In that case the order isn't given to
 * the fetching job, and the work itself is found by a later search. Planting has one more stage,
 * since whatever grows on the spot may have to go first.
 */
#include "work/behaviours/work_behaviours.h"

#include "defs/enums/gong_kind.h"
#include "defs/enums/plant_kind.h"
#include "defs/thing_def.h"
#include "map/areas/area_plant.h"
#include "map/map.h"
#include "map/things_data.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "things/tool_ids.h"
#include "work/behaviours/find.h"
#include "work/behaviours/haul_behaviours.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/work_jobs.h"
#include "work/jobs/workshop_jobs.h"
#include "work/orders/workshop_commands.h"

namespace Tolvaran {

// The work itself, or first a tool for it.
static Ref<JobBase> withTool(Npc* npc, const Str& tool, const Str& job, Command* cmd,
                             const List<Value>& parameters = {}) {
  // A job from fetchTool means that the tool is still lacking; null means that work can begin.
  auto fetching = fetchTool(npc, tool);
  return fetching ? fetching : newJob(job, cmd, parameters);
}

Ref<JobBase> BehaviourMine::Check(Npc* npc, int seachr, bool) {
  Command* cmd = nearestOrder(npc, seachr, "Mine");
  return cmd ? withTool(npc, ToolId::Pickaxe, "JobMine", cmd) : nullptr;
}

Ref<JobBase> BehaviourCutoff::Check(Npc* npc, int seachr, bool) {
  // Any Log order in range comes before a Cutoff order, even a nearer one, and it alone needs the
  // axe.
  if (Command* cmd = nearestOrder(npc, seachr, "Log")) return withTool(npc, ToolId::Axe, "JobCutoffTree", cmd);
  return jobForNearest(npc, seachr, "Cutoff", "JobCutoff");
}

Ref<JobBase> BehaviourCleanFloor::Check(Npc* npc, int seachr, bool) {
  if (lostHands(npc)) return nullptr;
  // Dirt outside the activity scope of the map is left lying.
  auto near = [map = npc->get_map()](Command* c) { return map->IsInActivityScope(c->get_GridKey()); };
  return jobForNearest(npc, seachr, "NeedClean", "JobCleanFloor", near);
}

// --- Fields ---

Ref<JobBase> BehaviourHarvest::Check(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "Harvest", "JobHarvest");
}

Ref<JobBase> BehaviourPlant::Check(Npc* npc, int seachr, bool) {
  Command* cmd = nearestOrder(npc, seachr, "Plant");
  auto field = cmd ? as<SpaceThing>(cmd->get_OwnerThing()) : nullptr;
  if (!field) return nullptr;
  Thing* there = field->get_CurThing();
  // Someone else may be at work on what stands here, so the field waits until the lock is
  // released.
  if (there && there->Lock && there->Lock->get_IsLocked()) return nullptr;
  if (auto job = fetchTool(npc, ToolId::Sickle)) return job;
  auto plant = as<PlantThing>(there);
  auto farm = as<AreaPlant>(field->get_ParentArea());
  // JobPlant also gets the field when the right plant already lives there. A dead one, or one of
  // another name, is cleared first. Without a surrounding AreaPlant any plant counts as being in
  // the way.
  if (!plant || (farm && plant->def->Name == farm->PlantName && plant->get_IsAlive())) return newJobFor<JobPlant>(cmd);
  List<Ref<PlantThing>> inTheWay{plant};  // it has to go first
  // Tall plants need an axe and a job of their own. Neither clearing job receives the planting
  // order, so planting follows from a later Check.
  if (plant->def->Plant->Kind != g_emPlantKind::HighPlant) return newJob<JobCutoff>(inTheWay, true);
  return withTool(npc, ToolId::Axe, "JobCutoffTree", nullptr, {inTheWay, true});
}

// --- Workshops ---

Ref<JobBase> BehaviourMakeItem::Check(Npc* npc, int seachr, bool) {
  // Each instance serves one kind of production, so orders of other kinds are left to its
  // siblings.
  auto mine = [this](Command* c) { return as<CommandMakeItem>(c)->ProduceKind == Kind; };
  // The sign is turned so that a higher priority gives a smaller number: priority 2 gives -20000,
  // priority 1 gives -10000, and an order without a building 0.
  auto byPriority = [](Command* c) {
    auto building = as<BuildingThing>(c->get_OwnerThing());
    return building ? -10000 * building->def->Building->ProducePriority : 0;
  };
  Command* cmd = nearestOrder(npc, seachr, "MakeItem", {.test = mine, .sort = byPriority});
  return cmd ? newJobFor<JobMakeItem>(cmd) : nullptr;
}

Ref<JobBase> BehaviourMelting::Check(Npc* npc, int seachr, bool) {
  // Closed to those with a GodCount of 1 or more and to the Body kind.
  if (npc->get_Practice()->GodCount >= 1 || npc->get_GongKind() == g_emGongKind::Body) return nullptr;
  return jobForNearest(npc, seachr, "Melting", "JobMelting");
}

// Needs no instance, so the same search can be used without a behaviour object.
Ref<JobBase> BehaviourSlaughter::FindJob(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "Slaughter", "JobSlaughter");
}

Ref<JobBase> BehaviourHunting::Check(Npc* npc, int seachr, bool) {
  return lostHands(npc) ? nullptr : jobForNearest(npc, seachr, "Hunting", "JobHunting");
}

}  // namespace Tolvaran

#include "work/behaviours/work_behaviours.inc"
