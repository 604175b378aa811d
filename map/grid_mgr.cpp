/*
 * Turns keys, positions and directions on the square map into one another, and finds the cells of
 * neighbourhoods, lines and shapes. A key is x + Size * y. Init must run before the rest, as it
 * sets Size and makes room for the neighbour lists, which are then filled when first asked for.
 * GetGrid answers -1 beyond the edge, and the neighbour lists are built on that. Surroundings of
 * other sizes come from one spiral walk, nearest ring first.
 */
#include "map/grid_mgr.h"

#include "core/log/log.h"
#include "defs/enums/select_mode.h"
#include "defs/enums/thing_dir.h"
#include "map/enums/grid_dir.h"

namespace Tolvaran {

using enum g_emGridDir;

Ref<GridMgr> GridMgr::Inst = new GridMgr;

constexpr int MostSpiral = 50;

void throwNoCell(int64_t key) { throw std::out_of_range(std::to_string(key) + " is no cell of the map"); }

// Walks outwards from a cell: down, left, up, right, with ever longer legs. visit(dx, dy) ends it by answering false.
template <class F>
static void walkSpiral(F&& visit) {
  // Legs are 1, 1, 2, 2, 3, 3 cells long, so each ring closes before the next begins: the first 9
  // visits are exactly the 3 by 3 block round the start. There is no end of its own, so visit has
  // to answer false at some point.
  static constexpr int Turns[4][2] = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};
  int x = 0, y = 0;
  if (!visit(x, y)) return;
  for (int leg = 0;; ++leg) {
    for (int i = 0; i <= leg / 2; ++i) {
      x += Turns[leg % 4][0];
      y += Turns[leg % 4][1];
      if (!visit(x, y)) return;
    }
  }
}

void GridMgr::Init(int s) {
  Size = s;
  GridCount = s * s;
  // Lists of an earlier map have to go, since neighbours depend on Size.
  eight_.assign(GridCount, nullptr);
  four_.assign(GridCount, nullptr);
  // Reaches s cells each way, at most 50. A map of 30 needs 61 * 61 = 3721 steps, and any map up
  // to 50 is covered whole from any of its cells.
  int side = 2 * std::min(s, MostSpiral) + 1;
  spiral_.clear();
  spiral_.reserve(side * side);
  walkSpiral([&](int dx, int dy) {
    spiral_.push_back({int16_t(dx), int16_t(dy)});
    // Ends when the reserved room is full. clear keeps old room, so after a larger map the table
    // may be longer than side * side.
    return spiral_.size() < spiral_.capacity();
  });
}

void GridMgr::Clear() {
  KLog::Dbg("GridMgr Clear");
  eight_.clear();
  four_.clear();
  spiral_.clear();
}

g_emGridDir GridMgr::PosDirToGridDir(Vec3 v) const {
  float length = v.length();
  // The angle runs from 0 to 180 degrees off the x axis, and the sign of y tells up from down: (1,
  // -1) gives 45 and so RightDown. The clamp keeps a rounding error from making acos answer NaN; a
  // zero vector counts as Right.
  float angle = length > 0 ? std::acos(std::clamp(v.x / length, -1.f, 1.f)) * 57.29578f : 0;
  bool up = v.y >= 0;
  if (angle < 22.5f) return Right;
  if (angle <= 67.5f) return up ? RightUp : RightDown;
  if (angle < 112.5f) return up ? Up : Down;
  if (angle <= 157.5f) return up ? LeftUp : LeftDown;
  return Left;
}

void GridMgr::GetGridXY(InOut<int> X, InOut<int> Y, g_emGridDir dir) const {
  // The rows follow the order of g_emGridDir, so a change to the enum needs the same change here.
  // The unsigned comparison below also turns away negative values.
  static constexpr int Steps[9][2] = {{0, 0}, {0, 1}, {1, 0}, {0, -1}, {-1, 0}, {-1, 1}, {-1, -1}, {1, 1}, {1, -1}};
  if (unsigned(dir) > unsigned(RightDown)) return;
  X += Steps[int(dir)][0];
  Y += Steps[int(dir)][1];
}

