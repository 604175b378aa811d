/*
 * Draws a draft as hexagon views with chain lines between them, and turns pointer events back into
 * cells. Most of it hangs on show, which keeps the shape, rebuilds cells_ in the draft's node
 * order, reuses or disposes the views in zNode and redraws the chains. Node numbers in shape_,
 * pointedAt_ and toRemove_ are indexes into cells_, so draft and shape must describe the same
 * plan. The callbacks are called as they are, so the owner has to set them before the pointer
 * reaches the map.
 */
#include "ui/windows/formations/zhen_map_view.h"

#include "npc/npc.h"
#include "practice/formations/chain_lines.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_ZhenMainMap.h"
#include "ui/bindings/UI_bnt_zhenmainplane.h"
#include "ui/windows/formations/wnd_zhen_node_tip.h"
#include "uikit/pointer.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

using Nodes = UIZhenNodeExtension;

constexpr Color GridColour{0.85f, 0.72f, 0.47f, 0.13f}, ChainColour{0.45f, 0.8f, 1, 1};
constexpr Color PointedColour{1, 0.85f, 0.4f, 1}, RemovalColour{1, 0.35f, 0.25f, 1};

void ZhenMapView::OnInit() {
  auto& map = *UIInfo->m_zhenmap;
  auto& plane = *map.m_zhenmain;
  grid_ = ZhenGrid({plane.get_width(), plane.get_height()});
  map.get_scrollPane()->set_touchEffect(false);  // it only clips: a pane scrolls along one axis, the map along both
  map.get_scrollPane()->set_wheelEnabled(false);
  map.m_lineGraph->set_touchable(false);
  plane.set_opaque(true);
  direNode = addView(Nodes::Marker);
  hovered_ = addView(Nodes::Hovered);
  // OnUpdate asks whether the pointer is over the plane itself, so these two must not catch it.
  for (auto& view : {direNode, hovered_}) view->set_touchable(false);

  plane.onClick().add([this](UI::Event* event) {
    if (auto cell = cellAt(event->position)) onClick(*cell);
  });
  plane.onRightClick().add([this](UI::Event* event) {
    if (auto cell = cellAt(event->position)) onRemove(*cell);
  });
  plane.onTouchBegin().add([this](UI::Event* event) { pressedAt_ = lastPointer_ = event->position; });
  plane.onTouchMove().add(this, &ZhenMapView::pan);
}

void ZhenMapView::OnHide() {
  // With an empty draft no view is wanted, so show disposes those that are left; no shape is
  // needed, as there is no node to look up in it.
  show(ZhenDraft(), nullptr, false);
  mark({});
}

// --- The pointer

std::optional<ZhenCell> ZhenMapView::cellAt(Vec2 pixels) const {
  return grid_.cellAt(UIInfo->m_zhenmap->m_zhenmain->fromGlobal(pixels));
}

// x and y are those of ZhenCell, not its column and row. Going through the plane takes the current
// panning into account.
Vec2 ZhenMapView::PixelsOf(int x, int y) const {
  return UIInfo->m_zhenmap->m_zhenmain->toGlobal(grid_.centreOf({x, y}));
}

void ZhenMapView::OnUpdate() {
  auto& pointer = UI::Pointer::instance();
  auto cell = pointer.over() == UIInfo->m_zhenmap->m_zhenmain ? cellAt(pointer.position()) : std::nullopt;
  // A cell that has a view of its own, for a node or an offered place, isn't highlighted.
  hovered_->set_visible(cell && !zNode.contains(cell->key()));
  if (cell) moveTo(hovered_, *cell);
}

void ZhenMapView::pan(UI::Event* event) {
  constexpr float StillAClick = 8, Pace = 0.8f;
  auto& map = *UIInfo->m_zhenmap;
  auto& pointer = UI::Pointer::instance();
  // Within 8 pixels of where it was pressed, the pointer may still be making a click; once it is
  // claimed, short moves pan as well. lastPointer_ stays at the press until then, so the first
  // step covers the whole way: 10 pixels move the map by 8.
  if (event->button != 0 || (!pointer.claimed() && (event->position - pressedAt_).length() < StillAClick)) return;
  pointer.claim(&map);
  const Vec2 way = event->position - std::exchange(lastPointer_, event->position);
  SetMapPosition(Vec2{map.m_size->get_x(), map.m_size->get_y()} + way * Pace);
}

