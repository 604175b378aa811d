#include "npc/population/npc_feature_mgr.h"

#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/stand_ins.h"
#include "game/load_defs.h"
#include "game/world.h"
#include "npc/enums/feature_type.h"

namespace Tolvaran {

NpcFeatureMgr::NpcFeatureMgr() {
  if (!needsLoading(m_mapFeatureDefs)) return;
  m_lisNormalFeatures = List<Str>::make();
  const auto note = [](NpcFeatureDef* def, auto) {
    if (!def->FromMod.empty()) def->IsMod = 1;
    m_lisNormalFeatures.Remove(def->Name);
    if (def->Type == g_emFeatureType::Normal) m_lisNormalFeatures.Add(def->Name);
  };
  const auto modsMay = [](NpcFeatureDef* def, auto) { return !def->FromMod.empty(); };
  DefsLoader::LoadXmlInheritDefs<NpcFeatureDefs>("Settings/Npc/Features", m_mapFeatureDefs,
                                                 {.each = note, .mayReplace = modsMay});
  mendParents(m_mapFeatureDefs, StandIn::Usual);
}

NpcFeatureDef* NpcFeatureMgr::GetDef(const Str& name) { return defOr(StandIn::Usual, name, m_mapFeatureDefs); }

Str NpcFeatureMgr::GetRandomFeature() {
  int count = m_lisNormalFeatures.Count();
  return count ? m_lisNormalFeatures[World::RandomRange(0, count)] : Str();
}

void NpcFeatureMgr::DebugPrint() {
  for (auto& name : m_lisNormalFeatures) {
    NpcFeatureDef* def = GetDef(name);
    KLog::Dbg("{0}\t{1}\t{2}\t{3}", name, def->DisplayName, joinText(",", def->Mutex), def->Desc);
  }
}

}  // namespace Tolvaran

#include "npc/population/npc_feature_mgr.inc"
