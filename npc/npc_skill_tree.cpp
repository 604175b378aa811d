/*
 * Loads the nodes of the practice trees, groups their names by Gong, and reports nodes from mods
 * that are hidden, out of reach or absent. Both maps are static, so every instance works on the
 * same data and a second construction normally loads nothing. Lookups try these maps first and
 * then ask RGongMgr.
 */
#include "npc/npc_skill_tree.h"

#include "core/log/log.h"
#include "defs/defs_loader.h"
#include "game/game_watch.h"
#include "mods/mod_faults.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"

namespace Tolvaran {

NpcSkillTree::NpcSkillTree() { Init(); }

// Two nodes clash when Depth, Level and Index all agree. The report goes to the mod of the node
// added later, and a node without FromMod is passed over.
static void tellIfCovered(const NpcSkillTreeDef& unit, const NpcSkillTreeDef& other) {
  if (unit.FromMod.empty() || unit.Depth != other.Depth || unit.Level != other.Level || unit.Index != other.Index)
    return;
  ModFaults::tellOf(
      unit.FromMod,
      formatText("{0} and {1} share one Level and Index: players see only one of them", unit.Name, other.Name),
      "Practice/Tree", unit.Name);
}

// Most often it has them from its parent.
static void tellIfForeign(const NpcSkillTreeDef& unit, const NpcSkillTreeDef* needed) {
  // A needed node that is unknown or has no Gong gives no report here.
  if (unit.FromMod.empty() || !needed || needed->Gong.empty() || needed->Gong == unit.Gong) return;
  ModFaults::tellOf(unit.FromMod,
                    formatText("{0} can't be learned: it needs {1}, which belongs to {2}. Name those that come before "
                               "it in a PreUnit of its own",
                               unit.Name, needed->Name, needed->Gong),
                    "Practice/Tree", unit.Name);
}

// Nobody learns anything of such a method. Those that beasts follow are hidden, and bodies need no manuals.
static void tellIfEmpty(const GongDef& gong) {
  if (gong.FromMod.empty() || gong.Hide > 1 || gong.GongKind == g_emGongKind::Body || gong.Name.sv().ends_with("Base"))
    return;
  ModFaults::tellOf(gong.FromMod,
                    formatText("{0} has no manuals: no Node in Settings/Practice/Tree names it as its Gong", gong.Name),
                    "Practice/Gong", gong.Name);
}

void NpcSkillTree::Init() {
  // The map handle is empty until the first load; after that only ReloadSettings lets the work run
  // again.
  if (m_mapNpcSkillTreeDefs && !GameWatch::Instance()->ReloadSettings) return;
  DefsLoader::LoadXmlInheritDefs<NpcSkillTreeDefs>("Settings/Practice/Tree", m_mapNpcSkillTreeDefs);
  // Starts from a new map, or a reload would list the names a second time.
  m_mapGong2Tree = Dict<Str, List<Str>>::make();
  for (auto& [name, def] : m_mapNpcSkillTreeDefs) {
    // Must be a reference, so that a list made for a new Gong lands in the map.
    auto& units = m_mapGong2Tree[GetDef(name)->Gong];
    if (!units) units = List<Str>::make();
    for (auto& other : units) tellIfCovered(*def, *GetDef(other));
    // Asks the loader directly, which avoids the fallback and the error log of GetDef.
    for (auto& needed : def->PreUnit) tellIfForeign(*def, DefsLoader::GetDef(needed, m_mapNpcSkillTreeDefs));
    // Added after the comparison, or the node would be found to cover itself.
    units.Add(name);
  }
  for (auto& [name, _] : PracticeMgr::m_mapGongDefs)
    if (!name.empty() && !m_mapGong2Tree.ContainsKey(name))
      tellIfEmpty(*DefsLoader::GetDef(name, PracticeMgr::m_mapGongDefs));
}

NpcSkillTreeDef* NpcSkillTree::GetDef(const Str& name) {
  NpcSkillTreeDef* def = DefsLoader::GetDef(name, m_mapNpcSkillTreeDefs);
  // An empty name gives null quietly; only a name unknown to both sources is logged.
  if (def || name.empty()) return def;
  def = PracticeMgr::Instance->RGongMgr->GetSkillTreeDef(name);
  if (!def) KLog::Err("cant find treedef:{0}", name);
  return def;
}

List<Str> NpcSkillTree::GetGongTree(const Str& name) {
  List<Str> nodes = m_mapGong2Tree.get(name);
  return nodes ? nodes : PracticeMgr::Instance->RGongMgr->GetGongTree(name);
}

}  // namespace Tolvaran

#include "npc/npc_skill_tree.inc"
