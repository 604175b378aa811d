#pragma once

namespace Tolvaran {

class ItemThing;
enum class g_emEquipType;

// An item on its way from one world into another, as texts of JSON.
class ItemPack : public Object {
  GAME_CLASS(ItemPack, RECORD)
 public:
  Str Item;
  Str Esoterica;  // only of a book that was found: the other world doesn't know its art
  Str FightSkill;
  g_emEquipType Equpt = {};  // None: a cell of the bag
  bool New = false;          // found there

  int ID = 0;
  bool Moved = false;  // no longer where it was worn when the party set out

  ItemPack() = default;
  ItemPack(ItemThing* item, bool New);
};

}  // namespace Tolvaran
