#pragma once
// Turns somebody on an edited map, live.
#include "ui/bindings/UI_NpcLookSet.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Npc;

class Wnd_NpcLookSet : public SingletonWindowEx<Wnd_NpcLookSet, UI::InGame::UI_NpcLookSet> {
  GAME_CLASS(Wnd_NpcLookSet)
 public:
  Ref<Npc> nownpc;
  float facedir = 0;     // as it was
  float newfacedir = 0;  // whole degrees

  HIDDEN static void opensWith(Npc* npc);
  void DoShow(OrNull<Npc> npc);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void choose(float angle, bool typing = false);
  void turn(float angle);
};

}  // namespace Tolvaran
