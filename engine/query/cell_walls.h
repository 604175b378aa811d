#pragma once
#include "core/math/vec.h"

namespace Tolvaran::Engine {

// Cells that stop sight, light and missiles. A cell is one unit wide; the first one begins at the origin.
class CellWalls {
 public:
  struct Hit {
    Vec2 point;
    float distance;
    int x, y;  // of the cell
  };

  CellWalls() = default;
  CellWalls(int width, int height) : width_(width), height_(height), walls_(size_t(width) * height) {}

  int width() const { return width_; }
  int height() const { return height_; }
  bool contains(int x, int y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }
  bool blocked(int x, int y) const { return contains(x, y) && walls_[size_t(y) * width_ + x]; }
  void setBlocked(int x, int y, bool blocked) {
    if (contains(x, y)) walls_[size_t(y) * width_ + x] = blocked;
  }
  void clear() { walls_.assign(walls_.size(), 0); }

  // The first wall on the way. The cell in which the ray begins never stops it.
  std::optional<Hit> ray(Vec2 from, Vec2 direction, float length) const;
  std::optional<Hit> between(Vec2 from, Vec2 to) const { return ray(from, to - from, distance(from, to)); }

 private:
  int width_ = 0, height_ = 0;
  std::vector<uint8_t> walls_;
};

}  // namespace Tolvaran::Engine
