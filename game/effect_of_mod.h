#pragma once
#include "game/i_rv_effect.h"

namespace Tolvaran {

// An effect on the running game that a mod's script has added to one of the collections. After a load it waits here.
class EffectOfMod : public Object {
  GAME_CLASS(EffectOfMod)
 public:
  SAVED Str Collection;
  SAVED int ID = 0;  // in the collection, by which the script may remove it
  SAVED Str Mod;
  SAVED bool AtStart = false;  // added as the game began to run: most scripts do so each time
  Ref<IRvEffect> effect;
  HIDDEN bool isInForce = false;
};

}  // namespace Tolvaran
