#pragma once
#include <set>
#include <string>

#include "core/log/log.h"

namespace Tolvaran {

// An error that comes back at every step is logged once. But whoever has changed his mod since hears of it again, or he
// would take it for mended.
class RepeatedErrors {
 public:
  static void tell(const std::string& error) {
    if (told_.insert(error).second) KLog::Err("{0}", error);
  }
  static void tellAnew() { told_.clear(); }

 private:
  static inline std::set<std::string> told_;
};

}  // namespace Tolvaran
