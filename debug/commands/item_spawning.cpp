// Every item there is, by name and by label.
#include "debug/commands/command_menu.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/map.h"
#include "things/enums/item_lable.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/tools/menu_entries.h"

namespace Tolvaran {

namespace {

// LastLabel is the highest enum value tried by itemLabelCommands, and a label above it would get
// no entry. Some is how many pieces the entry for a single item drops.
constexpr int LastLabel = 100, Some = 10;

// Each into another place
void drop(const ThingDef& def, int count, AreaBase* area = nullptr) {
  // With an area, a random cell of it is the target, otherwise one where newcomers arrive. Only
  // dropLabel passes an area.
  auto& map = *World::Instance->map;
  map.DropItems(def.Name, {}, count, area ? area->RandomGrid() : map.RandomBronGrid());
}

// The selected area is read when the entry is chosen, so the tester can select another one between
// two choices. Definitions without Item data are skipped before their label is read. Each match is
// dropped as one full stack.
void dropLabel(g_emItemLable label) {
  AreaBase* area = UILogicMgr::Instance->GetViewAndTestMode()->CurSelectArea;
  for (auto& def : MenuEntries::definitions(g_emThingType::Item))
    if (def->Item && def->Item->Lable == label) drop(*def, def->MaxStack, area);
}

}  // namespace

CommandMenu itemCommands() {
  CommandMenu menu("刷道具");
  // Walks through the definitions when chosen and drops MaxStack of each, whereas the entries
  // below are made while the menu is built and drop 10 whatever the stack size.
  menu.add("全部刷一遍", [] {
    for (auto& def : MenuEntries::definitions(g_emThingType::Item)) drop(*def, def->MaxStack);
  });
  for (auto& def : MenuEntries::definitions(g_emThingType::Item))
    menu.node()->AddChild(
        def->get_ThingName(), [def](GM_MenuData*) { drop(*def, Some); }, {}, def->Name + "\n" + def->get_Desc());
  return menu;
}

CommandMenu itemLabelCommands() {
  CommandMenu menu("分类刷道具");
  // Tries the numbers 1 to 100 as labels and keeps those that have a name, so gaps in the enum do
  // no harm. The value 0 is left out.
  for (int i = 1; i <= LastLabel; ++i) {
    auto label = g_emItemLable(i);
    if (GameDefine::HasItemLalbeName(label))
      menu.node()->AddChild(GameDefine::GetItemLalbeName(label), [label](GM_MenuData*) { dropLabel(label); });
  }
  return menu;
}

}  // namespace Tolvaran
