// The editor's first page: the list of shapes, and what can be done with the picked one.
#include "core/text/string_util.h"
#include "npc/npc.h"
#include "online/comments/comment_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_WindRButton.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/bindings/UI_ZhenShapeNode.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/formations/wnd_create_zhen.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

void Wnd_CreateZhen::InitShapeList() {
  auto& ui = *UIInfo;
  ui.shapes()->itemRenderer = [this](int row, Element* entry) { renderShape(row, entry); };
  ui.shapes()->setVirtual();
  ui.shapes()->onClickItem().add([this](UI::Event* event) {
    auto shape = clickedEntry<Element>(event)->get_data().to<ZhenShape*>();
    // The first row carries a null shape, and opens the editor with id 0, an empty draft.
    shape ? showShapePanel(shape) : openFromList(0);
  });
  ui.m_addshape->onClick().add(this, &Wnd_CreateZhen::createEmptyShape);
  ui.renameButton()->onClick().add(this, &Wnd_CreateZhen::renameShape);
  ui.copyButton()->onClick().add(this, &Wnd_CreateZhen::copyShape);
  ui.deleteButton()->onClick().add(this, &Wnd_CreateZhen::deleteShape);
  ui.openButton()->onClick().add([this] { openFromList(picked_->ID); });
}

void Wnd_CreateZhen::openFromList(int id) {
  afterAskingToSave([this, id] { SelectShapeID(id); });
}

// Lists the shapes: those of secret arts first, then the newest.
void Wnd_CreateZhen::RefreshShapeList() {
  shapes_.clear();
  for (auto& [id, shape] : ZhenMgr::Instance->m_mapZhenShape)
    if (!shape->Enemy) shapes_.push_back(shape);
  // Descending by nSystem, then by ID: (1, 3) comes before (0, 9), and that before (0, 4).
  std::ranges::sort(shapes_, std::greater(), [](ZhenShape* shape) { return std::pair(shape->nSystem, shape->ID); });
  // One row more than there are shapes: row 0 is the entry for a new one, and row 1 shows
  // shapes_[0].
  UIInfo->shapes()->set_numItems(int(shapes_.size()) + 1);
}

void Wnd_CreateZhen::renderShape(int row, Element* entry) {
  // The list is virtual and reuses its entries, so each property has to be set for both kinds of
  // row, or the last shape's would remain.
  auto& item = *as<UI::InGame::UI_ZhenShapeNode>(entry);
  ZhenShape* shape = row > 0 ? shapes_[row - 1].get() : nullptr;
  item.set_name(std::to_string(row));
  item.set_data(Value(shape));
  item.set_tooltip(shape ? shape->Descript : Str());
  item.shapeName()->set_text(shape ? shape->ShapeName : tr("新建阵图"));
  ConstructCommentUI(item.m_Btn_Comment, CommentMgr::Instance->GetCommentUIDefInZhenSuitInfo(shape));
  item.m_noedit->set_selectedIndex(shape ? shape->nSystem : 1);
  item.m_legal->set_selectedIndex(!shape || shape->Legal);
  item.m_to->set_selectedIndex(shape && shape == picked_);
  // Marks unsaved changes. The row for a new shape counts as ID 0, so it gets the mark while a
  // draft without a stored shape is being edited.
  item.m_bemodify->set_visible((shape ? shape->ID : 0) == nShapeID && !inScheme() && draft_.changed());
  item.plus()->set_visible(!shape);
  item.scroll()->set_visible(shape);
}

void Wnd_CreateZhen::showShapePanel(ZhenShape* shape) {
  // The panel's buttons use picked_ without a null test, so it has to be set before the panel can
  // be used.
  picked_ = shape;
  showFrame(ListAndShape);
  UIInfo->shapeName()->set_text(shape->ShapeName);
  UIInfo->incomplete()->set_visible(!shape->Legal);
  showSchemeSlots(*shape);
}

// Null for a name of blanks only.
ZhenShape* Wnd_CreateZhen::createShape(const Str& name) {
  const Str plain = trimmed(name.sv());
  return plain.empty() ? nullptr : ZhenMgr::Instance->CreateShape(plain, false).get();
}

void Wnd_CreateZhen::createEmptyShape() {
  // Kept as a function because it may have to wait: if a person for the core is still needed, the
  // name is asked for after that choice, otherwise at once.
  auto ask = [this] {
    askName(tr("请输入阵法名字"), "", [this](const Str& name) {
      if (ZhenShape* shape = createShape(name)) openFromList(shape->ID);
    });
  };
  showShapeDetail->NeedSelectZsNpc() ? showShapeDetail->SelectFakeCoreNpc(ask) : ask();
}

void Wnd_CreateZhen::renameShape() {
  if (picked_->nSystem) return Prompt::tell(tr("此阵法之名已流传千古，切不可随意更名！"));
  // Captures the shape, as picked_ may have changed by the time the name is given.
  askName(tr("请输入阵图名字"), picked_->ShapeName, [this, shape = picked_](const Str& name) {
    shape->ShapeName = name;
    showShapePanel(shape);
  });
}

void Wnd_CreateZhen::copyShape() {
  if (picked_->nSystem) return Prompt::tell(tr("此阵法天下间独此一份！"));
  ZhenShape* copy = createShape(picked_->ShapeName + tr("-复制"));
  auto nodes = List<Ref<Node>>::make();
  for (auto& node : picked_->nodes) {
    // New nodes, so that changing the copy leaves the original's nodes alone.
    auto same = make<Node>();
    same->nodeName = node->nodeName;
    same->roti = node->roti;
    // The stored positions are relative to the centre, which is added back here: x 2 with centerx
    // 5 is passed on as 7.
    same->x = node->x + picked_->centerx;
    same->y = node->y + picked_->centery;
    nodes.Add(same);
  }
  showShapePanel(ZhenMgr::Instance->SetShapeNode(copy, nodes));
}

// A formation that stands has a copy of its shape, and doesn't miss it.
void Wnd_CreateZhen::deleteShape() {
  if (picked_->nSystem) return Prompt::tell(tr("此阵法弥足珍贵，切不可删除！"));
  auto remove = [this, id = picked_->ID] {
    // The schemes go first, so that none is left referring to a shape that no longer exists.
    ZhenMgr::Instance->DestoryZhenSchemeByShapeID(id);
    ZhenMgr::Instance->DestoryShape(id);
    // If the deleted shape is the one being edited, the editor turns to an empty draft without
    // asking to save.
    if (id == nShapeID) SelectShapeID(0);
    showFrame(ListOnly);
  };
  // The question is put only when schemes would be lost with the shape.
  if (!ZhenMgr::Instance->IsShapeUseByZhenScheme(picked_->ID)) return remove();
  Prompt::confirm(tr("当前阵图有阵法配置，即将删除配套阵法，是否确定"), remove);
}

}  // namespace Tolvaran
