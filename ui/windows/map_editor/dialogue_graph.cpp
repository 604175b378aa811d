/*
 * Shows a dialogue's nodes as boxes on a canvas and lets the player join them with lines. Both
 * nodes and boxes_ are keyed by the node's name and are filled and emptied together, while
 * showLinks throws the lines away and draws them again from each node's Links. A pull at a handle
 * goes through drag and drop to draw, which decides whether a link is added, removed or replaced.
 * bind has to come first, since the rest works on its canvas. Moved boxes reach the nodes only
 * through writePlaces.
 */
#include "ui/windows/map_editor/dialogue_graph.h"

#include <numbers>

#include "core/text/unicode.h"
#include "ui/bindings/UI_BuildingProduceBnt.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_btn_dlghandle.h"
#include "ui/windows/map_editor/dialogue_layout.h"
#include "ui/windows/map_editor/edited_folder.h"
#include "ui/windows/panels/texts.h"
#include "uikit/pointer.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

using NodeKind = emDlgNodeType;

void DialogueGraph::bind(UI::InGame::UI_dlg_blank* canvas) {
  canvas_ = canvas;
  canvas->set_opaque(true);
  if (auto pane = canvas->get_scrollPane()) {  // it only clips
    pane->set_wheelEnabled(false);
    pane->set_touchEffect(false);
  }
  // The grip is where the ground was taken: pressed at 120 with the corner at 20 it is 100, so a
  // pointer at 150 moves the corner to 50.
  canvas->onTouchBegin().add([this](UI::Event* event) { grip_ = canvas_->fromGlobal(event->position) - corner_; });
  canvas->onTouchMove().add([this](UI::Event* event) {
    if (event->initiator == canvas_) moveTo(canvas_->fromGlobal(event->position) - grip_);
  });
  pending_ = make<UI::Graph>();
  pending_->set_touchable(false);
  pending_->set_visible(false);
  canvas->m_lineroot->addChild(pending_);
}

void DialogueGraph::moveTo(Vec2 corner) {
  corner_ = corner;
  for (UI::Element* layer : {canvas_->m_lineroot.get(), canvas_->m_noderoot.get()})
    layer->setPosition(corner.x, corner.y);
}

void DialogueGraph::zoom(float share) {
  constexpr float Least = 0.3f;
  // A share of 0 gives 0.3, a half gives 0.3 + 0.7 * 0.5 = 0.65, and 1 gives full size, so the
  // boxes never shrink to nothing.
  float scale = Least + (1 - Least) * std::clamp(share, 0.f, 1.f);
  for (UI::Element* layer : {canvas_->m_lineroot.get(), canvas_->m_noderoot.get()}) layer->setScale(scale, scale);
}

// --- The boxes

void DialogueGraph::clear() {
  for (auto& [name, box] : boxes_) box->Dispose();
  boxes_.Clear();
  nodes.Clear();
  showLinks();
  moveTo({});
}

DlgNode* DialogueGraph::add(NodeKind kind, const Str& text, const Str& name, std::optional<Vec2> pixels) {
  auto node = make<DlgNode>();
  node->Type = kind;
  node->Text = text;
  node->Name = name;
  if (kind == NodeKind::Speech) node->Npc = "[TARGET]";
  if (kind == NodeKind::Option) node->Npc = "[PLAYER]";
  // Only a node without a given name gets a number, and taken ones are passed over: with 1 and 2
  // in use it becomes 3. A given name is kept, and add then replaces its former holder.
  while (node->Name.empty() || (name.empty() && nodes.ContainsKey(node->Name)))
    node->Name = std::to_string(++lastNumber_);
  add(node);
  Vec2 place = canvas_->m_noderoot->fromGlobal(pixels.value_or(Vec2()));
  if (pixels) boxes_[node->Name]->setPosition(place.x, place.y);
  return node;
}

void DialogueGraph::add(DlgNode* node) {
  Str name = node->Name;
  // Replacing also takes away the links of other nodes to this name. Links that the new node
  // brings along get their lines with the next showLinks, from layOut for instance.
  if (nodes.ContainsKey(name)) remove(name);
  nodes[name] = node;
  Ref<Box> box = Box::CreateInstance();
  boxes_[name] = box;
  canvas_->m_noderoot->addChild(box);
  box->setPosition(node->x, node->y);
  box->on(UI::EventType::DragMove).add([this] { showLinks(); });
  box->set_draggable(true);
  box->onClick().add([this, name](UI::Event* event) {
    if (event->doubleClick && onOpen) onOpen(nodes[name].get());
  });
  box->deleteButton()->onClick().set([this, name] { remove(name); });
  for (bool below : {false, true}) {
    UI::Element* handle = below ? box->lowerHandle() : box->upperHandle();
    handle->onTouchBegin().add([this] { UI::Pointer::instance().claim(canvas_); });
    handle->onTouchMove().add([this, name, below](UI::Event* event) { drag(event, name, below); });
    handle->onTouchEnd().add([this, name, below](UI::Event* event) { drop(event, name, below); });
  }
  refresh(node);
}

// As much as two lines of a box hold; a Chinese character is twice as wide as a Latin letter.
static Str beginningOf(const Str& text) {
  constexpr int Room = 32;
  size_t at = 0;
  for (int used = 0; at < text.sv().size();) {
    // Tested before the next character is read: 32 Latin letters or 16 Chinese characters stay
    // whole, and one more brings the cut. nextChar moves at by whole characters, so none is split.
    if (used >= Room) return Str(text.sv().substr(0, at)) + "…";
    used += isChinese(nextChar(text.sv(), at)) ? 2 : 1;
  }
  return text;
}

