/*
 * Holds the jobs in which somebody passes on or gains power: teaching, taking apprentices,
 * guarding a breakthrough, lecturing, reshaping or robbing a body, seeking insight and painting
 * charms. Most of them build a list that brings the worker to the other person or place and ends
 * in one long idle, and their result comes in OnLeaveJob, often only if Did is set. Where two
 * people take part, the other is held by a toil that turns him to the worker. What a job lends on
 * entering or beginning, such as a flag, a modifier or an offer to listeners, is taken back on
 * leaving.
 */
#include "work/jobs/teaching_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "defs/command_type_def.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/equip_type.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_race_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/mind/npc_needs.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/messages/msg_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/tag_data.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "work/orders/command_mgr.h"
#include "work/orders/practice_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/enums/school_data.h"
#include "world/enums/school_score_type.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;
using Kind_ = g_emPracticeBehaviourKind;

// The cast is not checked, so only orders derived from PersonCommand may come in.
static Npc* other(Command* cmd) {
  auto him = static_cast<PersonCommand*>(cmd)->get_npc();
  GException::G_Assert(him, "the other is gone");
  return him;
}

// Has him turn to the worker until the worker's job ends.
static ToilFaceIdle* hold(Npc* him, Npc* worker, const char* what, const char* ani = "dazuo", float time = 9999,
                          const char* flag = "", bool only = false) {
  return new ToilFaceIdle(him->ID, worker->ID, time, TFMgr::Get(what), only, ani, flag);
}
// Stops at a distance of 1 from him.
static ToilGoto* goTo(Npc* him, Mode_ mode = Mode_::Touch) {
  return ToilGoto::GotoThing(him, mode, 0, true)->SetMinDis(1);
}

// --- Masters and apprentices ---

JobBase::Toils JobTeachHim::GetToilList() {
  Npc* student = other(CMD);
  // The student is held before the teacher sets out, so that he does not wander off during the
  // walk.
  return {hold(student, Worker, "接受传授"), goTo(student),
          (new ToilIdle(20, false, TFMgr::Get("传授"), "chuangong1"))->SetFlag("teach")};
}

void JobTeachHim::OnLeaveJob(KStateQUnit*) {
  if (!Did || !CMD) return;
  auto order = static_cast<CommandTeachHim*>(CMD.get());
  auto student = order->get_npc();
  if (student && student->get_Practice()->CheckCanLearnEsoteric(order->EId, Worker)) {
    // The student's own master teaches more cheaply. If the esoteric needs 1000 experience, a
    // student of his must have 500, while anybody else's must have 750; the same share is handed
    // on to LearnEsotericaEx.
    float share = student->get_Practice()->MasterID == Worker->ID ? 0.5f : 0.75f;
    if (student->get_Practice()->TreeExp >= share * student->get_Practice()->expNeededFor(order->EId))
      student->get_Practice()->LearnEsotericaEx(order->EId, share, true);
    AchievementMgr::unlock(AchievementId::HandedDown);
    AchievementMgr::count(g_emAchievementCountKind::TeachHim);
  }
  // The order ends even if the student is gone or can no longer learn this.
  CMD->FinishCommand();
}

// Kept as an ID, because OnLeaveJob looks the apprentice up again by it and must cope with his
// being gone.
void JobReceiveApprentice::OnInit(const List<Value>&) { TargetID = static_cast<PersonCommand*>(CMD.get())->NpcID; }

