// The manager's look-ups in the catalog.
#include "game/game_watch.h"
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
  view->find = [&table](const Str& name) -> NameDefBase* { return table.GetDef(name); };
  return view;
}

}  // namespace

bool MutationMgr::get_IsNeedLoadConfig() { return !Catalog::loaded || GameWatch::Instance()->ReloadSettings; }

void MutationMgr::OnParseConfig() {
  if (get_IsNeedLoadConfig()) Catalog::load();
}

MutationTriggerDef* MutationMgr::GetTriggerDef(const Str& name) { return Catalog::triggers.GetDef(name); }

// A mod replaces the game's own by this name.
MutationUISelectorDef* MutationMgr::GetUISelectorDef() { return Catalog::selectors.GetDef("_Override"); }

g_emMutationExtent MutationMgr::GetMutationExtentEnumByName(const Str& name) {
  MutationExtentDef* def = Catalog::extents.GetDef(name);
  return def ? def->Extent : g_emMutationExtent::None;
}

g_emMutationType MutationMgr::GetMutationTypeEnumByName(const Str& name) {
  MutationTypeDef* def = Catalog::types.GetDef(name);
  return def ? def->Type : g_emMutationType::None;
}

bool MutationMgr::HasTriggerType(g_emMutationTriggerType t, TriggerRule* rule) { return rule && rule->has(t); }

List<g_emMutationEffectKind> MutationMgr::get_WorkCountEffectCheckList() {
  using enum g_emMutationEffectKind;
  return {LinQiSurge, AncientStoneChest, RefineMustSuccess};
}

bool MutationMgr::TryCheckWorkCountEffectKind(const List<Str>& effects) {
  for (auto& name : effects)
    for (auto kind : get_WorkCountEffectCheckList())
      if (MutationEffectDef* def = Catalog::effects.GetDef(name); def && def->has(kind)) return true;
  return false;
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
