#include "map/a_star_utils.h"

#include <climits>

#include "map/grid_mgr.h"

namespace Tolvaran {

class Node;

// Neighbours in the order in which a search looks at them: column by column.
constexpr int8_t Around[8][2] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}};
constexpr int Straight = 10 + 1, Diagonal = 20 + 2;
constexpr int Steps[8] = {Diagonal, Straight, Diagonal, Straight, Straight, Diagonal, Straight, Diagonal};

// Cells note their column and row in few bits, and links lead on without another look at the border.
static int sideOf(int cells) {
  if (cells < 0 || cells > INT16_MAX) throw std::invalid_argument("no map has so many cells side by side");
  return cells;
}

AStarUtils::AStarUtils(int numCols, int numRows, int cost, bool isFourWay)
    : numCols(sideOf(numCols)),
      numRows(sideOf(numRows)),
      isFourWay(isFourWay),
      nodes_(numCols * numRows),
      open_(nodes_.size(), passable(cost)),
      entries_(nodes_.size() + 2) {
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
  open_[key] = !before;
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

// The smallest f is on top, in slot 1; equal ones never pass each other. It lives in the registers of one search.
// Before the first entry and after the last stand guards, so that neither end needs a test.
class AStarUtils::Heap {
 public:
  Heap(Entry* entries, Node* nodes) : entries_(entries), nodes_(nodes) { entries_[0].f = INT_MIN; }

  bool empty() const { return count_ == 0; }

  void push(Entry entry) {
    rise(++count_, entry);
    entries_[count_ + 1].f = INT_MAX;
  }
  void change(int slot, Entry entry) {
    if (entries_[slot / 2].f > entry.f) return rise(slot, entry);
    for (int child; slot * 2 <= count_ && entries_[child = smallerChild(slot)].f < entry.f; slot = child)
      place(slot, entries_[child]);
    place(slot, entry);
  }
  // The last entry mostly belongs far down. So the gap sinks to the bottom unasked, and the entry rises from there.
  Entry pop() {
    Entry top = entries_[1], last = entries_[count_];
    entries_[count_--].f = INT_MAX;
    if (empty()) return top;
    int slot = 1;
    for (int child; slot * 2 <= count_; slot = child) place(slot, entries_[child = smallerChild(slot)]);
    for (; entries_[slot / 2].f >= last.f; slot /= 2) place(slot, entries_[slot / 2]);
    place(slot, last);
    return top;
  }

 private:
  int smallerChild(int slot) const { return slot * 2 + (entries_[slot * 2 + 1].f < entries_[slot * 2].f); }
  void rise(int slot, Entry entry) {
    for (; entries_[slot / 2].f > entry.f; slot /= 2) place(slot, entries_[slot / 2]);
    place(slot, entry);
  }
  void place(int slot, Entry entry) {
    entries_[slot] = entry;
    nodes_[entry.key].slot = slot;
  }

  Entry* entries_;
  Node* nodes_;
  int count_ = 0;
};

// Best first. What a cell costs counts where it is entered, but is not added up on the way. A cell that was seen before
// also takes a way that is just as long, so that of equal ways the last one found is gone.
bool AStarUtils::search(int start, int end) {
  const int seen = mark_ += 2, done = seen + 1;
  Node* const nodes = nodes_.data();
  Heap open(entries_.data(), nodes);
  expanded_ = 0;
  endF_ = 0;
  const int goalX = nodes[end].x, goalY = nodes[end].y;
  auto distance = [&](const Node& node) { return (std::abs(node.x - goalX) + std::abs(node.y - goalY)) * 10; };
  nodes[start].g = 0;
  nodes[start].mark = done;
  for (int current = start; current != end;) {
    ++expanded_;
    const int before = nodes[current].g;
    for (unsigned links = nodes[current].links; links; links &= links - 1) {
      int i = std::countr_zero(links);
      int key = current + offsets_[i];
      Node& node = nodes[key];
      int g = before + Steps[i];
      if (node.mark < seen) {
        node.mark = seen;
        node.g = g;
        node.from = uint8_t(i);
        open.push({distance(node) + before + node.cost, key});
      } else if (g <= node.g) {
        node.g = g;
        node.from = uint8_t(i);
        if (node.mark == seen) open.change(node.slot, {g + distance(node) + node.cost, key});
      }
    }
    if (open.empty()) return false;
    Entry best = open.pop();
    current = best.key;
    endF_ = best.f;
    nodes[current].mark = done;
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
