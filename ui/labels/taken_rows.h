#pragma once
#include <algorithm>
#include <cmath>
#include <optional>
#include <span>
#include <vector>

#include "core/math/rect.h"

namespace Tolvaran {

// In whole pixels, else the rows of one label would now and then overlap each other by a hair
inline Rect lowered(const Rect& row, float line) { return {row.x, row.y + std::round(line), row.width, row.height}; }

// Where something is written already
struct TakenRows : std::vector<Rect> {
  bool leavesFree(const Rect& row) const {
    return std::ranges::none_of(*this, [&](const Rect& other) { return row.overlaps(other); });
  }
  // How far these have to go down, or up if that is asked for, which is a negative line; nothing if that is too far.
  std::optional<float> roomFor(std::span<const Rect> rows, float farthest, bool above = false) const {
    float line = 0;
    for (bool moved = true; moved && std::abs(line) <= farthest;) {
      moved = false;
      for (const Rect& row : rows)
        for (const Rect& other : *this)
          if (lowered(row, line).overlaps(other)) {
            line = above ? std::floor(other.y - row.bottom()) - 1 : other.bottom() - row.y + 1;
            moved = true;
          }
    }
    return std::abs(line) <= farthest ? std::optional(line) : std::nullopt;
  }
};

}  // namespace Tolvaran
