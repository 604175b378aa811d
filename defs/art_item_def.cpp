/*
 * Keeps the kinds of works of art from the settings folder in one static table, and gives an entry
 * of a kind by position or at random. An unknown kind, an empty list or a position out of range
 * gives null.
 */
#include "defs/art_item_def.h"

#include "defs/defs_loader.h"
#include "game/game_watch.h"
#include "game/world.h"

namespace Tolvaran {

void ArtItemDatas::Init() {
  // Further calls read nothing unless the settings are being reloaded.
  if (m_mapArts && !GameWatch::Instance()->ReloadSettings) return;
  DefsLoader::LoadXmlInheritDefs<ArtItemDefs>("Settings/Display/ArtItem", m_mapArts);
}

Ref<ArtItemDef::ArtItemData> ArtItemDatas::GetData(const Str& name, int index) {
  Ref<ArtItemDef> def = m_mapArts.get(name);
  return def && index >= 0 && index < def->List.Count() ? def->List[index] : nullptr;
}

Ref<ArtItemDef::ArtItemData> ArtItemDatas::RandomData(const Str& name) {
  Ref<ArtItemDef> def = m_mapArts.get(name);
  return def && !def->List.empty() ? def->List[World::RandomRange(0, def->List.Count())] : nullptr;
}

}  // namespace Tolvaran

#include "defs/art_item_def.inc"
