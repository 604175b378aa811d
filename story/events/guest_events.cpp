/*
 * Brings peaceful people, animals and a passing spirit onto the map, with race, number and purpose
 * read from the event's parameters. The guests are left to the map, which is also told the event's
 * ID. Only the seeded visit can return false; the spirit alone is placed, given its job and
 * announced right here.
 */
#include "story/events/guest_events.h"

#include "core/log/assert.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "story/events/event_tools.h"
#include "story/messages/message_mgr.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_func.h"
#include "work/jobs/new_job.h"
#include "work/jobs/spring_spirit_jobs.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using namespace EventTools;

bool EventJoin::Enter(EventData* event, EventSaveData*) {
  map().AddJoiner(raceOr(event->sParam1), std::max(1, int(event->fParam1)), World::RandomRange(1, 20), event->ID);
  return true;
}

bool EventWalker::Enter(EventData* event, EventSaveData*) {
  map().AddWalker(raceOr(event->sParam3), std::max(1, int(event->fParam1)), event->sParam1,
                  event->fParam2 > 0 ? int(event->fParam2) : 1, event->ID, event->sParam2);
  return true;
}

bool EventVisitor::Enter(EventData* event, EventSaveData* data) {
  int help = int(event->fParam1);
  // The upper bound is left out, so the level is 5 to 9 for purpose 11 and 3 to 9 for the others.
  int level = World::RandomRange(help == 11 ? 5 : 3, 10);
  map().AddWalker(raceOr(event->sParam2), 1, {}, help, event->ID, {}, level, data ? data->param1 : 0);
  return true;
}

bool EventVisitorSeed::Enter(EventData* event, EventSaveData* data) {
  constexpr int Invited = 10;
  GException::G_Assert(data, "a visit without its visitor");
  // Somebody who has died can't come, so the event fails before anyone is put on the map.
  if (SchoolGlobleMgr::Instance->IsJianghuNpcDie(data->param1)) return false;
  Npc* guest = map().AddWalker(data->param1, {}, Invited, event->ID, event->sParam2);
  if (!guest || !guest->IsValid) return false;
  for (const char* group : {"IndependentRoomNeed", "LiveWithBadMan"}) guest->get_MoodData()->RemoveMoodByGroup(group);
  return true;
}

bool EventAnimalJoin::Enter(EventData* event, EventSaveData*) {
  map().AddWalkerAnimal(event->sParam1, 1, event->ID);
  return true;
}

bool EventSpringXiaoYao::Enter(EventData*, EventSaveData*) {
  constexpr int Sides = 4;
  using Flag = g_emNpcSpecailFlag;
  // Sides count from 1 to 4, and the one two further on is taken as the goal: 1 gives 3, 4 gives
  // 2. Start and goal are thus on different sides.
  g_emThingDir side = anySide(), across = g_emThingDir((int(side) + 1) % Sides + 1);
  int from = JobFunc::GetRandomSideKey(side), to = JobFunc::GetRandomSideKey(across);
  Npc* spirit = ThingMgr::Instance->AddNpc("NY_Jingguai2", from, &map(), g_emFightCamp::Friend);
  for (Flag flag : {Flag::FLAG_GODMODE, Flag::FLAG_NONEED}) spirit->SetSpecialFlag(flag, 1);
  spirit->JobEngine->BeginJob(newJob<JobSpringXiaoYao>(to));
  MessageMgr::Instance->AddMessage(MessageId::SpringSpirit, nullptr, spirit->GetName(), -1, spirit->Key);
  return true;
}

}  // namespace Tolvaran

#include "story/events/guest_events.inc"
