/*
 * Converts between points on the plane and hexagonal cells. The plane's y grows downwards while
 * rows count upwards, so heights are subtracted from size_.y. contains decides what belongs to the
 * grid, and cellAt and cells rely on it; beside, centreOf and cornersOf also give results for
 * cells off the grid, so a computed neighbour has to be tested by the caller.
 */
#include "ui/windows/formations/zhen_grid.h"

#include "game/define/game_define.h"

namespace Tolvaran {

constexpr float Slant = ZhenGrid::NodeSize - ZhenGrid::ColumnPitch;  // width of a hexagon's slanted edge
constexpr float HalfRow = ZhenGrid::RowPitch / 2, HalfNode = ZhenGrid::NodeSize / 2;

ZhenCell ZhenCell::beside(int side) const {
  const List<int> step = GameDefine::ZHEN_AROUND_KEY[GameDefine::ZHEN_SLOT_VALUE_TO_IDX[side]];
  return {x + step[0], y + step[1]};
}

// A plane 320 wide gives (320 - 22.4) / 57.6 = 5.17, hence five columns, 0 to 4. The default size
// of 0 gives -1, so contains then refuses every cell.
int ZhenGrid::lastColumn() const { return int((size_.x - Slant) / ColumnPitch) - 1; }

bool ZhenGrid::contains(ZhenCell cell) const {
  if (cell.x < 0 || cell.x > lastColumn() || cell.y < 0 || cell.row() < 0) return false;
  return float(cell.row()) + 0.5f * float(cell.x % 2) <= size_.y / NodeSize;
}

std::optional<ZhenCell> ZhenGrid::cellAt(Vec2 point) const {
  // int() rounds towards zero, so a point just left of the plane would otherwise land in column 0.
  if (point.x < 0) return {};
  int column = int(point.x / ColumnPitch);
  const int odd = column % 2;
  const float across = point.x - float(column) * ColumnPitch;
  const float height = size_.y - point.y - HalfNode + (odd ? 0 : HalfRow);  // above the column's lowest edge
  int row = int(std::floor(height / RowPitch));

  // Where the edges slant, the corners above and below the hexagon's tip belong to the column before.
  const float aboveTip = height - float(row) * RowPitch - HalfRow, reach = across * HalfRow / Slant;
  // Halfway into the slant, with across at 11.2, reach is 16.4: a point 20 above the tip belongs
  // to the column before.
  if (across < Slant && (aboveTip < 0 ? -aboveTip >= reach : aboveTip > reach)) {
    // An odd column stands half a row higher, so the left neighbours of its row r are rows r and r
    // + 1; for an even column they are r - 1 and r.
    row += odd - (aboveTip < 0);
    --column;
  }
  const ZhenCell cell = ZhenCell::at(column, row);
  return contains(cell) ? std::optional(cell) : std::nullopt;
}

Vec2 ZhenGrid::centreOf(ZhenCell cell) const {
  return {HalfNode + ColumnPitch * float(cell.column()),
          size_.y - HalfNode - RowPitch * float(cell.row()) - (cell.column() % 2 ? HalfRow : 0)};
}

std::array<Vec2, 6> ZhenGrid::cornersOf(ZhenCell cell) const {
  constexpr float Flat = HalfNode - Slant;
  std::array<Vec2, 6> corners{
      {{-HalfNode, 0}, {-Flat, -HalfRow}, {Flat, -HalfRow}, {HalfNode, 0}, {Flat, HalfRow}, {-Flat, HalfRow}}};
  for (Vec2& corner : corners) corner += centreOf(cell);
  return corners;
}

std::vector<ZhenCell> ZhenGrid::cells() const {
  std::vector<ZhenCell> all;
  for (int column = 0; column <= lastColumn(); ++column)
    for (int row = 0; contains(ZhenCell::at(column, row)); ++row) all.push_back(ZhenCell::at(column, row));
  return all;
}

}  // namespace Tolvaran