// The kneeling ends the wait: see JobFaceIdle.
JobBase::Toils JobReceiveApprentice::GetToilList() {
  Npc* apprentice = other(CMD);
  auto toils = Toils::make();
  // Made once and added in just one of the branches. With a hall, the apprentice is called when
  // the master has taken his place; without one, he is held first and the master walks to him.
  auto kneel = hold(apprentice, Worker, "拜师", "ketou", 10, "Apprentice");
  if (auto hall = Worker->get_map()->Things->FindBuilding(Worker, 50, "Apprentice", 0, true)) {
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
  // Not meant to run its full length: the end of the kneeling cuts it short.
  toils.Add(new ToilIdle(9999, false, TFMgr::Get("收徒"), "xiaqi2"));
  return toils;
}

void JobReceiveApprentice::OnLeaveJob(KStateQUnit*) {
  if (!Did || !CMD) return;
  auto apprentice = thingOf<Npc>(TargetID);
  // A master with 7 apprentices may still take an eighth; with 8 he takes nobody, and the order
  // ends all the same.
  if (apprentice && Worker->get_Practice()->ApprenticeList.Count() <= 7) {
    // The bond is kept on both sides, so both calls belong together.
    apprentice->get_Practice()->Apprentice(Worker);
    Worker->get_Practice()->ReceiveApprentice(apprentice);
    AchievementMgr::unlock(AchievementId::MasterAndPupil);
  }
  CMD->FinishCommand();
}

// Looked up anew on each call, so that an order which has ended in the meantime shows as null
// instead of being held on to.
CommandBrokenNeck* JobMasterHelp::get_tcmd() const {
  return as<CommandBrokenNeck>(CommandMgr::Instance->FindCommandByID(cmdid, npcid));
}
void JobMasterHelp::OnInit(const List<Value>& objs) {
  auto order = objs.empty() ? nullptr : objs[0].to<CommandBrokenNeck*>();
  // Without an order both numbers are 0.
  cmdid = order ? order->ID : 0;
  npcid = order ? idOf(order->get_OwnerThing()) : 0;
}
// The help lasts as long as the apprentice's order does; when that is gone or invalid, the master
// is free again.
bool JobMasterHelp::OnCheckFaildCondition() {
  auto order = get_tcmd();
  return order && order->IsValid();
}
JobBase::Toils JobMasterHelp::GetToilList() {
  auto order = get_tcmd();
  GException::G_Assert(order, "the breakthrough is over");
  return {ToilGoto::GotoGrid(order->targetkey, Mode_::TouchOnly),
          (new ToilIdle(-1, false, TFMgr::Get("护法"), "chuangong1"))->SetFlag("Help")};
}
void JobMasterHelp::OnToilBegin(ToilBase* toil) {
  // The modifier and the thanks come only when the master has arrived and the idle flagged "Help"
  // begins.
  auto apprentice = toil && toil->Flag == "Help" ? thingOf<Npc>(npcid) : nullptr;
  if (!apprentice) return;
  apprentice->AddModifier("Sys_MasterHelp");
  apprentice->AddFavour(Worker, "ThankHufa");
}
void JobMasterHelp::OnLeaveJob(KStateQUnit*) {
  // Runs however the job ends, so that the modifier does not outlast the master's help.
  if (auto apprentice = thingOf<Npc>(npcid)) apprentice->RemoveModifier("Sys_MasterHelp");
}

// Listeners find a simple action on the lecturer.
JobBase::Toils JobJiangdao::GetToilList() {
  auto toils = Toils::make();
  // The lecturer uses a seat only if he already stands on its grid and it is tagged Practice;
  // otherwise he lectures where he is.
  auto seat = as<BuildingThing>(Worker->get_map()->Things->GetThingAtGrid(Worker->Key, g_emThingType::Building));
  if (seat && seat->TagData && seat->TagData->CheckTag("Practice")) {
    int place = seat->CheckWorkSpace();
    // As with listeners, a place is locked and entered only if its number is above 0.
    if (place > 0) toils.Add(new ToilLockWorkSpace(seat, place));
    toils.Add(ToilGoto::GotoThing(seat, Mode_::Touch, place));
    if (place > 0) toils.Add(new ToilJump2Building(seat, place));
  }
  toils.Add(new ToilIdle(1, false, TFMgr::Get("准备讲道"), "dazuo"));
  toils.Add((new ToilIdle(600, false, TFMgr::Get("讲道"), "dazuo"))->SetFlag("Begin"));
  return toils;
}
void JobJiangdao::OnEnterJob(KStateQUnit*) {
  if (Worker->view) Worker->view->Face2Pos(180, true);
  // The 600 seconds match the lecture's idle. The flag "TingJiang" is what JobSimpleAction goes by
  // when it looks for a seat and gives experience to those who listen.
  auto offer = Worker->AddSimpleActionCommand(600, "dazuo", TFMgr::Get("听讲"), "TingJiang");
  if (!offer) return;
  offer->Rank = g_emNpcRank::Disciple;
  // The offer stays open after one listener has taken it, so that many can attend.
  offer->NotOnce = true;
}
void JobJiangdao::OnLeaveJob(KStateQUnit*) {
  // Takes the offer back, so that nobody new comes to a lecture that is over.
  Worker->RemoveCommand("SimpleAction");
  Worker->RemoveModifier("Sys_Jianglingjiangdao");
}

// --- Bodies ---

JobBase::Toils JobBuildBody::GetToilList() {
  Npc* patient = other(CMD);
  return {hold(patient, Worker, "接受铸体"), goTo(patient),
          (new ToilIdle(30, false, TFMgr::Get("铸体"), "chuangong1"))->SetFlag("Begin")};
}
void JobBuildBody::OnLeaveJob(KStateQUnit*) {
  if (!CMD) return;
  // The body is built only after a finished job, but the order ends in either case, so a treatment
  // that was broken off is not taken up again.
  if (auto patient = static_cast<PersonCommand*>(CMD.get())->get_npc(); patient && Did) {
    patient->get_BodyData()->BuildBody();
    patient->AddFavour(Worker, "ThankTreat");
  }
  CMD->FinishCommand();
}

JobBase::Toils JobRobBody::GetToilList() {
  Npc* victim = other(CMD);
  // Here the walk comes first and the victim is held only on arrival, unlike in teaching and
  // building a body.
  return {goTo(victim, Mode_::TouchOnly), hold(victim, Worker, "被夺舍", "dazuo", 9999, "", true),
          (new ToilIdle(5, false, TFMgr::Get("夺舍"), "chuangong1"))->SetFlag("Begin")};
}
void JobRobBody::OnLeaveJob(KStateQUnit*) {
  if (!CMD) return;
  auto victim = static_cast<PersonCommand*>(CMD.get())->get_npc();
  // Victim and level are read before FinishCommand, as they come from the order. The robbery
  // itself follows when the order is already closed.
  int level = CMD->def->Param;
  CMD->FinishCommand();
  if (victim && Did) RobBody(Worker, victim, level);
}
void JobRobBody::RobBody(Npc* Worker, Npc* target, int level) {
  // Messages move to the new body first. BeRobBody then takes over from the worker while he still
  // lives, and only after that is his old body killed.
  MsgMgr::Instance->ChangeMsgOwner(Worker, target);
  if (target->get_RaceType() == g_emNpcRaceType::Animal) AchievementMgr::unlock(AchievementId::ChangeOfSkin);
  target->BeRobBody(Worker, level);
  Worker->get_BodyData()->Kill(TFMgr::Get("被夺舍"));
  // The penalty falls on the body that lives on; a target without practice gets none.
  if (target->get_Practice()) target->get_Practice()->AddPenalty(10);
  SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Bad, 300);
  // Comes after the score has been added, so that the count includes it.
  SchoolMgr::Instance->UpdateCount();
  AchievementMgr::count(g_emAchievementCountKind::RobBody_Count);
}

