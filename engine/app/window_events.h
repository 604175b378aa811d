#pragma once

namespace Tolvaran::Engine {

// Brings what the desktop reports to Input and App.
class WindowEvents {
 public:
  static void read();
};

}  // namespace Tolvaran::Engine
