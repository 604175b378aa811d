#pragma once
#include "core/random/math_util.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

inline constexpr auto MutationStream = GMathUtl::RandomType::emMutation;

// While one of these lives, the draws of mutations follow from its seed: loading a save brings the same offers again.
class SeededDraws : PutsBack {
 public:
  explicit SeededDraws(std::optional<uint32_t> seed) {
    if (seed) reseed(*seed);
  }
  ~SeededDraws() override { GMathUtl::SetRander(MutationStream, nullptr); }

  static SeededDraws unlessZero(int seed) { return SeededDraws(seed ? std::optional(uint32_t(seed)) : std::nullopt); }
  void reseed(uint32_t seed) { GMathUtl::SetRander(MutationStream, new Dwy::GRandom(seed)); }
};

}  // namespace Tolvaran