// Compares the distances to the four edges. With Size 100, key 205 is x 5, y 2: Left is nearer
// than Right, then 2 beats 5 and the answer is Down. On a tie the side found first stays.
g_emThingDir GridMgr::GetNearlySide(int key) const {
  int x = key % Size, y = key / Size;
  auto side = x < Size - x ? g_emThingDir::Left : g_emThingDir::Right;
  int nearest = std::min(x, Size - x);
  if (nearest > y) {
    side = g_emThingDir::Down;
    nearest = y;
  }
  return nearest > Size - y ? g_emThingDir::Up : side;
}

int GridMgr::GetGrid(int key, g_emGridDir dir, bool nocheck) const {
  if (key == -1) return -1;
  auto upOrDown = [&](int to) { return nocheck || KeyVaild(to) ? to : -1; };
  // The row must stay the same, or a step right from key 99 on a map of 100 would land at the
  // start of the next row.
  auto sideways = [&](int to) { return nocheck || (to >= 0 && to < GridCount && to / Size == key / Size) ? to : -1; };
  switch (dir) {
    case Up: return upOrDown(key + Size);
    case Down: return upOrDown(key - Size);
    case Right: return sideways(key + 1);
    case Left: return sideways(key - 1);
    // Diagonals are two steps; if the first leaves the map, its -1 passes through the second
    // unchanged.
    case LeftUp: return GetGrid(GetGrid(key, Left), Up);
    case LeftDown: return GetGrid(GetGrid(key, Left), Down);
    case RightUp: return GetGrid(GetGrid(key, Right), Up);
    case RightDown: return GetGrid(GetGrid(key, Right), Down);
    default: return -1;
  }
}

// Cells off the map are left out, so a corner has 3 neighbours instead of 8.
List<int> GridMgr::neighbours(int key, std::initializer_list<g_emGridDir> dirs) const {
  auto found = List<int>::make();
  for (g_emGridDir dir : dirs)
    if (int to = GetGrid(key, dir); to != -1) found.Add(to);
  return found;
}

const List<int>& GridMgr::GetNeighbor(int key) {
  static const List<int> none = List<int>::make();
  // The cast turns a negative key into a huge number, so this one test covers both ends, and also
  // the time after Clear.
  if (size_t(key) >= eight_.size()) return none;
  List<int>& cached = eight_[key];
  // The order of directions is part of what makes a seed repeatable: MapSketch::vein picks from
  // this list by random index.
  if (!cached) cached = neighbours(key, {LeftUp, LeftDown, RightUp, RightDown, Down, Left, Right, Up});
  return cached;
}

const List<int>& GridMgr::GetFourWay(int key) {
  static const List<int> none = List<int>::make();
  if (size_t(key) >= four_.size()) return none;
  List<int>& cached = four_[key];
  if (!cached) cached = neighbours(key, {Down, Left, Right, Up});
  return cached;
}

List<int> GridMgr::GetAroundGridByFour(int key) const { return neighbours(key, {Up, Down, Right, Left}); }
List<int> GridMgr::GetSideNeighbor(int key) const { return neighbours(key, {LeftUp, LeftDown, RightUp, RightDown}); }

// Radius 1 gives the eight neighbours without the cell itself; other radii include it. Without im
// the result shares its contents with the cache, so a caller who wants to change the list must ask
// for the copy.
List<int> GridMgr::GetAroundGrid(int key, int r, bool im) {
  if (r != 1) return GetSpiralAroundGrid(key, r);
  return im ? GetNeighbor(key).copy() : GetNeighbor(key);
}

List<int> GridMgr::GetSpiralAroundGrid(int key, int r) const {
  int left = cellsWithin(r), x = key % Size, y = key / Size;
  auto found = List<int>::make();
  walkSpiral([&](int dx, int dy) {
    bool centre = !dx && !dy;
    int at = centre ? key : P2Key(x + dx, y + dy);
    if (centre || KeyVaild(at)) found.Add(at);
    // Cells off the map use up the number too, so near an edge the list is shorter instead of
    // reaching further out. The centre is added unchecked, even for the smallest count.
    return --left > 0;
  });
  return found;
}

