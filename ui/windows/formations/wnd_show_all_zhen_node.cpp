/*
 * Shows the known nodes in a window, narrowed by filters, with a tip for the clicked one. The
 * filters and each showing lead to the same refill, which first closes the tips, since their
 * entries may be gone. The suits on offer are gathered once, when the window is made.
 */
#include "ui/windows/formations/wnd_show_all_zhen_node.h"

#include "core/text/format.h"
#include "practice/formations/zhen_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/formations/wnd_zhen_node_tip.h"

namespace Tolvaran {

void Wnd_ShowAllZhenNode::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  SetFull();
  set_closeButton(ui.closeButton());
  ConstructCommentUI(ui.m_frame1->m_Btn_Comment, {CommentSecondaryUITypes::ZhenEyesOverview});
  filters_.bind(ui, [this] { Refresh(); });
  auto showTip = [this](ZhenNodeDef* def) {
    clickedEntry_ = true;
    Wnd_ZhenNodeTip::open(def, nullptr, make<ZhenNodeTipInfo>());
  };
  nodes_.Init(ui.nodes(), showTip, true);
  ui.m_frame1->onClick().add([this] { nodes_.ClearZhenTips(); });
  ui.nodes()->onClick().add([this] {
    // An entry's click sets the flag before the list hears of it, so its tip survives and the flag
    // is cleared. A click between entries finds it false and closes the tips.
    if (!std::exchange(clickedEntry_, false)) nodes_.ClearZhenTips();
  });

  auto suits = List<Str>::make();
  for (auto& [name, suit] : ZhenMgr::Instance->GetAllSlotSuitDef())
    if (suit->HideInUi <= 0) suits.Add(name);
  filters_.suits.UpdateFilter(suits, nullptr, true);
}

void Wnd_ShowAllZhenNode::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  ZhenMgr& mgr = *ZhenMgr::Instance;
  // The side conditions start afresh at each showing; the suits filter isn't reset here.
  filters_.sides.ResetSearchCondition();
  UIInfo->m_collectcount->set_text(
      formatText("{0}/{1}", mgr.GetActivityZhenNodeCount(), mgr.GetAccessableZhenNodeCount()));
  Refresh();
}

void Wnd_ShowAllZhenNode::Refresh() {
  nodes_.ClearZhenTips();
  nodes_.Select([this](ZhenNodeDef* def) { return def->HideInUi == 0 && filters_.CheckZhenNodeDefSig(def); });
}

void Wnd_ShowAllZhenNode::OnHide() {
  SingletonWindowEx::OnHide();
  nodes_.ClearUp();
}

}  // namespace Tolvaran

#include "ui/windows/formations/wnd_show_all_zhen_node.inc"
