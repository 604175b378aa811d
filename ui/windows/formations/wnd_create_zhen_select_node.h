#pragma once
#include "ui/bindings/UI_CreateZhen.h"
#include "ui/framework/window_part.h"
#include "ui/windows/formations/zhen_node_g_list_render.h"

namespace Tolvaran {

// The editor's list of nodes for one cell. A click shows a node's details; the button there takes it.
class Wnd_CreateZhen_SelectNode : public WindowPartOf<UI::InGame::UI_CreateZhen> {
  GAME_CLASS(Wnd_CreateZhen_SelectNode)
 public:
  HIDDEN void Select(const Str& title, const ZhenNodeGListRender::Test& listed, const Action<ZhenNodeDef*>& take);
  void Research();  // after a filter has changed
  void Hide();      // lists nothing, and asks for a cell
  bool get_IsSelected() const { return bool(m_Callback); }

  void OnInit() override;
  void OnHide() override;

 private:
  void SelectNode();
  void HideTips() { UIInfo->m_ShowTips->set_selectedIndex(0); }

  ZhenNodeGListRender nodeRender;
  ZhenNodeGListRender::Test m_CheckShow;
  Action<ZhenNodeDef*> m_Callback;
};

}  // namespace Tolvaran
