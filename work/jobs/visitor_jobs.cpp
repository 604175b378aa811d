/*
 * Runs both sides of a visit: a newcomer goes to the gate or strolls in and may idle there, and a
 * worker walks up, talks to him and settles what becomes of him. The two jobs meet in the
 * visitor's HelperType flag. JobWaitHelp writes its type there on entry and zeroes it on leaving;
 * JobWalkerHelp copies it into helptype on its own entry, so the type is still known after the
 * wait has ended. The outcome is applied in JobWalkerHelp::OnLeaveJob, and only if the talk was
 * completed.
 */
#include "work/jobs/visitor_jobs.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/command_type_def.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_steps.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_kinds.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/orders/base_commands.h"
#include "work/orders/people_commands.h"
#include "work/orders/ritual_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/enums/school_data.h"
#include "world/enums/school_score_type.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;

// --- Visitors who wait ---

void JobWaitHelp::given(int as, const Str& doing, int event) {
  type = as;
  desc = doing;
  eventid = event;
  free = false;
}

// Text and pose are chosen apart. With the sect created, a Joiner gets the text about being taken
// in and kneels, a Visitor gets the same text but stands, and a GrabbedJoiner kneels under the
// text about help. The "Idle" flag is what OnToilBegin looks for.
ToilBase* JobWaitHelp::GetWaitToil() const {
  Str what = TFMgr::Get(type == Joiner || type == Visitor ? "等待收留" : "等待帮助");
  bool kneels = SchoolMgr::Instance->Created && (type == Joiner || type == GrabbedJoiner);
  return (new ToilIdle(600, false, what, kneels ? "ketou" : "Idle"))->SetFlag("Idle");
}

// Somewhere in the living area, or null.
ToilBase* JobWaitHelp::strollTo(const char* flag) const {
  auto map = Worker->get_map();
  int key = map->GetWalkableAround(map->GetRandomWalkAbleKeyinLifeArea(), 10);
  // An unreachable cell gives null instead of a walk that cannot be made, so callers must test the
  // result before adding it.
  if (!map->CheckPath(Worker, key, Mode_::OnPos, {.seen = false})) return nullptr;
  return ToilGoto::GotoGrid(key)->SetFogFind(false)->SetFlag(flag);
}

JobBase::Toils JobWaitHelp::GetToilList() {
  if (type == GrabbedJoiner) return {GetWaitToil()};
  auto toils = Toils::make();
  BuildingThing* gate = nullptr;
  // A Joiner always looks for the gate; the other types below Guest do so at a rate of 0.3. Guest
  // and the types after it never do, and stroll instead.
  if (type == Joiner || (type < Guest && World::RandomRate(0.3f)))
    gate = Worker->get_map()->Things->FindBuilding(Worker, 9999, "TheGate", {.free = true, .best = true});
  if (gate) {
    int place = gate->CheckWorkSpace();
    toils.Add(new ToilLockWorkSpace(gate, place));
    toils.Add(ToilGoto::GotoThing(gate, Mode_::Touch, place)->SetFogFind(false));
    toils.Add(new ToilJump2Building(gate, place));
  } else if (auto walk = strollTo("FreeWalk")) {
    toils.Add(walk);
  }
  // Types below Guest always end by waiting. The others wait only if no step was found, which
  // keeps the list from being empty: a Guest with a path just walks, one without a path idles.
  if (type < Guest || toils.empty()) toils.Add(GetWaitToil());
  // Up to five rounds of walking and looking; a round without a path is skipped. These walks carry
  // their own flag, so the "FreeWalk" handling does not touch them.
  for (int i = 0; type == Watcher && i < 5; ++i)
    if (auto walk = strollTo("Watcher")) {
      toils.Add(walk);
      toils.Add(new ToilIdle(10, false, TFMgr::Get("观察")));
    }
  return toils;
}

