/*
 * Searches for a way between two cells in eight directions. GetPath() takes the most promising
 * node from a queue; with AStar set it looks at each walkable cell around it, otherwise
 * prunedSteps() picks the directions worth following and jump() runs along each to the next
 * turning point. Costs and parent links are kept in nodes_ and overwritten by later searches, and
 * the returned paths point into that same vector.
 */
#include "map/jump_point.h"

#include <queue>

namespace Tolvaran::JP {

// A diagonal step costs 14 and a straight one 10: dx = 5 and dy = 2 give 14 * 2 + 10 * 3 = 58.
static int away(const Node& a, const Node& b) {
  int dx = std::abs(a.x - b.x), dy = std::abs(a.y - b.y);
  return 14 * std::min(dx, dy) + 10 * std::abs(dx - dy);
}
static int sign(int n) { return (n > 0) - (n < 0); }

// Sets each mCost back to 1. Paths returned earlier must not be used after this, as they point
// into nodes_.
void Grid::InitializeGrid(float nodeUnitSize, int nodeAmountX, int nodeAmountY) {
  unit_ = nodeUnitSize;
  width_ = nodeAmountX;
  height_ = nodeAmountY;
  nodes_.assign(width_ * height_, {});
  for (int i = 0; i < GridSize(); ++i) {
    nodes_[i].x = i % width_;
    nodes_[i].y = i / width_;
  }
}

const Node* Grid::GetNodeFromPoint(int nodeX, int nodeY) const {
  auto index = [&](int place, int amount) {
    float part = std::clamp(float(place) / amount, 0.f, 1.f);
    // The far end would give an index one too high: place 40 of 40 with unit 1 rounds to 40 and is
    // cut to 39.
    return std::clamp(int(std::nearbyint(part * amount / unit_)), 0, amount - 1);
  };
  return &nodes_[index(nodeX, width_) + index(nodeY, height_) * width_];
}

std::vector<Grid::Step> Grid::allSteps(const Node& node) const {
  std::vector<Step> steps;
  for (int dx = -1; dx <= 1; ++dx)
    for (int dy = -1; dy <= 1; ++dy)
      if ((dx || dy) && IsWalkable(node.x + dx, node.y + dy)) steps.push_back({dx, dy});
  return steps;
}

// Where a path that came this way may have to go on.
std::vector<Grid::Step> Grid::prunedSteps(const Node& node) const {
  if (!node.parent) return allSteps(node);
  // After a jump the parent may be many cells away; the signs keep just the direction.
  int dx = sign(node.x - node.parent->x), dy = sign(node.y - node.parent->y);
  auto open = [&](int sx, int sy) { return IsWalkable(node.x + sx, node.y + sy); };
  std::vector<Step> steps;
  auto add = [&](bool may, int sx, int sy) {
    if (may && open(sx, sy)) steps.push_back({sx, sy});
  };
  if (dx && dy) {
    bool up = open(0, dy), side = open(dx, 0);
    add(up, 0, dy);
    add(side, dx, 0);
    if (!up && !side) return steps;
    add(true, dx, dy);
    // Coming by (1, 1) with (-1, 0) blocked and (0, 1) open, the cell at (-1, 1) is best reached
    // through here.
    add(up && !open(-dx, 0), -dx, dy);
    add(side && !open(0, -dy), dx, -dy);
  } else if (dx == 0) {
    // With the way ahead blocked too, a turn would squeeze between two blocked cells.
    if (!open(0, dy)) return steps;
    add(true, 0, dy);
    for (int s : {1, -1}) add(!open(s, 0), s, dy);
  } else {
    if (!open(dx, 0)) return steps;
    add(true, dx, 0);
    for (int s : {1, -1}) add(!open(0, s), dx, s);
  }
  return steps;
}

// The next cell in this direction at which a path may turn, or the target.
Node* Grid::jump(int x, int y, Step step, const Node* target) {
  auto [dx, dy] = step;
  for (; IsWalkable(x, y); x += dx, y += dy) {
    Node* node = &nodes_[x + y * width_];
    auto opens = [&](int sx, int sy, int tx, int ty) {  // round the corner of a blocked cell
      return !IsWalkable(x + sx, y + sy) && IsWalkable(x + tx, y + ty);
    };
    if (node == target) return node;
    if (dx && dy) {
      if (opens(-dx, 0, -dx, dy) || opens(0, -dy, dx, -dy)) return node;
      if (!IsWalkable(x + dx, y) && !IsWalkable(x, y + dy)) return nullptr;
      // A straight probe that finds something makes this cell the turning point. Straight runs
      // start no probes, so the recursion goes one level deep.
      if (jump(x + dx, y, {dx, 0}, target) || jump(x, y + dy, {0, dy}, target)) return node;
    } else if (dx ? opens(0, 1, dx, 1) || opens(0, -1, dx, -1) : opens(1, 0, 1, dy) || opens(-1, 0, -1, dy)) {
      return node;
    }
  }
  return nullptr;
}

Grid::Path Grid::GetPath(int x, int y, int tx, int ty) {
  Node *start = &nodes_.at(x + y * width_), *target = &nodes_.at(tx + ty * width_);
  struct Entry {
    int f, h;
    Node* node;
    // Reversed, since priority_queue puts the greatest on top: the lowest f comes first, and the
    // lower h on a tie.
    bool operator<(const Entry& o) const { return std::pair(f, h) > std::pair(o.f, o.h); }
  };
  std::priority_queue<Entry> open;
  std::vector<bool> seen(nodes_.size()), closed(nodes_.size());
  auto place = [&](const Node* node) { return size_t(node - nodes_.data()); };
  start->gCost = start->hCost = 0;
  start->parent = nullptr;
  open.push({0, 0, start});
  while (!open.empty()) {
    Node* node = open.top().node;
    open.pop();
    // A node is queued again when a cheaper way to it turns up; its older entries end here.
    if (closed[place(node)]) continue;
    closed[place(node)] = true;
    if (node == target) {
      Path path;
      for (; node != start; node = node->parent) path.push_back(node);
      std::reverse(path.begin(), path.end());
      return path;
    }
    for (Step step : AStar ? allSteps(*node) : prunedSteps(*node)) {
      int nx = node->x + step.dx, ny = node->y + step.dy;
      Node* next = AStar ? &nodes_[nx + ny * width_] : jump(nx, ny, step, target);
      if (!next || closed[place(next)]) continue;
      int cost = node->gCost + away(*node, *next);
      if (seen[place(next)] && cost >= next->gCost) continue;
      seen[place(next)] = true;
      next->gCost = cost;
      next->hCost = away(*next, *target);
      next->parent = node;
      open.push({next->fCost(), next->hCost, next});
    }
  }
  return {};
}

}  // namespace Tolvaran::JP
