/*
 * Gives the buttons for things in this mode: items get a single one for eating, buildings an empty
 * list. The table is built inside FromSettings and handed out by reference, so callers share one
 * set of buttons.
 */
#include "ui/actions/thing_rpg_ui_commamd_define.h"
#include "assets/tf_mgr.h"
#include "defs/from_settings.h"
#include "npc/npc.h"
#include "things/enums/select_thing_sort.h"
#include "things/item_thing.h"
#include "work/orders/give.h"
#include "work/orders/need_commands.h"

namespace Tolvaran {

const ThingRPGUICommamdDefine::Table& ThingRPGUICommamdDefine::get_sThingRPGUICommands() {
  static auto& all = *new FromSettings([] {
    auto eat = make<ThingRPGUIActionBntBase>();
    eat->Name = TFMgr::Get("食用");
    eat->Icon = "res/Sprs/ui/icon_shiyong01";
    // The result of the cast is used unchecked, so this button belongs only in the Item list.
    eat->IsVaild = [](Thing* t, Npc*) {
      return t->IsValid && as<ItemThing>(t)->get_FreeCount() > 0 && as<ItemThing>(t)->EatAble();
    };
    eat->Act = [](Thing* t, Npc* me) { give<CommandEatItem>(me, as<ItemThing>(t)); };
    Table table;
    table[g_emSelectThingSort::Building] = List<Ref<ThingRPGUIActionBntBase>>::make();
    table[g_emSelectThingSort::Item] = {eat};
    return table;
  });
  return all();
}

}  // namespace Tolvaran

#include "ui/actions/thing_rpg_ui_commamd_define.inc"
