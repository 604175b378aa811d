// Manuals, talismans and random treasures, dropped where newcomers arrive.
#include "debug/commands/command_menu.h"
#include "debug/commands/debug_parts.h"
#include "defs/enums/thing_type.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "practice/esoterica_mgr.h"
#include "practice/practice_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

Map& map() { return *World::Instance->map; }

// The random machine's result goes in unchecked by the callers, so a null item is caught here and
// simply drops nothing.
void drop(ItemThing* item, bool found = true) {
  if (item) map().DropItem(item, map().RandomBronGrid(), found);
}

// The id is typed by the tester. One that isn't among the system manuals is ignored, without a
// message.
void dropManual(const Str& id) {
  if (EsotericaMgr::m_mapSysEsoterica.ContainsKey(id))
    ThingMgr::Instance->AddSysEsotericaItem(map().RandomBronGrid(), id, &map());
}

// The nearest cell without an item
int freeCell(int from) {
  // Begins with the starting cell, which is also the answer if no free cell turns up in the
  // search. In that case the item is laid on top of others.
  int found = from;
  GridMgr::Inst->DoAroundKey(from, 50, [&](int, int key) {
    bool taken = map().Things->GetThingAtGrid(key, g_emThingType::Item);
    if (!taken) found = key;
    return taken;
  });
  return found;
}

// Draws a starting cell and searches from it again for each manual, so that the ones laid down
// before count as taken and the manuals spread out.
void dropAllManuals() {
  for (auto& id : EsotericaMgr::m_mapSysEsoterica.Keys())
    ThingMgr::Instance->AddSysEsotericaItem(freeCell(map().RandomBronGrid()), id, &map());
}

// The lookup is for typed names. Those from dropAllTalismans come from the same table and always
// pass it.
void dropTalisman(const Str& spell) {
  if (PracticeMgr::s_mapSpellDefs.ContainsKey(spell)) drop(ItemRandomMachine::RandomFu(spell));
}

void dropAllTalismans() {
  // Names with Spell_SYSLOST anywhere in them are left out, but only here: typed into the dialog
  // for a single talisman, such a name still passes.
  for (auto& name : PracticeMgr::s_mapSpellDefs.Keys())
    if (name.sv().find("Spell_SYSLOST") == std::string_view::npos) dropTalisman(name);
}

}  // namespace

// Drops with found as false, like the battle treasures in the list below, while the other callers
// of drop leave it true.
void dropArtwork() { drop(ItemRandomMachine::RandomItem("Item_WeaponKnife", {}, 0, 12, 0.9f), false); }

void addItemSpawning(CommandMenu& menu) {
  using Label = g_emItemLable;
  menu.add("刷本秘籍", [] { ThingMgr::Instance->AddEsotericaItem(map().RandomBronGrid(), 8, &map()); });
  menu.ask("刷本系统秘籍", nullptr, dropManual, /*modal=*/true);
  menu.add("刷出所有系统秘籍", dropAllManuals);
  menu.ask("刷个符咒", nullptr, dropTalisman, /*modal=*/true);
  menu.add("刷所有符咒", dropAllTalismans);
  // One row for each entry: label, the two bounds for RandomItem, and the flag for drop. Tools use
  // 0 to 5 and weapons 6 to 12, for example. The action copies the four values, since the row is
  // gone when the entry is chosen.
  for (auto [name, label, least, most, found] :
       {std::tuple("随机工具", Label::Tool, 0, 5, true), std::tuple("随机武器", Label::Weapon, 6, 12, true),
        std::tuple("随机衣服", Label::Clothes, 0, 12, true), std::tuple("战斗法宝", Label::FightFabao, 1, 12, false),
        std::tuple("宝物", Label::TreasureFabao, 0, 12, true)})
    menu.add(name, [label = label, least = least, most = most, found = found] {
      drop(ItemRandomMachine::RandomItem(label, least, most), found);
    });
}

}  // namespace Tolvaran
