#include "uikit/tree_view.h"

#include "uikit/button.h"

namespace Tolvaran::UI {

// --- Nodes

TreeNode::~TreeNode() {
  for (auto& child : children_) child->parent_ = nullptr;
}

TreeView* TreeNode::tree() const {
  auto top = this;
  while (top->parent_) top = top->parent_;
  return top->tree_;
}

int TreeNode::get_level() const {
  int level = -1;
  for (auto p = parent_; p; p = p->parent_) ++level;
  return level;
}

void TreeNode::set_expanded(bool v) {
  if (!folder_ || expanded_ == v) return;
  auto view = tree();
  if (view && view->nodeWillExpand) view->nodeWillExpand(this, v);
  expanded_ = v;
  if (view) {
    view->refresh();
    view->send(EventType::Expand, Value(this));
  }
}

void TreeNode::addChildAt(TreeNode* child, int index) {
  Ref<TreeNode> held = child;
  if (child->parent_) child->parent_->removeChild(child);
  if (child->parent_) return;  // who heard of it has put it elsewhere
  for (auto above = this; above; above = above->parent_)
    if (above == child) throw std::invalid_argument("a node can't hold itself");
  child->parent_ = this;
  children_.insert(children_.begin() + std::clamp(index, 0, get_childCount()), held);
  folder_ = true;
  if (auto view = tree()) view->refresh();
}

void TreeNode::removeChild(TreeNode* child) {
  auto found = std::find(children_.begin(), children_.end(), child);
  if (found == children_.end()) return;
  children_.erase(found);
  child->parent_ = nullptr;
  auto view = tree();
  if (!view) return;
  view->dropCells(*child);
  view->refresh();
}

void TreeNode::removeChildren() {
  const auto all = children_;
  for (size_t i = all.size(); i-- > 0;) removeChild(all[i]);
}

// --- View

TreeView::TreeView() {
  root_ = make<TreeNode>(true);
  root_->tree_ = this;
  root_->expanded_ = true;
}

TreeView::~TreeView() {
  if (root_) root_->tree_ = nullptr;
}

TreeNode* TreeView::nodeOf(Element* cell) const {
  std::vector<TreeNode*> open{root_};
  while (!open.empty()) {
    auto node = open.back();
    open.pop_back();
    if (cell && node->cell_ == cell) return node;
    for (auto& child : node->children_) open.push_back(child);
  }
  return nullptr;
}

TreeNode* TreeView::get_selectedNode() const {
  int index = get_selectedIndex();
  return index < 0 ? nullptr : nodeOf(getChildAt(index));
}

void TreeView::selectNode(TreeNode* node, bool scrollThere) {
  for (auto p = node->parent_; p && p != root_; p = p->parent_) p->set_expanded(true);
  refresh();
  if (node->cell_) addSelection(getChildIndex(node->cell_), scrollThere);
}

void TreeView::setExpanded(TreeNode* node, bool v) {
  if (node != root_) node->set_expanded(v);
  for (auto& child : std::vector(node->children_)) setExpanded(child, v);
}

void TreeView::refresh() {
  int index = 0;
  for (auto& child : std::vector(root_->children_)) show(*child, 0, index);
}

void TreeView::show(TreeNode& node, int level, int& index) {
  Ref<TreeNode> held = &node;
  if (!node.cell_) {
    node.cell_ = addItemFromPool(node.cellKind_);
    if (!node.cell_) return;
    if (auto indent = node.cell_->getChild("indent")) indent->set_width(float(level * indent_));
    if (auto button = node.cell_->getChild("expandButton")) button->onClick().set(this, &TreeView::expandClicked);
    if (nodeRenderer) nodeRenderer(&node, node.cell_);
    if (!node.cell_ || node.cell_->get_parent() != this) return;  // who heard of it has taken it away
  }
  setChildIndex(node.cell_, index++);
  if (auto c = node.cell_->getController("expanded")) c->set_selectedIndex(node.expanded_);
  if (auto c = node.cell_->getController("leaf")) c->set_selectedIndex(!node.folder_);
  for (auto& child : std::vector(node.children_))
    if (node.expanded_)
      show(*child, level + 1, index);
    else
      dropCells(*child);
}

void TreeView::dropCells(TreeNode& node) {
  for (size_t i = 0; i < node.children_.size(); ++i) dropCells(*node.children_[i]);
  if (Ref<Component> cell = std::exchange(node.cell_, nullptr)) removeChildToPool(cell);
}

void TreeView::expandClicked(Event* event) {
  for (Element* e = event->sender; e; e = e->get_parent())
    if (auto node = nodeOf(e)) return node->set_expanded(!node->get_expanded());
}

void TreeView::onDispose() {
  root_->tree_ = nullptr;
  ListView::onDispose();
}

}  // namespace Tolvaran::UI

#include "uikit/tree_view.inc"
