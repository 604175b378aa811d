/*
 * Gives each room kind its own bit, so kinds can be combined.
 */
#pragma once

namespace Tolvaran {

enum class g_emRoomKind {
  None,
  BedRoom = 2,
  AncestorRoom = 4,
  WorkRoom = 8,
  BaoRoom = 16,
  DanRoom = 32,
  Kitchen = 64,
  StorageRoom = 128
};

}  // namespace Tolvaran