// --- Insight ---

void JobFeelEsoterica::OnEnterJob(KStateQUnit*) {
  Worker->get_Practice()->SetBehavourKind(Kind_::Skill);
  // Without an esoterica at hand there is nothing to study. The mode is set back from Skill, so
  // that it does not keep pointing to this work, and the job ends at once.
  if (Worker->GetEquip(g_emEquipType::Esoterica)) return;
  if (Worker->get_Practice()->PracticeMode == Kind_::Skill) Worker->get_Practice()->ChangeMode(Kind_::None);
  FinishJob();
}

JobBase::Toils JobFeelEsoterica::GetToilList() {
  auto toils = Toils::make();
  auto map = Worker->get_map();
  auto scope = map->GetActivityScope();
  int key = scope.empty() ? 0 : scope[World::RandomRange(0, scope.Count())];
  // The random spot counts only if it lies within 20 grids and can be reached: 12 across and 16
  // down give 144 + 256 = 400 and just pass. Otherwise he stays where he is.
  if (key && GridMgr::Inst->sqrDistance(key, Worker->Key) <= 400 && map->CheckPath(Worker, key) > 0)
    toils.Add(ToilGoto::GotoGrid(key));
  // Reading needs hands and enough feeling, and even then it is chosen only half the time.
  // Somebody healthy thus gets "dazuo" in 50 percent of the cases and each of the book movements
  // in 25.
  bool reads = Worker->CheckSpecialFlag(Flag_::LostHand) <= 1 &&
               Worker->PropertyMgr->GetBodyFunction(g_emNpcBasePropertyType::Feeling) > 0.3f && World::RandomRate(0.5f);
  const char* ani = !reads ? "dazuo" : World::RandomRate(0.5f) ? "Setbook" : "Standbook";
  // Lasts between 0.8 and 1.2 days, unless a step or the check ends it sooner.
  float time = DaySeconds * World::RandomRange(0.8f, 1.2f);
  toils.Add((new ToilIdle(time, false, TFMgr::Get("参悟"), ani))->SetFlag("Doing"));
  return toils;
}

