/*
 * About once a second at night, rolls whether one of the building's owners rises as a zombie, with
 * odds that grow as the place gets worse.
 */
#include "things/buildings/building_helper_tomb.h"

#include "defs/enums/fengshui_rank.h"
#include "defs/enums/npc_race_type.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"

namespace Tolvaran {

// In a bad place its dead may rise at night.
void BuildingHelperTomb::OnStep(float dt) {
  tt += dt;
  if (tt < 1) return;
  tt = 0;
  if (!building || building->Owners.empty() || !building->get_world()->IsNight()) return;
  auto rank = building->get_FengShui();
  float least = RuntimeVar::get_Var()->MinZombieRate;
  if (least <= 0 && rank > g_emFengshuiRank::Bad) return;  // these rise only where a hardship of the game wants it
  float chance = rank == g_emFengshuiRank::Worst     ? 0.005f
                 : rank == g_emFengshuiRank::VeryBad ? 0.002f
                 : rank == g_emFengshuiRank::Bad     ? 0.0001f
                                                     : 0;
  // The larger of the two counts: with a floor of 0.001 a Bad place goes from 0.0001 up to 0.001,
  // while Worst keeps 0.005.
  if (!World::RandomRate(std::max(chance, least))) return;
  // One owner at most rises for each roll; returning at once also leaves the loop after rise has
  // changed the list.
  for (auto& owner : building->Owners)
    if (owner->get_RaceType() == g_emNpcRaceType::Wisdom && !owner->get_IsZombie()) return rise(owner);
}

void BuildingHelperTomb::rise(Npc* npc) {
  // Holds the NPC while RemoveOwner drops the building's entry for it.
  Ref<Npc> kept = npc;
  npc->JumpOutFromBuilding(false);
  building->RemoveOwner(npc);
  npc->InTomb = false;
  npc->Change2Zombie();
  npc->SetPostion(building->Key);
  building->RemoveCommand("SimpleAction");
}

}  // namespace Tolvaran

#include "things/buildings/building_helper_tomb.inc"
