#pragma once
#include <chrono>
#include <map>

#include "core/object/class.h"

namespace Tolvaran {

// Adds the time for which it lives to the account of an object's class, while somebody keeps accounts.
class StepTimer {
 public:
  using Accounts = std::map<const Class*, std::chrono::duration<double>>;
  static inline Accounts* accounts = nullptr;

  explicit StepTimer(const Object* who) {
    if (!accounts) return;
    account_ = &(*accounts)[who->getClass()];
    began_ = Clock::now();
  }
  ~StepTimer() {
    if (account_) *account_ += Clock::now() - began_;
  }

 private:
  using Clock = std::chrono::steady_clock;
  Accounts::mapped_type* account_ = nullptr;
  Clock::time_point began_;
};

}  // namespace Tolvaran
