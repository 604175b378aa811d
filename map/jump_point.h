#pragma once
// Paths on a grid of its own, apart from the map: by plain search, or by jumping from turn to turn.
//   JP::Grid grid;  grid.InitializeGrid(1, 40, 30);  grid.SetCost(3, 4, 100);  grid.GetPath(0, 0, 9, 9);

namespace Tolvaran::JP {

struct Node {
  int x = 0, y = 0;
  int gCost = 0;  // from the start
  int hCost = 0;  // to the target, as far as one can tell
  int mCost = 1;  // 0 and above 99: blocked
  Node* parent = nullptr;

  int fCost() const { return gCost + hCost; }
};

class Grid {
 public:
  using Path = std::vector<const Node*>;  // without the start; empty if there is none

  bool AStar = false;  // cell by cell

  void InitializeGrid(float nodeUnitSize, int nodeAmountX, int nodeAmountY);
  int GridSize() const { return int(nodes_.size()); }
  bool IsWalkable(int x, int y) const {
    return unsigned(x) < unsigned(width_) && unsigned(y) < unsigned(height_) && !isBlocked(nodes_[x + y * width_]);
  }
  const Node* GetNodeFromIndex(int x, int y) const { return IsWalkable(x, y) ? &nodes_[x + y * width_] : nullptr; }
  const Node* GetNodeFromPoint(int nodeX, int nodeY) const;
  void SetCost(int x, int y, int v) { nodes_.at(x + y * width_).mCost += v; }
  Path GetPath(int x, int y, int tx, int ty);

 private:
  struct Step {
    int dx, dy;
  };
  static bool isBlocked(const Node& node) { return node.mCost == 0 || node.mCost > 99; }
  std::vector<Step> allSteps(const Node& node) const;
  std::vector<Step> prunedSteps(const Node& node) const;
  Node* jump(int x, int y, Step step, const Node* target);

  float unit_ = 1;
  int width_ = 0, height_ = 0;
  std::vector<Node> nodes_;
};

}  // namespace Tolvaran::JP
