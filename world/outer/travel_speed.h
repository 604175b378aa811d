/*
 * Works out an NPC's travel speed from its properties and the bonus of the current driver event.
 */
#pragma once
#include "game/difficulty_defs.h"
#include "npc/npc.h"
#include "story/events/game_event_mgr.h"

namespace Tolvaran {

// Across the map of the world.
inline float travelSpeed(Npc* npc) {
  float speed = npc->GetProperty("WorldMapFlySpeed") * (1 + npc->GetProperty("WorldMapFlySpeedAddP"));
  if (auto driver = GameEventMgr::Instance->GetCurDriver()) speed *= 1 + driver->MapExploringAddp;
  // The floor keeps the speed above zero, fit to divide by.
  return std::max(speed, 0.01f);
}

}  // namespace Tolvaran
