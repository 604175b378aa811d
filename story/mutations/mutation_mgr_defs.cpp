// The catalog as scripts reach it.
#include "story/enums/mutation_effect_kind.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_type.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_mgr.h"

namespace Tolvaran {
namespace {

using Catalog = MutationCatalog;
using Table = Ref<MutationDefTable>;

template <class Def>
Table forScripts(const Catalog::Table<Def>& table) {
  auto view = make<MutationDefTable>();
  view->Keys = table.ForEachKey().Keys();
  for (auto& [name, def] : table.ForEachKey()) view->ForEachKey[name] = table.GetDef(name);
  view->find = [&table](const Str& name) -> NameDefBase* { return table.GetDef(name); };
  return view;
}

}  // namespace

bool MutationMgr::get_IsNeedLoadConfig() const { return Catalog::needsLoading(); }
void MutationMgr::OnParseConfig() { Catalog::load(); }
MutationTriggerDef* MutationMgr::GetTriggerDef(const Str& name) const { return Catalog::triggers.GetDef(name); }
MutationUISelectorDef* MutationMgr::GetUISelectorDef() const { return Catalog::offeredTriggers(); }
g_emMutationExtent MutationMgr::GetMutationExtentEnumByName(const Str& name) const {
  return Catalog::extentNamed(name);
}
g_emMutationType MutationMgr::GetMutationTypeEnumByName(const Str& name) const { return Catalog::typeNamed(name); }
bool MutationMgr::HasTriggerType(g_emMutationTriggerType t, TriggerRule* rule) const { return rule && rule->has(t); }
List<g_emMutationEffectKind> MutationMgr::get_WorkCountEffectCheckList() const { return Catalog::countedKinds(); }
bool MutationMgr::TryCheckWorkCountEffectKind(const List<Str>& effects) const {
  return Catalog::countsWorkings(effects);
}

Table MutationMgr::get_m_MutationTriggerDefLoader() { return forScripts(Catalog::triggers); }
Table MutationMgr::get_m_MutationTypeDefLoader() { return forScripts(Catalog::types); }
Table MutationMgr::get_m_MutationExtentDefLoader() { return forScripts(Catalog::extents); }
Table MutationMgr::get_m_MutationConditionDefLoader() { return forScripts(Catalog::conditions); }
Table MutationMgr::get_m_MutationEffectDefLoader() { return forScripts(Catalog::effects); }
Table MutationMgr::get_m_MutationConstantCardDefLoader() { return forScripts(Catalog::constantCards); }
Table MutationMgr::get_m_MutationUISelectorDefLoader() { return forScripts(Catalog::selectors); }

Dict<g_emMutationTriggerType, Ref<MutationTriggerDef>> MutationMgr::get_m_MutationTriggerDefDic() {
  return Catalog::triggerByType;
}
Dict<g_emMutationExtent, Ref<MutationExtentDef>> MutationMgr::get_m_MutationExtentDefDic() {
  return Catalog::extentByDepth;
}

}  // namespace Tolvaran
