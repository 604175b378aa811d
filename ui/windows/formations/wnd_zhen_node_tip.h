#pragma once
#include "ui/bindings/UI_ZhenNodeTip.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/formations/ui_zhen_node_extension.h"

namespace Tolvaran {

// All about one kind of node, beside the pointer until it is closed. Arguments: whether it stays, the
// kind, its holder, its place.
class Wnd_ZhenNodeTip : public SingletonWindowEx<Wnd_ZhenNodeTip, UI::InGame::UI_ZhenNodeTip> {
  GAME_CLASS(Wnd_ZhenNodeTip)
 public:
  static void open(ZhenNodeDef* def, Npc* holder, ZhenNodeTipInfo* place);
  static void close();
  // Fills such a tip, also one that is part of another window.
  HIDDEN static void fill(UI::InGame::UI_ZhenNodeTip& tip, ZhenNodeDef& def, Npc* holder, const ZhenNodeTipInfo& place);

  void OnInit() override;
  HIDDEN static void opensWith(bool stay, ZhenNodeDef* node, Npc* npc, ZhenNodeTipInfo* place);
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
};

}  // namespace Tolvaran
