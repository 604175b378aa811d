#pragma once
// A thing in words: thing_description.cpp, item_description.cpp.

namespace Tolvaran {

class ItemThing;
class Npc;
class Thing;
class ThingDef;

struct ThingDescription {
  Str name, kind;
  Str rot;   // when it decays
  Str info;  // its values, in sections
  Str desc;
};

// npc: who owns it or would use it. onlyinfo: without saying whether it can be selected.
ThingDescription describeThing(Thing* thing, Npc* npc, bool onlyinfo);

float damageOfWeapon(ItemThing* item);  // 0: it is none
Str boundTo(const ItemThing& item);     // what its owner is called today
bool isInnerCore(ItemThing* item);      // the treasure of a spirit beast
// asReward: apart from whoever holds or made it.
Str describeItem(ItemThing* item, Npc* npc, bool asReward);
Str describeTreasure(ItemThing* item);  // its powers; empty: it is none
Str materialSection(const Str& material);
// What wearing, eating or taking it will bring, before it is made; of any material if none is given.
Str describeProduct(ThingDef* def, ThingDef* stuff);

}  // namespace Tolvaran