void DialogueGraph::refresh(DlgNode* node) {
  Ref<Box> box = boxes_.get(node->Name);
  if (!box) return;
  bool unnamed = node->Text.empty() || node->Text == EditedFolder::word(tr("新功能"));
  box->m_Mode->set_selectedIndex(int(node->Type));
  box->name()->set_text(node->Name);
  box->text()->set_text(beginningOf(node->Type == NodeKind::Function && unnamed ? node->NodeClass : node->Text));
  box->speaker()->set_text(node->Npc);
}

void DialogueGraph::remove(const Str& name) {
  Str gone = name;  // it may belong to what goes now
  for (auto& [other, node] : nodes) node->Links.Remove(gone);
  if (Ref<Box> box = boxes_.get(gone)) box->Dispose();
  boxes_.Remove(gone);
  nodes.Remove(gone);
  // Box and node must both be gone by now, since showLinks asks for the handles of the nodes that
  // are linked.
  showLinks();
}

void DialogueGraph::layOut(bool fresh) {
  for (auto& [name, place] : layOutDialogue(nodes, fresh)) boxes_[name]->setPosition(place.x, place.y);
  showLinks();
}

void DialogueGraph::writePlaces() {
  for (auto& [name, node] : nodes) {
    node->x = boxes_[name]->get_x();
    node->y = boxes_[name]->get_y();
  }
}

// --- The lines

Vec2 DialogueGraph::handleOf(const Str& name, bool below) const {
  Ref<Box> box = boxes_.get(name);
  UI::Element* handle = below ? box->lowerHandle() : box->upperHandle();
  return handle->toObject({handle->get_width() / 2, handle->get_height() / 2}, canvas_->m_lineroot);
}

// A line between two nodes. The element is wider than the two units that it shows, so that it is easier to hit.
void DialogueGraph::lay(UI::Graph& line, Vec2 from, Vec2 to) {
  constexpr float Reach = 10, Width = 2, Head = 5;
  static const Color Ink{0.2f, 0.16f, 0.12f, 1};
  // The line is drawn straight down and then turned around its upper end: a way of (0, 100) gives
  // 0 degrees, (100, 0) gives -90.
  Vec2 way = to - from;
  float length = way.length(), middle = Reach / 2;
  line.setSize(Reach, length);
  line.setPivot(0.5f, 0);
  // Half the width is taken off, so that the middle of the element and not its left edge sits on
  // the handle.
  line.setPosition(from.x - middle, from.y);
  line.set_rotation(std::atan2(-way.x, way.y) * 180 / std::numbers::pi_v<float>);
  line.clear();
  line.drawLine({{middle, 0}, {middle, length}}, Width, Ink);
  line.drawPolygon({{middle, length}, {middle - Head, length - 2 * Head}, {middle + Head, length - 2 * Head}}, Ink);
}

void DialogueGraph::showLinks() {
  for (auto& line : lines_) line->Dispose();
  lines_.clear();
  for (auto& [name, node] : nodes)
    for (auto& next : node->Links)
      if (nodes.ContainsKey(next)) showLink(name, next);
}

void DialogueGraph::showLink(const Str& from, const Str& to) {
  auto line = make<UI::Graph>();
  lay(*line, handleOf(from, true), handleOf(to, false));
  line->set_tooltip(tr("点击删除这条连线"));
  line->onClick().add([this, from, to] { unlink(from, to); });
  canvas_->m_lineroot->addChild(line);
  lines_.push_back(line);
}

void DialogueGraph::link(const Str& from, const Str& to) {
  Ref node = nodes.get(from);
  if (!node || node->Links.Contains(to)) return;
  node->Links.Add(to);
  showLinks();
}

bool DialogueGraph::unlink(const Str& from, const Str& to) {
  if (!nodes.get(from)->Links.Remove(Str(to))) return false;
  showLinks();
  return true;
}

void DialogueGraph::drag(UI::Event* event, const Str& name, bool fromBelow) {
  pending_->set_visible(true);
  lay(*pending_, handleOf(name, fromBelow), canvas_->m_lineroot->fromGlobal(event->position));
}

void DialogueGraph::drop(UI::Event* event, const Str& name, bool fromBelow) {
  pending_->set_visible(false);
  // The hit may be a text inside a box, so the search climbs until it finds the box; over bare
  // ground nothing happens.
  for (UI::Element* over = UI::Pointer::instance().hit(event->position); over; over = over->get_parent())
    if (auto box = as<Box>(over)) {
      Str other = box->name()->get_text();
      // Pulled from the upper handle, the link runs the other way: the box it is dropped on
      // becomes the source.
      return fromBelow ? draw(name, other) : draw(other, name);
    }
}

// A node leads only to nodes of one kind: a link to another kind replaces its earlier links.
void DialogueGraph::draw(const Str& from, const Str& to) {
  if (from == to || unlink(from, to)) return;
  Ref<DlgNode> source = nodes[from], target = nodes[to];
  // The first link stands for all of them, as they lead to nodes of the same kind.
  DlgNode* first = source->Links.empty() ? nullptr : nodes.get(source->Links[0]).get();
  emLineResult result = DlgMgr::CheckLink(source->Type, first ? first->Type : NodeKind::None, target->Type);
  if (result == emLineResult::None) return;
  if (result != emLineResult::Add) source->Links.Clear();
  // A new link from A to B takes away one from B to A, so drawing can't make the two lead to each
  // other.
  target->Links.Remove(from);
  link(from, to);
}

}  // namespace Tolvaran
