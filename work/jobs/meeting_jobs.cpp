/*
 * Covers work in which characters deal with each other or with the owner of an order: simple
 * actions, talks, visitors who wait and those who answer them, robbing, sacrifice and following.
 * Many jobs plan their toils up front and flag them, and OnToilBegin and OnToilFinish react to the
 * flags. The following and patrolling jobs start with a short idle instead and add the next toil
 * whenever one ends. Lasting effects mostly wait for OnLeaveJob, where Did tells success from a
 * break. A waiting visitor stores his kind in the HelperType flag, from which JobWalkerHelp learns
 * how to take him in.
 */
#include "work/jobs/meeting_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "defs/command_type_def.h"
#include "defs/game_define.h"
#include "defs/thing_def.h"
#include "fight/enums/fight_camp.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/teacher_says.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/equip_type.h"
#include "npc/enums/npc_race_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_kinds.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_helper_zhen.h"
#include "things/buildings/building_helpers.h"
#include "things/buildings/building_thing.h"
#include "things/enums/damage_source.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/steps/npc_steps.h"
#include "things/thing_class_base.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/base_commands.h"
#include "work/orders/people_commands.h"
#include "work/orders/ritual_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/enums/school_data.h"
#include "world/enums/school_score_type.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/people/conversation.h"
#include "world/people/jianghu_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;

// Draws one of the names. A name listed several times comes up more often: ksXL fills five of the
// nine places in the words used by JobTalk.
template <size_t N>
static const char* drawn(const char* const (&names)[N]) {
  return names[World::RandomRange(0, int(N))];
}

// --- Simple actions ---

CommandSimpleAction* JobSimpleAction::order() const { return static_cast<CommandSimpleAction*>(CMD.get()); }

// Takes nothing from the arguments, but clears the timers and marks that an earlier use of the job
// has left.
void JobSimpleAction::OnInit(const List<Value>&) {
  newjobT = tdt = 0;
  Doing = CantInterruptJob = false;
}

// With a building he locks a place, walks up and jumps on. Without one, a 0.1-second idle flagged
// GoThing takes the place of the walk, and OnToilFinish adds the real walk when it ends, ahead of
// the toil flagged Begin.
JobBase::Toils JobSimpleAction::GetToilList() {
  auto toils = Toils::make();
  Thing* at = owner();
  auto act = order();
  BuildingThing* building = act->WorkSpace ? as<BuildingThing>(at) : nullptr;
  // Listeners look for a practice seat, in the lecturer's room if he is in one and among the map's
  // buildings otherwise. If none is found, the building chosen above stands.
  if (act->Flag == "TingJiang") {
    BuildingThing* seat =
        at->AtRoom ? at->AtRoom->FindBuilding(Worker, 8, "Practice", act->get_GridKey(), true)
                   : Worker->get_map()->Things->FindBuilding(Worker, 8, "Practice", act->get_GridKey(), true);
    if (seat) building = seat;
  }
  if (building) {
    // At 0 there is no free place: he still walks to the building, but without the lock and the
    // jump.
    int place = building->CheckWorkSpace();
    if (place > 0) toils.Add(new ToilLockWorkSpace(building, place));
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place));
    if (place > 0) toils.Add(new ToilJump2Building(building, place));
  } else {
    toils.Add((new ToilIdle(0.1f))->SetFlag("GoThing"));
  }
  toils.Add((new ToilIdle(act->Dt, false, act->Dec, GetAni()))->SetFlag("Begin"));
  return toils;
}

// Uses the order's own animation but for two flags. At a burial he kneels only before someone of a
// smart race who was older, and a disciple doesn't kneel before a non-disciple: a worker of 20
// kneels for a worker of 60, a disciple of 20 gets ksXL.
Str JobSimpleAction::GetAni() const {
  auto act = order();
  if (act->Flag == "God") return Worker->get_LogicStage() > 0 ? "dazuo" : "ketou";
  if (act->Flag != "Bury") return act->Ani;
  Npc* dead = act->P1 ? thingOf<Npc>(act->P1->Get().to<int>()) : nullptr;
  bool below = Worker->get_IsDisciple() && dead && !dead->get_IsDisciple();
  return dead && dead->get_Age() > Worker->get_Age() && dead->get_IsSmartRace() && !below ? "ketou" : "ksXL";
}

// Adds the walk that GetToilList held back, so the grid beside the owner is worked out from where
// both are at this moment.
void JobSimpleAction::OnToilFinish(ToilBase* toil, Toil_) {
  if (toil->Flag != "GoThing") return;
  int at = owner()->Key, key = Worker->get_map()->GetWalkAbleTouchGrid(Worker->Key, at);
  // A key of 0 means that no walkable grid touches the owner; his own grid is then the goal.
  auto walk = ToilGoto::GotoGrid(key ? key : at);
  AddToil(walk->SetMoveLock(true)->SetMinDis(World::RandomRange(0.f, 0.5f)));
}

