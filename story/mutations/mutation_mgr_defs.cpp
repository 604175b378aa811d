// The catalog as scripts reach it.
#include "defs/def_table.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_type.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_mgr.h"

namespace Tolvaran {
namespace {

using Catalog = MutationCatalog;
using Table = Ref<DefTable>;

}  // namespace

// Loading and lookup pass straight on to static members of MutationCatalog, so scripts see the
// same defs that offers are drawn from.
bool MutationMgr::get_IsNeedLoadConfig() const { return Catalog::needsLoading(); }
void MutationMgr::OnParseConfig() { Catalog::load(); }
MutationTriggerDef* MutationMgr::GetTriggerDef(const Str& name) const { return Catalog::triggers.GetDef(name); }
MutationUISelectorDef* MutationMgr::GetUISelectorDef() const { return Catalog::offeredTriggers(); }
// RandomMutationData uses this to turn the extent's name in an offer into the value by which the
// pools are filtered.
g_emMutationExtent MutationMgr::GetMutationExtentEnumByName(const Str& name) const {
  return Catalog::extentNamed(name);
}
g_emMutationType MutationMgr::GetMutationTypeEnumByName(const Str& name) const { return Catalog::typeNamed(name); }
// A missing rule has no triggers, so null gives false.
bool MutationMgr::HasTriggerType(g_emMutationTriggerType t, TriggerRule* rule) const { return rule && rule->has(t); }
bool MutationMgr::TryCheckWorkCountEffectKind(const List<Str>& effects) const {
  return Catalog::hasAnyOf(WorkCountEffectCheckList, effects);
}

// The catalog's tables differ in the kind of def they hold. tableForScripts gives each of the
// seven the one type Ref<DefTable>, so a new table needs a getter of the same form here.
Table MutationMgr::get_m_MutationTriggerDefLoader() { return tableForScripts(Catalog::triggers); }
Table MutationMgr::get_m_MutationTypeDefLoader() { return tableForScripts(Catalog::types); }
Table MutationMgr::get_m_MutationExtentDefLoader() { return tableForScripts(Catalog::extents); }
Table MutationMgr::get_m_MutationConditionDefLoader() { return tableForScripts(Catalog::conditions); }
Table MutationMgr::get_m_MutationEffectDefLoader() { return tableForScripts(Catalog::effects); }
Table MutationMgr::get_m_MutationConstantCardDefLoader() { return tableForScripts(Catalog::constantCards); }
Table MutationMgr::get_m_MutationUISelectorDefLoader() { return tableForScripts(Catalog::selectors); }

// Keyed by the trigger's enum value, where the loader above finds the same defs by name.
Dict<g_emMutationTriggerType, Ref<MutationTriggerDef>> MutationMgr::get_m_MutationTriggerDefDic() {
  return Catalog::triggerByType;
}
// Keyed by the extent's enum value, for callers that have no name at hand.
Dict<g_emMutationExtent, Ref<MutationExtentDef>> MutationMgr::get_m_MutationExtentDefDic() {
  return Catalog::extentByDepth;
}

}  // namespace Tolvaran
