#pragma once

namespace Tolvaran {

// The layouts of buildings that the player has kept, to be planned again in any game.
class BlueprintMgr : public Object {
  GAME_CLASS(BlueprintMgr)
 public:
  static void InitBlueprintData() { LATER("reading the player's blueprints"); }
};

}  // namespace Tolvaran