// Once set, doing stays set for later toils, so the walk before it brings neither experience nor
// relief of the need.
void JobFeelEsoterica::OnToilBegin(ToilBase* toil) { doing = doing || (toil && toil->Flag == "Doing"); }

void JobFeelEsoterica::OnStepJob(float dt, KStateQUnit*) {
  if (!doing) return;
  // A need at level 3 or above is satisfied and ends the job before more is gained.
  if (Worker->Needs->GetNeedLevel(g_emNeedType::Practice) >= 3) return FinishJob();
  Worker->get_Practice()->spendNeed(dt);
  // Experience grows by 2 a second, and a true answer ends the study.
  if (Worker->get_Practice()->AddEsotericaExp(2 * dt, Worker)) FinishJob();
}

bool JobFeelEsoterica::OnCheckFaildCondition() {
  float now = World::Instance->get_TolSecond();
  // The search for other work below runs at most once in 5 seconds; between two searches the job
  // simply goes on.
  if (now - newjobT < 5) return true;
  newjobT = now;
  auto mode = Worker->get_Practice()->PracticeMode;
  if (mode != Kind_::None && mode != Kind_::Skill) return false;
  auto better = Worker->JobEngine->TryFindJob();
  // A lower BehavioursSort is more urgent. If this job had 20, one with 10 would end it, while
  // another with 20 would not.
  return !better || better->BehavioursSort >= BehavioursSort;
}
void JobFeelEsoterica::OnLeaveJob(KStateQUnit*) {
  Worker->get_Practice()->SetBehavourKind(Kind_::None);
  Worker->JumpOutFromBuilding(false);
}

void JobPracticeFeeling::OnInit(const List<Value>& objs) {
  isgod = !objs.empty() && objs[0].to<bool>();
  // A god's insight cannot be interrupted.
  CantInterruptJob = isgod;
}
JobBase::Toils JobPracticeFeeling::GetToilList() {
  return {new ToilIdle(isgod ? 120 : 20, false, TFMgr::Get("感悟天地"), "dazuo")};
}
void JobPracticeFeeling::OnEnterJob(KStateQUnit*) {
  if (isgod) {
    // The watchers' offer lasts 120 seconds, just as long as the god's own idle.
    Worker->AddSimpleActionCommand(120, "ketou", TFMgr::Get("观礼"), {});
  } else {
    // Flag, free point and school count belong together; OnLeaveJob takes back all three.
    Worker->SetSpecialFlag(Flag_::WaitReceive, 1);
    Worker->get_map()->AddHotFreePoint(Worker->Key);
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::WaitReceive, 1);
  }
}
void JobPracticeFeeling::OnLeaveJob(KStateQUnit*) {
  // While the game is being torn down, nothing further is touched.
  if (MainManager::Instance->Destroying) return;
  // Comes before the worker is tested, because the school's count must fall even if he is no
  // longer valid. The test for more than 0 keeps it from going negative.
  if (!isgod && SchoolMgr::Instance->GetSchoolData(g_emSchoolData::WaitReceive) > 0)
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::WaitReceive, -1);
  if (!Worker->IsValid) return;
  if (isgod) {
    Worker->get_Practice()->BrokenNeck();
  } else {
    Worker->SubSpecialFlag(Flag_::WaitReceive);
    Worker->get_map()->RemoveHotFreePoint(Worker->Key);
    Worker->get_Practice()->Up2Disciple();
  }
  // Read after the step up, so the notes name the gong he has by then. Without one, or for
  // somebody who is not the player's, nothing is noted.
  GongDef* gong = Worker->get_Practice()->get_Gong();
  if (!gong || !Worker->get_IsRealPlayerThing()) return;
  PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"PracticeFeeling", formatText("{0}", gong->GongKind)});
  PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"PracticeFeeling_Gong", gong->Name});
}

