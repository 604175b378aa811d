/*
 * Names how NPCs deal with each other; 8 and 12 stay unused, so the values have gaps.
 */
#pragma once

namespace Tolvaran {

enum class g_emNpcInteractiveKind {
  None,
  SayHello,
  Talk,
  DeepTalk,
  Neglect,
  Quarrel,
  Insult,
  Fight,
  Declaration = 9,
  Amuse,
  BeDeclaration,
  Intimacy = 13,
  Tenderness
};

}  // namespace Tolvaran
