#pragma once
// The map is a square of Size x Size cells. A cell is named by its key, x + Size * y; -1 is no cell, and key 0 counts
// as none, too. In the world a cell's centre lies at (x, y, 0).
#include "core/object/in_out.h"
#include "map/per_cell.h"

namespace Tolvaran {

enum class g_emGridDir;
enum class g_emSelectMode;
enum class g_emThingDir;

class GridMgr : public Object {
  GAME_CLASS(GridMgr)
 public:
  static Ref<GridMgr> Inst;

  int Size = 0;
  int GridCount = 0;

  void Init(int s);
  void Clear();

  // Keys and places
  bool KeyVaild(int key) const { return key >= 1 && key < GridCount; }
  void Key2P(int key, Out<int> x, Out<int> y) const {
    x = key % Size;
    y = key / Size;
  }
  List<int> Key2P(int key) const { return {key % Size, key / Size}; }
  HIDDEN bool onMap(int x, int y) const { return unsigned(x) < unsigned(Size) && unsigned(y) < unsigned(Size); }
  int P2Key(int X, int Y, bool fix = false) const {
    if (fix) return std::clamp(X, 0, Size - 1) + Size * std::clamp(Y, 0, Size - 1);
    return onMap(X, Y) ? X + Size * Y : -1;
  }
  int P2Key(float X, float Y) const { return P2Key(int(X), int(Y)); }
  int Pos2Grid(Vec3 pos, bool fix = false) const { return P2Key(int(pos.x), int(pos.y), fix); }
  Vec3 Grid2Pos(int key) const { return Grid2Pos(key % Size, key / Size); }
  Vec3 Grid2Pos(int x, int y) const { return Vec3(float(x), float(y)); }

  // Distances and directions; up is where y grows.
  int sqrDistance(int key1, int key2) const {
    int dx = key1 % Size - key2 % Size, dy = key1 / Size - key2 / Size;
    return dx * dx + dy * dy;
  }
  float Distance(int key1, int key2) const { return std::sqrt(float(sqrDistance(key1, key2))); }
  Vec3 GetDir(int key1, int key2) const { return (Grid2Pos(key2) - Grid2Pos(key1)).normalized(); }
  g_emGridDir PosDirToGridDir(Vec3 v) const;
  void GetGridXY(InOut<int> X, InOut<int> Y, g_emGridDir dir) const;
  g_emThingDir GetNearlySide(int key) const;

  // Neighbours. Lists of GetNeighbor and GetFourWay are shared: they are not to be changed.
  int GetGrid(int key, g_emGridDir dir, bool nocheck = false) const;
  int GetGrid(int x, int y, g_emGridDir dir) const { return GetGrid(P2Key(x, y), dir); }
  const List<int>& GetNeighbor(int key);
  const List<int>& GetNeighbor(int x, int y) { return GetNeighbor(P2Key(x, y)); }
  const List<int>& GetFourWay(int key);
  List<int> GetAroundGridByFour(int key) const;
  List<int> GetSideNeighbor(int key) const;
  List<int> GetAroundGrid(int key, int r = 1, bool im = false);
  List<int> GetAroundGrid(int x, int y, int r) { return GetAroundGrid(P2Key(x, y), r); }

  // Around a cell in a spiral: ring r has the indexes from (2r - 1)^2 to (2r + 1)^2 - 1. Cells off the map are passed
  // over, but use up their index.
  List<int> GetSpiralAroundGrid(int key, int r = 1) const;
  int Base50ToKey(int okey, int i) const {
    auto [dx, dy] = spiral_.at(i);
    return P2Key(okey % Size + dx, okey / Size + dy);
  }
  HIDDEN int spiralLength() const { return int(spiral_.size()); }
  // Of the square around a cell. Scripts give huge radii when they mean the whole map.
  HIDDEN int cellsWithin(int r) const {
    const int side = 2 * std::clamp(r, 0, Size) + 1;
    return side * side;
  }
  // Calls visit(index, key) until it answers false; the answer is whether it never did.
  template <class F>
  bool DoAroundKey(int okey, int r, F&& visit) const {
    int x = okey % Size, y = okey / Size;
    int count = std::min(cellsWithin(r), spiralLength());
    for (int i = 0; i < count; ++i) {
      int key = P2Key(x + spiral_[i].dx, y + spiral_[i].dy);
      if (key != -1 && !visit(i, key)) return false;
    }
    return true;
  }
  using VisitInTurn = const Fn<bool(int, int)>&;  // for scripts, which see no templates
  bool DoAroundKey(int okey, int r, VisitInTurn visit) const { return DoAroundKey<VisitInTurn>(okey, r, visit); }
  bool DoAroundKeyLua(int okey, int r, VisitInTurn visit) const { return DoAroundKey(okey, r, visit); }
  // The square of this radius, column by column: visit(key, dx, dy)
  template <class F>
  void ForeachAroundGrid(int key, int r, F&& visit) const {
    int x0 = key % Size, y0 = key / Size;
    for (int x = std::max(x0 - r, 0); x <= std::min(x0 + r, Size - 1); ++x)
      for (int y = std::max(y0 - r, 0); y <= std::min(y0 + r, Size - 1); ++y)
        if (int at = x + Size * y) visit(at, x - x0, y - y0);
  }
  using VisitCell = const Fn<void(int, int, int)>&;
  void ForeachAroundGrid(int key, int r, VisitCell visit) const { ForeachAroundGrid<VisitCell>(key, r, visit); }

  // The cells at this distance to the right, left, above and below. xytype 1: only the first two, 2: the others.
  List<int> GetAroundXYKey(int okey, int r, const Fn<bool(int)>& act, int xytype = 0, bool mustadd = false) const;
  void CheckKey(const Fn<bool(int)>& act, List<int> keys, int key, bool mustadd) const;
  int GetNearKeyForXY(int startkey, int okey, int r, const Fn<bool(int)>& act, Out<int> type) const;

  // Shapes that the player drags
  List<int> GetRectGrid(Vec3 op, Vec3 ep, bool cuthalf = false) const;
  List<int> GetRectGrid(int ox, int oy, int ex, int ey, bool onlyedge = false) const;
  List<int> GetLinearGrid(int ox, int oy, int ex, int ey) const;
  List<int> GetShape(int ox, int oy, int ex, int ey, g_emSelectMode mode) const;
  List<int> GetEllipse(int ox, int oy, int ex, int ey) const;
  List<int> GetLineEx(int ox, int oy, int ex, int ey) const;

 private:
  struct Offset {
    int16_t dx, dy;
  };
  List<int> neighbours(int key, std::initializer_list<g_emGridDir> dirs) const;

  std::vector<Offset> spiral_;
  PerCell<List<int>> eight_, four_;
};

}  // namespace Tolvaran
