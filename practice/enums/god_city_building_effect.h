/*
 * Numbers the effects of god city buildings by position, from None, 0, to GuardEffectAddV, 9.
 */
#pragma once

namespace Tolvaran {

enum class g_emGodCityBuildingEffect {
  None,
  Modifier,
  GodFabaoRate,
  GodFabaoLabel,
  GodFabaoAbilityData,
  GodGuardScale,
  MakeGuardCost,
  AddMagic,
  AddStatueCount,
  GuardEffectAddV
};

}  // namespace Tolvaran
