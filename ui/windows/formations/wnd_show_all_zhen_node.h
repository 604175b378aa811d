#pragma once
#include "ui/bindings/UI_ShowAllZhenNode.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/formations/node_filters.h"
#include "ui/windows/formations/zhen_node_g_list_render.h"

namespace Tolvaran {

// The catalogue of all nodes that the player knows.
class Wnd_ShowAllZhenNode : public SingletonWindowEx<Wnd_ShowAllZhenNode, UI::InGame::UI_ShowAllZhenNode> {
  GAME_CLASS(Wnd_ShowAllZhenNode)
 public:
  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;

 private:
  void Refresh();

  NodeFilters filters_;
  ZhenNodeGListRender nodes_;
  bool clickedEntry_ = false;  // the list hears of the same click afterwards
};

}  // namespace Tolvaran
