/*
 * Helps to fill the tool window's menus: it lists definitions by kind, tells which items suit a
 * random choice, and drops a finished item on the map.
 */
#include "ui/windows/tools/menu_entries.h"

#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/map.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

std::vector<Ref<ThingDef>> MenuEntries::definitions(g_emThingType kind) {
  std::vector<Ref<ThingDef>> found;
  auto& things = *ThingMgr::Instance;
  // Names that end in "Base" are left out.
  for (auto& name : ThingMgr::m_mapThingDefs.get(int(kind)).Keys())
    if (!name.sv().ends_with("Base")) found.emplace_back(things.GetDef(kind, name));
  return found;
}

bool MenuEntries::isOrdinary(const ThingDef& item) {
  // NotRandom 1 rules an item out unless it has Fabao; an item without TexPath is ruled out either
  // way.
  return item.Item && (item.Item->NotRandom != 1 || item.Item->Fabao) && !item.TexPath.empty();
}

void MenuEntries::deliver(ItemThing* item) {
  if (!item) return;
  auto& map = *World::Instance->map;
  int key = map.RandomBronGrid();
  // Selection and camera use what DropItem returns, which need not be the item passed in.
  Ref<ItemThing> dropped = map.DropItem(item, key, {.click = true});
  if (!dropped) return;
  UILogicMgr::Instance->BasicMode->SelectThing(dropped);
  MapCamera::Instance->LookKey(dropped->Key);
}

}  // namespace Tolvaran