void ZhenMapView::SetMapPosition(Vec2 offset) {
  auto& map = *UIInfo->m_zhenmap;
  // A map 800 wide over layers 2000 wide allows x from -1200 to 0. The layers get the same
  // position, or nodes and lines would come apart.
  const float x = std::max(std::min(offset.x, 0.f), map.get_width() - map.m_size->get_width());
  const float y = std::max(std::min(offset.y, 0.f), map.get_height() - map.m_size->get_height());
  for (Element* layer : std::initializer_list<Element*>{map.m_size, map.m_zhenmain, map.m_lineGraph})
    layer->setPosition(x, y);
}

void ZhenMapView::lookAt(ZhenCell cell) {
  auto& map = *UIInfo->m_zhenmap;
  SetMapPosition(Vec2{map.get_width() / 2, map.get_height() / 2} - grid_.centreOf(cell));
}

// --- Nodes

ZhenMapView::NodeView* ZhenMapView::addView(Nodes::State state) {
  Ref<NodeView> view = NodeView::CreateInstance();
  const float scale = ZhenGrid::NodeSize / view->get_width();
  view->setScale(scale, scale);
  view->m_state->set_selectedIndex(state);
  view->set_visible(false);
  UIInfo->m_zhenmap->m_zhenmain->addChild(view);
  return view;
}

void ZhenMapView::moveTo(NodeView* view, ZhenCell cell) {
  const Vec2 centre = grid_.centreOf(cell);
  view->setPosition(centre.x - ZhenGrid::NodeSize / 2, centre.y - ZhenGrid::NodeSize / 2);
}

ZhenMapView::NodeView* ZhenMapView::viewAt(ZhenCell cell) {
  Ref<NodeView>& view = zNode[cell.key()];
  if (view) return view;
  view = addView(Nodes::Selectable);
  view->set_visible(true);
  moveTo(view, cell);

  // point refers to the member passed as node, pointedAt_ or toRemove_, so it stays valid after
  // follow has returned. The handlers remember the cell and look up its index when the pointer
  // arrives, because indexes can shift with each show; an offered cell isn't in cells_ and gives
  // -1.
  auto follow = [this, cell](Element* part, int& node) {
    auto point = [this, &node](int index) {
      node = index < int(cells_.size()) ? index : -1;
      drawChains();
      onRemovalPreview(toRemove_);
    };
    part->onRollOver().add([this, point, cell] { point(int(std::ranges::find(cells_, cell) - cells_.begin())); });
    part->onRollOut().add([point] { point(-1); });
  };
  follow(view->upperArea(), pointedAt_);
  follow(view->lowerArea(), pointedAt_);
  follow(view->m_cancel, toRemove_);
  view->m_cancel->onClick().add([this, cell](UI::Event* event) {
    // Otherwise the click would go on to the plane, which would call onClick for the same cell.
    event->stop();
    onRemove(cell);
  });
  return view;
}

void ZhenMapView::showNode(const ZhenDraft& draft, int index, bool inScheme) {
  const ZhenCell cell = cells_[index];
  const ZhenNodeUIInfo& node = *draft.at(cell);
  NodeView* view = viewAt(cell);
  view->m_state->set_selectedIndex(inScheme ? Nodes::InScheme : Nodes::InShape);
  // Labels of links that stand already don't pop up again.
  const bool asBefore = view->get_data().toText() == node.def->Name && view->m_rot->get_selectedIndex() == node.rot;
  if (!asBefore) Nodes::InitNode(view, node.def, node.rot);
  Nodes::InitNodeNpc(view, node.npc);
  Nodes::SetTip(view, [this, cell] { return placeForTip(cell); });
  for (int pos : node.def->get_SlotPos()) {
    // The linked node may come later in the draft than this one, which is why show fills cells_
    // completely before it calls showNode.
    const int other = shape_->GetNodePosLinkNodeIdx(index, pos);
    Ref<SlotMatchExtra> how = shape_->node_link_matchextrainfo.get(index, pos);
    const bool idle = how && how->matchType == GameDefine::ZhenNodeSlotMatchType::MathWithoutEffect;
    const auto mark = other < 0 ? Nodes::Open : idle ? Nodes::WithoutEffect : Nodes::Linked;
    // Both ends of a link pass here; comparing the keys lets just one of them carry the label.
    Nodes::markSlot(view, pos, mark, mark == Nodes::Linked && cell.key() < cells_[other].key());
  }
}

