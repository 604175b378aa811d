/*
 * Holds the hook that LATER calls; by default it logs a warning once for each file and line.
 */
#include "core/log/later.h"

#include <mutex>
#include <set>

#include "core/log/log.h"

namespace Tolvaran {

static void noteOnce(std::string_view what, const std::source_location& where) {
  static std::mutex lock;
  // Views are enough, as the file names of source_location live as long as the program.
  static std::set<std::pair<std::string_view, unsigned>> noted;
  {
    std::lock_guard guard(lock);
    if (!noted.emplace(where.file_name(), where.line()).second) return;
  }
  KLog::Warn("Not built yet: {0} ({1}:{2})", what, where.file_name(), where.line());
}

LaterHook& laterHook() {
  static LaterHook hook = noteOnce;
  return hook;
}

}  // namespace Tolvaran
