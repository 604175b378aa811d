#pragma once
// What the trees of the tool window are made of.
#include "ui/windows/tools/gm_menu_data.h"

namespace Tolvaran {

class ItemThing;
class ThingDef;
enum class g_emThingType;

namespace MenuEntries {

// The definitions of things that can stand on a map, completed and in the order of their table.
std::vector<Ref<ThingDef>> definitions(g_emThingType kind);

// Items that can be made of anything at random
bool isOrdinary(const ThingDef& item);

// Puts it where newcomers arrive, selects it and looks there. Null: nothing.
void deliver(ItemThing* item);

}  // namespace MenuEntries
}  // namespace Tolvaran
