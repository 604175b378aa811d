#pragma once
// While one of these lives, chance comes from streams that are thrown away: the game's own stay where they are.
#include <memory>

#include "core/random/math_util.h"

namespace Tolvaran {

bool isSeeded(GMathUtl::RandomType t);  // whether the stream has a generator of its own

class StreamsKept {
 public:
  StreamsKept();
  ~StreamsKept();
  StreamsKept(const StreamsKept&) = delete;
  StreamsKept& operator=(const StreamsKept&) = delete;

 private:
  struct Kept;
  std::unique_ptr<Kept> kept_;
};

}  // namespace Tolvaran
