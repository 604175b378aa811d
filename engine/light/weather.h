#pragma once
#include "engine/draw/canvas.h"

namespace Tolvaran::Engine {

// What falls or blows over the screen. It is drawn over the map and below the windows.
class Weather {
 public:
  enum class Kind : uint8_t { None, Rain, Snow, Hail, Sand };

  void set(Kind kind, float strength);  // 0 to 1
  Kind kind() const { return kind_; }
  float strength() const { return strength_; }

  void advance(float seconds) { time_ += seconds; }
  void draw(Canvas& canvas, int width, int height) const;

  float wind = 0.15f;  // how far it is blown aside for each pixel that it falls

 private:
  Kind kind_ = Kind::None;
  float strength_ = 0, time_ = 0;
};

// The way of a lightning bolt. The same seed gives the same bolt; `chaos` is how far it strays, in parts of its length.
std::vector<Vec2> boltFrom(Vec2 start, Vec2 end, float chaos, uint32_t seed);

}  // namespace Tolvaran::Engine
