#pragma once
#include "game/i_rv_effect.h"

namespace Tolvaran {

// An effect on the running game that a mod's script has added to one of the collections.
class EffectOfMod : public Object {
  GAME_CLASS(EffectOfMod)
 public:
  SAVED Str Collection;
  SAVED int ID = 0;  // in the collection, by which the script may remove it
  SAVED Str Mod;
  SAVED Str Bearer;              // of the class whose script it was, if it was one's
  SAVED bool IsFormer = false;   // the mod has changed since
  SAVED bool AtStart = false;    // only older saves have such
  SAVED bool IsFurther = false;  // beside the same that the mod adds at each start
  Ref<IRvEffect> effect;
  HIDDEN bool isInForce = false;                     // else it waits for its mod
  HIDDEN bool isOfSave = false, isRepeated = false;  // since the game was loaded
};

}  // namespace Tolvaran
