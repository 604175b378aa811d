#pragma once
#include "story/progress/sacrifices_mgr.h"
#include "ui/bindings/UI_Sacrifices.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class BuildingThing;

// The altar: so many of an item for something by chance.
class Wnd_Sacrifices : public SingletonWindowEx<Wnd_Sacrifices, UI::InGame::UI_Sacrifices> {
  GAME_CLASS(Wnd_Sacrifices)
 public:
  HIDDEN static void opensWith(BuildingThing* altar);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void showOfferings();
  void offer(SacrificesDef* offering);
  void reveal(ThingDef* offered, RewardInfo* reward);
};

}  // namespace Tolvaran
