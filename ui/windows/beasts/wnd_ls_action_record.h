#pragma once
#include "ui/bindings/UI_LsActionRecord.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Npc;

// The deeds that a spirit beast has asked about, and how often it did what in the last days.
class Wnd_LsActionRecord : public SingletonWindowEx<Wnd_LsActionRecord, UI::InGame::UI_LsActionRecord> {
  GAME_CLASS(Wnd_LsActionRecord)
 public:
  HIDDEN static void opensWith(Npc* beast);
  static void ShowLsAction(OrNull<Npc> beast);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void showDecisions();
  void showCounts();
  void renderNode(UI::TreeNode* node, Component* cell);

  Ref<Npc> npc;
};

}  // namespace Tolvaran