// The list is passed by value but shares its contents with the caller's, so what is added here
// arrives there. With mustadd a refused cell leaves -1, which keeps the positions in the list
// fixed.
void GridMgr::CheckKey(const Fn<bool(int)>& act, List<int> keys, int key, bool mustadd) const {
  if (KeyVaild(key) && act(key))
    keys.Add(key);
  else if (mustadd)
    keys.Add(-1);
}

// Looks at the cells exactly r away along the axes: xytype 1 takes x only, 2 takes y only, 0 both.
// The answer is null, not an empty list, when nothing was added.
List<int> GridMgr::GetAroundXYKey(int okey, int r, const Fn<bool(int)>& act, int xytype, bool mustadd) const {
  if (!KeyVaild(okey)) return nullptr;
  int x = okey % Size, y = okey / Size;
  auto keys = List<int>::make();
  if (xytype == 0 || xytype == 1) {
    CheckKey(act, keys, P2Key(x + r, y), mustadd);
    CheckKey(act, keys, P2Key(x - r, y), mustadd);
  }
  if (xytype == 0 || xytype == 2) {
    CheckKey(act, keys, P2Key(x, y + r), mustadd);
    CheckKey(act, keys, P2Key(x, y - r), mustadd);
  }
  return keys.empty() ? nullptr : keys;
}

int GridMgr::GetNearKeyForXY(int startkey, int okey, int r, const Fn<bool(int)>& act, Out<int> type) const {
  type = 0;
  // mustadd gives each direction its fixed place, so type can name it: 0 and 1 are r further and r
  // less in x, 2 and 3 the same in y. type is also 0 when nothing is found, so look at the
  // returned key first.
  List<int> keys = GetAroundXYKey(okey, r, act, 0, true);
  int best = -1;
  for (int i = 0; i < keys.Count(); ++i) {
    if (keys[i] == -1 || (best != -1 && sqrDistance(startkey, keys[i]) >= sqrDistance(startkey, best))) continue;
    best = keys[i];
    type = i;
  }
  return best;
}

List<int> GridMgr::GetRectGrid(Vec3 op, Vec3 ep, bool cuthalf) const {
  float h = cuthalf ? 0.5f : 0;
  auto cell = [&](float v) { return int(std::clamp(v, 0.f, float(Size))); };
  auto [minx, maxx] = std::minmax(op.x, ep.x);
  auto [miny, maxy] = std::minmax(op.y, ep.y);
  // Adding 0.5 before the cut to int rounds to the nearest cell. From x 2.3 to 5.8 this gives 2 to
  // 6; with cuthalf each side moves in by half a cell and gives 3 to 5.
  return GetRectGrid(cell(minx + 0.5f + h), cell(maxy + 0.5f - h), cell(maxx + 0.5f - h), cell(miny + 0.5f + h));
}

List<int> GridMgr::GetRectGrid(int ox, int oy, int ex, int ey, bool onlyedge) const {
  // An edge is pulled onto the map, so a rectangle that sticks out is drawn along the border. A
  // filled one is only clipped and may come out empty.
  if (onlyedge)
    for (int* at : {&ox, &oy, &ex, &ey}) *at = std::clamp(*at, 0, Size - 1);
  auto [minx, maxx] = std::minmax(ox, ex);
  auto [miny, maxy] = std::minmax(oy, ey);
  auto keys = List<int>::make();
  if (!onlyedge) {
    for (int x = std::max(minx, 0); x <= std::min(maxx, Size - 1); ++x)
      for (int y = std::max(miny, 0); y <= std::min(maxy, Size - 1); ++y) keys.Add(P2Key(x, y));
    return keys;
  }
  // Both loops pass the corners, and a flat rectangle has its two edges in one place. For 3 by 3
  // cells there are 12 calls but 8 keys.
  Set<int> seen;
  auto add = [&](int x, int y) {
    if (int key = P2Key(x, y); seen.Add(key)) keys.Add(key);
  };
  for (int x = minx; x <= maxx; ++x) {
    add(x, miny);
    add(x, maxy);
  }
  for (int y = miny; y <= maxy; ++y) {
    add(minx, y);
    add(maxx, y);
  }
  return keys;
}

