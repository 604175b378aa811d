#pragma once
// While one of these lives, chance comes from streams that are thrown away: the game's own stay where they are.
#include <memory>

#include "core/random/math_util.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

bool isSeeded(GMathUtl::RandomType t);  // whether the stream has a generator of its own

class StreamsKept : PutsBack {
 public:
  StreamsKept();
  ~StreamsKept() override;

 private:
  struct Kept;
  std::unique_ptr<Kept> kept_;
};

}  // namespace Tolvaran
