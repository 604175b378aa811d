#pragma once

namespace Tolvaran {

// The game stands still while somebody holds a system pause; the player's own pause stays as it is.
struct SystemPause {
  static void hold();
  static void release();
};

}  // namespace Tolvaran