// A corner further out is taken as this far, or a script's largest number would keep the game busy for ever.
static void cutCorners(std::initializer_list<int*> corners) {
  // The cut also keeps the differences between corners small, at most 131072, well within an int.
  constexpr int Farthest = 1 << 16;
  for (int* at : corners) *at = std::clamp(*at, -Farthest, Farthest);
}

List<int> GridMgr::GetLinearGrid(int ox, int oy, int ex, int ey) const {
  cutCorners({&ox, &oy, &ex, &ey});
  List<int> keys{P2Key(ox, oy)};
  // Moves along the longer axis only and keeps the other coordinate of the start: (2, 3) to (7, 5)
  // gives x 2 to 7, all at y 3. Equal distances go along y.
  bool across = std::abs(oy - ey) < std::abs(ox - ex);
  int& moving = across ? ox : oy;
  int end = across ? ex : ey;
  while (moving != end) {
    moving += moving < end ? 1 : -1;
    if (int key = P2Key(ox, oy); key != -1) keys.Add(key);
  }
  return keys;
}

List<int> GridMgr::GetLineEx(int ox, int oy, int ex, int ey) const {
  cutCorners({&ox, &oy, &ex, &ey});
  auto keys = List<int>::make();
  // Bresenham's line. The swaps make x the longer axis and let it rise, so the keys may run from
  // the end back to the start.
  bool steep = std::abs(ey - oy) > std::abs(ex - ox);
  if (steep) {
    std::swap(ox, oy);
    std::swap(ex, ey);
  }
  if (ox > ex) {
    std::swap(ox, ex);
    std::swap(oy, ey);
  }
  int dx = ex - ox, dy = std::abs(ey - oy), error = dx / 2;
  for (int x = ox, y = oy; x <= ex; ++x) {
    int key = steep ? P2Key(y, x) : P2Key(x, y);
    if (KeyVaild(key)) keys.Add(key);
    // From (0, 0) to (4, 2) error starts at 2 and falls by 2 a step; each time it drops below 0, y
    // moves on and error regains 4. The cells are (0,0), (1,0), (2,1), (3,1), (4,2).
    error -= dy;
    if (error < 0) {
      y += oy < ey ? 1 : -1;
      error += dx;
    }
  }
  return keys;
}

List<int> GridMgr::GetEllipse(int ox, int oy, int ex, int ey) const {
  auto [minx, maxx] = std::minmax(ox, ex);
  auto [miny, maxy] = std::minmax(oy, ey);
  // As floats, the width and height of far corners cannot overflow.
  const float left = minx, low = miny, width = maxx - left + 1, height = maxy - low + 1;
  auto keys = List<int>::make();
  for (int y = std::max(miny, 0); y <= std::min(maxy, Size - 1); ++y) {
    for (int x = std::max(minx, 0); x <= std::min(maxx, Size - 1); ++x) {
      // Centres of cells, with the ellipse between -1 and 1
      float u = (2 * (x - left) + 1) / width - 1, v = (2 * (y - low) + 1) / height - 1;
      // Boxes up to 2 cells wide or high are filled whole. A corner of 3 by 3 has u and v of
      // -0.67, a sum of 0.89, and stays; in 4 by 4 it is 0.75 twice, 1.125, and falls away.
      bool inside = width <= 2 || height <= 2 || u * u + v * v <= 1;
      if (int key = P2Key(x, y); inside && KeyVaild(key)) keys.Add(key);
    }
  }
  return keys;
}

List<int> GridMgr::GetShape(int ox, int oy, int ex, int ey, g_emSelectMode mode) const {
  switch (mode) {
    case g_emSelectMode::Line: return GetLineEx(ox, oy, ex, ey);
    case g_emSelectMode::Straight: return GetLinearGrid(ox, oy, ex, ey);
    case g_emSelectMode::Rect: return GetRectGrid(ox, oy, ex, ey);
    case g_emSelectMode::Ellipse: return GetEllipse(ox, oy, ex, ey);
    // A mode without a shape here gives an empty list, not null.
    default: return List<int>::make();
  }
}

}  // namespace Tolvaran

#include "map/grid_mgr.inc"
