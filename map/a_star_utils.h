#pragma once
// Searches paths over the cells of the map. Each cell has a cost; 0 and costs from 100 on block it. The next cell is
// one of the eight around, but never across the corner of a blocked one.
#include "map/per_cell.h"

namespace Tolvaran {

constexpr int UnseenCost = 1000;  // what a cell costs more that nobody has seen

class AStarUtils : public Object {
  GAME_CLASS(AStarUtils)
 public:
  using StopCon = Fn<bool(int, int)>;

  AStarUtils(int numCols, int numRows, int cost, bool isFourWay = false);

  bool exists(int key) const { return size_t(key) < nodes_.size(); }
  bool walkable(int key) const { return size_t(key) < open_.size() && open_[key]; }
  HIDDEN const std::vector<uint8_t>& open() const { return open_; }  // whether each cell is walkable
  int cost(int key) const { return nodes_[key].cost; }
  // Whether the cell was blocked or opened by it.
  bool setCost(int key, int cost);
  int linkCount(int key) const { return std::popcount(nodes_[key].links); }
  HIDDEN uint8_t links(int key) const { return nodes_[key].links; }

  // The cells after the start up to the end; null if there is no way. A stop cuts the path at the first cell from the
  // start on, the end left out, at which stop(x, y) holds.
  List<int> FindGridPath(int startKey, int endKey, const StopCon& stop = {});
  // The cells that can be walked to within this cost.
  List<int> WalkableRange(int startKey, int costLimit);

  HIDDEN int expanded() const { return expanded_; }  // cells of the last search

 private:
  static bool passable(int cost) { return cost != 0 && cost < 100; }

  struct Node {
    int g;
    int mark;  // of the search that saw it last; odd: it is done
    int slot;  // in the heap
    int16_t x, y;
    int16_t cost;
    uint8_t links;  // one bit for each neighbour that can be walked to
    uint8_t from;   // the neighbour step that led here
  };
  struct Entry {
    int f, key;
  };
  class Heap;

  void refreshLinks(int key);
  bool search(int start, int end);

  int numCols, numRows;
  bool isFourWay;
  int offsets_[8];
  int mark_ = 0;
  int endF_ = 0;  // of the last search's end
  int expanded_ = 0;
  PerCell<Node> nodes_;
  PerCell<uint8_t> open_;       // the cells whose cost lets pass, close together for those who only ask for that
  std::vector<Entry> entries_;  // room for the heap
};

}  // namespace Tolvaran