// Raises Doing only once the action itself begins, and only if it has no work space. Until then
// OnStepJob does nothing, so the walk brings neither damage nor experience.
void JobSimpleAction::OnToilBegin(ToilBase* toil) {
  if (!toil || toil->Flag != "Begin" || order()->WorkSpace) return;
  Worker->Face2Pos(owner()->Pos, true);
  Doing = true;
}

void JobSimpleAction::OnEnterJob(KStateQUnit*) { CantInterruptJob = order()->Flag == "MibaoChooses"; }

void JobSimpleAction::OnStepJob(float dt, KStateQUnit*) {
  if (!Doing || !CMD) return;
  // Scaled by dt, so it comes to 10 health a second whatever the length of a step.
  if (order()->Flag == "SlaughterBoss") owner()->AddHealth(-10 * dt, g_emDamageSource::FabaoAttack);
  // Gathers time until a second is full. With steps of 0.3 that is the fourth, at 1.2, and the
  // extra 0.2 is dropped.
  if ((tdt += dt) < 1) return;
  tdt = 0;
  if (order()->Flag != "TingJiang" || !Worker->get_Practice()) return;
  Worker->get_Practice()->AddTreeExp(50);
  // Rolled about once a second, so listening for 600 seconds gives a chance of roughly 0.012.
  if (World::RandomRate(0.00002f)) MapStoryMgr::Instance->TriggerStorySelection("Story_JiangDao", Worker);
}

// Drops the action when more pressing work turns up, but searches no more than once in 5 seconds.
// The smaller BehavioursSort wins: at 30, a found job of 20 ends this one, while another of 30
// doesn't. CantInterruptJob switches the search off.
bool JobSimpleAction::OnCheckFaildCondition() {
  float now = World::Instance->get_TolSecond();
  if (CantInterruptJob || now - newjobT < 5) return true;
  newjobT = now;
  auto better = Worker->JobEngine->TryFindJob();
  return !better || better->BehavioursSort >= BehavioursSort;
}

// An order without a MaxDid isn't locked by whoever takes it, so others can take it as well.
// UnLockCommand makes the same test, to keep the two paired.
void JobSimpleAction::LockCommand() {
  if (CMD && order()->MaxDid > 0) JobBase::LockCommand();
}
void JobSimpleAction::UnLockCommand() {
  if (CMD && order()->MaxDid > 0) JobBase::UnLockCommand();
}

void JobSimpleAction::OnLeaveJob(KStateQUnit*) {
  if (!CMD) return;
  // The script runs after a failure too, and learns from jobdid how it went.
  if (Str script = order()->DidScript; !script.empty()) LuaMgr::Instance->NpcDoLua(Worker, script, {{"jobdid", Did}});
  // Only a finished action counts towards the order and has its effects.
  if (Did) {
    order()->NpcDid(Worker);
    done();
  }
  if (order()->Flag == "MibaoChooses" && owner()) owner()->Lock->UnLockAllByOwner(-CMD->ID);
}

// Carries out what the flag of the order stands for. Flags not named here need nothing beyond the
// script and NpcDid, which OnLeaveJob has already dealt with.
void JobSimpleAction::done() {
  const Str flag = order()->Flag;
  auto building = ownerAs<BuildingThing>();
  auto helper = building ? building->Helper.get() : nullptr;
  if (flag == "ThingStory") {
    owner()->StoryCMD = 0;
    auto& menu = owner()->def->StoryBnts;
    // Without P1 the first entry is taken; an index outside the menu has no effect.
    int chosen = order()->P1 ? order()->P1->Get().to<int>() : 0;
    if (chosen < 0 || chosen >= menu.Count()) return;
    // An entry can have a story, a script or both; the story is triggered first.
    if (!menu[chosen]->Story.empty())
      MapStoryMgr::Instance->TriggerStorySelection(menu[chosen]->Story, Worker, {}, nullptr, {}, owner());
    if (Str script = menu[chosen]->StoryScript; !script.empty())
      LuaMgr::Instance->NpcDoLua(Worker, script, {{"bind", owner()}});
  } else if (flag == "Sacrificial") {
    Worker->SetSpecialFlag(Flag_::FLAG_SACRIFICIAL, 1);
  } else if (flag == "ZhenOpen" || flag == "ZhenClose") {
    // A building of another sort has a different helper, so the cast gives null and nothing
    // happens.
    if (auto zhen = as<BuildingHelperZhen>(helper)) flag == "ZhenOpen" ? zhen->Open() : zhen->Close();
  } else if (flag == "NeedTeach") {
    ShowTeach();
  } else if (flag == "DrewWater") {
    Worker->get_map()->DropItems("Item_Water", {}, 60, Worker->Key);
  } else if (flag == "Alarmbell") {
    ringAlarm();
  } else if (flag == "Linhunkaowen") {
    Conversation::open(Conversation::Soul, ownerAs<Npc>(), Worker);
  } else if (flag == "Firecracker") {
    if (auto cracker = as<BuildingHelperFirecracker>(helper)) cracker->TurnOn();
  } else if (flag == "MibaoChooses") {
    chosenByTreasure();
  }
}

