/*
 * Looks definitions up in the catalog by name or type and passes the pointer through a null check,
 * so callers need none of their own.
 */
#pragma once
// Texts of definitions for the windows; empty if the definition is missing.
#include "story/mutations/mutation_catalog.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

template <class Def>
Str descOf(const Def* def) {
  return def ? def->Desc : Str();
}
template <class Def>
Str titleOf(const Def* def) {
  return def ? def->DisplayName : Str();
}

inline MutationTriggerDef* triggerOf(g_emMutationTriggerType type) { return MutationCatalog::triggerByType.get(type); }
inline Str conditionText(const Str& name) { return descOf(MutationCatalog::conditions.GetDef(name)); }
inline Str effectText(const Str& name) { return descOf(MutationCatalog::effects.GetDef(name)); }

// WorkCount is the definition's figure, not what a card has left: 3 gives 可生效3次.
inline Str usesText(const Str& effect) {
  MutationEffectDef* def = MutationCatalog::effects.GetDef(effect);
  return def ? tr("可生效{0}次", def->WorkCount) : Str();
}

}  // namespace Tolvaran
