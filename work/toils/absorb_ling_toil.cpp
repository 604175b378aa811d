/*
 * Carries out the jobs that raise a cultivator's ling or turn time and materials into power. The
 * number in the order's definition picks the kind, and begin(), OnStepToil() and finish() all
 * branch on it. Place, draining, consuming, drawing and retreat end on conditions of their own,
 * while the other kinds wait for magic->Param1 seconds and then act once. What begin() adds to the
 * fighter's properties and flags, finish() takes away again, with param carrying the amount
 * between them.
 */
#include "work/toils/absorb_ling_toil.h"

#include "assets/tf_mgr.h"
#include "defs/command_type_def.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fabao_event_mgr.h"
#include "fight/fight_body.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/modifiers/modifier_kinds.h"
#include "story/progress/achievement_mgr.h"
#include "things/plants/plant_thing.h"
#include "things/remote_storage.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/magic_commands.h"
#include "work/toils/magic_toils.h"
#include "work/toils/puppet_making.h"
#include "work/toils/toil_on.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;
using Need_ = g_emNeedType;

using Count_ = g_emAchievementCountKind;

int ToilAbsorbLing::kind() const { return Job->CMD->def->Param; }

void ToilAbsorbLing::OnAfterLoad(SL_Toil* data) {
  MagicToil::OnAfterLoad(data);
  // Only a job that was already running needs this; one that has not started yet gets its watch
  // from begin().
  if (State == g_emJobToilState::Runing) letSee(thingOf<Npc>(targetid), true);
}

void ToilAbsorbLing::begin() {
  npc->get_Practice()->SetBehavourKind(g_emPracticeBehaviourKind::Practice);
  // The amount added is kept in param, so that finish() can take back exactly the same number.
  if (kind() == Place) npc->PropertyMgr->ModifierProperty("LingAbsorbSpeed", 0, param = magic->Param1);
  if (kind() == Retreat) {
    // Here param counts the years still to pass. A Retreat must therefore come with a
    // CommandAbsorbLing, which holds the chosen length.
    param = float(as<CommandAbsorbLing>(Job->CMD.get())->age);
    npc->AddSpecialFlag(Flag_::FLAG_NONEED);
    npc->AddSpecialFlag(Flag_::FLAG_NOMOOD);
    npc->PropertyMgr->SetPropertyOverwrite("LingAbsorbSpeed", 1);
  }
  auto him = thingOf<Npc>(targetid);
  // The settings above come before this return because Place and Retreat need them even without a
  // person as target.
  if (!him) return;
  npc->Face2Pos(him->get_ViewPos());
  PracticeMgr::Instance->AddMagicMood(magic, him, npc);
  watch(him, true);
}

void ToilAbsorbLing::finish() {
  npc->get_Practice()->SetBehavourKind(g_emPracticeBehaviourKind::None);
  if (!npc->HasSpecialFlag(Flag_::FLAG_USEMAGIC)) return;  // it never began
  if (kind() == Place) {                                   // a mod may have changed a save's magic, or taken it away
    const bool isNoted = param != 0 || !magic;             // older saves have nothing there
    // If 2 was added and the magic now says 3, param still takes back 2 and nothing is left over.
    npc->PropertyMgr->ModifierProperty("LingAbsorbSpeed", 0, -(isNoted ? param : magic->Param1));
  }
  if (kind() == Retreat) {
    npc->SubSpecialFlag(Flag_::FLAG_NONEED);
    npc->SubSpecialFlag(Flag_::FLAG_NOMOOD);
    npc->PropertyMgr->RemovePropertyOverwrite("LingAbsorbSpeed");
    if (auto moods = npc->get_MoodData())
      for (auto group : {"SitCrosslegged", "PracticeLing", "PracticeElement"}) moods->RemoveMoodByGroup(group);
    if (npc->view) npc->view->SetSpeed(1);
  }
  Thing* target = thingOf<Thing>(targetid);
  // Without m_bDid nothing is taken, so an interrupted job leaves the stack whole.
  if ((kind() == Puppet || kind() == Reborn) && m_bDid)
    if (auto item = as<ItemThing>(target)) item->SubCount(1);
  if (as<Npc>(target)) watch(target, false);
}

