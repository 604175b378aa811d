/*
 * Runs the timers attached to things, and the day trigger. Each OnStep answers with what should
 * follow: go on, drop only the step, or destroy the thing with it. DayCheck is no step; its owner
 * has to call Check, which draws the next moment itself when it fires.
 */
#include "things/steps/thing_steps.h"

#include "defs/thing_def.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "npc/breeding_mgr.h"
#include "npc/population/npc_mgr.h"
#include "things/steps/day_check.h"
#include "things/steps/item_steps.h"
#include "world/trade/school_trade_data.h"

namespace Tolvaran {

ThingStepBase::ThingStepBase() = default;
ThingStepBase::~ThingStepBase() = default;
Ref<SLThingStep> ThingStepBase::GetSaveData() { return new SLThingStep; }

}  // namespace Tolvaran

namespace Tolvaran::ThingStep {

ThingStepRes AutoDestroyStep::OnStep(Thing*, float dt) {
  T -= dt;
  return T <= 0 ? ThingStepRes::emDestroyThing : ThingStepRes::emContinue;
}

ThingStepRes TeleportNextStep::OnStep(Thing* t, float) {
  t->SetPostion(key);
  // Without this the thing would keep its order to walk after it has arrived.
  t->RemoveCommand("MoveTo");
  return ThingStepRes::emDestroySelf;
}

ThingStepRes EggBirthStep::OnStep(ItemThing* egg, float dt) {
  if (!NpcMgr::m_mapRaceDefs.ContainsKey(RaceDefName)) return ThingStepRes::emContinue;  // until its mod is back
  auto breeding = BreedingMgr::Instance;
  // Once inBirth is set, the conditions of the place no longer matter. Otherwise a cold egg keeps
  // its progress but gains none: 40 of 60 stays 40.
  bool warm = inBirth || breeding->CheckEggBirthCondition(egg->def->EggCondition, egg->Key, egg->get_map());
  if (warm) RunPregnentTime += dt;
  if (RunPregnentTime < PregnentTime) {
    if (warm) MarkDirty(egg);
    return ThingStepRes::emContinue;
  }
  breeding->bearLitter(RaceDefName, egg->Key, egg->get_map());
  egg->ClearNoStackFlag(NoStackFlagDef::Egg);
  return ThingStepRes::emDestroyThing;
}

ThingStepRes ReturnFbToRent::OnStep(ItemThing* item, float) {
  const bool standsStill = isAdventure(GameWatch::Instance()->Mode);  // no time goes by at home
  if (standsStill || World::Instance->TolSecondD <= ReturnSec) return ThingStepRes::emContinue;
  SchoolTradeData::RentFabaoReturn(item);
  return ThingStepRes::emDestroyThing;
}

// --- Day trigger ---

bool DayCheck::Check(int addDay) {
  auto& world = *World::Instance;
  // With Day 5 and DaySec 300 it fires on day 5 from second 300 on, or at once on day 7. Check(3)
  // on day 7 then sets day 10, counted from now and not from the missed day.
  if (Day > world.DayCount || (Day == world.DayCount && world.DaySecond < DaySec)) return false;
  CreateNextCheckDayAndDaySec(addDay);
  return true;
}

void DayCheck::CreateNextCheckDayAndDaySec(int addDay) { SetDay(World::Instance->DayCount + addDay); }

void DayCheck::SetDay(int day) {
  Day = day;
  DaySec = World::RandomRange(10.f, 590.f);
}

}  // namespace Tolvaran::ThingStep

#include "things/steps/day_check.inc"
#include "things/steps/item_steps.inc"
#include "things/steps/thing_steps.inc"
#include "things/thing_step_base.inc"
