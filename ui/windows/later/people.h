#pragma once
// Windows about one person that are still to come.
// Only a class derived from Window counts for windowExists.

namespace Tolvaran {

class Npc;

class Wnd_LsFoodInfo : public Object {
  GAME_CLASS(Wnd_LsFoodInfo)
 public:
  static void ShowNpcFoodNu(Npc*) { LATER("what a spirit beast has eaten"); }
};

}  // namespace Tolvaran
