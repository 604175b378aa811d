#include "map/a_star_utils.h"

#include "map/grid_mgr.h"

namespace Tolvaran {

// Neighbours in the order in which a search looks at them: column by column.
constexpr int8_t Around[8][2] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}};
constexpr int Straight = 10 + 1, Diagonal = 20 + 2;
constexpr int Steps[8] = {Diagonal, Straight, Diagonal, Straight, Straight, Diagonal, Straight, Diagonal};

AStarUtils::AStarUtils(int numCols, int numRows, int cost, bool isFourWay)
    : numCols(numCols), numRows(numRows), isFourWay(isFourWay), nodes_(numCols * numRows), heap_(nodes_.size() + 1) {
  for (int i = 0; i < 8; ++i) offsets_[i] = Around[i][0] + Around[i][1] * numCols;
  int count = int(nodes_.size());
  for (int key = 0; key < count; ++key) {
    Node& node = nodes_[key];
    node.x = int16_t(key % numCols);
    node.y = int16_t(key / numCols);
    node.cost = int16_t(cost);
  }
  for (int key = 0; key < count; ++key) refreshLinks(key);
}

bool AStarUtils::setCost(int key, int cost) {
  Node& node = nodes_[key];
  bool before = passable(node.cost);
  node.cost = int16_t(std::clamp<int>(cost, INT16_MIN, INT16_MAX));
  if (passable(cost) == before) return false;
  for (int i = 0; i < 8; ++i)
    if (unsigned(node.x + Around[i][0]) < unsigned(numCols) && unsigned(node.y + Around[i][1]) < unsigned(numRows))
      refreshLinks(key + offsets_[i]);
  return true;
}

void AStarUtils::refreshLinks(int key) {
  Node& node = nodes_[key];
  auto open = [&](int x, int y) {
    return unsigned(x) < unsigned(numCols) && unsigned(y) < unsigned(numRows) && walkable(x + y * numCols);
  };
  node.links = 0;
  for (int i = 0; i < 8; ++i) {
    auto [dx, dy] = Around[i];
    bool diagonal = dx && dy;
    if (!open(node.x + dx, node.y + dy) || (diagonal && isFourWay)) continue;
    if (diagonal && !(open(node.x, node.y + dy) && open(node.x + dx, node.y))) continue;
    node.links |= 1 << i;
  }
}

void AStarUtils::rise(int slot, Entry entry) {
  for (; slot > 1 && heap_[slot / 2].f > entry.f; slot /= 2) place(slot, heap_[slot / 2]);
  place(slot, entry);
}

void AStarUtils::sink(int slot, Entry entry) {
  int count = int(heap_.size()) - 1;
  for (;;) {
    int child = slot * 2;
    if (child > count) break;
    if (child < count && heap_[child + 1].f < heap_[child].f) ++child;
    if (heap_[child].f >= entry.f) break;
    place(slot, heap_[child]);
    slot = child;
  }
  place(slot, entry);
}

// Best first. What a cell costs counts where it is entered, but is not added up on the way. A cell that was seen before
// also takes a way that is just as long, so that of equal ways the last one found is gone.
bool AStarUtils::search(int start, int end) {
  mark_ += 2;
  heap_.resize(1);
  expanded_ = 0;
  endF_ = 0;
  const int goalX = nodes_[end].x, goalY = nodes_[end].y;
  auto distance = [&](const Node& node) { return (std::abs(node.x - goalX) + std::abs(node.y - goalY)) * 10; };
  nodes_[start].g = 0;
  nodes_[start].mark = mark_ + 1;
  for (int current = start; current != end;) {
    ++expanded_;
    const Node& from = nodes_[current];
    for (unsigned links = from.links; links; links &= links - 1) {
      int i = std::countr_zero(links);
      int key = current + offsets_[i];
      Node& node = nodes_[key];
      int g = from.g + Steps[i];
      if (node.mark < mark_) {
        node.mark = mark_;
        node.g = g;
        node.from = uint8_t(i);
        heap_.emplace_back();
        rise(int(heap_.size()) - 1, {distance(node) + from.g + node.cost, key});
      } else if (g <= node.g) {
        node.g = g;
        node.from = uint8_t(i);
        if (node.mark != mark_) continue;
        Entry moved{g + distance(node) + node.cost, key};
        if (node.slot > 1 && heap_[node.slot / 2].f > moved.f)
          rise(node.slot, moved);
        else
          sink(node.slot, moved);
      }
    }
    if (heap_.size() == 1) return false;
    current = heap_[1].key;
    endF_ = heap_[1].f;
    nodes_[current].mark = mark_ + 1;
    Entry last = heap_.back();
    heap_.pop_back();
    if (heap_.size() > 1) sink(1, last);
  }
  return true;
}

List<int> AStarUtils::FindGridPath(int startKey, int endKey, const StopCon& stop) {
  if (!walkable(startKey) || !walkable(endKey) || !search(startKey, endKey)) return nullptr;
  List<int> path{endKey};
  auto& cells = path.items();
  for (int key = endKey; key != startKey;) {
    key -= offsets_[nodes_[key].from];
    if (stop && stop(nodes_[key].x, nodes_[key].y)) cells.clear();
    cells.push_back(key);
  }
  if (cells.size() > 1) cells.pop_back();
  path.Reverse();
  return path;
}

List<int> AStarUtils::WalkableRange(int startKey, int costLimit) {
  auto found = List<int>::make();
  std::vector<bool> seen(nodes_.size());
  int r = costLimit / 10;
  const Node start = nodes_[startKey];
  for (int x = std::max(start.x - r, 0); x <= std::min(start.x + r, numCols - 1); ++x) {
    for (int y = std::max(start.y - r, 0); y <= std::min(start.y + r, numRows - 1); ++y) {
      int key = x + y * numCols;
      if (key == startKey || seen[key] || !walkable(key)) continue;
      List<int> path = FindGridPath(startKey, key);
      if (path.empty() || endF_ > costLimit) continue;
      for (int cell : path) {
        if (seen[cell]) continue;
        seen[cell] = true;
        found.Add(cell);
      }
    }
  }
  return found;
}

}  // namespace Tolvaran

#include "map/a_star_utils.inc"
