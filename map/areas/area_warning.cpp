/*
 * Triggers a story event, a message, or both when one of the player's people walks in, unless they
 * are leaving to explore, and can then remove itself.
 */
#include "map/areas/area_warning.h"

#include "npc/npc.h"
#include "story/events/game_event_mgr.h"
#include "things/player_news.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

void AreaWarning::OnNpcEnterArea(Npc* npc, int) {
  if (!npc->get_IsPlayerThing() || npc->JobEngine->IsInJob("JobLeave2Explore")) return;
  Ref<AreaWarning> kept = this;
  if (eventid > 0) GameEventMgr::Instance->TriggerEvent(eventid, npc);
  if (msgid > 0) PlayerNews::message(msgid, npc);
  if (destoryWhenTrigger) RemoveAllGrid();
}

}  // namespace Tolvaran

#include "map/areas/area_warning.inc"