// A Watcher is marked with a flag of its own and a NewMember with none, so neither shows a
// HelperType to JobWalkerHelp.
void JobWaitHelp::OnEnterJob(KStateQUnit*) {
  if (type == Watcher)
    Worker->AddSpecialFlag(Flag_::FLAG_FLYGAWALY);
  else if (type != NewMember)
    Worker->SetSpecialFlag(Flag_::HelperType, type);
}

void JobWaitHelp::OnToilBegin(ToilBase* toil) {
  if (!toil) return;
  if (toil->Flag == "FreeWalk") {
    // Mirrors the subscription below and must change together with it: OnToilFinish clears both,
    // OnLeaveJob uses it to detach when the job ends in mid-walk, and OnAfterLoad uses it to
    // attach again.
    free = true;
    Worker->EventOnChangeKey += method(this, &JobWaitHelp::OnWorkerChangeKey);
  } else if (toil->Flag == "Idle") {
    popEvent();
    if (type == Guest || type == Ask) Stage::Get().ShowMiniHelp("38");
    PlayerNews::message(MessageId::WaitsAtTheGate, Worker);
  }
}

// An eventid of 0 or less means that there is no event. The moment differs by type: when the
// idling starts, after a Watcher's first walk, or when a Guest or NewMember leaves the job.
void JobWaitHelp::popEvent() {
  if (eventid > 0) GameEventMgr::Instance->PopEvent(eventid, Worker, {}, "t_vistor");
}

// Cuts the stroll short at the first cell that is inside the living area and lit, so the random
// goal is seldom what ends it once he is in. The new cell itself is not used.
void JobWaitHelp::OnWorkerChangeKey(int) {
  if (ToilBase* toil = GetCurToil(); toil && Worker->IsInAreaLife && !Worker->get_InDark()) toil->FinishToil(true);
}

void JobWaitHelp::OnToilFinish(ToilBase* toil, Toil_) {
  if (toil->Flag == "FreeWalk") {
    free = false;
    Worker->EventOnChangeKey -= method(this, &JobWaitHelp::OnWorkerChangeKey);
    if (type == Watcher) popEvent();
  }
  // Runs after every step, not only the idle one, and again in OnLeaveJob, so the notice does not
  // outlast the wait.
  PlayerNews::endMessage(MessageId::WaitsAtTheGate, Worker);
}

// The subscription is not part of the saved fields, but free is, so a job loaded in mid-walk must
// attach its handler again here.
void JobWaitHelp::OnAfterLoad(SL_Job*) {
  if (free) Worker->EventOnChangeKey += method(this, &JobWaitHelp::OnWorkerChangeKey);
}

static g_emNpcRank rankHere(Npc* npc) { return npc->get_IsDisciple() ? g_emNpcRank::Disciple : g_emNpcRank::Worker; }
// The stay is drawn between half a day and five days; a draw of 2 gives 2 * DaySeconds.
static void stayAWhile(Npc* guest) {
  guest->AddModifier("SysVistorModifier", 1, false, 1, World::RandomRange(0.5f, 5.f) * DaySeconds);
}

void JobWaitHelp::OnLeaveJob(KStateQUnit*) {
  Worker->SetSpecialFlag(Flag_::HelperType, 0);
  if (free) Worker->EventOnChangeKey -= method(this, &JobWaitHelp::OnWorkerChangeKey);
  // Did is not asked here: however the job ends, a Guest joins the player's camp for a limited
  // stay, with a rank to match and the visitor flag.
  if (type == Guest) {
    popEvent();
    stayAWhile(Worker);
    Worker->AddSpecialFlag(Flag_::FLAG_VISTOR_FLAG);
    Worker->ChangeRank(rankHere(Worker));
    Worker->SetCamp(g_emFightCamp::Player);
    Worker->AutoWear = true;
  } else if (type == Watcher) {
    Worker->SubSpecialFlag(Flag_::FLAG_FLYGAWALY);
  } else if (type == NewMember && !Worker->get_IsPlayerThing()) {
    Worker->SetCamp(g_emFightCamp::Player, true);
    popEvent();
  }
  PlayerNews::endMessage(MessageId::WaitsAtTheGate, Worker);
}

