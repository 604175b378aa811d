#include "work/behaviours/need_behaviours.h"

#include "assets/tf_mgr.h"
#include "game/world.h"
#include "map/enums/weather_kind.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_needs.h"
#include "npc/population/race_def.h"
#include "practice/enums/gong_kind.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "work/behaviours/find.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "work/orders/need_commands.h"
#include "work/orders/work_commands.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Need = g_emNeedType;

static bool healthy(Npc* npc) { return npc->HealthState == g_emNpcHealthState::Normal; }

Ref<JobBase> BehaviourEatFood::Check(Npc* npc, int, bool) {
  if (!healthy(npc) || npc->get_NoAutoEat()) return nullptr;
  return jobForOwn(npc, {{"EatFood", "JobEatFood"}});
}

Ref<JobBase> BehaviourDrinkWater::Check(Npc* npc, int, bool) {
  return healthy(npc) ? jobForOwn(npc, {{"DrinkWater", "JobDrinkWater"}}) : nullptr;
}

Ref<JobBase> BehaviourEatItem::Check(Npc* npc, int, bool) {
  return healthy(npc) ? jobForOwn(npc, {{"EatItem", "JobEatItem"}}) : nullptr;
}

Ref<JobBase> BehaviourEatPractice::Check(Npc* npc, int, bool) {
  if (!healthy(npc) || npc->get_NoAutoEat() || npc->HasSpecialFlag(g_emNpcSpecailFlag::FLGH_NOTEATPRACTICEFOOD))
    return nullptr;
  return jobForOwn(npc, {{"PracticeFood", "JobEatPracticeFood"}});
}

// A disciple of calm mind practises rather than sleeps.
Ref<JobBase> BehaviourTakeRest::Check(Npc* npc, int, bool) {
  if (npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_NOSLEEP)) return nullptr;
  Command* cmd = ownOrder(npc, "TakeRest");
  if (!cmd) return nullptr;
  bool practises = npc->get_IsPlayerThing() && npc->Rank == g_emNpcRank::Disciple &&
                   npc->get_Practice()->PracticeMode != g_emPracticeBehaviourKind::Quiet &&
                   npc->Needs->GetNeedLevel(Need::MindState) >= 3 && !World::RandomRate(0.1f);
  if (!practises) return newJob("JobTakeRest", cmd);
  return newJob(npc->get_GongKind() == g_emGongKind::Body ? "JobTakeRest" : "JobPractice", cmd, {true});
}

Ref<JobBase> BehaviourGetFun::Check(Npc* npc, int, bool) {
  Command* cmd = ownOrder(npc, "GetFun");
  if (!cmd) return nullptr;
  bool noBuilding = cmd->get_WorkParam0().to<int>() > 2 || !healthy(npc);
  int fun = 0;
  auto job = NpcFun::choose(npc, fun, noBuilding);
  if (!job) return nullptr;
  job->CMD = cmd;
  cmd->set_WorkParam1(fun);
  return job;
}

// --- Free time ---

static Ref<JobBase> fetchUmbrella(Npc* npc) {
  auto weather = World::Instance->Weather.get();
  if (!npc->get_IsSmartRace() || !weather || weather->CurWeather == g_emWeatherKind::None) return nullptr;
  if (World::Instance->Warehouse->GetItemCount("Item_Umbrella") < 1) return nullptr;
  return fetchTool(npc, "Item_Umbrella", 50);
}

Ref<JobBase> BehaviourFree::Check(Npc* npc, int, bool) {
  if (npc->JobEngine->NeedWait()) return nullptr;
  bool mine = npc->get_IsPlayerThing();
  if (mine)
    if (auto job = fetchUmbrella(npc)) return job;
  if (mine && SchoolMgr::Instance->Practice && !npc->get_IsVistor() && !npc->get_IsPuppet() && !npc->get_IsDisciple() &&
      npc->JobEngine->CheckBehaviourEnable(g_emBehaviourWorkKind::Xiulian)) {
    if (npc->HardZJ) return newJob("JobBasePractice", nullptr, {true});
    if (!npc->get_IsZombie() && !World::RandomRate(0.8f))
      return newJob(npc->get_GongKind() == g_emGongKind::Body ? "JobBodyPractice" : "JobBasePractice", nullptr, {true});
  } else if (npc->get_IsPuppet() && World::RandomRate(0.001f)) {
    return newJob("JobIdle", nullptr, {10.f, "Bodybuilding", TFMgr::Get("重新激活")});
  }
  return newJob("JobFree");
}

Ref<JobBase> BehaviourWorkerPerform::Check(Npc* npc, int, bool) {
  if (auto job = fetchUmbrella(npc)) return job;
  auto& workshops = ThingMgr::ProduceBuilings;
  for (int tries = World::RandomRate(0.9f) || workshops.empty() ? 0 : 5; tries > 0; --tries) {
    Str name = workshops[World::RandomRange(0, workshops.Count())];
    auto building = npc->get_map()->Things->FindBuilding(npc, 0, {}, 0, true, false, 0, 9999, {}, name);
    if (!building) continue;
    if (auto job = newJob("JobPerformWithBuilding", nullptr, {building})) return job;
    break;
  }
  return newJob("JobPerformFree");
}

Ref<JobBase> BehaviourJustIdle::Check(Npc*, int, bool) {
  static const char* const anis[] = {"Idle", "Idle", "Idle", "shiwei01", "shiwei02"};
  return newJob("JobIdle", nullptr, {60.f, anis[World::RandomRange(0, 5)], TFMgr::Get("等待")});
}

// --- Animals ---

Ref<JobBase> BehaviourAnimalEatFood::Check(Npc* npc, int, bool) {
  return healthy(npc) ? jobForOwn(npc, {{"EatFood", "JobAnimalEatFood"}}) : nullptr;
}
Ref<JobBase> BehaviourAnimalTakeRest::Check(Npc* npc, int, bool) {
  return jobForOwn(npc, {{"TakeRest", "JobTakeRest"}});
}
Ref<JobBase> BehaviourAnimalFollow::Check(Npc* npc, int, bool) {
  return npc->followNpc ? newJob("JobFollow") : nullptr;
}

Ref<JobBase> BehaviourBAnimalFree::Check(Npc* npc, int seachr, bool) {
  if (npc->get_Sex() == g_emNpcSex::Female && npc->get_Age() >= npc->get_Race()->AdultAge) {
    auto ofMyKind = [npc](Command* c) {
      return static_cast<CommandBirthMe*>(c)->get_BirthRaceDefName() == npc->RaceDefName;
    };
    auto ownFirst = [npc](Command* c) {
      return static_cast<CommandBirthMe*>(c)->get_BirthParentID() == npc->ID ? 0 : 9999;
    };
    if (Command* cmd = nearestOrder(npc, seachr, "BirthMe", ofMyKind, ownFirst)) return newJob("JobBirthIt", cmd);
  }
  return newJob("JobBAnimalFree");
}

}  // namespace Tolvaran

#include "work/behaviours/need_behaviours.inc"
