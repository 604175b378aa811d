#include "core/files/unread_files.h"

#include <mutex>
#include <set>

#include "core/log/log.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

static std::mutex lock;
static std::set<std::string>& noted() {
  static auto& all = *new std::set<std::string>;
  return all;
}

void UnreadFiles::note(const std::string& why) {
  KLog::Err("{0}", why);
  const HeldLock guard(lock);
  noted().insert(why);
}

std::string UnreadFiles::takeAll() {
  const HeldLock guard(lock);
  std::string text;
  for (auto& why : std::exchange(noted(), {})) text += (text.empty() ? "" : "\n") + why;
  return text;
}

}  // namespace Tolvaran
