#pragma once
// What the game wants to know of the machine, by the names that its windows use.
#include <string>

namespace Tolvaran {

struct GAndroidFunc {
  static void Vibrate(int64_t /*milliseconds*/) {}  // a desktop doesn't
  static void Scan(const std::string& /*file*/) {}  // its galleries find new pictures by themselves
  static std::string getDCIMPath();                 // the player's folder of pictures
  static std::string getRunningMemory();
  static float getTotalMemory();  // in MB
  static std::string getModel();
  static void RequirePremiss() {}  // nothing to ask for
  static bool InWaitRequire() { return false; }
};

}  // namespace Tolvaran