void ToilAbsorbLing::OnStepToil(float dt, KStateQUnit* unit) {
  Thing* target = thingOf<Thing>(targetid);
  // A targetid of 0 means that no target was chosen, which is fine. Only a chosen target that has
  // since gone ends the job.
  if (targetid && (!target || !target->IsValid)) return end(unit, true);
  switch (kind()) {
    // This kind adds no ling in the step. It raised the absorbing speed in begin() and now just
    // waits until the store is full.
    case Place:
      if (npc->get_LingV() >= npc->get_MaxLing()) end(unit, true);
      return;
    case Drain: return drain(as<Npc>(target), dt, unit);
    case Consume: return consume(as<Npc>(target), unit);
    case Draw:
    case Draw2: return draw(target, dt, unit);
    case Retreat: return retreat(dt, unit);
    default: break;
  }
  if (kind() < Place || kind() > DaoPower)
    GException::G_Assert(false, formatText("{0} {1}", Job->CMD->def->Name, kind()));
  // A Param1 of 0 would divide by zero, so it shows a full bar, and the job acts on its first
  // step.
  SetProgress(magic->Param1 > 0 ? unit->keeptime / magic->Param1 : 1);
  if (unit->keeptime < magic->Param1) return;
  if (kind() == Grow) {
    // Better plants gain less, by the square of their rate: with Param2 at 8, rate 1 gives a
    // factor of 9 and rate 2 gives 8 / 4 + 1 = 3. The lower limit of 1 keeps the divisor from
    // being zero.
    float rate = float(std::max(1, target->get_Rate()));
    if (auto plant = as<PlantThing>(target))
      plant->SetGrowEffectAddP(magic->Param2 / (rate * rate) + 1, magic->Param3, true);
    end(unit, true);
  } else if (kind() == Puppet) {
    makePuppet(as<ItemThing>(target));
    end(unit, true);
  } else if (kind() == Reborn) {
    m_bDid = true;  // the rebirth interrupts this job, and the item is used up all the same
    NpcMgr::Instance->RebornNpc(npc);
  } else {
    // SoulCrystal, LingPower and DaoPower all end up here; powerUp() tells them apart.
    powerUp(as<ItemThing>(target));
    end(unit, true);
  }
}

// The victim's life becomes ling.
void ToilAbsorbLing::drain(Npc* victim, float dt, KStateQUnit* unit) {
  if (!victim || victim->get_IsDeath() || npc->get_LingV() >= npc->get_MaxLing()) return end(unit, true);
  // Recorded before the life is shortened, so that the drainer is already named if this step kills
  // the victim.
  if (victim->FightBody) victim->FightBody->SetLastHit(npc);
  victim->PropertyMgr->AddMaxAge(-dt);
  AchievementMgr::count(Count_::RobAge_Count, dt);
  // With a speed of 1, a physique of 2 and a step of 0.1 seconds this gives 1 * 2 * 50 * 0.1 = 10
  // ling.
  npc->AddLing(npc->GetProperty("LingAbsorbSpeed") * victim->PropertyMgr->get_Physique() * 50 * dt);
  npc->get_Practice()->AddPenalty(magic->Param1 * dt);
}

void ToilAbsorbLing::consume(Npc* victim, KStateQUnit* unit) {
  SetProgress(magic->Param1 > 0 ? unit->keeptime / magic->Param1 : 1);
  // When the store is already full the job ends before the victim is used up.
  if (!victim || npc->get_LingV() >= npc->get_MaxLing()) return end(unit, true);
  if (unit->keeptime < magic->Param1) return;
  // A victim at logic stage 3 yields 3 * 1000 + 5000 = 8000 ling. Stage and cell are read before
  // RemoveThing takes the victim off the map.
  npc->AddLing(1000 * float(victim->get_LogicStage()) + 5000);
  ThingMgr::Instance->AddDust(victim->Key);
  ThingMgr::Instance->RemoveThing(victim);
  AchievementMgr::count(Count_::RefiningBody_Count);
  end(unit, true);
}

void ToilAbsorbLing::draw(Thing* thing, float dt, KStateQUnit* unit) {
  // The flow per second is one percent of what the thing holds plus one percent of the drawer's
  // maximum: 500 and 1000 give 5 + 10 = 15. The second part keeps the flow up while the thing runs
  // dry.
  param = 0.01f * thing->get_LingV() + 0.01f * npc->get_MaxLing();
  thing->AddLing(-param * dt, 6);
  npc->AddLing(param * dt);
  if (thing->get_LingV() <= 1) end(unit, true);
}

