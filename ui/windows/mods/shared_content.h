#pragma once
#include "mods/mod_data.h"

namespace Tolvaran {

// What a sharing service has told of, and what the player has made himself: the browser's list.
class SharedContent {
 public:
  using Mods = Dict<uint64_t, Ref<ModData>>;
  enum Order { BestRated, MostSubscribed, Newest, AsAnswered };
  struct Wish {
    bool ofOtherWorld = true;  // else mods
    bool ownToo = true;
    List<Str> tags;
    Str words;
    Order order = AsAnswered;
  };

  ModData* find(uint64_t id) const { return mods.get(id); }
  void put(ModData* mod) { mods[mod->get_uID()] = mod; }
  void clear() { mods = nullptr; }
  void take(const Mods& answer);
  std::vector<Ref<ModData>> list(const Wish& wish) const;  // his own first

 private:
  Mods mods;
};

}  // namespace Tolvaran
