/*
 * Keeps the list of running services and ends them on request, the last registered first.
 * ReInstance takes those marked to come again, destroyAll takes all; both remove the entries
 * before calling destroy, so a service made anew can register again.
 */
#include "core/containers/singleton.h"

#include <vector>

#include "core/state/puts_back.h"

namespace Tolvaran {
namespace {

struct Service {
  std::function<void()> destroy;
  bool comesAgain;
};
struct Services {
  std::mutex lock;
  std::vector<Service> all;
};
Services& services() {
  // Never deleted, so it outlives static objects that still use it while the program ends.
  static Services* s = new Services;
  return *s;
}

// Outside the lock, since ending one service may start another.
void destroyThose(bool onlyComingAgain) {
  std::vector<Service> ended;
  {
    const HeldLock guard(services().lock);
    auto& all = services().all;
    // Moves the services that stay to the front, in their old order; with onlyComingAgain false
    // none stay.
    auto stay =
        std::stable_partition(all.begin(), all.end(), [&](auto& s) { return onlyComingAgain && !s.comesAgain; });
    ended.assign(std::make_move_iterator(stay), std::make_move_iterator(all.end()));
    all.erase(stay, all.end());
  }
  for (auto service = ended.rbegin(); service != ended.rend(); ++service) service->destroy();
}

}  // namespace

void SingletonResetHelper::Register(std::function<void()> destroy, bool comesAgain) {
  const HeldLock guard(services().lock);
  services().all.push_back({std::move(destroy), comesAgain});
}

void SingletonResetHelper::ReInstance() { destroyThose(true); }
void SingletonResetHelper::destroyAll() { destroyThose(false); }

}  // namespace Tolvaran
