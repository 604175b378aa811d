/*
 * Loads the countries, the replacement rules and the plant groups from the settings into static
 * tables, and looks them up by name. InitConfig loads the countries first, because InitPlantGroups
 * compares the group of a row with the groups that the countries name. loadCountries also mends
 * the parents of countries, so that inheritance leads back to the usual one.
 */
#include "map/generation/biomen_mgr.h"

#include <set>

#include "assets/tf_mgr.h"
#include "core/text/first_hints.h"
#include "defs/biome_def.h"
#include "defs/table_rows.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/map.h"
#include "mods/mod_faults.h"
#include "mods/mod_files.h"

namespace Tolvaran {

static constexpr const char* Usual = "256Biome";
static constexpr std::string_view Normal = "Normal";  // the plants of countries that name no group
static DefLoaderT<BiomeReplaceDefs, BiomeReplaceDef> replacements;

BiomeReplaceDef* BiomeReplaceInfos::GetDef(const Str& name) const { return replacements.GetDef(name); }
const Dict<Str, Ref<BiomeReplaceDef>>& BiomeReplaceInfos::get_ForEachKey() const { return replacements.ForEachKey(); }

// A map without seasons and weather can't be.
static bool hasClimate(const BiomeDef& biome) {
  BiomeSeasonsDatas* year = biome.Seasons;
  return biome.Weather && year && year->Spring && year->Summer && year->Autumn && year->Winter;
}

// A mod may give the usual country a parent.
static BiomeDef* firstAncestorOfUsual(const Dict<Str, Ref<BiomeDef>>& all) {
  BiomeDef* first = all.get(Usual);
  // If 256Biome has the parent A and A has the parent B, this ends at B. The limit on steps ends
  // the walk when parents form a circle.
  for (int steps = MostAncestors; first && all.ContainsKey(first->Parent) && steps > 0; --steps)
    first = all.get(first->Parent);
  return first;
}

// What a mod's country lacks, it has from the usual one.
static void findParent(BiomeDef& biome, const BiomeDef* first, const Dict<Str, Ref<BiomeDef>>& all) {
  const bool lost = !biome.Parent.empty() && !all.ContainsKey(biome.Parent);
  if (lost) ModFaults::tellOf(biome.FromMod, formatText("{0}: there is no country \"{1}\"", biome.Name, biome.Parent));
  // The first ancestor gets no parent, as it would otherwise descend from itself. A country
  // without a parent but with a whole climate stays on its own.
  if (lost || (biome.Parent.empty() && !hasClimate(biome))) biome.Parent = &biome == first ? "" : Usual;
}

void loadCountries(Dict<Str, Ref<BiomeDef>>& all) {
  // The Ref keeps this definition alive even if the table ends up with another of the same name.
  Ref<BiomeDef> usual;  // the last one that a map can be
  DefsLoader::LoadXmlInheritDefs<BiomeDefs>("Settings/Biomes", all, {.each = [&](BiomeDef* biome, auto) {
                                              if (biome->Name == Usual && hasClimate(*biome)) usual = biome;
                                            }});
  BiomeDef* first = firstAncestorOfUsual(all);
  for (auto& [name, biome] : all) findParent(*biome, first, all);
  // This comes after findParent, which empties the parent of the first country if that parent is
  // unknown.
  if (usual && first->Parent.empty() && !hasClimate(*first)) inherit(first, usual);  // it has no other to take after
}

Str BiomenMgr::get_Desc() const { return TFMgr::Get("自然与环境"); }

void BiomenMgr::InitConfig() {
  // The tables are static and outlast a manager, so a later one uses them again unless a reload is
  // asked for.
  if (m_mapBiomenDefs && !GameWatch::Instance()->ReloadSettings) return;
  loadCountries(m_mapBiomenDefs);
  KLog::Dbg("Load BiomenDef Count:{0}", m_mapBiomenDefs.Count());
  replacements.LoadDef("Settings/BiomesReplaceR");
  InitPlantGroups();
}

// Else nobody can choose the crop, and its maker doesn't know why.
static void tellIfNowhere(const DefsLoader::TabRow& row, const std::set<std::string_view>& known, FirstHints& hints) {
  const Str group = row["Group"];
  if (row.Flag().empty() || known.contains(group.sv())) return;  // our own are fine
  reportBadRow(row, formatText("no country has the PlantGroup {0}{1}", group, hints(group.sv(), known)));
}

void BiomenMgr::InitPlantGroups() {
  m_mapPlantGroup = Dict<Str, Dict<Str, List<Str>>>::make();
  // The set holds views into the strings of the countries, so these must not change while it is in
  // use.
  std::set<std::string_view> known{Normal};
  for (auto& [name, biome] : m_mapBiomenDefs)
    if (!biome->PlantGroup.empty()) known.insert(biome->PlantGroup.sv());
  FirstHints hints;
  for (auto row : DefsLoader::LoadTabFolder("Settings/PlantGroups", DefsLoader::FirstRow)) {
    Str group = row["Group"], area = row["Area"], name = row["Name"];
    if (group.empty() || area.empty() || name.empty()) continue;
    tellIfNowhere(row, known, hints);
    // The brackets create the group and the area when they are new. A row that was reported is
    // still added, and a name given twice is kept once.
    List<Str>& names = m_mapPlantGroup[group][area];
    if (!names.Contains(name)) names.Add(name);
  }
}

BiomeDef* BiomenMgr::GetBiomenDef(const Str& name) {
  if (BiomeDef* def = DefsLoader::GetDef(name, m_mapBiomenDefs)) return def;
  KLog::Err("Missing Biomen:{0}", name);
  // An unknown name is logged and answered with the usual country.
  return DefsLoader::GetDef(Usual, m_mapBiomenDefs);
}

List<Str> BiomenMgr::GetPlantFromGroup(const Str& Group, const Str& Area) {
  // An empty group counts as "Normal". If the table has no list for the group and area, the
  // country of the current map decides, so a world with a map must exist by then.
  if (List<Str> names = m_mapPlantGroup.get(Group.empty() ? Normal : Group.sv()).get(Area)) return names;
  BiomeDef* biome = World::Instance->map->get_Biomedef();
  if (Area == "Plant") return biome->PlantAble;
  if (Area == "DisciplePlant") return biome->DisciplePlantAble;
  return nullptr;
}

}  // namespace Tolvaran

#include "map/generation/biomen_mgr.inc"
