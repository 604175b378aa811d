#pragma once
#include "ui/bindings/UI_WindowBuildingProduce.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/panels/panel_building_produce_list.h"

namespace Tolvaran {

// Where the player tells a workshop what to make. Opened without a building, it takes the selected one.
class Wnd_BuildingProduce : public SingletonWindowEx<Wnd_BuildingProduce, UI::InGame::UI_WindowBuildingProduce> {
  GAME_CLASS(Wnd_BuildingProduce)
 public:
  HIDDEN static void opensWith(BuildingThing* building);
  void ShowBuild(BuildingThing* building);

  Ref<BuildingThing> Building;
  Ref<Panel_BuildingProduceList> ProduceList;

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void UpdateSelectList();

  List<Ref<BuildingProduceData>> offered_;  // the menu without what is still locked
  Ref<BuildingProduceData> marked_;         // chosen when the menu was last drawn
  float sinceDrawn_ = 0;
};

}  // namespace Tolvaran