// Puts the alarm on the owner first, so it is already there when the interrupted look for new
// work. Of the player's active characters of the Wisdom race, all but the disciples are called
// away from what they do.
void JobSimpleAction::ringAlarm() {
  owner()->AddCommand("Alarmbell");
  for (auto& npc : Worker->get_map()->Things->GetPlayerActiveNpcs(g_emNpcRaceType::Wisdom))
    if (npc->Rank != g_emNpcRank::Disciple) npc->JobEngine->InterruptJob("Alarmbell", true);
  Stage::Get().ShowEffect(EffectId::TreasureChooses, owner()->get_ViewPos(), 5);
}

// Binds the item to him, then has him put it on. The order's lock must go before he is told to
// equip the item, and the order is finished last because its id is needed to release that lock.
void JobSimpleAction::chosenByTreasure() {
  auto item = ownerAs<ItemThing>();
  if (!item) return;
  item->BindItem2Npc(Worker);
  // The binding costs a small cut. If there is no body data, no fitting part or no damage comes of
  // it, the binding stands without one.
  if (auto body = Worker->get_BodyData())
    if (auto part = body->RandomPart(g_emBodyPartKind(3)))
      if (auto cut = body->AddDamage(part, "Cut1", 0.5f)) cut->From = item->GetName() + TFMgr::Get("认主");
  Stage::Get().ShowEffect("Effect/dwy/Prefab/TuPo_Win", item->Pos, 5);
  PlayerNews::message(MessageId::ChosenByTreasure, Worker, Worker->GetName());
  item->Lock->UnLockAllByOwner(-CMD->ID);
  Worker->AddCommand("EquipItem", {item});
  CMD->FinishCommand();
}

// What the young sect lacks most; later whatever comes to his mind.
void JobSimpleAction::ShowTeach() {
  constexpr auto Lesson = Flag_::TeachFlag;
  Thing* teacher = owner();
  // The flag remembers how far the lessons have come; values from -1 to -4 are written here, one
  // for each subject told.
  int reached = teacher->CheckSpecialFlag(Lesson);
  auto& warehouse = *World::Instance->Warehouse;
  // A told of 0 leaves the remembered progress as it is.
  auto say = [&](int saying, int told) {
    if (told != 0) teacher->SetSpecialFlag(Lesson, told);
    GameWatch::Instance()->StartMonoCoroutine(teacherSays(saying));
  };
  if (reached <= -4) return say(TeacherSaying::Any, 0);
  // The needs are tested in order and one already met falls through: at 0, with a bonfire but no
  // workshop, he hears of the workshop and the flag becomes -2. A need still unmet comes up again
  // next time, because -1 to -3 pass these same tests.
  if (reached <= 1 && warehouse.GetBuildingCount("Bonfire") == 0) return say(TeacherSaying::Fire, -1);
  if (reached <= 2 && warehouse.GetBuildingCount("MaterialWorkPlace") == 0) return say(TeacherSaying::Workshop, -2);
  if (reached <= 3 && AreaMgr::Instance->GetAreas("Room").empty()) return say(TeacherSaying::House, -3);
  // Praise is given only at 4 and writes -4, after which the first test above always answers with
  // any saying.
  reached == 4 ? say(TeacherSaying::Praise, -4) : say(TeacherSaying::Any, 0);
}

// --- Talks ---

void JobTalk::OnInit(const List<Value>& objs) {
  target = objs[0].to<Npc*>();
  fight = objs[1];
  GException::G_Assert(target, "nobody to talk to");
}
// The talk ends as soon as the other is gone, dead or unable to act.
bool JobTalk::OnCheckFaildCondition() {
  return target && target->IsValid && !target->get_IsDeath() && target->get_CanDoAction();
}
JobBase::Toils JobTalk::GetToilList() {
  static const char* const blows[] = {"kszdjidao1", "kszdpugong2", "kszdpugong3", "kszdpugong1", "kszdpugong4"};
  static const char* const words[] = {"kskd", "ksYH", "ksjujue", "ksLRDL", "ksXL", "ksXL", "ksXL", "ksXL", "ksXL"};
  static const char* const hers[] = {"kskd", "ksYH", "ksjujue", "ksLRDL", "ksXL",     "ksXL",
                                     "ksXL", "ksXL", "ksXL",    "kssq@F", "kscry1@F", "kshx1@F"};
  // For blows he must stand beside the other; a talk is held from where he is.
  if (fight)
    return {ToilGoto::GotoThing(target, Mode_::TouchOnly, 0, true),
            new ToilIdle(3, false, TFMgr::Get("打架"), drawn(blows))};
  bool woman = Worker->get_Sex() == g_emNpcSex::Female;
  return {new ToilIdle(3, false, TFMgr::Get("交流"), woman ? drawn(hers) : drawn(words))};
}
void JobTalk::OnEnterJob(KStateQUnit*) { Worker->Face2Pos(target->get_ViewPos(), true); }
// Only the id goes into the save; OnAfterLoad turns it back into a character.
void JobTalk::OnGetSaveData(SL_Job* data) { data->nP1 = idOf(target); }
void JobTalk::OnAfterLoad(SL_Job* data) {
  if (data) target = thingOf<Npc>(data->nP1);
}

