/*
 * Loads product names into two shared maps, one from group and variant to a list of names, the
 * other from name to description, and draws random names from the first. Init has to run before
 * the loader callback, which adds to the maps that Init makes.
 */
#include "defs/special_names.h"

#include "game/game_watch.h"
#include "game/world.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {

void SpecialNamesDatas::Init() {
  if (m_mapNames && !GameWatch::Instance()->ReloadSettings) return;
  m_mapNames = Dict<Str, Dict<Str, List<Str>>>::make();
  m_mapDesc = Dict<Str, Str>::make();
  ModsMgr::Instance->LoadXmlDefsLanguageOveride<SpecialNamesDefs>("Settings/Display/SpecialName", DoLoadSpecial);
}

void SpecialNamesDatas::DoLoadSpecial(SpecialNamesDefs* defs, const Str&) {
  for (auto& group : defs->Foods) {
    auto& variants = m_mapNames[group->Name];
    for (auto& variant : group->Items) {
      auto& names = variants[variant->Name];
      for (auto& entry : variant->ChildNodes) {
        Str name = entry->GetAttribute("Name");
        // A name repeated within a variant is listed once, so it gets no extra chance, but its
        // last description wins.
        if (!names.Contains(name)) names.Add(name);
        m_mapDesc[name] = entry->GetAttribute("Desc");
      }
    }
  }
}

Str SpecialNamesDatas::GetRandomName(const Str& group, const Str& variant) {
  List<Str> names = m_mapNames.get(group).get(variant);
  return names.empty() ? Str() : names[World::RandomRange(0, names.Count())];
}

}  // namespace Tolvaran

#include "defs/special_names.inc"
