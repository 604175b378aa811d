#pragma once

namespace Tolvaran {

enum class g_emEquipType;

// An item on its way home from the map of a fight, as texts of JSON.
class ItemPack : public Object {
  GAME_CLASS(ItemPack, RECORD)
 public:
  Str Item;
  Str Esoterica;
  Str FightSkill;
  g_emEquipType Equpt = {};  // None: into the bag
  bool New = false;          // found there
};

}  // namespace Tolvaran