static bool isDragon(Npc* npc) {
  return npc->get_RaceType() == g_emNpcRaceType::Special && npc->get_Race()->Flag == "Zhulong";
}

JobBase::Toils JobTryTalk::GetToilList() {
  Npc* him = static_cast<CommandTryTalk*>(CMD.get())->get_target();
  GException::G_Assert(him, "nobody to talk to");
  bool special = him->get_RaceType() == g_emNpcRaceType::Special;
  // The dragon is spoken to from 5 away, anyone else from 0.5.
  Toils toils{ToilGoto::GotoThing(him, Mode_::Touch, 0, true)->SetMinDis(isDragon(him) ? 5 : 0.5f)};
  // Someone inside a building, or of the Special race, isn't made to turn to the speaker.
  if (!him->InBuilding && !special) toils.Add(new ToilFaceIdle(him->ID, Worker->ID, 9999, TFMgr::Get("交流")));
  toils.Add(new ToilIdle(1, false, TFMgr::Get("交流"), "ksXL", true));
  return toils;
}
// A talk that was broken off keeps its order, so it can be tried again. After a full one the order
// is finished even if the other has vanished and no conversation opens.
void JobTryTalk::OnLeaveJob(KStateQUnit*) {
  if (!Did || !CMD) return;
  Npc* him = static_cast<CommandTryTalk*>(CMD.get())->get_target();
  if (him) Conversation::open(isDragon(him) ? Conversation::Dragon : Conversation::Plain, him, Worker);
  CMD->FinishCommand();
}

// --- Visitors who wait ---

void JobWaitHelp::OnInit(const List<Value>& objs) {
  type = objs[0], desc = objs[1], eventid = objs[2];
  // True while OnWorkerChangeKey is attached. It must start false, or a job used again would
  // detach a handler it never attached.
  free = false;
}

// The flag Idle makes OnToilBegin announce him and pop his event once the waiting starts.
ToilBase* JobWaitHelp::GetWaitToil() const {
  Str what = TFMgr::Get(type == Joiner || type == Visitor ? "等待收留" : "等待帮助");
  bool kneels = type == Joiner || type == GrabbedJoiner;
  return (new ToilIdle(600, false, what, kneels ? "ketou" : "Idle"))->SetFlag("Idle");
}

// Somewhere in the living area, or null.
ToilBase* JobWaitHelp::strollTo(const char* flag) const {
  auto map = Worker->get_map();
  // Tries a single random spot. If no path leads there the caller gets null and does without the
  // walk.
  int key = map->GetWalkableAround(map->GetRandomWalkAbleKeyinLifeArea(), 10);
  if (!map->CheckPath(Worker, key, Mode_::OnPos, false, false, true)) return nullptr;
  return ToilGoto::GotoGrid(key)->SetFogFind(false)->SetFlag(flag);
}

// A grabbed joiner waits on the spot. A joiner always looks for the gate, other kinds below Guest
// with a chance of 0.3, and whoever has no gate strolls instead.
JobBase::Toils JobWaitHelp::GetToilList() {
  if (type == GrabbedJoiner) return {GetWaitToil()};
  auto toils = Toils::make();
  BuildingThing* gate = nullptr;
  if (type == Joiner || (type < Guest && World::RandomRate(0.3f)))
    gate = Worker->get_map()->Things->FindBuilding(Worker, 9999, "TheGate", 0, true, true);
  if (gate) {
    // The place is locked before the walk, so two visitors can't head for the same one.
    int place = gate->CheckWorkSpace();
    toils.Add(new ToilLockWorkSpace(gate, place));
    toils.Add(ToilGoto::GotoThing(gate, Mode_::Touch, place)->SetFogFind(false));
    toils.Add(new ToilJump2Building(gate, place));
  } else if (auto walk = strollTo("FreeWalk")) {
    toils.Add(walk);
  }
  // Someone with neither gate nor path still gets the wait, so the list is never empty.
  if (type < Guest || toils.empty()) toils.Add(GetWaitToil());
  // Up to five rounds of strolling and looking; a round whose spot can't be reached is left out.
  for (int i = 0; type == Watcher && i < 5; ++i)
    if (auto walk = strollTo("Watcher")) {
      toils.Add(walk);
      toils.Add(new ToilIdle(10, false, TFMgr::Get("观察")));
    }
  return toils;
}

void JobWaitHelp::OnEnterJob(KStateQUnit*) {
  // The Add here pairs with the Sub in OnLeaveJob. The other kinds, except a new member, leave
  // their number in HelperType for JobWalkerHelp to read.
  if (type == Watcher)
    Worker->AddSpecialFlag(Flag_::FLAG_FLYGAWALY);
  else if (type != NewMember)
    Worker->SetSpecialFlag(Flag_::HelperType, type);
}

void JobWaitHelp::OnToilBegin(ToilBase* toil) {
  if (!toil) return;
  if (toil->Flag == "FreeWalk") {
    free = true;
    // From now on each change of grid can end the stroll before its goal is reached.
    Worker->EventOnChangeKey += method(this, &JobWaitHelp::OnWorkerChangeKey);
  } else if (toil->Flag == "Idle") {
    popEvent();
    if (type == Guest || type == Ask) Stage::Get().ShowMiniHelp("38");
    PlayerNews::message(MessageId::WaitsAtTheGate, Worker);
  }
}

