/*
 * Carries out two orders on another person: rebuilding his body, and taking it over. GetToilList
 * holds the person, walks to him and idles through the rite; the effect itself comes in
 * OnLeaveJob, and only if Did is set. An interrupted rite therefore changes nobody, though its
 * order is finished all the same.
 */
#include "work/jobs/body_arts_jobs.h"

#include "assets/tf_mgr.h"
#include "defs/command_type_def.h"
#include "defs/enums/npc_race_type.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/messages/msg_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/player_news.h"
#include "work/jobs/with_person.h"
#include "work/orders/apprentice_commands.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"
#include "world/enums/school_score_type.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// The patient is held before the walk starts; JobRobBody walks up first and holds the victim
// afterwards.
JobBase::Toils JobBuildBody::GetToilList() {
  Npc* patient = other(CMD);
  return {hold(patient, Worker, "接受铸体"), goTo(patient),
          (new ToilIdle(30, false, TFMgr::Get("铸体"), "chuangong1"))->SetFlag("Begin")};
}
void JobBuildBody::OnLeaveJob(KStateQUnit*) {
  if (!CMD) return;
  if (auto patient = as<PersonCommand>(CMD.get())->get_npc(); patient && Did) {
    patient->get_BodyData()->BuildBody();
    patient->AddFavour(Worker, "ThankTreat");
  }
  CMD->FinishCommand();
}

// Since the order was given he may have died, or been seized by somebody else.
bool JobRobBody::OnCheckFaildCondition() {
  // An order of another type, or one without a person, gives a null victim and so false.
  auto order = as<PersonCommand>(CMD.get());
  auto victim = order ? order->get_npc() : nullptr;
  return victim && !victim->get_IsDeath() && !victim->get_IsDisciple();
}
JobBase::Toils JobRobBody::GetToilList() {
  Npc* victim = other(CMD);
  return {goTo(victim, Mode_::TouchOnly), hold(victim, Worker, "被夺舍", "dazuo", 9999, "", true),
          (new ToilIdle(5, false, TFMgr::Get("夺舍"), "chuangong1"))->SetFlag("Begin")};
}
// Victim and level are read before FinishCommand, so that nothing is taken from the order once it
// is closed.
void JobRobBody::OnLeaveJob(KStateQUnit*) {
  if (!CMD) return;
  auto victim = as<PersonCommand>(CMD.get())->get_npc();
  int level = CMD->def->Param;
  CMD->FinishCommand();
  if (victim && Did) RobBody(Worker, victim, level);
}
void JobRobBody::RobBody(Npc* Worker, Npc* target, int level) {
  // One invalid side stops everything: no death, no score, no achievement.
  if (!Worker->IsValid || !target->IsValid) return;
  MsgMgr::Instance->ChangeMsgOwner(Worker, target);
  if (target->get_RaceType() == g_emNpcRaceType::Animal) AchievementMgr::unlock(AchievementId::ChangeOfSkin);
  // The target takes over from a Worker who is still alive; only then is the old body killed. The
  // messages have changed owner before either step.
  target->BeRobBody(Worker, level);
  Worker->get_BodyData()->Kill(TFMgr::Get("被夺舍"));
  // Not everyone has a practice; without one the penalty is skipped.
  if (target->get_Practice()) target->get_Practice()->AddPenalty(10);
  SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Bad, 300);
  SchoolMgr::Instance->UpdateCount();
  AchievementMgr::count(g_emAchievementCountKind::RobBody_Count);
}

}  // namespace Tolvaran

#include "work/jobs/body_arts_jobs.inc"
