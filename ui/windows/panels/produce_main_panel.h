#pragma once
#include "ui/bindings/UI_ProduceMain.h"

namespace Tolvaran {

class BuildingThing;

// All workshops of the map with their queues; a part of the main screen.
class ProduceMainPanel : public Object {
  GAME_CLASS(ProduceMainPanel)
 public:
  explicit ProduceMainPanel(UI::InGame::UI_ProduceMain* info);
  ProduceMainPanel() = default;

  Ref<UI::InGame::UI_ProduceMain> UIInfo;
  bool isShowing = false;
  int ShowState = 1;  // the tab, from 1

  void Show();
  void Hide();
  void UpdateList();

 private:
  void ItemRenderer(int index, UI::Element* entry);
  void follow();

  List<Ref<BuildingThing>> ProduceBuildingThing;
  bool following_ = false;
};

}  // namespace Tolvaran
