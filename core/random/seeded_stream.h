#pragma once
#include "core/random/math_util.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

// While one lives, a stream of random numbers follows from a seed. Afterwards it has no generator of its own.
class SeededStream : PutsBack {
 public:
  SeededStream(GMathUtl::RandomType stream, int seed) : stream_(stream) {
    stand();
    GMathUtl::SetRander(stream, new Dwy::GRandom(uint32_t(seed)));
  }
  ~SeededStream() override { GMathUtl::SetRander(stream_, nullptr); }

 private:
  const GMathUtl::RandomType stream_;
};

}  // namespace Tolvaran
