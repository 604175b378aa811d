/*
 * Counts how long a figure has stood still and, after one second, raises the walk cost of its cell
 * once; end() takes back just what was added.
 */
#include "npc/stay_mark.h"

#include "map/map.h"
#include "npc/npc.h"

namespace Tolvaran {

namespace {

constexpr float SecondsUntilMarked = 1;
constexpr int Cost = 16, CostlyAnyway = 50;

}  // namespace

void StayMark::step(Npc* npc, float dt) {
  if (npc->staykey != 0 || npc->IsMoving || npc->IsFlying) return;
  npc->stayt += dt;
  if (npc->stayt < SecondsUntilMarked) return;
  npc->staykey = npc->Key;
  Map* map = npc->get_map();
  // staykey is already set, so a cell dearer than 50 isn't tried again before end().
  if (!map || map->GetNodeWalkCost(npc->Key) > CostlyAnyway) return;
  map->AddNodeWalkCost(npc->Key, Cost);
  npc->addcost = true;
}

void StayMark::end(Npc* npc) {
  npc->stayt = 0;
  Map* map = npc->get_map();
  if (npc->addcost && map) map->AddNodeWalkCost(npc->staykey, -Cost);
  npc->staykey = 0;
  npc->addcost = false;
}

}  // namespace Tolvaran
