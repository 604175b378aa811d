/*
 * Keeps two world effects in the shared RuntimeVar, one as counts per kind of work, the other as a
 * product of factors.
 */
#include "story/mutations/world_effects.h"

#include "game/runtime_var.h"

namespace Tolvaran {

void Effect_NpcBanJob::count(int change) {
  auto& bans = RuntimeVar::get_Var()->dicBanWorkKind;
  if (!bans && change < 0) return;
  if (!bans) bans = Dict<g_emBehaviourWorkKind, int>::make();
  for (g_emBehaviourWorkKind kind : lstBanKind) bans[kind] += change;
}

void Effect_ThunderComingIncrease::multiply() const {
  float& all = RuntimeVar::get_Var()->ThunderComingIncreaseAddp;
  // The stored value is the factor less one: 0.5 twice gives 1.5 * 1.5 - 1 = 1.25.
  if (1 + all > 0) all = (1 + all) * (1 + Increase) - 1;
}

void Effect_ThunderComingIncrease::EffectRemoveFromData() {
  RuntimeVar::get_Var()->ThunderComingIncreaseAddp = 0;
  for (auto& [id, remaining] : RuntimeVar::get_Var()->ThunderComingIncrease) remaining->multiply();
}

}  // namespace Tolvaran

#include "story/mutations/world_effects.inc"