// An id of 0 or less means that no event belongs to this visit.
void JobWaitHelp::popEvent() {
  if (eventid > 0) GameEventMgr::Instance->PopEvent(eventid, Worker, {}, "t_vistor");
}

// Ends the stroll as a success once he is in the living area and out of the dark, so the next toil
// starts there and not at the random goal.
void JobWaitHelp::OnWorkerChangeKey(int) {
  if (ToilBase* toil = GetCurToil(); toil && Worker->IsInAreaLife && !Worker->get_InDark()) toil->FinishToil(true);
}

void JobWaitHelp::OnToilFinish(ToilBase* toil, Toil_) {
  if (toil->Flag == "FreeWalk") {
    free = false;
    // Detached whichever way the stroll ended; from here on his steps no longer matter.
    Worker->EventOnChangeKey -= method(this, &JobWaitHelp::OnWorkerChangeKey);
    // The later strolls are flagged Watcher, so they don't pop the event again.
    if (type == Watcher) popEvent();
  }
  PlayerNews::endMessage(MessageId::WaitsAtTheGate, Worker);
}

void JobWaitHelp::OnAfterLoad(SL_Job*) {
  // Saved in the middle of a stroll, the job needs its handler attached anew, as a subscription
  // isn't part of the saved data.
  if (free) Worker->EventOnChangeKey += method(this, &JobWaitHelp::OnWorkerChangeKey);
}

static g_emNpcRank rankHere(Npc* npc) { return npc->get_IsDisciple() ? g_emNpcRank::Disciple : g_emNpcRank::Worker; }
static void stayAWhile(Npc* guest) {
  // The stay is drawn at random, from half a day to five days.
  guest->AddModifier("SysVistorModifier", 1, false, 1, World::RandomRange(0.5f, 5.f) * DaySeconds);
}

// Runs whether the waiting ended by itself or was interrupted, and settles what he becomes. A
// guest gets a limited stay, a rank and the player's camp; a new member who isn't the player's yet
// changes camp; the others only lose their marks.
void JobWaitHelp::OnLeaveJob(KStateQUnit*) {
  Worker->SetSpecialFlag(Flag_::HelperType, 0);
  // Still true only if OnToilFinish hasn't detached the handler.
  if (free) Worker->EventOnChangeKey -= method(this, &JobWaitHelp::OnWorkerChangeKey);
  if (type == Guest) {
    popEvent();
    stayAWhile(Worker);
    Worker->AddSpecialFlag(Flag_::FLAG_VISTOR_FLAG);
    Worker->ChangeRank(rankHere(Worker), true, false, true);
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
  // With a desc of A and a toil described as B, the pattern gives (A)B.. before translation.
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
  // Params 1 to 4 pick their own row and others the first: 2 gives ksXL for 10 seconds.
  auto [ani, time] = ways[CMD->def->Param >= 1 && CMD->def->Param <= 4 ? CMD->def->Param : 0];
  // The visitor is made to face the worker before the answer begins, and the Doing toil is what
  // starts the talk signs of both.
  return {ToilGoto::GotoThing(owner(), Mode_::Touch, 0, true)->SetMoveLock(true)->SetMinDis(1),
          new ToilFaceIdle(owner()->ID, Worker->ID, time, TFMgr::Get("交流"), true, "ksYH"),
          (new ToilIdle(time, false, {}, ani))->SetFlag("Doing")};
}

void JobWalkerHelp::OnToilBegin(ToilBase* toil) {
  if (!toil || toil->Flag != "Doing") return;
  if (Worker->view) Worker->view->AddTalk();
  if (auto walker = ownerAs<Npc>(); walker && walker->view) walker->view->AddTalk();
}

// Carries out the answer once it has been given in full. Accepting and persuading need room in the
// school; without it nothing happens to the visitor, though the order is used up.
void JobWalkerHelp::OnLeaveJob(KStateQUnit*) {
  if (!Did || !CMD) return;
  auto walker = ownerAs<Npc>();
  // Read before FinishCommand, after which CMD must not be relied on.
  int answer = CMD->def->Param;
  CMD->FinishCommand();
  bool asksToStay = answer == CommandWalkerHelp::Accept || answer == CommandWalkerHelp::Persuade;
  if (!walker || (asksToStay && !SchoolMgr::Instance->hasRoom())) return;
  if (answer == CommandWalkerHelp::Accept) {
    takeIn(walker);
  } else if (answer == CommandWalkerHelp::Help) {
    // Breaks off his waiting job, whose OnLeaveJob then clears HelperType and takes down the
    // message.
    walker->JobEngine->InterruptJob("NotNeed", true);
    walker->AddMood("WalkerBeHelp");
    SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Good, 1);
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::Help, 1);
  } else if (answer == CommandWalkerHelp::Expel) {
    // Someone already staying as a visitor has a rank and a camp to be undone; someone who merely
    // waits just has his waiting ended.
    if (walker->get_IsVistor()) {
      walker->ChangeRank(g_emNpcRank::Joiner, true, false, true);
      walker->SetCamp(g_emFightCamp::Friend);
    } else {
      walker->JobEngine->InterruptJob("NotNeed", true);
    }
    walker->AddMood("WalkerBeKick");
  } else if (answer == CommandWalkerHelp::Persuade) {
    persuade(walker);
  }
  walker->SubSpecialFlag(Flag_::WaitHelping);
  AchievementMgr::count(g_emAchievementCountKind::TalkWithPlus);
}

