/*
 * Fills a virtual list with the node definitions that pass a caller's test and remembers the one
 * clicked last. Init comes first, since it stores the list and installs the row renderer. Select
 * then collects the definitions in defs4Select, and the renderer looks them up there by row index,
 * so the row count and that vector have to change together.
 */
#include "ui/windows/formations/zhen_node_g_list_render.h"

#include "practice/formations/zhen_mgr.h"
#include "ui/bindings/UI_ZhenNode2Select.h"
#include "ui/windows/formations/wnd_zhen_node_tip.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using UI::InGame::UI_ZhenNode2Select;

void ZhenNodeGListRender::Init(UI::ListView* list, const Action<ZhenNodeDef*>& clicked, bool marksClicked) {
  list_ = list;
  marksClicked_ = marksClicked;
  list->itemRenderer = [this](int index, Element* entry) { RenderSelectListItem(index, entry); };
  list->setVirtual();
  list->set_opaque(true);
  list->onClickItem().add([this, clicked](UI::Event* event) {
    m_SelectDef = clickedEntry<Element>(event)->get_data().to<ZhenNodeDef*>();
    // Rows take their mark from m_SelectDef when drawn, so it is set before this redraw.
    if (marksClicked_) list_->refreshVirtualList();
    clicked(m_SelectDef);
  });
}

int ZhenNodeGListRender::Select(const Test& listed) {
  defs4Select.clear();
  ZhenMgr::Instance->ForeachActivityZhenNode([&](ZhenNodeDef* def) {
    if (def->HideInUi != 1 && listed(def)) defs4Select.emplace_back(def);
    return true;
  });
  m_SelectDef = nullptr;
  list_->set_numItems(int(defs4Select.size()));
  if (!defs4Select.empty()) list_->scrollToView(0);
  return int(defs4Select.size());
}

void ZhenNodeGListRender::RenderSelectListItem(int index, Element* entry) {
  auto& item = *as<UI_ZhenNode2Select>(entry);
  ZhenNodeDef* def = defs4Select[index];
  UIZhenNodeExtension::InitNode(item.node(), def, 0);
  UIZhenNodeExtension::SetTip(item.node());
  item.set_name(def->Name);
  item.set_data(Value(def));
  item.nodeName()->set_text(def->DisplayName);
  item.m_enable->set_selectedIndex(1);
  item.m_level->set_selectedIndex(def->Lv);
  item.m_select->set_selectedIndex(marksClicked_ && def == m_SelectDef);
}

void ZhenNodeGListRender::ClearZhenTips() {
  m_SelectDef = nullptr;
  list_->refreshVirtualList();
  Wnd_ZhenNodeTip::close();
}

void ZhenNodeGListRender::ClearUp() {
  // Rows go before the definitions behind them, so the refresh in ClearZhenTips finds no index to
  // look up in the emptied vector.
  list_->set_numItems(0);
  defs4Select.clear();
  ClearZhenTips();
}

}  // namespace Tolvaran
