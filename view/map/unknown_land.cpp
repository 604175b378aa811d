/*
 * Finds out where clouds fit over untouched land, and draws those near the view. cover() rebuilds
 * the whole list from the fog, so it must be called again when the fog changes.
 */
#include "view/map/unknown_land.h"

#include "engine/draw/pictures.h"
#include "map/fog_of_war.h"

namespace Tolvaran {

using namespace Engine;

constexpr int Wide = 7, High = 4;  // cells for each
constexpr float HalfWidth = 1.3f;

void UnknownLand::cover(const std::vector<uint8_t>& fog, int size) {
  clouds_.clear();
  if (fog.empty()) return;
  auto unseen = [&](int x, int y) {
    for (int row = y - 1; row <= y + 1; ++row)
      for (int column = x - 2; column <= x + 2; ++column)
        if (fog[size_t(row) * size + column] != FogOfWar::Untouched) return false;
    return true;
  };
  for (int row = 0; row * High + 2 < size - 1; ++row)
    for (int column = 0; column * Wide + 7 < size - 2; ++column) {
      // Odd rows are shifted by three cells, so that the clouds don't stand in columns: row 1,
      // column 1 gives cell 12, 6. The loops' limits keep the 5 by 3 cells that unseen() reads
      // within the map.
      const int x = column * Wide + 2 + (row % 2) * Wide / 2, y = row * High + 2;
      if (unseen(x, y)) clouds_.push_back({float(x) + 0.5f, float(y) + 0.5f});
    }
}

void UnknownLand::draw(DrawQueue& queue) const {
  constexpr Color Ink{0.3f, 0.38f, 0.45f, 0.5f};
  static Sprite* const cloud = Pictures::get("mark/unknown");
  const Rect seen = queue.view().seen();
  for (Vec2 at : clouds_)
    if (at.x > seen.x - HalfWidth && at.x < seen.right() + HalfWidth && at.y > seen.y - 1 && at.y < seen.bottom() + 1)
      queue.add({.sprite = cloud, .place = Affine::move(at), .order = {SortingLayer::Light, 1}, .color = Ink});
}

}  // namespace Tolvaran
