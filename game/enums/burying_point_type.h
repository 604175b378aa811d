/*
 * Numbers kinds of game happenings by position, from None at 0 to GodHit at 24; reordering changes
 * these numbers.
 */
#pragma once

namespace Tolvaran {

enum class BuryingPointType {
  None,
  SchoolCreate,
  SchoolSuffix,
  SchoolDie,
  SchoolPrestige,
  KillVIP,
  Up2Disciple,
  MakeGold,
  Thunder,
  BrokenNeck,
  God,
  GodCount,
  Refining,
  Dan,
  Fu,
  CloseDoor,
  Magic,
  Explore,
  Eat,
  Die,
  Kill,
  Esoterica,
  Damge,
  GameMode,
  GodHit
};

}  // namespace Tolvaran
