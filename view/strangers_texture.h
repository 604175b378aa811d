#pragma once
#include "engine/draw/texture.h"

namespace Tolvaran {

// A picture of a mod or of another player, counted as long as it is there. A file of a few kilobytes can hold one that
// fills half a gigabyte, and windows can show any number of them. So the later ones become coarse while the others take
// too much.
class StrangersTexture final : public Engine::Texture {
 public:
  explicit StrangersTexture(Engine::Image image) : Texture(std::move(image)) { allPixels_ += pixels(); }
  ~StrangersTexture() override { allPixels_ -= pixels(); }

  // How many pixels the next one may have, and at most `most`
  static float allowed(int64_t most) {
    constexpr int64_t MostOfAll = 3 << 27, Least = 1 << 12;
    return float(std::clamp(MostOfAll - allPixels_, Least, most));
  }

 private:
  int64_t pixels() const { return int64_t(width()) * height(); }
  static inline int64_t allPixels_ = 0;
};

}  // namespace Tolvaran