Str JobWaitHelp::GetDesc() {
  ToilBase* toil = GetCurToil();
  // With desc "A" and a step described as "B" this reads "(A)B..".
  return desc.empty() ? JobBase::GetDesc() : formatText(TFMgr::Get("({0}){1}.."), desc, toil ? toil->GetDesc() : Str());
}

// --- ... and those who answer them ---

void JobWalkerHelp::OnEnterJob(KStateQUnit*) { helptype = owner()->CheckSpecialFlag(Flag_::HelperType); }

JobBase::Toils JobWalkerHelp::GetToilList() {
  struct Way {
    const char* ani;
    float time;
  };
  static constexpr Way ways[] = {{"ksXL", 5}, {"kskd", 5}, {"ksXL", 10}, {"ksjujue", 5}, {"ksXL", 20}};
  // Param 1 to 4 picks its own row, and anything else falls back to row 0. Param 4, for instance,
  // talks for 20 and Param 1 for 5.
  auto [ani, time] = ways[CMD->def->Param >= 1 && CMD->def->Param <= 4 ? CMD->def->Param : 0];
  return {ToilGoto::GotoThing(owner(), Mode_::Touch, 0, true)->SetMoveLock(true)->SetMinDis(1),
          new ToilFaceIdle(owner()->ID, Worker->ID, time, TFMgr::Get("交流"), true, "ksYH"),
          (new ToilIdle(time, false, {}, ani))->SetFlag("Doing")};
}

void JobWalkerHelp::OnToilBegin(ToilBase* toil) {
  if (!toil || toil->Flag != "Doing") return;
  if (Worker->view) Worker->view->AddTalk();
  if (auto walker = ownerAs<Npc>(); walker && walker->view) walker->view->AddTalk();
}

void JobWalkerHelp::OnLeaveJob(KStateQUnit*) {
  if (!Did || !CMD) return;
  // Owner and answer are read before FinishCommand, as both come from the order that it closes.
  auto walker = ownerAs<Npc>();
  int answer = CMD->def->Param;
  CMD->FinishCommand();
  bool asksToStay = answer == CommandWalkerHelp::Accept || answer == CommandWalkerHelp::Persuade;
  // Without room, Accept and Persuade stop here: the order is finished, but the visitor is left as
  // he was and no talk is counted.
  if (!walker || (asksToStay && !SchoolMgr::Instance->hasRoom())) return;
  if (answer == CommandWalkerHelp::Accept) {
    takeIn(walker);
  } else if (answer == CommandWalkerHelp::Help) {
    walker->JobEngine->InterruptJob("NotNeed", true);
    walker->AddMood("WalkerBeHelp");
    SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Good, 1);
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::Help, 1);
  } else if (answer == CommandWalkerHelp::Expel) {
    // A guest who already stays is put back to Joiner and a friendly camp; one who still waits has
    // his waiting job broken off.
    if (walker->get_IsVistor()) {
      walker->ChangeRank(g_emNpcRank::Joiner);
      walker->SetCamp(g_emFightCamp::Friend);
    } else {
      walker->JobEngine->InterruptJob("NotNeed", true);
    }
    walker->AddMood("WalkerBeKick");
  } else if (answer == CommandWalkerHelp::Persuade) {
    persuade(walker);
  }
  walker->SubSpecialFlag(Flag_::WaitHelping);
  // A refused persuasion gets here too, so the talk counts whatever he decided.
  AchievementMgr::count(g_emAchievementCountKind::TalkWithPlus);
}

