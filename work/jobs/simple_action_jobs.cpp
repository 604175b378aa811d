/*
 * Carries out orders that amount to going somewhere, playing a movement for a time and letting
 * something come of it. The toil list is built from the order: with a building the worker takes a
 * place there, otherwise a short idle ends by adding the walk to the order's owner. When the
 * movement begins outside a WorkSpace, Doing switches on the effects that run with the steps.
 * Leaving the job runs the order's script, finished or not, but only a finished job goes on to
 * done(), where the order's flag picks the result. A second, smaller job merely waits and then
 * finishes its order.
 */
#include "work/jobs/simple_action_jobs.h"

#include "assets/tf_mgr.h"
#include "core/state/puts_back.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "engine/app/guarded.h"
#include "game/game_watch.h"
#include "game/script_bearer.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/teacher_says.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "practice/npc_practice.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_ids.h"
#include "things/buildings/building_helper_firecracker.h"
#include "things/buildings/building_helper_zhen.h"
#include "things/buildings/building_thing.h"
#include "things/enums/damage_source.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_class_base.h"
#include "things/world_warehouse.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/jobs/more_important.h"
#include "work/orders/alarm_commands.h"
#include "work/orders/base_commands.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"
#include "work/orders/people_commands.h"
#include "work/orders/ritual_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/people/conversation.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;

// Null without an order or with one of another kind, so methods that may run after the order has
// gone test CMD first.
CommandSimpleAction* JobSimpleAction::order() const { return as<CommandSimpleAction>(CMD.get()); }

void JobSimpleAction::OnInit(const List<Value>&) {
  newjobT = tdt = 0;
  Doing = CantInterruptJob = false;
}

JobBase::Toils JobSimpleAction::GetToilList() {
  auto toils = Toils::make();
  Thing* at = owner();
  auto act = order();
  BuildingThing* building = act->WorkSpace ? as<BuildingThing>(at) : nullptr;
  // A listener prefers a free Practice building, looked for in the owner's room if it has one and
  // otherwise on the map from the order's grid. Finding none leaves the choice above as it was.
  if (act->Flag == "TingJiang") {
    BuildingThing* seat = at->AtRoom ? at->AtRoom->FindBuilding(Worker, 8, "Practice", act->get_GridKey(), true)
                                     : Worker->get_map()->Things->FindBuilding(
                                           Worker, 8, "Practice", {.from = act->get_GridKey(), .free = true});
    if (seat) building = seat;
  }
  if (building) {
    int place = building->CheckWorkSpace();
    // The place is locked before the walk, so that it is still his on arrival. Where
    // CheckWorkSpace gives no place above 0, he still goes to the building, but locks nothing and
    // does not move into it.
    if (place > 0) toils.Add(new ToilLockWorkSpace(building, place));
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place));
    if (place > 0) toils.Add(new ToilJump2Building(building, place));
  } else {
    // This idle only bridges a moment: its end reaches OnToilFinish, which adds the real walk from
    // where worker and owner stand by then.
    toils.Add((new ToilIdle(0.1f))->SetFlag("GoThing"));
  }
  toils.Add((new ToilIdle(act->Dt, false, act->Dec, GetAni()))->SetFlag("Begin"));
  return toils;
}

// At a burial "ketou" needs a dead who is older, of a smart race and not below the worker, as a
// non-disciple is below a disciple. A worker of 30 and a dead of 60, neither of them a disciple,
// give "ketou"; if only the worker is a disciple, it is "ksXL". A missing P1, or a dead who is no
// longer found, gives "ksXL" too.
Str JobSimpleAction::GetAni() const {
  auto act = order();
  if (act->Flag == "God") return Worker->get_LogicStage() > 0 ? "dazuo" : "ketou";
  if (act->Flag != "Bury") return act->Ani;
  Npc* dead = act->P1 ? thingOf<Npc>(act->P1->Get().to<int>()) : nullptr;
  bool below = Worker->get_IsDisciple() && dead && !dead->get_IsDisciple();
  return dead && dead->get_Age() > Worker->get_Age() && dead->get_IsSmartRace() && !below ? "ketou" : "ksXL";
}

