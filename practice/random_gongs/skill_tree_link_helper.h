#pragma once

namespace Tolvaran {

// The lines between the nodes of a skill tree. Each cell has eight strokes; rows count from 1, columns from 0.
class SkillTreeLinkHelper {
 public:
  static constexpr int Rows = 5, Columns = 12;

  void Set(int lv, int idx, int pos, int v) { cells_.at(lv - 1).at(idx).at(pos - 1) = char(v); }
  // Up the first node's column, then along the row under the second.
  void MarkLink(int fromLevel, int fromIndex, int toLevel, int toIndex);
  bool hasLine(int lv, int idx) const;
  Str GetLineStr(int lv, int idx) const;  // "1,0,1,0,1,1,0,0"

 private:
  using Cell = std::array<char, 8>;
  Cell at(int lv, int idx) const;

  std::array<std::array<Cell, Columns>, Rows> cells_{};
};

}  // namespace Tolvaran