void JobWalkerHelp::takeIn(Npc* walker) {
  walker->SetCamp(g_emFightCamp::Player);
  // The kind was read on entering, because the visitor's own job clears the flag when it ends. A
  // Visitor gets a limited stay; anyone else joins for good and loses the marks of a visitor.
  if (helptype == JobWaitHelp::Visitor) {
    stayAWhile(walker);
    walker->ChangeRank(rankHere(walker), true, true, true);
    walker->AddSpecialFlag(Flag_::WaitHelping);
  } else {
    JianghuMgr::Instance->KnowNpcAllData(walker, false);
    walker->SubSpecialFlag(Flag_::FLAG_ISVISTOR);
    walker->RemoveSpecialFlag(Flag_::FLAG_VISTOR_FLAG);
    walker->ChangeRank(rankHere(walker), true, false, true);
    walker->AddMood("JoinSchool");
    walker->SchoolID = 0;
  }
  SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Good, helptype == JobWaitHelp::Visitor ? 2 : 1);
  EventMgr::Instance->EventTrigger(g_emEvent::ThingUpdate, walker);
}

// Rolls whether he stays for good, and on success turns a visitor or waiter into a full member.
// The steps that undo his old ties come before the new rank and camp, and the counts and displays
// are brought up to date last.
void JobWalkerHelp::persuade(Npc* walker) {
  int stage = std::max(1, walker->get_LogicStage());
  // The chance falls with the square of the stage. With a property of 0.5 and a mood of 60, stage
  // 1 gives 30 / 25 = 1.2 and stage 3 gives 30 / 225, about 0.13.
  float chance =
      Worker->GetProperty("SocialContactBaseSuccess") * walker->get_RealMoodValue() / float(25 * stage * stage);
  // Below stage 1 this cancels the divisor, so the same numbers give 30 instead of 1.2.
  if (walker->get_LogicStage() < 1) chance *= 25;
  bool agrees = World::RandomRate(chance + RuntimeVar::get_Var()->PersuasionAddv);
  PlayerNews::message(MessageId::JoinedOrLeft, walker, {}, 0, agrees ? 0 : 1);
  if (!agrees) {
    // Refusing ends the waiting of someone at the gate, while a visitor may go on with his stay.
    if (!walker->get_IsVistor()) walker->JobEngine->InterruptJob("NotNeed", true);
    return;
  }
  SchoolGlobleMgr::Instance->RobSchoolNpc(walker);  // while he still belongs to it
  walker->SubSpecialFlag(Flag_::FLAG_ISVISTOR);
  walker->RemoveSpecialFlag(Flag_::FLAG_VISTOR_FLAG);
  // Join must be set while the modifier still exists; the next line removes it.
  if (auto visit = as<Modifier_Vistor>(walker->PropertyMgr->FindModifier("SysVistorModifier"))) visit->Join = true;
  walker->RemoveModifier("SysVistorModifier");
  walker->SchoolID = 0;
  if (!walker->get_IsDisciple()) JianghuMgr::Instance->KnowNpcAllData(walker, false);
  walker->ChangeRank(rankHere(walker), true, false, false);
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
  int answer = CMD ? CMD->def->Param : 0;
  // Answers count from 1 and the names from 0, hence the step back by one.
  return answer >= 1 && answer <= 4 ? TFMgr::Get(names[answer - 1]) : JobBase::GetDesc();
}

void JobWaitCMD::OnInit(const List<Value>& objs) { keep = objs[0], ani = objs[1]; }
JobBase::Toils JobWaitCMD::GetToilList() { return {new ToilIdle(keep, false, {}, ani, true)}; }
// Broken off early, the order stays open.
void JobWaitCMD::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

// --- Taking ---

Thing* JobRobItem::target() const { return static_cast<CommandRobItem*>(CMD.get())->get_target(); }

// Takes either a loose item or the contents of something that holds items. A holder needs just the
// walk and the rob act, which onAct carries out; an item goes through the usual lock, walk and
// pick-up.
JobBase::Toils JobRobItem::GetToilList() {
  Thing* it = target();
  GException::G_Assert(it, "nothing to rob");
  Str what = TFMgr::Get("夺取物品");
  auto item = as<ItemThing>(it);
  if (!item) return {ToilGoto::GotoThing(it)->SetMoveLock(true), new ToilDo("rob", 2, what, "ksLRDL")};
  // The order's own hold goes first, because the count comes from the free amount and would miss
  // whatever the order still locks.
  item->Lock->UnLockAllByOwner(-CMD->ID);
  int count = item->get_FreeCount();
  return {new ToilLockThing(item, count), ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true),
          new ToilIdle(1, false, what, "gain"), new ToilLockThing(item, count, true), new ToilPickUp(item, count)};
}