// Views are sent to the bottom in rising order of their keys, so keys 1, 2 and 3 end up as 3, 2, 1
// from the bottom.
void ZhenMapView::show(const ZhenDraft& draft, ZhenShape* shape, bool inScheme) {
  shape_ = shape;
  // The old index is translated through the old cells_, so this must happen before they are
  // cleared.
  pointedAt_ = pointedAt_ < 0 ? -1 : draft.indexOf(cells_[pointedAt_]);  // the pointer hasn't moved
  toRemove_ = -1;
  Wnd_ZhenNodeTip::close();
  cells_.clear();
  for (int i = 0; i < draft.count(); ++i) cells_.push_back(draft.cellOf(i));

  std::set<int> wanted;
  for (int i = 0; i < draft.count(); ++i) {
    showNode(draft, i, inScheme);
    wanted.insert(cells_[i].key());
    const ZhenNodeUIInfo& node = *draft.at(cells_[i]);
    for (int pos : node.def->get_SlotPos()) {
      // A slot that faces a free cell on the grid offers that cell. If several nodes offer the
      // same one, viewAt returns the same view and wanted holds its key once.
      const ZhenCell next = cells_[i].beside(GameDefine::RotateZhenSlotPos(pos, node.rot));
      if (inScheme || !grid_.contains(next) || draft.at(next)) continue;
      viewAt(next)->m_state->set_selectedIndex(Nodes::Selectable);
      Nodes::CleanUpData(viewAt(next));
      wanted.insert(next.key());
    }
  }
  std::erase_if(zNode, [&](auto& entry) {
    if (!wanted.contains(entry.first)) entry.second->Dispose();
    return entry.second->get_disposed();
  });
  // The label of a link is drawn by the node with the smaller key, which must therefore lie on top.
  for (auto& [key, view] : zNode) view->get_parent()->setChildIndex(view, 0);
  drawChains();
}

// A node shows the mark on its own view, while an empty cell gets direNode moved onto it. Without
// a cell both are hidden.
void ZhenMapView::mark(std::optional<ZhenCell> cell) {
  const bool onNode = cell && std::ranges::count(cells_, *cell);
  for (auto& [key, view] : zNode) view->m_waitset->set_visible(onNode && key == cell->key());
  direNode->set_visible(cell && !onNode);
  if (cell) moveTo(direNode, *cell);
}

void ZhenMapView::offerRemoval(std::optional<ZhenCell> cell) {
  for (auto& [key, view] : zNode) view->m_showclose->set_selectedIndex(cell && key == cell->key());
}

// viewAt would create a view for a cell that has none, so this belongs after the show that draws
// the node.
void ZhenMapView::playTurn(ZhenCell cell) { viewAt(cell)->m_t0->play(); }

// --- Lines

void ZhenMapView::drawGrid() {
  for (ZhenCell cell : grid_.cells()) {
    const auto corners = grid_.cornersOf(cell);
    std::vector<Vec2> outline(corners.begin(), corners.end());
    outline.push_back(corners[0]);
    UIInfo->m_zhenmap->m_size->drawLine(outline, 1, GridColour);
  }
}

// A bright thread in a faint glow
void ZhenMapView::drawChain(UI::Graph* layer, const std::vector<int>& nodes, Color colour) {
  if (nodes.size() < 2) return;
  std::vector<Vec2> points;
  for (int node : nodes) points.push_back(grid_.centreOf(cells_[node]));
  // The widest and faintest stroke comes first, so that the bright one ends on top.
  for (auto [width, alpha] : {std::pair{22.f, 0.12f}, {11.f, 0.25f}, {3.f, 0.9f}})
    layer->drawLine(points, width, {colour.r, colour.g, colour.b, alpha});
}

// Grid and chains share the lower layer, so each change of a chain means clearing and drawing
// both. Without a shape just the grid is left.
void ZhenMapView::drawChains() {
  UI::Graph *below = UIInfo->m_zhenmap->m_size, *above = UIInfo->m_zhenmap->m_lineGraph;
  below->clear();
  above->clear();
  drawGrid();
  if (!shape_ || !shape_->chains) return;

  ChainLines all, cut;
  for (auto& chain : shape_->chains) drawChain(below, all.next(chain), ChainColour);
  // A second pass, so that no ordinary chain is drawn over the removal colour. Index 0, the main
  // node, gets no such preview.
  for (auto& chain : shape_->chains)
    if (toRemove_ > 0 && chain.Contains(toRemove_))
      drawChain(below, cut.next(chain, chain.IndexOf(toRemove_)), RemovalColour);
  // A negative entry in shortest_chain_idx means that the node has no chain to highlight.
  if (pointedAt_ < 0 || shape_->shortest_chain_idx[pointedAt_] < 0) return;
  const List<int> chain = shape_->chains[shape_->shortest_chain_idx[pointedAt_]];
  drawChain(above, ChainLines().next(chain, 0, chain.IndexOf(pointedAt_)), PointedColour);
}

}  // namespace Tolvaran

#include "ui/windows/formations/zhen_map_view.inc"
