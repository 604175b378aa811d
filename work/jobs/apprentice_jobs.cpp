/*
 * Carries out lessons, the acceptance of an apprentice and the guarding of a breakthrough. The
 * first two hold the other person, play the scene and, if it was completed, change the practice
 * data in OnLeaveJob and finish the order. Guarding works differently: it keeps the ids of an
 * order, looks that order up when needed and lasts while it is valid. Its helping modifier is put
 * on when the watch begins and removed on leaving.
 */
#include "work/jobs/apprentice_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "work/jobs/with_person.h"
#include "work/orders/apprentice_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/place_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

JobBase::Toils JobTeachHim::GetToilList() {
  // The student is held before the teacher sets out, so that he waits instead of walking off.
  Npc* student = other(CMD);
  return {hold(student, Worker, "接受传授"), goTo(student),
          (new ToilIdle(20, false, TFMgr::Get("传授"), "chuangong1"))->SetFlag("teach")};
}

void JobTeachHim::OnLeaveJob(KStateQUnit*) {
  if (!Did || !CMD) return;
  auto order = as<CommandTeachHim>(CMD.get());
  auto student = order->get_npc();
  // Checked at the end, because things may have changed during the walk and the 20 seconds.
  if (student && student->get_Practice()->CheckCanLearnEsoteric(order->EId, Worker)) {
    // His own master asks for half of the needed experience, anybody else for three quarters. If
    // 200 is needed, 100 is enough with the master and 150 with another teacher.
    float share = student->get_Practice()->MasterID == Worker->ID ? 0.5f : 0.75f;
    if (student->get_Practice()->TreeExp >= share * student->get_Practice()->expNeededFor(order->EId))
      student->get_Practice()->LearnEsotericaEx(order->EId, share, true);
    AchievementMgr::unlock(AchievementId::HandedDown);
    AchievementMgr::count(g_emAchievementCountKind::TeachHim);
  }
  // The order ends even if nothing could be learnt; a lesson that was broken off has returned
  // above and keeps it.
  CMD->FinishCommand();
}

// Saved with the job, so that OnLeaveJob can find the apprentice without asking the order.
void JobReceiveApprentice::OnInit(const List<Value>&) { TargetID = as<PersonCommand>(CMD.get())->NpcID; }

// The kneeling ends the wait: see JobFaceIdle.
JobBase::Toils JobReceiveApprentice::GetToilList() {
  Npc* apprentice = other(CMD);
  auto toils = Toils::make();
  auto kneel = hold(apprentice, Worker, "拜师", "ketou", 10, "Apprentice");
  // With a free hall the master takes his place there first and then has the apprentice kneel.
  // Without one the apprentice is called first, and the master walks to him.
  if (auto hall = Worker->get_map()->Things->FindBuilding(Worker, 50, "Apprentice", {.free = true})) {
    int place = hall->CheckWorkSpace();
    toils.Add(new ToilLockWorkSpace(hall, place));
    toils.Add(ToilGoto::GotoThing(hall, Mode_::Touch, place));
    toils.Add(new ToilJump2Building(hall, place));
    toils.Add(kneel);
    toils.Add(new ToilIdle(1, false, TFMgr::Get("拜祖师"), "ketou"));
  } else {
    toils.Add(kneel);
    toils.Add(goTo(apprentice));
  }
  toils.Add(new ToilIdle(9999, false, TFMgr::Get("收徒"), "xiaqi2"));
  return toils;
}

void JobReceiveApprentice::OnLeaveJob(KStateQUnit*) {
  if (!Did || !CMD) return;
  auto apprentice = thingOf<Npc>(TargetID);
  // With 7 apprentices an eighth is still accepted; with 8 the request is cancelled.
  if (apprentice && Worker->get_Practice()->ApprenticeList.Count() <= 7) {
    // Pupil and master each keep their own record of the bond, so both calls are needed.
    apprentice->get_Practice()->Apprentice(Worker);
    Worker->get_Practice()->ReceiveApprentice(apprentice);
    AchievementMgr::unlock(AchievementId::MasterAndPupil);
  } else if (apprentice) {
    apprentice->get_Practice()->CancelApprentice();  // he may ask somebody else
  }
  CMD->FinishCommand();
}

// Null once the order is gone, so callers have to check.
CommandBrokenNeck* JobMasterHelp::get_tcmd() const {
  return as<CommandBrokenNeck>(CommandMgr::Instance->FindCommandByID(cmdid, npcid));
}
void JobMasterHelp::given(CommandBrokenNeck* order) {
  // Ids can be saved and can outlive the order, which a plain pointer can't. Without an order both
  // are 0.
  cmdid = order ? order->ID : 0;
  npcid = order ? idOf(order->get_OwnerThing()) : 0;
}
bool JobMasterHelp::OnCheckFaildCondition() {
  auto order = get_tcmd();
  // True lets the guard stay; he stops when the order is gone or no longer valid.
  return order && order->IsValid();
}
JobBase::Toils JobMasterHelp::GetToilList() {
  auto order = get_tcmd();
  GException::G_Assert(order, "the breakthrough is over");
  // The watch gets -1 instead of a length, so its end comes from OnCheckFaildCondition.
  return {ToilGoto::GotoGrid(order->targetkey, Mode_::TouchOnly),
          (new ToilIdle(-1, false, TFMgr::Get("护法"), "chuangong1"))->SetFlag("Help")};
}
void JobMasterHelp::OnToilBegin(ToilBase* toil) {
  // The help starts with the watch, not with the walk. An apprentice who is gone is passed over.
  auto apprentice = toil && toil->Flag == "Help" ? thingOf<Npc>(npcid) : nullptr;
  if (!apprentice) return;
  apprentice->AddModifier("Sys_MasterHelp");
  apprentice->AddFavour(Worker, "ThankHufa");
}
void JobMasterHelp::OnLeaveJob(KStateQUnit*) {
  // However the job ends, the help must not outlast the guard's presence.
  if (auto apprentice = thingOf<Npc>(npcid)) apprentice->RemoveModifier("Sys_MasterHelp");
}

}  // namespace Tolvaran

#include "work/jobs/apprentice_jobs.inc"
