/*
 * Numbers a building's states from WaitMove, which is zero, to ChangeMats at 10.
 */
#pragma once

namespace Tolvaran {

enum class g_emBuildingState {
  WaitMove,
  WaitMoveHere,
  WaitMats,
  WaitingMats,
  WaitBuild,
  Building,
  Working,
  Stoped,
  Destroied,
  WaitChangeMats,
  ChangeMats
};

}  // namespace Tolvaran
