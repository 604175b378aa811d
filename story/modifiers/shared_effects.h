#pragma once
// The effects that the map gives to somebody just now. They can name each other, or themselves: if each counted the
// others once more, none would ever end.
#include "core/state/puts_back.h"

namespace Tolvaran {

class SharedEffects : PutsBack {
 public:
  explicit SharedEffects(const List<Str>& names) : before_(names_.size()) {
    std::ranges::copy(names, std::back_inserter(names_));
    stand();
  }
  ~SharedEffects() override { names_.resize(before_); }
  static bool contain(const Str& name) { return std::ranges::find(names_, name) != names_.end(); }

 private:
  inline static std::vector<Str> names_;
  size_t before_;
};

}  // namespace Tolvaran