void ToilAbsorbLing::retreat(float dt, KStateQUnit* unit) {
  if (npc->Needs->GetNeedValue(Need_::Practice) <= 0) return end(unit, true);
  if (npc->view) npc->view->SetSpeed(5);
  constexpr float TreasureReport = 5;
  if ((CheckFabaoTime += dt) >= TreasureReport) {
    // Treasures and carried items are told in lumps of about five seconds, not each step. At
    // Param2 = 0.5 a lump of 5 seconds stands for 2.5 years. The exchange starts the next lump at
    // zero.
    float span = std::exchange(CheckFabaoTime, 0.f) * magic->Param2;
    FabaoEventMgr::SetNpcFabaoActive(npc, FabaoEvenType::Trance, span, int(npc->get_Sex()), npc->get_Age(),
                                     npc->RaceDefName, npc->get_Practice()->get_GongStateLevel());
    for (auto& item : npc->Bag->m_lisItems) item->SetCarryTime(npc->ID, 0, span);
  }
  float years = magic->Param2 * dt;
  AchievementMgr::count(Count_::ClosedDoor_Count, years);
  // With a negative Param2 the years left grow instead of running out; then the age limit below or
  // the spent need for practice ends the retreat.
  param -= years;
  npc->PropertyMgr->AddAge(years);
  npc->get_Practice()->DoPractice(magic->Param1 * dt, true);
  npc->get_Practice()->AddTreeExp(magic->Param1 * dt);
  npc->get_Practice()->spendNeed(magic->Param3 * dt);
  constexpr int Youngest = 1;  // some retreats make younger
  if (param <= 0 || npc->get_Age() <= Youngest) end(unit, true);
}

void ToilAbsorbLing::makePuppet(ItemThing* item) {
  if (!item) return;
  // The old puppet goes first, even if no new one can be made. The item itself is only read here;
  // finish() takes it from the stack.
  PuppetMaking::dropOld(npc);
  if (auto puppet = ThingMgr::Instance->AddPuppet(0, item->Key, item)) PuppetMaking::awaken(puppet, npc);
}

// Evil places help. Nothing happens if what it costs was lost meanwhile.
void ToilAbsorbLing::powerUp(ItemThing* item) {
  auto order = as<CommandAbsorbLing>(Job->CMD.get());
  bool used = false;
  for (auto& cost : order->GetCostItems()) {
    auto stack = thingOf<ItemThing>(cost->id);
    // A cost that has vanished is skipped, and one that is still there is enough to go on.
    if (!stack || !stack->IsValid) continue;
    // The order holds its locks under its negative id, so they are released under that id before
    // anything is taken.
    stack->Lock->UnLockAllByOwner(-order->ID);
    if (item) Stage::Get().Fly(stack->get_ViewPos(), item->get_ViewPos(), 0.2f);
    takeFrom(stack, cost->count);
    used = true;
  }
  if (!used || !item) return;
  int rank = npc->AtRoom ? int(npc->AtRoom->get_FengShui()) : 0;
  // From the rank Bad upwards each further rank adds 0.01, so rank 5 gives 0.02. Outside a room
  // the rank counts as 0.
  float bonus = rank >= int(g_emFengshuiRank::Bad) ? float(rank - 3) * 0.01f : 0;
  float more = float(npc->CheckSpecialFlag(Flag_::UpgradeCuiLian) + 1);
  Ref<ItemThing> made;
  // The place is noted first, because the attempt may put another item in place of this one and
  // the effect is shown afterwards.
  Vec3 at = item->Pos;
  bool did = kind() == LingPower ? item->DoSoulCrystalLingPowerUp(made, bonus, more, 0)
                                 : item->DoSoulCrystalYouPowerUp(made, bonus, 0, 1, more, kind() == DaoPower);
  // LingPower goes on with whatever was made. The other kinds do so only if the order asks for the
  // maximum or the result has a rate of at most 11; otherwise tid stays as it was.
  bool goesOn = kind() == LingPower || order->youtomax || (made && made->get_Rate() <= 11);
  if (made && goesOn) order->tid = made->ID;
  Stage::Get().ShowEffect(did ? EffectId::MagicSucceeds : EffectId::MagicFails, at, 5);
}

}  // namespace Tolvaran

#include "work/toils/absorb_ling_toil.inc"
