/*
 * Loads the ground definitions from the settings, completes them from their parents and finds them
 * by name. InitConfig has to run before any lookup, since it fills the static table and picks the
 * fallback that GetTerraniDef returns for unknown names. Saved games refer to a definition by name
 * alone, and reading one goes through savedDef into the same lookup.
 */
#include "map/terrain_mgr.h"

#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/json/lost_names.h"
#include "defs/defs_loader.h"
#include "defs/stand_ins.h"
#include "defs/terrain_def.h"
#include "defs/thing_aspects.h"
#include "game/game_watch.h"
#include "things/tag_data.h"

namespace Tolvaran {

// Only the name is written, never the definition's content, so a loaded game takes its ground from
// the current settings.
static const JsonConverter<TerrainDef> byName([](JsonWriter& out, const TerrainDef* def) { out.text(def->Name); },
                                              [](JsonReader& in) { return TerrainMgr::savedDef(in.text()); });

Str TerrainMgr::get_Desc() const { return TFMgr::Get("大地与土壤"); }

void TerrainMgr::InitConfig() {
  // The table is static and outlives a single manager, so a second call returns here unless a
  // reload is asked for.
  if (m_mapTerrainDefs && !GameWatch::Instance()->ReloadSettings) return;
  KLog::Dbg("Load TerrainDef");
  DefsLoader::LoadXmlInheritDefs<TerrainDefs>("Settings/TerrainDef", m_mapTerrainDefs);
  KLog::Dbg("Load TerrainDef Count:{0}", m_mapTerrainDefs.Count());
  // Tags only when all are completed: a child would take over its parent's.
  for (auto& [name, def] : m_mapTerrainDefs) DefsLoader::GetDef(name, m_mapTerrainDefs);
  for (auto& [name, def] : m_mapTerrainDefs) {
    // A fresh TagData is made for each definition, so no two of them share one.
    def->TagData = new TagData;
    for (auto& tag : def->Tags) def->TagData->SetTag(tag->Name, tag->Level);
  }
  // Has to come after loading. On a first load Sand is still null at this point, so the settings
  // must contain Soil for the fallback to exist.
  Sand = GetTerraniDef("Soil");
}

// Lets go of the manager only; the definitions and Sand are static and stay loaded.
void TerrainMgr::Destroy() { Instance = nullptr; }

TerrainDef* TerrainMgr::GetTerraniDef(const Str& name) {
  TerrainDef* def = DefsLoader::GetDef(name, m_mapTerrainDefs);
  if (!def) {
    KLog::Warn("cant find terrain:{0}", name);
    LostNames::note("TerrainDef", name);
    // The caller gets a usable definition, but its Name is not the one that was asked for.
    return Sand;
  }
  return def;
}

// The original name is passed along with the lookup's result, because the converter writes
// def->Name: with the bare fallback, the next save would replace the unknown name by the
// fallback's.
Ref<TerrainDef> TerrainMgr::savedDef(const Str& name) { return StandIn::keepingName(name, GetTerraniDef(name)); }

}  // namespace Tolvaran

#include "map/terrain_mgr.inc"
