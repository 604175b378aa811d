/*
 * Keeps one list for the whole program of the lost names, in the order of their coming and without
 * doubles, until take() fetches it.
 */
#include "core/json/lost_names.h"

#include <algorithm>

#include "core/log/log.h"

namespace Tolvaran {

static std::vector<LostNames::Lost> all;

void LostNames::add(std::string_view className, std::string_view name) {
  Lost lost{std::string(className), std::string(name)};
  if (std::ranges::find(all, lost) != all.end()) return;
  KLog::Err("the save names what is no more: {0} {1}", className, name);
  all.push_back(std::move(lost));
}

bool LostNames::hasAny(std::string_view className) {
  return std::ranges::find(all, className, &Lost::className) != all.end();
}

// Leaves the list empty, so a name that was told before is logged again at the next load.
std::vector<LostNames::Lost> LostNames::take() { return std::exchange(all, {}); }

}  // namespace Tolvaran