void JobSimpleAction::OnToilFinish(ToilBase* toil, Toil_) {
  if (toil->Flag != "GoThing") return;
  auto act = order();
  if (act->Flag == "NeedTeach") {  // a guest goes his own ways: he is followed, and stays while he is asked
    AddToil(ToilGoto::GotoThing(owner(), Mode_::Touch, 0, true)->SetMoveLock(true)->SetMinDis(1));
    AddToil(new ToilFaceIdle(owner()->ID, Worker->ID, act->Dt, act->Dec, false, {}, {}, /*nomove=*/true));
    return;
  }
  // A key of 0 means that no grid beside the owner can be walked on; the owner's own grid is the
  // goal then. The random stopping distance spreads out those who come to the same grid.
  int at = owner()->Key, key = Worker->get_map()->GetWalkAbleTouchGrid(Worker->Key, at);
  auto walk = ToilGoto::GotoGrid(key ? key : at);
  AddToil(walk->SetMoveLock(true)->SetMinDis(World::RandomRange(0.f, 0.5f)));
}

void JobSimpleAction::OnToilBegin(ToilBase* toil) {
  // An order with WorkSpace never sets Doing, so OnStepJob returns at once for it, whatever its
  // flag.
  if (!toil || toil->Flag != "Begin" || order()->WorkSpace) return;
  Worker->Face2Pos(owner()->Pos, true);
  Doing = true;
}

// From here on OnCheckFaildCondition lets a treasure's choice go on without asking whether the
// worker is called away.
void JobSimpleAction::OnEnterJob(KStateQUnit*) { CantInterruptJob = order()->Flag == "MibaoChooses"; }

void JobSimpleAction::OnStepJob(float dt, KStateQUnit*) {
  if (!Doing || !CMD) return;
  // Scaled by dt, the loss comes to 10 health a second at any step length.
  if (order()->Flag == "SlaughterBoss") owner()->AddHealth(-10 * dt, g_emDamageSource::FabaoAttack);
  // What follows runs about once a second: tdt gathers the steps and starts again from 0, so the
  // part beyond the full second is dropped.
  if ((tdt += dt) < 1) return;
  tdt = 0;
  if (order()->Flag != "TingJiang" || !Worker->get_Practice()) return;
  // A listener who sits through 600 seconds gains up to 30000 experience, and at 0.00002 a second
  // has a chance of about 1.2 percent to meet the story.
  Worker->get_Practice()->AddTreeExp(50);
  if (World::RandomRate(0.00002f)) MapStoryMgr::Instance->TriggerStorySelection("Story_JiangDao", Worker);
}

// True means that the job may go on, in spite of the name.
bool JobSimpleAction::OnCheckFaildCondition() { return CantInterruptJob || !isCalledAway(this, newjobT); }

// Locking and unlocking test the same MaxDid, so that they stay in pairs: an order with a MaxDid
// of 0 passes through neither.
void JobSimpleAction::LockCommand() {
  if (CMD && order()->MaxDid > 0) JobBase::LockCommand();
}
void JobSimpleAction::UnLockCommand() {
  if (CMD && order()->MaxDid > 0) JobBase::UnLockCommand();
}

void JobSimpleAction::OnLeaveJob(KStateQUnit*) {
  if (!CMD) return;
  if (Str script = order()->DidScript; !script.empty())  // the order is done, even if the script fails
    Engine::guarded("what an action ends with", [&] { order()->runScript(Worker, script, {{"jobdid", Did}}); });
  // NpcDid comes before done(), because done() may finish the order.
  if (Did) {
    order()->NpcDid(Worker);
    done();
  }
  if (order()->Flag == "MibaoChooses" && owner()) owner()->Lock->UnLockAllByOwner(-CMD->ID);
}

