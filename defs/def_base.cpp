/*
 * Asks whether both packs that a definition names pass a test, and supplies the default object of
 * its own class, not of InheritDefBase, as the base when there is no parent.
 */
#include "defs/def_base.h"

#include "core/tables/inherit.h"

namespace Tolvaran {

bool DefBase::IsInstalled() {
  return DLCTypeBase::IsInstalled(GetFromDLC(FromDLC, 0)) && DLCTypeBase::IsInstalled(GetFromDLC(FromDLC2, 1));
}

bool DefBase::CheckDLCState(const Fn<bool(DLC)>& test) {
  // A null test counts as failed.
  return test && test(GetFromDLC(FromDLC, 0)) && test(GetFromDLC(FromDLC2, 1));
}

DefBase* InheritDefBase::GetBase() { return static_cast<DefBase*>(defaultObject(getClass())); }

}  // namespace Tolvaran

#include "defs/def_base.inc"
