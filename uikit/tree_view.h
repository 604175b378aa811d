#pragma once
#include "uikit/list_view.h"

namespace Tolvaran::UI {

class TreeView;

class TreeNode : public Object {
  GAME_CLASS(TreeNode)
 public:
  explicit TreeNode(bool folder = false, const Str& cell = {}) : folder_(folder), cellKind_(cell) {}
  ~TreeNode() override;

  int id = 0;  // free for the window's code, with the four slots
  Value data, data2, data3, data4;

  bool get_isFolder() const { return folder_; }
  bool get_expanded() const { return expanded_; }
  void set_expanded(bool v);
  int get_level() const;  // 0: directly below the root
  TreeNode* get_parent() const { return parent_; }
  Component* get_cell() const { return cell_; }  // null while it cannot be seen
  int get_childCount() const { return int(children_.size()); }
  TreeNode* getChildAt(int index) const { return children_.at(index); }
  void addChild(TreeNode* child) { addChildAt(child, get_childCount()); }
  void addChildAt(TreeNode* child, int index);
  void removeChild(TreeNode* child);
  void removeChildren();

 private:
  friend class TreeView;
  TreeView* tree() const;

  BORROWED TreeNode* parent_ = nullptr;
  BORROWED TreeView* tree_ = nullptr;  // of the root node
  std::vector<Ref<TreeNode>> children_;
  Ref<Component> cell_;
  bool folder_ = false, expanded_ = false;
  Str cellKind_;
};

// One cell for each node that can be seen. Cells may have the controllers "expanded" and "leaf" and the child "indent".
class TreeView : public ListView {
  GAME_CLASS(TreeView)
 public:
  TreeView();
  ~TreeView() override;

  TreeNode* get_rootNode() const { return root_; }
  int get_indent() const { return indent_; }
  void set_indent(int v) { indent_ = v; }
  Fn<void(TreeNode*, Component*)> nodeRenderer;
  Fn<void(TreeNode*, bool)> nodeWillExpand;
  TreeNode* nodeOf(Element* cell) const;
  TreeNode* get_selectedNode() const;
  void selectNode(TreeNode* node, bool scrollThere = false);
  void expandAll(TreeNode* from = nullptr) { setExpanded(from ? from : root_.get(), true); }
  void collapseAll(TreeNode* from = nullptr) { setExpanded(from ? from : root_.get(), false); }
  void refresh();
  Listeners& onExpand() { return on(EventType::Expand); }

 protected:
  friend class TreeNode;
  void onDispose() override;

 private:
  void setExpanded(TreeNode* node, bool v);
  void show(TreeNode& node, int level, int& index);
  void dropCells(TreeNode& node);
  void expandClicked(Event* event);

  Ref<TreeNode> root_;
  int indent_ = 16;
};

}  // namespace Tolvaran::UI
