/*
 * Logs a warning only when its exact text comes for the first time.
 */
#include "engine/app/guarded.h"

#include <unordered_set>

namespace Tolvaran::Engine {

void warnOnce(const std::string& text) {
  static std::unordered_set<std::string> told;
  if (told.insert(text).second) KLog::Warn("{0}", text);
}

}  // namespace Tolvaran::Engine
