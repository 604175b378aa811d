#pragma once
// What the makers publish about mods. Without an address, or without an answer, the built-in tables count.
#include "mods/mod_data.h"

namespace Tolvaran {

class WeGameDataDeal : public Object {
  GAME_CLASS(WeGameDataDeal)
 public:
  static inline Dict<uint64_t, Ref<ModData>> otherworkmods, nmods;  // with the tag "OtherWorld", and without it

  static void InitWGData();
};

}  // namespace Tolvaran
