/*
 * Kinds of work by which JobNpcEngine switches, bans and favours behaviours.
 */
#pragma once

namespace Tolvaran {

enum class g_emBehaviourWorkKind {
  None,
  OutFire,
  Treat,
  Care,
  Rest,
  Xiulian,
  Cooking,
  Hunting,
  Build,
  Plant,
  Mine,
  Cutoff,
  Smithing,
  Sew,
  Handwork,
  Carry,
  Clean,
  Count
};

}  // namespace Tolvaran
