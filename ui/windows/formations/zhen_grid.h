#pragma once
// The hexagonal cells on which formations are drawn. A cell has two pairs of numbers: x and y, by which shapes count,
// and its column and row on the screen. Rows count from the bottom; odd columns stand half a row higher.
#include "core/math/vec.h"

namespace Tolvaran {

struct ZhenCell {
  int x = 0, y = 0;

  static ZhenCell ofKey(int key) { return {key >> 15, key & 0x7FFF}; }
  static ZhenCell at(int column, int row) { return {column, row + (column + 1) / 2}; }
  int key() const { return x << 15 | y; }
  int column() const { return x; }
  int row() const { return y - (x + 1) / 2; }
  ZhenCell beside(int side) const;
  bool operator==(const ZhenCell&) const = default;
};

class ZhenGrid {
 public:
  static constexpr float NodeSize = 80, ColumnPitch = 57.6f, RowPitch = 65.6f;

  explicit ZhenGrid(Vec2 planeSize = {}) : size_(planeSize) {}

  bool contains(ZhenCell cell) const;
  std::optional<ZhenCell> cellAt(Vec2 point) const;  // none off the grid
  Vec2 centreOf(ZhenCell cell) const;
  std::array<Vec2, 6> cornersOf(ZhenCell cell) const;
  ZhenCell middle() const { return ZhenCell::at(lastColumn() / 2, int(size_.y / NodeSize) / 2); }
  std::vector<ZhenCell> cells() const;

 private:
  int lastColumn() const;

  Vec2 size_;
};

}  // namespace Tolvaran
