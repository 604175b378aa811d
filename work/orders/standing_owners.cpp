#include "work/orders/standing_owners.h"

#include "things/thing.h"
#include "work/lock_tool.h"

namespace Tolvaran {

namespace {

constexpr size_t Places = 4096;
std::array<uintptr_t, Places> asked;  // things by their place in memory; the lowest bit is the answer
bool remembers = false;

bool stands(Thing* owner) {
  if (!owner->IsValid || owner->get_IsHide()) return false;
  return owner->Count != 0 || (owner->Lock && owner->Lock->get_LockCount() > 0);
}

}  // namespace

StandingOwners::StandingOwners() : Raised(remembers) { asked.fill(0); }

bool StandingOwners::has(Thing* owner) {
  if (!remembers) return stands(owner);
  constexpr int Shift = 52;  // leaves as many bits as there are places
  auto thing = reinterpret_cast<uintptr_t>(owner);
  uintptr_t& known = asked[thing * 0x9E3779B97F4A7C15u >> Shift];
  if ((known & ~uintptr_t(1)) != thing) known = thing | uintptr_t(stands(owner));
  return known & 1;
}

}  // namespace Tolvaran
