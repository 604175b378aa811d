#include "work/jobs/fun_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/enums/fun_look_sky_type.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/enums/npc_health_state.h"
#include "npc/mind/npc_fun.h"
#include "work/jobs/fun_define.h"
#include "work/reach.h"
#include "work/toils/carry_toils.h"
#include "work/toils/fun_toil.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// --- Fun ---

void JobLookAtSky::given(g_emFunLookSkyType how) {
  looktype = how;
  doing = false;
  FunID = 0;
}

JobBase::Toils JobLookAtSky::GetToilList() {
  auto fun = Worker->Fun ? Worker->Fun->GetFunBase(FunID > 0 ? FunID : CMD ? CMD->get(Param::Fun) : 0) : nullptr;
  GException::G_Assert(fun, "which fun?");
  auto toils = Toils::make();
  auto scope = Worker->get_map()->GetActivityScope();
  if (Worker->HealthState == g_emNpcHealthState::Normal && !scope.empty()) {
    int key = scope[World::RandomRange(0, scope.Count())];
    if (key && GridMgr::Inst->sqrDistance(key, Worker->Key) <= 400 && Worker->CheckKeyStayOK(key) &&
        canReach(Worker, key, Mode_::OnPos))
      toils.Add(ToilGoto::GotoGrid(key));
  }
  toils.Add((new ToilGetFun(fun, looktype))->SetFlag("Doing"));
  return toils;
}

void JobLookAtSky::OnToilBegin(ToilBase* toil) {
  if (toil && toil->Flag == "Doing") doing = true;
}

Str JobLookAtSky::GetDesc() {
  static const char* const texts[] = {"发呆",       "随便看看", "晨观日出", "暮观日落", "赏月",     "夜观星象",
                                      "观云卷云舒", "凝神望天", "听雨",     "赏雪",     "读书品卷", "翩然起舞"};
  if (doing && Worker && Worker->AtRoom && looktype != g_emFunLookSkyType::ReadBook) return TFMgr::Get("看天花板");
  return TFMgr::Get(texts[size_t(looktype) < std::size(texts) ? size_t(looktype) : 0]);
}

void JobGetFun::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

void JobPlayWithBuilding::given(BuildingThing* building) {
  build = building;
  FunID = 0;
}

void JobPlayWithBuilding::OnGetSaveData(SL_Job* data) { data->nP1 = idOf(build); }
void JobPlayWithBuilding::OnAfterLoad(SL_Job* data) { build = thingOf<BuildingThing>(data->nP1); }

ToilBase* JobPlayWithBuilding::pastime() {
  auto fun = Worker->Fun ? Worker->Fun->GetFunBase(FunID > 0 ? FunID : CMD ? CMD->get(Param::Fun) : 0) : nullptr;
  GException::G_Assert(fun, "which fun?");
  return new ToilGetFun(fun);
}

ToilBase* JobPerformWithBuilding::pastime() {
  Str ani = build->def->Building->WorkAnimation;
  return new ToilIdle(World::RandomRange(10.f, 30.f), false, build->GetName(), ani.empty() ? Str("produce") : ani);
}

JobBase::Toils JobPlayWithBuilding::GetToilList() {
  GException::G_Assert(build, "no building to use");
  int place = build->CheckWorkSpace();
  return {new ToilLockWorkSpace(build, place), ToilGoto::GotoThing(build, Mode_::Touch, place)->SetMinDis(0.5f),
          new ToilJump2Building(build, place), pastime(), ToilJump2Building::Out()};
}

void JobPlayWithBuilding::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/fun_jobs.inc"
