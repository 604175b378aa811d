/*
 * Works out where the boxes of a dialogue stand, in two depth-first walks along the links from
 * DialogueStart. count gives the nodes their rows and tallies the boxes of a row; the constructor
 * takes the width from the fullest row; place then turns row and tally into coordinates, so it can
 * run only after count has finished.
 */
#include "ui/windows/map_editor/dialogue_layout.h"

namespace Tolvaran {

namespace {

constexpr Vec2 BoxSize{150, 90}, Gap{10, 20};
constexpr float LeastWidth = 500;  // in which the rows are centred

class DialogueLayout {
 public:
  DialogueLayout(const Dict<Str, Ref<DlgNode>>& nodes, bool fresh) : nodes_(nodes), fresh_(fresh) {
    count(DialogueStart, 0);
    int widest = 0;
    for (auto& [row, boxes] : boxesIn_) widest = std::max(widest, boxes);
    width_ = std::max(BoxSize.x * float(widest) + Gap.x * float(widest - 1), LeastWidth);
    // Both walks share this set, which ends loops in the links; uncleared, place would stop at the
    // first node.
    followed_.Clear();
    place(DialogueStart);
  }

  Dict<Str, Vec2> places = Dict<Str, Vec2>::make();

 private:
  // A node that is reached again further down moves there; the nodes after it stay.
  void count(const Str& name, int row) {
    if (!nodes_.get(name)) return;
    int& own = rowOf_[name];
    if (row >= own) {
      if (int before = std::exchange(own, row); before != 0 && boxesIn_.get(before) > 0) --boxesIn_[before];
    }
    ++boxesIn_[row];
    if (!followed_.Add(name)) return;
    for (auto& next : nodes_.get(name)->Links) count(next, row + 1);
  }

  void place(const Str& name) {
    Ref node = nodes_.get(name);
    if (!node) return;
    int row = rowOf_.get(name), before = placedIn_[row]++;
    // Two boxes in a row of width 500 get x 170 and 330, equally far from the middle; row 1 gets y
    // 200.
    if (!fresh_ && node->x != 0 && node->y != 0)
      places[name] = {node->x, node->y};
    else
      places[name] = {((BoxSize.x + Gap.x) * float(2 * before - boxesIn_.get(row) + 1) + width_) * 0.5f,
                      Gap.y * float(row) + BoxSize.y * float(row + 1)};
    if (!followed_.Add(name)) return;
    for (auto& next : node->Links) place(next);
  }

  const Dict<Str, Ref<DlgNode>>& nodes_;
  bool fresh_;
  float width_ = 0;
  Dict<Str, int> rowOf_;
  Dict<int, int> boxesIn_, placedIn_;
  Set<Str> followed_ = Set<Str>::make();
};

}  // namespace

Dict<Str, Vec2> layOutDialogue(const Dict<Str, Ref<DlgNode>>& nodes, bool fresh) {
  return DialogueLayout(nodes, fresh).places;
}

}  // namespace Tolvaran