// --- Charms ---

ItemThing* JobPaintCharm::charm() const {
  // The charm exists before it is painted. Null means that the order or the charm is gone.
  return CMD ? thingOf<ItemThing>(static_cast<CommandPaintCharm*>(CMD.get())->CharmItemId) : nullptr;
}
void JobPaintCharm::OnEnterJob(KStateQUnit*) {
  // The order's own lock on the paper is opened first, so that the toils can lock a sheet for the
  // worker himself.
  if (auto paper = static_cast<CommandPaintCharm*>(CMD.get())->get_item()) paper->Lock->UnLockAllByOwner(-CMD->ID);
}
JobBase::Toils JobPaintCharm::GetToilList() {
  auto paper = static_cast<CommandPaintCharm*>(CMD.get())->get_item();
  GException::G_Assert(paper, "nothing to paint on");
  // One sheet is locked before the walk and again on arrival, then picked up. The painting starts
  // only after that.
  return {new ToilLockThing(paper, 1), ToilGoto::GotoGrid(paper->Key, Mode_::Touch), new ToilLockThing(paper, 1, true),
          (new ToilPickUp(paper, 1))->SetFlag("Pick"),
          (new ToilIdle(10, false, TFMgr::Get("绘制"), "shuhua1"))->SetFlag("Doing")};
}
void JobPaintCharm::OnToilBegin(ToilBase* toil) {
  if (toil && toil->Flag == "Doing" && charm())
    NpcMgr::Instance->TriggerNpcStory("PaintCharm", Worker, nullptr, charm()->GetName());
}
static void useUp(Npc* npc) {
  // PutDownItem gives null with empty hands, so a second call does no harm.
  if (auto held = npc->PutDownItem()) ThingMgr::Instance->RemoveThing(held);
}
void JobPaintCharm::OnToilFinish(ToilBase* toil, Toil_ how) {
  // The sheet is used up as soon as it is picked up, not when the charm is ready, so painting that
  // is broken off costs it too.
  if (toil->Flag == "Pick" && how == Toil_::Succeeded) useUp(Worker);
}
void JobPaintCharm::OnLeaveJob(KStateQUnit*) {
  // Without Did the finished charm counts as null, and the branch below gets rid of it.
  if (auto made = Did ? charm() : nullptr) {
    made->NeedClick = true;
    if (made->GetQuality() > 0.95f) AchievementMgr::unlock(AchievementId::SureBrush);
    Worker->Bag->DropItem(made, 0);
    // Experience follows the charm's rate: a rate of 3 gives 150.
    Worker->get_Practice()->AddTreeExp(50 * float(made->get_Rate()));
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::Fu, 1);
    AchievementMgr::count(g_emAchievementCountKind::Fu_Count);
    NpcMgr::Instance->TriggerNpcStory("PaintCharmSucceed", Worker, nullptr, made->GetName());
    EventMgr::Instance->EventTrigger(g_emEvent::PaintCharm, Worker, {made});
  } else if (Ref<ItemThing> unfinished = charm()) {
    // It lay in the bag from the start, and the order would count as done.
    if (Worker->Bag->ItemInBag(unfinished)) Worker->Bag->RemoveItem(unfinished);
    ThingMgr::Instance->RemoveThing(unfinished);
  }
  // Comes after both branches, since charm() finds its item through the order.
  if (CMD) CMD->FinishCommand();
  // Catches a sheet still in his hands if the job ended before the pick-up was reported as
  // succeeded.
  useUp(Worker);
}

}  // namespace Tolvaran

#include "work/jobs/teaching_jobs.inc"
