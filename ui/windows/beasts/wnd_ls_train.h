#pragma once
#include "ui/bindings/UI_LsTrain.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Npc;

// The player rewards or punishes what a spirit beast has done of late.
class Wnd_LsTrain : public SingletonWindowEx<Wnd_LsTrain, UI::InGame::UI_LsTrain> {
  GAME_CLASS(Wnd_LsTrain)
 public:
  HIDDEN static void opensWith(Npc* beast);
  static void ShowNpc(OrNull<Npc> npc);  // nothing happens for anybody else

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void choose(int index);
  void judge(bool reward);

  Ref<Npc> npc;
  int lasttTrainIdx = 0;
};

}  // namespace Tolvaran
