#pragma once

namespace Tolvaran {

class ModifierDef;

// Items, and their effects, that players design themselves.
class CustomItemMgr : public Object {
  GAME_CLASS(CustomItemMgr)
 public:
  void AddCustModifier(ModifierDef*) { LATER("items of players"); }
};

}  // namespace Tolvaran
