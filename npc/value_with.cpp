/*
 * Sums changes to properties and has PropertyMgr work out a value from an Npc's present amounts
 * plus such a sum.
 */
#include "npc/value_with.h"

#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/property_mgr.h"
#include "story/modifiers/modifier_def.h"

namespace Tolvaran {

void add(ModifierPropertyData& sum, const ModifierPropertyData& change) {
  sum.AddV += change.AddV;
  sum.AddP += change.AddP;
  sum.BAddV += change.BAddV;
  sum.BAddP += change.BAddP;
}

float valueWith(Npc& npc, int property, const ModifierPropertyData& more) {
  const PropertyExData none, *now = npc.PropertyMgr->GetGetPropertyData(property);
  // No data for the property counts as data with default values.
  if (!now) now = &none;
  // A value in ow wins outright, so more has no effect then.
  if (!now->ow.isNull()) return float(now->ow.toDouble());
  return PropertyMgr::Instance->GetProperty(property, &npc, now->addv + more.AddV, now->addp + more.AddP,
                                            now->basev + more.BAddV, now->basep + more.BAddP);
}

}  // namespace Tolvaran