// Reached only after a finished job. A flag without a branch here has no result beyond the script
// and NpcDid.
void JobSimpleAction::done() {
  const Str flag = order()->Flag;
  auto building = ownerAs<BuildingThing>();
  auto helper = building ? building->Helper.get() : nullptr;
  if (flag == "ThingStory") {
    owner()->StoryCMD = 0;
    auto& menu = owner()->def->StoryBnts;
    // P1 carries the chosen entry, and without it the first one counts. An index outside the menu
    // ends here, with StoryCMD already cleared.
    int chosen = order()->P1 ? order()->P1->Get().to<int>() : 0;
    if (chosen < 0 || chosen >= menu.Count()) return;
    // Lives to the end of this branch, so that it covers both the story and the script.
    const Meanwhile its(scriptBearer, ThingClassBase::bearer(owner()));
    if (!menu[chosen]->Story.empty()) {
      Str place = menu[chosen]->Place.empty() ? Str("_InMap") : menu[chosen]->Place;
      MapStoryMgr::Instance->TriggerStorySelection(menu[chosen]->Story, Worker, place,
                                                   SecretData::about(owner(), Worker), {}, owner());
    }
    if (Str script = menu[chosen]->StoryScript; !script.empty())
      LuaMgr::Instance->NpcDoLua(Worker, script, {{"bind", owner()}});
  } else if (flag == "Sacrificial") {
    Worker->SetSpecialFlag(Flag_::FLAG_SACRIFICIAL, 1);
  } else if (flag == "ZhenOpen" || flag == "ZhenClose") {
    // The cast gives null for an owner that is no building or has another helper, and then nothing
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

void JobSimpleAction::ringAlarm() {
  // The bell has its alarm order before anybody is interrupted, so the order is already there when
  // they look for new work. Disciples are left at what they do.
  give<CommandAlarmbell>(owner());
  for (auto& npc : Worker->get_map()->Things->GetPlayerActiveNpcs(g_emNpcRaceType::Wisdom))
    if (npc->Rank != g_emNpcRank::Disciple) npc->JobEngine->InterruptJob("Alarmbell", true);
  Stage::Get().ShowEffect(EffectId::TreasureChooses, owner()->get_ViewPos(), 5);
}

void JobSimpleAction::chosenByTreasure() {
  auto item = ownerAs<ItemThing>();
  if (!item) return;
  // The treasure is bound first, then it wounds its new master, and at last he is told to equip
  // it. The order holds its lock under its negative ID, so the lock is opened while CMD is still
  // at hand, before FinishCommand.
  item->BindItem2Npc(Worker);
  if (auto body = Worker->get_BodyData())
    body->RandomDamage(0.5f, "Cut1", g_emBodyPartKind(3), {.from = item->GetName() + TFMgr::Get("认主")});
  Stage::Get().ShowEffect("Effect/dwy/Prefab/TuPo_Win", item->Pos, 5);
  for (int line = 0; line < 5; ++line)
    Stage::Get().Fly(Worker->Pos, item->Pos, GMathUtl::RandomGeneral(30, 200) / 100.f, {1, 0, 0, 1});
  PlayerNews::message(MessageId::ChosenByTreasure, item, Worker->GetName());
  item->Lock->UnLockAllByOwner(-CMD->ID);
  give<CommandEquipItem>(Worker, item);
  CMD->FinishCommand();
}

// The teacher names what a young sect lacks most; later he says something at random.
void JobSimpleAction::ShowTeach() {
  constexpr auto Lesson = Flag_::TeachFlag;
  Thing* teacher = owner();
  int reached = teacher->CheckSpecialFlag(Lesson);
  auto& warehouse = *World::Instance->Warehouse;
  // A told of 0 leaves the teacher's flag as it is.
  auto say = [&](int saying, int told) {
    if (told != 0) teacher->SetSpecialFlag(Lesson, told);
    GameWatch::Instance()->StartMonoCoroutine(teacherSays(saying));
  };
  // From -4 downwards he has nothing left to teach. Otherwise the first lack decides: a teacher at
  // 0, in a sect with a Bonfire but no MaterialWorkPlace, skips the fire, speaks of the workshop
  // and sets -2.
  if (reached <= -4) return say(TeacherSaying::Any, 0);
  if (reached <= 1 && warehouse.GetBuildingCount("Bonfire") == 0) return say(TeacherSaying::Fire, -1);
  if (reached <= 2 && warehouse.GetBuildingCount("MaterialWorkPlace") == 0) return say(TeacherSaying::Workshop, -2);
  if (reached <= 3 && AreaMgr::Instance->GetAreas("Room").empty()) return say(TeacherSaying::House, -3);
  reached == 4 ? say(TeacherSaying::Praise, -4) : say(TeacherSaying::Any, 0);
}

void JobWaitCMD::given(float seconds, const Str& animation, const Str&) {
  keep = seconds;
  ani = animation;
}
JobBase::Toils JobWaitCMD::GetToilList() { return {new ToilIdle(keep, false, {}, ani, true)}; }
// A wait that was broken off leaves its order open.
void JobWaitCMD::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/simple_action_jobs.inc"
