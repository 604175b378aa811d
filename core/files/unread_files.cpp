/*
 * Collects lines in two sets behind one mutex until they are taken. A line noted twice before then
 * shows up once; taking joins a set's lines in sorted order and leaves it empty.
 */
#include "core/files/unread_files.h"

#include <mutex>
#include <set>

#include "core/log/log.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

using Lines = std::set<std::string>;

static std::mutex lock;
static Lines& noted() {
  // Never destroyed, so that statics which end later can still note something.
  static auto& all = *new Lines;
  return all;
}
static Lines& damaged() {
  static auto& all = *new Lines;
  return all;
}

static std::string take(Lines& lines) {
  const HeldLock guard(lock);
  std::string text;
  for (auto& line : std::exchange(lines, {})) text += (text.empty() ? "" : "\n") + line;
  return text;
}

void UnreadFiles::note(const std::string& why) {
  KLog::Err("{0}", why);
  const HeldLock guard(lock);
  noted().insert(why);
}

void UnreadFiles::noteDamaged(const std::string& aside) {
  if (aside.empty()) return;
  KLog::Err("damaged: {0}", aside);
  const HeldLock guard(lock);
  damaged().insert(aside);
}

std::string UnreadFiles::takeAll() { return take(noted()); }
std::string UnreadFiles::takeDamaged() { return take(damaged()); }

}  // namespace Tolvaran
