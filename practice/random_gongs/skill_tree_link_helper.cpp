/*
 * Keeps lines as strokes set cell by cell: MarkLink writes them, and GetLineStr turns a cell into
 * text for the node that stands there.
 */
#include "practice/random_gongs/skill_tree_link_helper.h"

namespace Tolvaran {

namespace {
enum Stroke { Entering = 1, Passing = 3, Leaving = 5, Rightwards = 6, Onwards = 7, Leftwards = 8 };
constexpr int Line = 1, Arrow = 2;
}  // namespace

void SkillTreeLinkHelper::MarkLink(int fromLevel, int fromIndex, int toLevel, int toIndex) {
  if (fromLevel >= toLevel) return;
  // The row under the second node takes the sideways part. From row 1, column 2 to row 3, column
  // 4, the line climbs through row 2, column 2, turns right there and ends in an arrow at row 2,
  // column 4.
  const int last = toLevel - 1;
  Set(fromLevel, fromIndex, Leaving, Line);
  for (int row = fromLevel; row < last; ++row) {
    Set(row, fromIndex, Onwards, Line);
    for (Stroke stroke : {Entering, Passing, Leaving}) Set(row + 1, fromIndex, stroke, Line);
  }
  Set(last, toIndex, Onwards, Arrow);
  for (int column = std::min(fromIndex, toIndex); column < std::max(fromIndex, toIndex); ++column) {
    Set(last, column, Rightwards, Line);
    Set(last, column + 1, Leftwards, Line);
  }
}

SkillTreeLinkHelper::Cell SkillTreeLinkHelper::at(int lv, int idx) const {
  return lv >= 1 && lv <= Rows && idx >= 0 && idx < Columns ? cells_[lv - 1][idx] : Cell{};
}

bool SkillTreeLinkHelper::hasLine(int lv, int idx) const { return at(lv, idx) != Cell{}; }

Str SkillTreeLinkHelper::GetLineStr(int lv, int idx) const {
  std::string text;
  for (char stroke : at(lv, idx)) text += {char('0' + stroke), ','};
  text.pop_back();
  return text;
}

}  // namespace Tolvaran
