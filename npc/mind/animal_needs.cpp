/*
 * Sets how fast an animal gets hungry and tired and what follows: each change of level rewrites
 * the order to eat or rest, from level 2 following is interrupted, and level 4 interrupts for the
 * need itself.
 */
#include "npc/mind/animal_needs.h"

#include "game/kinds_of_game.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"

namespace Tolvaran {

using Health = g_emNpcHealthState;

float AnimalFoodNeed::GetSubValue() {
  bool away = inAdventure() && !npc->get_IsPlayerThing();
  if (needsNothing() || away || isDoing({"JobYSSleep"})) return 0;
  return fall() * (npc->IsSleeping ? 0.33f : 1);
}

void AnimalFoodNeed::OnLevelChange(int level, int) {
  writeOrder("EatFood", level, true);
  if (level >= 2) interruptFollowing("EatFood_InterruptFollow");
  if (level == 4) interruptFor("EatFood", "EatFood", true);
}

void AnimalFoodNeed::OnValueChange(float, float) {
  // Harm comes in rounds: at -4 or below the animal is hurt once and starts from 0 again, so it
  // takes another 4 points until the next time.
  if (m_fValue > -4) return;
  hurt();
  m_fValue = 0;
}

float AnimalRestNeed::GetSubValue() {
  if (npc->IsSleeping || needsNothing() || npc->CheckHealthState(Health::Coma)) return 0;
  bool weak = npc->CheckHealthState(Health::Downed) || npc->CheckHealthState(Health::Dying);
  return fall() * (weak ? 3 : 1);
}

void AnimalRestNeed::OnLevelChange(int level, int) {
  writeOrder("TakeRest", level);
  if (level >= 2) interruptFollowing("TakeRest_InterruptFollow");
  if (level == 4) interruptFor("TakeRest", "TakeRest", true);
}

}  // namespace Tolvaran

#include "npc/mind/animal_needs.inc"
