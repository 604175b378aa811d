/*
 * Lists the nodes that pass a given test in the editor's side panel, and hands the taken one to a
 * callback. Test and callback are kept after Select, so the list can be filled again whenever a
 * filter changes. Clicking an entry only opens its details, and the button there completes the
 * choice.
 */
#include "ui/windows/formations/wnd_create_zhen_select_node.h"

#include "ui/bindings/UI_ButtonMove.h"
#include "ui/windows/formations/wnd_zhen_node_tip.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

constexpr int NoSidePanel = 0, PickerPanel = 1;

void Wnd_CreateZhen_SelectNode::OnInit() {
  auto showDetails = [this](ZhenNodeDef* def) {
    Wnd_ZhenNodeTip::close();
    Wnd_ZhenNodeTip::fill(*UIInfo->nodeTip(), *def, nullptr, *make<ZhenNodeTipInfo>());
    UIInfo->m_ShowTips->set_selectedIndex(1);
  };
  nodeRender.Init(UIInfo->nodes(), showDetails, false);
  UIInfo->placeButton()->onClick().add(this, &Wnd_CreateZhen_SelectNode::SelectNode);
  UIInfo->cancelButton()->onClick().add(this, &Wnd_CreateZhen_SelectNode::HideTips);
}

void Wnd_CreateZhen_SelectNode::Select(const Str& title, const ZhenNodeGListRender::Test& listed,
                                       const Action<ZhenNodeDef*>& take) {
  UIInfo->m_extra->set_selectedIndex(PickerPanel);
  UIInfo->nodesTitle()->set_text(title);
  m_CheckShow = listed;
  m_Callback = take;
  Research();
}

void Wnd_CreateZhen_SelectNode::Research() {
  // A filter may change before anything has been offered; there is no test to run then.
  if (UIInfo->m_extra->get_selectedIndex() == NoSidePanel || !m_CheckShow) return;
  UIInfo->noNodes()->set_visible(nodeRender.Select(m_CheckShow) == 0);
}

void Wnd_CreateZhen_SelectNode::Hide() {
  // The empty callback makes get_IsSelected false, though the panel stays open.
  Select(tr("请选择可设置区域"), [](ZhenNodeDef*) { return false; }, {});
  HideTips();
}

// The details may still be open when the list has been filled anew and nothing is chosen.
void Wnd_CreateZhen_SelectNode::SelectNode() {
  // Copied, so that m_Callback may be replaced while the callback runs.
  if (auto take = m_Callback; take && nodeRender.chosen()) take(nodeRender.chosen());
  HideTips();
}

void Wnd_CreateZhen_SelectNode::OnHide() {
  m_CheckShow = {};
  m_Callback = {};
  nodeRender.ClearUp();
}

}  // namespace Tolvaran

#include "ui/windows/formations/wnd_create_zhen_select_node.inc"
