/*
 * Decides who may answer the bell and how an NPC will fight a fire. For a fire, CouldBeFind first
 * makes sure that the burning cell can be reached, then has choose pick a way and stores it with
 * the order, along with the building or cell that gives the water.
 */
#include "work/orders/alarm_commands.h"

#include "defs/enums/npc_specail_flag.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/spread_kind.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "work/reach.h"
#include "work/water.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// The player has a button to end the alarm only at his own buildings; at others his people would stand for ever.
bool CommandAlarmbell::CouldBeFind(Npc* npc) {
  Thing* bell = get_OwnerThing();
  return (bell->get_IsPlayerThing() || !npc->get_IsPlayerThing()) && canTouch(npc, bell);
}

// --- Fires ---

bool CommandOutFire::CheckRemoveAble() {
  return World::Instance->map->Spread->GetSpreadPower(get_GridKey(), g_emSpreadKind::Fire) < 1;
}

// The first way that fits wins: a disciple uses arts even beside a well, water already carried
// comes before fetching any, and beating is left when no source is found.
CommandOutFire::Way CommandOutFire::choose(Npc* npc) {
  if (npc->Rank == g_emNpcRank::Disciple) return ByArts;
  if (npc->CheckSpecialFlag(g_emNpcSpecailFlag::OutFireCount) >= 1) return CarriesWater;
  auto map = npc->get_map();
  if (auto building = map->Things->FindBuilding(
          npc, 5, "Water", {.from = get_GridKey(), .free = true, .best = true, .test = hasWater})) {
    set(Param::Source, building);
    return FromBuilding;
  }
  int key = map->Terrain->FindTerrain(npc->Key, seenWater(map), Mode_::OnPos, 0, 5);
  if (key < 1) return Beat;
  set(Param::SourceCell, key);
  return FromWater;
}

bool CommandOutFire::CouldBeFind(Npc* npc) {
  if (!canReach(npc, get_GridKey(), Mode_::Touch)) return false;
  // choose sets Source only when it finds a building, so one left by an earlier attempt has to go
  // first.
  clear(Param::Source);
  set(Param::SourceKind, choose(npc));
  return true;
}

}  // namespace Tolvaran

#include "work/orders/alarm_commands.inc"
