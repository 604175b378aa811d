/*
 * Decides how an NPC spends the time meant for practice. The base behaviour sorts by rank and then
 * by the kind of practice: some get a fixed job, the rest a weighted draw between practising,
 * training skills and free time. For the Body kind, isTunaTime divides the day between the base
 * behaviour and BehaviourBodyTuna, so the two don't offer jobs at the same moment.
 */
#include "work/behaviours/practice_behaviours.h"

#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_needs.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "work/behaviours/find.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/enums/time_planning.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/fun_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/practice_jobs.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Kind_ = g_emPracticeBehaviourKind;
using Flag = g_emNpcSpecailFlag;
using Need = g_emNeedType;

// A rented NPC takes part only if he is flagged not to leave the map.
static bool staysWithUs(Npc* npc) { return !npc->get_IsRent() || npc->HasSpecialFlag(Flag::NoLeaveMap); }

static Ref<JobBase> freeTime(Npc* npc) {
  int fun = 0;
  auto job = NpcFun::choose(npc, fun, false);
  // No order tells these which fun it is.
  if (auto look = as<JobLookAtSky>(job.get())) look->FunID = fun;
  if (auto play = as<JobPlayWithBuilding>(job.get())) play->FunID = fun;
  return job;
}

static Ref<JobBase> godPractice(Npc* npc) {
  auto mode = npc->get_Practice()->PracticeMode;
  if (mode == Kind_::God_Renunciation) return newJob<JobGodPractice_Renunciation>();
  // God_Renunciation was dealt with above, so a mode other than None goes straight to free time,
  // without a draw.
  if (mode == Kind_::None && World::RandomRate(0.8f)) return newJob<JobGodPractice>();
  return freeTime(npc);
}

Ref<JobBase> BehaviourBasePractice::Check(Npc* npc, int, bool) {
  if (npc->JobEngine->NeedWait() || !staysWithUs(npc) || !healthy(npc)) return nullptr;
  // Below or beside the rank of disciple, one practises only while the school allows it and its
  // timetable says so.
  if (npc->Rank != g_emNpcRank::Disciple) {
    bool now = SchoolMgr::Instance->Practice && SchoolMgr::Instance->GetTimePlanning() == g_emTimePlanning::Practice;
    return now ? newJob<JobBasePractice>() : nullptr;
  }
  if (!npc->get_CanDoDiscipleWork()) return newJob<JobFree>();
  if (npc->get_GongKind() == g_emGongKind::God) return godPractice(npc);
  // Null at this time leaves the field to BehaviourBodyTuna.
  if (npc->get_GongKind() == g_emGongKind::Body)
    return BodyPractice::isTunaTime(npc) ? nullptr : newJob<JobBodyPractice>();
  int level = npc->Needs->GetNeedLevel(Need::Practice);
  // A need level of 2 or more, or being unable to do magic, counts as Quiet, whatever mode is set.
  auto mode = level < 2 && npc->get_CanDoMagic() ? npc->get_Practice()->PracticeMode : Kind_::Quiet;
  // These practise regardless of the mode found above. The change is also stored in the NPC's
  // practice, so it lasts beyond this call.
  if ((level == 1 && npc->get_Practice()->GodCount > 0) || npc->HasSpecialFlag(Flag::FLAG_ISTEACHER) ||
      npc->get_IsRent()) {
    npc->get_Practice()->ChangeMode(Kind_::Practice);
    mode = Kind_::Practice;
  }
  // How likely one practises the method, skills, or takes time off
  auto& chances = GameDefine::MindState2Job;
  // A mode without weights of its own uses those of None.
  auto& weights = chances.at(chances.ContainsKey(mode) ? mode : Kind_::None);
  // The level picks a column, so it is held within 0 to 7 to stay inside the table.
  int mind = std::clamp(npc->Needs->GetNeedLevel(Need::MindState), 0, 7);
  float draw = World::RandomRange(0.f, 1.f);
  // With weights 0.5 and 0.3, a draw of 0.4 practises, 0.7 trains skills and 0.9 is free time. The
  // tests for above 0 keep a draw of exactly 0 from choosing something of no weight.
  if (weights[0][mind] > 0 && draw <= weights[0][mind]) return newJob<JobPractice>();
  if (weights[1][mind] > 0 && draw <= weights[0][mind] + weights[1][mind]) return newJob<JobPracticeSkill>();
  return freeTime(npc);
}

Ref<JobBase> BehaviourBodyTuna::Check(Npc* npc, int, bool) {
  bool may = staysWithUs(npc) && npc->get_GongKind() == g_emGongKind::Body && healthy(npc);
  return may && BodyPractice::isTunaTime(npc) ? newJob<JobBodyTuna>() : nullptr;
}

// Unlike BehaviourBodyTuna it asks for an order and not for the time of day.
Ref<JobBase> BehaviourBodyTunaManual::Check(Npc* npc, int, bool) {
  bool may = staysWithUs(npc) && npc->get_GongKind() == g_emGongKind::Body && healthy(npc);
  return may ? jobForOwn(npc, {{"BodyTuna", "JobBodyTuna"}}) : nullptr;
}

}  // namespace Tolvaran

#include "work/behaviours/practice_behaviours.inc"
