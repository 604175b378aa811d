#pragma once
#include "core/state/puts_back.h"
#include "ui/bindings/UI_ResTreeNode.h"
#include "ui/framework/misc.h"

namespace Tolvaran {

// Writes a tree into a list from the top, into the cells that are there; those left over go when it ends.
class TreeViewRes {
 public:
  explicit TreeViewRes(UI::ListView& list) : list_(list) {}

  // Level 1 is the outermost.
  UI::InGame::UI_ResTreeNode& addNode(int level) {
    constexpr int Indent = 12;
    auto& cell = *Misc::GetOrAddChild<UI::InGame::UI_ResTreeNode>(&list_, rows_++);
    cell.m_indent->set_width(float(Indent * (level - 1)));
    return cell;
  }

 private:
  UI::ListView& list_;
  int rows_ = 0;
  AtEnd<> end_{[this] {
    if (rows_ < list_.get_childCount()) list_.removeChildrenToPool(rows_);
  }};
};

}  // namespace Tolvaran
