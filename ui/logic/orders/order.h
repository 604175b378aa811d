#pragma once
// What an order for one person asks the player for, and what its checks and its actions have in common.
#include "things/has_tag.h"
#include "work/enums/individual_command_type.h"

namespace Tolvaran {
class BuildingThing;
class ItemThing;
class Npc;
class Thing;
enum class g_emThingType;
}  // namespace Tolvaran

namespace Tolvaran::Orders {

using Type = g_emIndividualCommandType;

constexpr int WalkSearch = 25;  // cells around the wanted one

enum class Picks { One, OneByOne, Counted };
struct Form {
  const char* question = "选择一个目标";
  g_emThingType kind = {};  // None: a cell, or whatever is there
  Picks picks = Picks::One;
  bool searches = false;  // the search panel opens, though the kind wouldn't have it
};
const Form& formOf(Type type);
bool seeksPlace(Type type);  // to practise there
g_emThingType targetKind(Type type, const Str& skill);

// Items are improved at the cost of another one.
struct Tempering {
  const char *costItem, *shortage, *chanceText, *repeatTitle;
};
const Tempering* temperingOf(Type type);  // null for other orders
List<Ref<ItemThing>> findCost(const Tempering& tempering);

bool costsNothing(Thing& building);
Thing* carrierOf(Thing* thing);  // who has the item in his hand or his bag, if anybody
Thing* holderOf(Thing* thing);   // on the map: its carrier, the way into its remote store, or the thing itself
Thing* thingAt(int key, g_emThingType type);
BuildingThing* buildingAt(int key);
bool canReach(Thing* who, int key, bool throughFog = false);
bool isAt(Npc* npc, const char* job);
bool isFree(Thing* t);                             // not reserved
int notYetOnShelves(Thing* item);                  // how many of it
Str CheckNpcSoulCrystal(Npc* npc, Thing* caster);  // what speaks against taking it

}  // namespace Tolvaran::Orders
