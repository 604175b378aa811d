#pragma once
// Whether a thing or a cell can be the target of the current order, and what the player is told about it.
// Files: target_check.cpp (places, buildings), _items.cpp, _people.cpp.
#include "ui/logic/orders/order.h"

namespace Tolvaran {
class UILogicMode_IndividualCommand;
}  // namespace Tolvaran

namespace Tolvaran::Orders {

struct Verdict {
  Verdict(bool fits, const Str& text = {}) : fits(fits), text(text) {}
  bool fits;
  Str text;
};
Verdict refuse(const char* why);
inline Verdict demand(bool met, const char* otherwise) { return met ? Verdict(true) : refuse(otherwise); }

class TargetCheck {
 public:
  TargetCheck(UILogicMode_IndividualCommand& mode, int key, Thing* t, bool forList);
  Verdict run();

  Thing* real = nullptr;   // the target, where it is not what was pointed at
  bool exhausted = false;  // nothing is left to put on shelves

 private:
  Verdict take(Thing* target);

  Verdict ofCell();
  Verdict place();
  Verdict walk();
  Verdict fishing();
  Verdict attack();
  Verdict nurture();
  Verdict rob();
  Verdict lingSource();
  Verdict soulCrystal();
  Verdict ofBuilding(BuildingThing& building);
  Verdict shelf(BuildingThing& building);

  Verdict ofItem(ItemThing& item);
  Verdict equip(ItemThing& item);
  Verdict refine(ItemThing& item);
  Verdict library(ItemThing& item);
  Verdict ownMatter(ItemThing& item);
  Verdict temper(ItemThing& item, const Tempering& tempering);

  Verdict ofNpc(Npc& npc);
  Verdict magicOn(Npc& npc);
  Verdict teach(Npc& npc);
  Verdict skillOn(Npc& npc);
  bool attackable(Npc& npc);
  Npc* npcHere();

  UILogicMode_IndividualCommand& mode;
  Type type;
  int key;
  Thing* t;
  bool forList;  // of the search panel
  Thing* actor;
  Npc* me;  // the same, if it is somebody
};

}  // namespace Tolvaran::Orders
