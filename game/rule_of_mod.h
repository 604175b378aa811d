#pragma once

namespace Tolvaran {

// What a mod's script has made of one of the game's rules. All that mods make of one follow each other, from the game's
// own value to the one that holds.
class RuleOfMod : public Object {
  GAME_CLASS(RuleOfMod)
 public:
  SAVED Str Rule;
  SAVED Str Mod;
  SAVED Str Bearer;             // of the class whose script it was, if it was one's
  SAVED bool IsFormer = false;  // the mod has changed since
  SAVED double From = 0;
  SAVED double Value = 0;
  SAVED double Sum = 0;      // of all that the script has added and taken away
  HIDDEN bool adds = false;  // a sum, also to what is usually multiplied
  HIDDEN bool isOfStart = false;
  HIDDEN bool isInForce = false;  // else it waits for its mod
};

}  // namespace Tolvaran