// The first goes into the hand, the others fall to the ground.
bool JobRobItem::onAct(const Str& act, ToilDo*, bool did) {
  // True means that the act was dealt with here, even if there was nothing left to take.
  if (act != "rob") return false;
  Thing* from = did && CMD ? target() : nullptr;
  if (!from || !from->Bag || from->Bag->m_lisItems.empty()) return true;
  // A reference of its own keeps the item alive while it changes hands. It is picked up before
  // DropAll, which would otherwise drop it with the rest.
  Ref<ItemThing> first = from->Bag->m_lisItems[0];
  first->PickUp();
  first->SetHide(false);
  from->Bag->DropAll();
  if (ThingPicture* shelf = from->picture()) shelf->SendViewMessage("RemoveItem");
  Worker->PickItem(first, false);
  FightMapMgr::Instance->NpcPickItem(Worker, first, from->Key);
  if (GameWatch::Instance()->Mode == g_emGameMode::RPG) RPGMapMgr::Instance->NpcPickItem(Worker, first, from->Key);
  return true;
}

void JobRobItem::OnEnterJob(KStateQUnit*) { Worker->AddSpecialFlag(Flag_::FLAG_NOTRUNAWAY); }
void JobRobItem::OnLeaveJob(KStateQUnit*) {
  Worker->SubSpecialFlag(Flag_::FLAG_NOTRUNAWAY);
  // Loot goes from the hand into the bag. If the bag can't take it the hand is cleared, so he
  // doesn't start his next job with it.
  if (auto item = Did ? Worker->get_ItemInHand() : nullptr) {
    if (Worker->EquipItem(item, g_emEquipType::_BagCellBegin))
      Worker->MoveItemInHand2Bag();
    else
      Worker->ClearHand();
  }
  // Finished even after a failure, so a robbery isn't tried twice.
  if (CMD) CMD->FinishCommand();
}

JobBase::Toils JobSeachNpc::GetToilList() {
  GException::G_Assert(ownerAs<Npc>(), "nobody to search");
  return {ToilGoto::GotoGrid(owner()->Key, Mode_::Touch), new ToilIdle(5, false, TFMgr::Get("搜索"), "gain")};
}
void JobSeachNpc::OnLeaveJob(KStateQUnit*) {
  if (!Did || !CMD) return;
  auto him = ownerAs<Npc>();
  // Noted while the other still wears his equipment, which the next line takes off.
  JianghuMgr::Instance->noteRobbery(him);
  if (him->Equip) him->Equip->UnEquipAll(true);
  CMD->FinishCommand();
}

// --- Giving ---

Thing* JobSacrifice::altar() const { return static_cast<CommandSacrifice*>(CMD.get())->get_target(); }

// A character is carried to the altar and set down there before the kneeling, while an item stays
// in the hand until the kneeling is over. Both are locked for the walk, and the lock toil with
// true comes right before the pick-up.
JobBase::Toils JobSacrifice::GetToilList() {
  if (auto victim = ownerAs<Npc>())
    return {new ToilLockThing(victim),
            ToilGoto::GotoThing(victim),
            new ToilLockThing(victim, 0, true),
            (new ToilPickUpNpc(victim))->SetFlag("PickUp"),
            ToilGoto::GotoThing(altar()),
            new ToilPickUpNpc(nullptr, true),
            (new ToilIdle(5, false, {}, "ketou"))->SetFlag("PutDownNpc")};
  auto item = ownerAs<ItemThing>();
  // With nothing free the list is empty, so no walk is begun.
  if (!item || item->get_FreeCount() < 1) return {};
  // If 5 are needed and 3 are free, he brings 3.
  int count = std::min(static_cast<CommandSacrifice*>(CMD.get())->Need, item->get_FreeCount());
  return {new ToilLockThing(item, count),       ToilGoto::GotoThing(item),
          new ToilLockThing(item, count, true), (new ToilPickUp(item, count))->SetFlag("PickUp"),
          ToilGoto::GotoThing(altar()),         (new ToilIdle(5, false, {}, "ketou"))->SetFlag("Reach")};
}

// The icon goes once the offering is picked up. At the altar a character is offered as he lies,
// while an item must first be put on the ground, as the script is given a thing and its grid.
void JobSacrifice::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded || !CMD) return;
  if (toil->Flag == "PickUp") return CMD->RemoveIcon();
  Thing* offering = toil->Flag == "PutDownNpc" ? owner() : nullptr;
  if (toil->Flag == "Reach")
    if (auto item = Worker->PutDownItem()) offering = Worker->get_map()->DropItem(item, Worker->Key);
  // What the sacrifice brings is up to the altar's script; without one the offering just stays
  // there.
  if (offering && altar() && altar()->luaclass)
    altar()->luaclass->CallFunctionNoRs("Sacrifice_Thing", offering, offering->Key);
}

