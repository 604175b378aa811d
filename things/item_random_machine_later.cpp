// Operations that are declared and not built yet.
#include "things/item_random_machine.h"

namespace Tolvaran {

// Both RandomItem overloads pass the same text to LATER, so that text alone doesn't tell a call by
// label from a call by item name. The first argument's type picks the overload.
ItemThing* ItemRandomMachine::RandomItem(g_emItemLable, int, int, float, g_emSeason, const Str&) {
  return LATER("item random machine: random item");
}
ItemThing* ItemRandomMachine::RandomItem(const Str&, const Str&, int, int, float, int, RandomType) {
  return LATER("item random machine: random item");
}
ItemThing* ItemRandomMachine::RandomFabao(g_emItemLable, int, int, float, const Str&, const Str&, int, bool, bool) {
  return LATER("item random machine: random fabao");
}
ItemThing* ItemRandomMachine::RandomFu(const Str&, float) { return LATER("item random machine: random fu"); }
ItemThing* ItemRandomMachine::CreateJieCloud() { return LATER("item random machine: create jie cloud"); }
ItemThing* ItemRandomMachine::GetSuperPartItem(const Str&) { return LATER("item random machine: get super part item"); }
// LATER stands here as a plain statement, while the functions above return its value as an
// ItemThing pointer. A change to LATER has to keep both uses compiling.
void ItemRandomMachine::DropRPGItems(const Str&, int, int) { LATER("item random machine: drop rpgitems"); }
void ItemRandomMachine::giveMaterial(ItemThing*, Str, int, int, float, RandomType) {
  LATER("item random machine: give material");
}

}  // namespace Tolvaran
