/*
 * Fills the time of NPCs that have nothing better to do. Player NPCs first see whether they should
 * fetch an umbrella, then may practise, and otherwise get a plain free job. Performing workers
 * look for a free workshop to act at, and idlers just play an animation. Chance decides much of
 * this, so two checks in the same situation can differ.
 */
#include "work/behaviours/free_behaviours.h"

#include "assets/tf_mgr.h"
#include "defs/enums/gong_kind.h"
#include "game/world.h"
#include "map/enums/weather_kind.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "work/behaviours/find.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/fun_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/practice_jobs.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

static Ref<JobBase> fetchUmbrella(Npc* npc) {
  auto weather = World::Instance->Weather.get();
  if (!npc->get_IsSmartRace() || !weather || weather->CurWeather == g_emWeatherKind::None) return nullptr;
  // The warehouse must count at least one umbrella before the map is searched, and then only
  // within 50.
  if (World::Instance->Warehouse->GetItemCount("Item_Umbrella") < 1) return nullptr;
  return fetchTool(npc, "Item_Umbrella", 50);
}

// --- Free time ---

Ref<JobBase> BehaviourFree::Check(Npc* npc, int, bool) {
  if (npc->JobEngine->NeedWait()) return nullptr;
  bool mine = npc->get_IsPlayerThing();
  if (mine)
    if (auto job = fetchUmbrella(npc)) return job;
  // Once this condition holds the puppet branch is out of the question; an NPC that doesn't
  // practise drops through to JobFree.
  if (mine && SchoolMgr::Instance->Practice && !npc->get_IsVistor() && !npc->get_IsPuppet() && !npc->get_IsDisciple() &&
      npc->JobEngine->CheckBehaviourEnable(g_emBehaviourWorkKind::Xiulian)) {
    if (npc->HardZJ) return newJob<JobBasePractice>(true);
    // Without HardZJ, practice starts only when RandomRate(0.8f) comes out false, and zombies
    // don't practise here at all.
    if (!npc->get_IsZombie() && !World::RandomRate(0.8f))
      return newJob(npc->get_GongKind() == g_emGongKind::Body ? "JobBodyPractice" : "JobBasePractice", nullptr, {true});
  } else if (npc->get_IsPuppet() && World::RandomRate(0.001f)) {
    return newJob<JobIdle>(10.f, "Bodybuilding", TFMgr::Get("重新激活"));
  }
  return newJob<JobFree>();
}

Ref<JobBase> BehaviourWorkerPerform::Check(Npc* npc, int, bool) {
  if (auto job = fetchUmbrella(npc)) return job;
  auto& workshops = ThingMgr::ProduceBuilings;
  // The test for an empty list also protects the random index below. Up to five names are drawn,
  // and the same one may come up again.
  for (int tries = World::RandomRate(0.9f) || workshops.empty() ? 0 : 5; tries > 0; --tries) {
    Str name = workshops[World::RandomRange(0, workshops.Count())];
    auto building = npc->get_map()->Things->FindBuilding(npc, 0, {}, {.free = true, .name = name});
    // Only a workshop that isn't found uses up a try; a building that yields no job ends the
    // search.
    if (!building) continue;
    if (auto job = newJob<JobPerformWithBuilding>(building)) return job;
    break;
  }
  return newJob<JobPerformFree>();
}

Ref<JobBase> BehaviourJustIdle::Check(Npc*, int, bool) {
  // Listing Idle three times makes it three picks in five. The bound 5 below must match the number
  // of entries.
  static const char* const anis[] = {"Idle", "Idle", "Idle", "shiwei01", "shiwei02"};
  return newJob<JobIdle>(60.f, anis[World::RandomRange(0, 5)], TFMgr::Get("等待"));
}

}  // namespace Tolvaran

#include "work/behaviours/free_behaviours.inc"
