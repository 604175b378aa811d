#pragma once

namespace Tolvaran::RemoteDebugger {

// Notes how long each frame took, and how much of it each manager of the game. The file holds for every frame its
// milliseconds (a float), the number of managers, and for each of them its name and its milliseconds.
class Profiler {
 public:
  static inline bool enabled = false;
  static inline bool enableBinaryLog = false;
  static void setLogFile(const std::string& path);  // empty: it lets go of its file

  static void frame();  // once in every frame
};

}  // namespace Tolvaran::RemoteDebugger
