#pragma once
#include "core/text/nearest.h"

namespace Tolvaran {

// didYouMean for a whole table, which may come from a mod: with hundreds of thousands of wrong names it would take
// minutes, and nobody mends more than the first ones at once.
class FirstHints {
 public:
  template <class Names>
  std::string operator()(std::string_view unknown, const Names& known) {
    constexpr int Most = 100;
    return ++given_ > Most ? std::string() : didYouMean(unknown, known);
  }

 private:
  int given_ = 0;
};

}  // namespace Tolvaran