// A failed attempt sets the icon again, which the pick-up may have removed, so the open order can
// be seen.
void JobSacrifice::OnLeaveJob(KStateQUnit*) {
  if (!CMD) return;
  if (Did)
    CMD->FinishCommand();
  else
    CMD->SetIcon();
}

// --- Following ---

static bool followable(Npc* npc) { return npc && npc->IsValid && !npc->get_IsDeath() && npc->get_CanDoAction(); }
static ToilGoto* walkBehind(Npc* npc) {
  return ToilGoto::GotoThing(npc, Mode_::OnPos, 0, true)->SetMinDis(0.7f)->SetFogFind(false);
}

// The short idle is only a start: its end calls OnToilFinish, and from there on each toil brings
// the next.
JobBase::Toils JobFollow::GetToilList() { return {new ToilIdle(0.1f)}; }
void JobFollow::OnEnterJob(KStateQUnit*) { Worker->StartFollowing(); }
void JobFollow::OnLeaveJob(KStateQUnit*) { Worker->StopFollowing(); }
// The leader isn't followed directly; he names the target for this follower's id.
void JobFollow::FindFollow() { Follow = Worker->followNpc ? Worker->followNpc->FindFollowTarget(Worker->ID) : nullptr; }

// Looks for a new target if the old one can no longer be followed. Without a target or a path to
// it no toil is added, so the job runs out.
void JobFollow::OnToilFinish(ToilBase*, Toil_) {
  if (!followable(Follow)) FindFollow();
  if (!Follow || Worker->get_map()->CheckPath(Worker, Follow->Key) <= 0) return;
  bool near = GridMgr::Inst->Distance(Worker->Key, Follow->Key) <= Worker->GetSpeed();
  // With a speed of 3, a target standing 2 away lets him rest for 1 to 3 seconds; once it moves or
  // is farther off, he walks.
  if (near && !Follow->IsMoving)
    AddToil(new ToilIdle(World::RandomRange(1.f, 3.f)));
  else
    AddToil(walkBehind(Follow));
}
Str JobFollow::GetDesc() {
  return formatText(TFMgr::Get("跟随{0}"), Worker->followNpc ? Worker->followNpc->GetName() : Str());
}

JobBase::Toils JobFreeFollow::GetToilList() { return {new ToilIdle(0.1f)}; }
void JobFreeFollow::OnStepJob(float dt, KStateQUnit*) {
  // After 300 seconds the target is given up.
  if ((keep += dt) > 300) Follow = nullptr;
}
void JobFreeFollow::OnToilFinish(ToilBase*, Toil_) {
  if (!followable(Follow)) {
    Follow = nullptr;
    LATER("the New Year's procession");
  }
  if (Follow) AddToil(walkBehind(Follow));
}
void JobFreeFollow::OnLeaveJob(KStateQUnit*) {
  // An interrupted follower stays on the map.
  if (Did) ThingMgr::Instance->RemoveThing(Worker);
}

JobBase::Toils JobFreePatrol::GetToilList() { return {new ToilIdle(1.5f)}; }
void JobFreePatrol::OnToilFinish(ToilBase*, Toil_) {
  // Once the flag is gone no further toil is added, and the patrol ends.
  if (!Worker->HasSpecialFlag(Flag_::FLAG_NYFOLLOW)) return;
  auto map = Worker->get_map();
  auto scope = map->GetActivityScope();
  // 0 stands for no goal, which is the case when the scope is empty.
  int target = scope.empty() ? 0 : scope[World::RandomRange(0, scope.Count())];
  if (target)
    GridMgr::Inst->DoAroundKey(target, 25, [&](int, int key) {
      // True looks further and false stops the search. Grids in rooms or without a path are passed
      // over and the first good one becomes the goal; if none fits, the grid drawn above is kept.
      if (AreaMgr::Instance->roomAt(key) || map->CheckPath(Worker, key, Mode_::OnPos, false, false, true) <= 0)
        return true;
      target = key;
      return false;
    });
  // Either way one toil is added, whose end calls this method again and so keeps the patrol going.
  if (target)
    AddToil(ToilGoto::GotoGrid(target)->SetFogFind(false));
  else
    AddToil(new ToilIdle(2));
}

void JobYSSleep::OnInit(const List<Value>& objs) { keep = objs[0], finishevent = objs[1]; }
JobBase::Toils JobYSSleep::GetToilList() { return {new ToilIdle(keep, false, {}, "Sleep", true)}; }
void JobYSSleep::OnEnterJob(KStateQUnit*) { Worker->SetSpecialFlag(Flag_::FLAG_NONEED, 1); }
void JobYSSleep::OnLeaveJob(KStateQUnit*) {
  // The flag goes down on every way out, but the event comes only after a full sleep and for an id
  // above 0.
  Worker->SetSpecialFlag(Flag_::FLAG_NONEED, 0);
  if (Did && finishevent > 0) GameEventMgr::Instance->TriggerEvent(finishevent);
}
Str JobYSSleep::GetDesc() { return TFMgr::Get("沉睡"); }

}  // namespace Tolvaran

#include "work/jobs/meeting_jobs.inc"
