#pragma once

namespace Tolvaran {

// A map's seed with its surroundings, as players pass them on.
class EnvSeed : public Object {
  GAME_CLASS(EnvSeed, RECORD)
 public:
  Str Seed;
  Set<Str> EnvC;  // one option of each group

  Str toShareCode() const;
  static Ref<EnvSeed> fromShareCode(const Str& code);  // null if it is none
  static Str defaultSeed();                            // from the clock
};

}  // namespace Tolvaran