void JobWalkerHelp::takeIn(Npc* walker) {
  if (helptype == JobWaitHelp::Visitor) stayAWhile(walker);  // a guest before he is on our side, never a member
  walker->SetCamp(g_emFightCamp::Player);
  // A Visitor stays as a guest and keeps his SchoolID; any other type becomes a full member,
  // losing both visitor flags and his former school.
  if (helptype == JobWaitHelp::Visitor) {
    walker->ChangeRank(rankHere(walker), {.visitor = true});
    walker->AddSpecialFlag(Flag_::WaitHelping);
  } else {
    JianghuMgr::Instance->KnowNpcAllData(walker, false);
    walker->SubSpecialFlag(Flag_::FLAG_ISVISTOR);
    walker->RemoveSpecialFlag(Flag_::FLAG_VISTOR_FLAG);
    walker->ChangeRank(rankHere(walker));
    walker->AddMood("JoinSchool");
    walker->SchoolID = 0;
  }
  SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Good, helptype == JobWaitHelp::Visitor ? 2 : 1);
  EventMgr::Instance->EventTrigger(g_emEvent::ThingUpdate, walker);
}

void JobWalkerHelp::persuade(Npc* walker) {
  int stage = std::max(1, walker->get_LogicStage());
  // The chance falls with the square of the stage. With a social value of 1 and a mood of 50,
  // stage 2 gives 50 / 100 = 0.5 and stage 3 gives 50 / 225, about 0.22. Stages below 1 count as
  // 1, which avoids dividing by zero.
  float chance =
      Worker->GetProperty("SocialContactBaseSuccess") * walker->get_RealMoodValue() / float(25 * stage * stage);
  // Cancels the divisor for those below stage 1, leaving social value times mood. PersuasionAddv
  // is added later and is not scaled.
  if (walker->get_LogicStage() < 1) chance *= 25;
  bool agrees = World::RandomRate(chance + RuntimeVar::get_Var()->PersuasionAddv);
  PlayerNews::message(MessageId::JoinedOrLeft, walker, {}, 0, agrees ? 0 : 1);
  if (!agrees) {
    // A guest who refuses simply goes on with his stay; only one who waits is sent off.
    if (!walker->get_IsVistor()) walker->JobEngine->InterruptJob("NotNeed", true);
    return;
  }
  SchoolGlobleMgr::Instance->RobSchoolNpc(walker);  // while he still belongs to it
  walker->SubSpecialFlag(Flag_::FLAG_ISVISTOR);
  walker->RemoveSpecialFlag(Flag_::FLAG_VISTOR_FLAG);
  // Join must be set before the removal below, as the modifier can no longer be marked once it is
  // gone.
  if (auto visit = as<Modifier_Vistor>(walker->PropertyMgr->FindModifier("SysVistorModifier"))) visit->Join = true;
  walker->RemoveModifier("SysVistorModifier");
  walker->SchoolID = 0;
  if (!walker->get_IsDisciple()) JianghuMgr::Instance->KnowNpcAllData(walker, false);
  walker->ChangeRank(rankHere(walker), {.again = true});
  if (walker->get_IsDisciple()) {
    auto belonging = make<BelongSenseStep>();
    belonging->gong = walker->get_Practice()->get_Gong()->Name;
    walker->AddStep(belonging);
    walker->get_Practice()->AdjustSetCampNpcMasterRank();
  }
  walker->SetCamp(g_emFightCamp::Player);
  SchoolMgr::Instance->UpdateCount();
  EventMgr::Instance->EventTrigger(g_emEvent::ThingUpdate, walker);
  AchievementMgr::count(g_emAchievementCountKind::Persuade_Count);
  EventMgr::Instance->EventTrigger(g_emEvent::UpdateSchool);
}

Str JobWalkerHelp::GetDesc() {
  static const char* const names[] = {"收留", "提供帮助", "驱逐", "劝说留下"};
  // Without an order the answer is 0, which falls to the base text; answers 1 to 4 index the names
  // from 0.
  int answer = CMD ? CMD->def->Param : 0;
  return answer >= 1 && answer <= 4 ? TFMgr::Get(names[answer - 1]) : JobBase::GetDesc();
}

}  // namespace Tolvaran

#include "work/jobs/visitor_jobs.inc"
