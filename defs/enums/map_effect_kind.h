/*
 * Names effects on the map; without a None, zero means Light.
 */
#pragma once

namespace Tolvaran {

enum class g_emMapEffectKind {
  Light,
  Tempture,
  Ling,
  LingAddion,
  Fertility,
  Beauty,
  MoveLock,
  Jin,
  Mu,
  Shui,
  Huo,
  Tu,
  Chaos
};

}  // namespace Tolvaran
