/*
 * Turns the choice to mine, cut, search or butcher into a walk and one piece of work. Each plan()
 * checks what the target is and returns null if it doesn't fit, which the base class turns into a
 * short idle. The work toils are given the target itself; butchering a building has only a timed
 * idle, so its effect comes from done().
 */
#include "work/jobs/adventure_work_options.h"

#include "assets/tf_mgr.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "map/enums/path_end_mode.h"
#include "npc/npc.h"
#include "things/plants/plant_thing.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "work/jobs/job_base.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"
#include "work/toils/work_toils.h"
#include "world/rpg/adventure_screen.h"

namespace Tolvaran {

using Toils = JobBase::Toils;

Toils JobRPGMine::plan() {
  auto rock = as<PlantThing>(target);
  if (!rock) return nullptr;
  return {ToilGoto::GotoGrid(rock->Key, g_emPathEndMode::Touch), new ToilMine(rock)};
}

Toils JobRPGCutoff::plan() {
  auto plant = as<PlantThing>(target);
  if (!plant) return nullptr;
  Toils toils{ToilGoto::GotoGrid(plant->Key, g_emPathEndMode::Touch)};
  // A plant of kind Object is searched and not cut.
  if (plant->def->Plant->Kind == g_emPlantKind::Object)
    toils.Add(new ToilSeach(plant));
  else
    toils.Add(new ToilCutoff(plant, true));
  return toils;
}

Toils JobRPGSlaughter::plan() {
  if (auto corpse = as<Npc>(target)) return {ToilGoto::GotoThing(target), new ToilSlaughter(corpse)};
  if (target->ThingType != g_emThingType::Building) return nullptr;
  return {ToilGoto::GotoThing(target), new ToilIdle(BOSS_SLAUGHTER_TIMER, false, TFMgr::Get("剖取"), "slaughter")};
}

void JobRPGSlaughter::done() {
  // Takes exactly the health that is left: with Hp 40 it adds -40.
  if (target->ThingType == g_emThingType::Building) target->AddHealth(-target->Hp);
}

}  // namespace Tolvaran

#include "work/jobs/adventure_work_options.inc"
