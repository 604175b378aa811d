/*
 * Parses the footprint that a definition draws and gives it, with its offset, for a direction.
 * Init has to run before GetGridsData, which turns the parsed grid without changing it. Both
 * getters first ask the building for its auto orientation, where any value above 0 overrides some
 * or all directions.
 */
#include "defs/thing_collider_data.h"

#include "core/json/json.h"
#include "defs/building_data.h"
#include "defs/enums/thing_dir.h"
#include "defs/thing_def.h"

namespace Tolvaran {

void ThingColliderData::Init() {
  if (grid_ || datatxt.empty()) return;
  // The definition writes bare rows, so "[1,1],[0,1]" needs outer brackets to be one JSON array.
  std::string rows = "[" + datatxt.str() + "]";
  JsonReader in(rows, "Collider");
  ObjectReader(in).value(typeOf<Cells>, &grid_);
  // GetGridsData takes the width from row 0, so a shorter row would be read past its end.
  for (auto& row : grid_)
    if (row.Count() != grid_[0].Count()) throw std::runtime_error("the rows of its Collider differ in length");
}

static int autoOrientation(ThingDef* def) { return def && def->Building ? def->Building->GetAutoOrientation() : 0; }

template <class F>
static List<List<int>> turned(int rows, int columns, F cell) {
  auto grid = List<List<int>>::make();
  for (int i = 0; i < rows; ++i) {
    auto row = List<int>::make();
    for (int j = 0; j < columns; ++j) row.Add(cell(i, j));
    grid.Add(row);
  }
  return grid;
}

ThingColliderData::Cells ThingColliderData::GetGridsData(g_emThingDir dir, ThingDef* def) const {
  using enum g_emThingDir;
  const Cells& drawn = grid_;
  int rows = drawn.Count(), columns = rows ? drawn[0].Count() : 0;
  int orientation = autoOrientation(def);
  // Mirrors each row instead of turning the grid: 1, 0, 2 becomes 2, 0, 1.
  if (orientation == 3 && dir == Right)
    return turned(rows, columns, [&](int i, int j) { return drawn[i][columns - 1 - j]; });
  // The drawn grid then serves every direction, except that orientation 3 with None goes on to the
  // empty grid below.
  if (orientation > 0 && (orientation != 3 || dir != None)) return drawn;
  switch (dir) {
    case Down: return drawn;
    case Up: return turned(rows, columns, [&](int i, int j) { return drawn[rows - 1 - i][columns - 1 - j]; });
    // Rows and columns swap: the rows 1, 2, 3 and 4, 5, 6 become 3, 6 then 2, 5 then 1, 4. Left
    // gives 4, 1 then 5, 2 then 6, 3.
    case Right: return turned(columns, rows, [&](int i, int j) { return drawn[j][columns - 1 - i]; });
    case Left: return turned(columns, rows, [&](int i, int j) { return drawn[rows - 1 - j][i]; });
    default: return List<List<int>>::make();
  }
}

Vec2 ThingColliderData::GetOffset(g_emThingDir wanted, ThingDef* def) const {
  using enum g_emThingDir;
  if (OffsetGroup.empty()) return Offset;
  int orientation = autoOrientation(def);
  g_emThingDir dir = wanted;
  if (orientation == 3 ? dir == Up || dir == Left : orientation > 0) dir = Down;
  // None is 0 and would give -1, so it takes the first entry. Directions beyond a short group take
  // its last.
  Vec2 offset = OffsetGroup[std::clamp(int(dir) - 1, 0, OffsetGroup.Count() - 1)];
  if (orientation != 2 || (wanted != Up && wanted != Right)) return offset;
  Vec2 first = OffsetGroup[0];
  // A first entry shorter than 0.00001 counts as not given, and the offset for Down is mirrored
  // instead: (0.5, 1) becomes (-0.5, 1).
  return first.x * first.x + first.y * first.y < 1e-10f ? Vec2{-offset.x, offset.y} : first;
}

}  // namespace Tolvaran

#include "defs/thing_collider_data.inc"
