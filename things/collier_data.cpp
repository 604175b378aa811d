/*
 * Turns a grid of integer codes into a footprint and converts its cells into map keys and
 * positions. Init must run first, because the other methods measure from Center and walk the
 * BaseWall list that it fills. Rows run against the map's y, so a cell one row below the centre
 * lies at y - 1, while columns run along x.
 */
#include "things/collier_data.h"

#include "core/log/assert.h"
#include "map/grid_mgr.h"

namespace Tolvaran {

namespace {
// Within 0 to 7 the bits add up: 1 covers, 2 is the centre, 4 is work space, so 5 is a covered
// work cell. A code outside that range only covers.
bool covers(int code) { return code < 0 || code > 7 || code & 1; }
bool isCentre(int code) { return code >= 0 && code <= 7 && code & 2; }
bool isWorkSpace(int code) { return code >= 4 && code <= 7; }
}  // namespace

void CollierData::Init(const List<List<int>>& data, Vec2 offset) {
  Workspaces = List<Vec2>::make();
  BaseWall = List<Vec2>::make();
  Center = {};
  MaxX = MaxY = 0;
  int rows = data.Count(), columns = rows ? data[0].Count() : 0;
  for (int r = 0; r < rows; ++r)
    for (int c = 0; c < columns; ++c) {
      int code = data[r][c];
      Vec2 cell{float(r), float(c)};
      if (isCentre(code)) {
        GException::G_Assert(Center == Vec2(), "ColliderData have much Center");
        Center = cell;
      }
      if (isWorkSpace(code)) Workspaces.Add(cell);
      if (!covers(code)) continue;
      BaseWall.Add(cell);
      MaxY = std::max(MaxY, r);
      MaxX = std::max(MaxX, c);
    }
  const bool given = offset.x * offset.x + offset.y * offset.y >= 1e-10f;
  // An offset of almost no length counts as not given, and the picture is centred on the whole
  // grid: 3 columns with the centre in column 0 give x = 1.
  if (!given) offset = {(columns - 1) * 0.5f - Center.y, Center.x - (rows - 1) * 0.5f};
  RenderOffset = {offset.x, offset.y, 0};
  fromMiddle = given ? offset - middleOfWalls() : Vec2();
}

// From the origin cell
Vec2 CollierData::middleOfWalls() const {
  if (BaseWall.empty()) return {};
  Vec2 low = BaseWall[0], high = low;
  for (Vec2 cell : BaseWall) {
    low = {std::min(low.x, cell.x), std::min(low.y, cell.y)};
    high = {std::max(high.x, cell.x), std::max(high.y, cell.y)};
  }
  return {(low.y + high.y) / 2 - Center.y, Center.x - (low.x + high.x) / 2};
}

int CollierData::GetKey(int okey, Vec2 p) const {
  int x, y;
  GridMgr::Inst->Key2P(okey, x, y);
  return GridMgr::Inst->P2Key(x + int(p.y - Center.y), y + int(Center.x - p.x));
}

List<int> CollierData::GetObstacle(int okey) const {
  auto keys = List<int>::make();
  for (Vec2 cell : BaseWall) keys.Add(GetKey(okey, cell));
  return keys;
}

List<Vec2> CollierData::GetRange(int okey) const {
  Vec2 origin = GridMgr::Inst->Grid2Pos(okey).xy(), low = origin, high = origin;
  for (Vec2 cell : BaseWall) {
    Vec2 at = origin + Vec2{cell.y - Center.y, Center.x - cell.x};
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  return {low, high};
}

}  // namespace Tolvaran

#include "things/collier_data.inc"
