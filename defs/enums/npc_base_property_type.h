/*
 * Lists base properties of an NPC in two groups, with _FUNCTIONBEGIN (5) as the divider between
 * them.
 */
#pragma once

namespace Tolvaran {

enum class g_emNpcBasePropertyType {
  Perception,
  Physique,
  Charisma,
  Intelligence,
  Luck,
  _FUNCTIONBEGIN,
  Pain,
  Consciousness,
  Meridian,
  Movement,
  Operation,
  Feeling
};

}  // namespace Tolvaran
