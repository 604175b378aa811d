#pragma once

namespace Tolvaran {

// What a mod's script has made of one of the game's rules. Saves keep it beside the game's own value.
class RuleOfMod : public Object {
  GAME_CLASS(RuleOfMod)
 public:
  SAVED double Value = 0;
  SAVED Str Mod;
  HIDDEN bool isInForce = false;
  HIDDEN double own = 0;   // what the game's own value was
  HIDDEN double last = 0;  // and the mod's, then: what has been added since is the game's
};

}  // namespace Tolvaran
