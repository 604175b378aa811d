/*
 * Reads the traits once and keeps two lists of the Normal ones, with and without what mods bring.
 * GetRandomFeature lets NotedLists choose a place in the fuller list, while addTraits gives
 * NotedLists either of them to note. All of it is static, so a second manager finds the tables
 * filled.
 */
#include "npc/population/npc_feature_mgr.h"

#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/stand_ins.h"
#include "game/load_defs.h"
#include "npc/enums/feature_type.h"
#include "npc/population/noted_lists.h"

namespace Tolvaran {

constexpr const char* Traits = "Traits";
static List<Str> traitsOfGame;  // those given by chance without mods

NpcFeatureMgr::NpcFeatureMgr() {
  if (!needsLoading(m_mapFeatureDefs)) return;
  m_lisNormalFeatures = List<Str>::make();
  traitsOfGame = List<Str>::make();
  const auto addTo = [](List<Str>& normal, NpcFeatureDef* def) {
    // Taken out first, so a trait that is defined again isn't listed twice, and one that is no
    // longer Normal leaves the list.
    normal.Remove(def->Name);
    if (def->Type == g_emFeatureType::Normal) normal.Add(def->Name);
  };
  const auto note = [&](NpcFeatureDef* def, auto) {
    if (!def->FromMod.empty()) def->IsMod = 1;
    addTo(m_lisNormalFeatures, def);
    // What a mod changes stops here: traitsOfGame and ofGame keep what the game itself said of the
    // trait.
    if (!def->FromMod.empty()) return;
    addTo(traitsOfGame, def);
    ofGame.Add(def->Name);
  };
  const auto modsMay = [](NpcFeatureDef* def, auto) { return !def->FromMod.empty(); };
  DefsLoader::LoadXmlInheritDefs<NpcFeatureDefs>("Settings/Npc/Features", m_mapFeatureDefs,
                                                 {.each = note, .mayReplace = modsMay});
  mendParents(m_mapFeatureDefs, StandIn::Usual);
}

NpcFeatureDef* NpcFeatureMgr::GetDef(const Str& name) { return defOr(StandIn::Usual, name, m_mapFeatureDefs); }

Str NpcFeatureMgr::GetRandomFeature() {
  const int drawn = NotedLists::draw(Traits, m_lisNormalFeatures);
  // A negative place means that there was nothing to draw from, which gives an empty name.
  return drawn < 0 ? Str() : m_lisNormalFeatures[drawn];
}

void NotedLists::addTraits(bool withoutMods) {
  add(Traits, [&] { return withoutMods ? traitsOfGame : NpcFeatureMgr::m_lisNormalFeatures; });
}

void NpcFeatureMgr::DebugPrint() {
  for (auto& name : m_lisNormalFeatures) {
    NpcFeatureDef* def = GetDef(name);
    KLog::Dbg("{0}\t{1}\t{2}\t{3}", name, def->DisplayName, joinText(",", def->Mutex), def->Desc);
  }
}

}  // namespace Tolvaran

#include "npc/population/npc_feature_mgr.inc"
