#pragma once
// The tasks of other sects on the map of the world: their list, and what each sect still waits for above its seat.
#include "ui/bindings/UI_BntPlaceNeed.h"
#include "ui/bindings/UI_WindowPlaces.h"

namespace Tolvaran {

class WorldChart;

class TaskPage {
 public:
  void Init(UI::InGame::UI_WindowPlaces* ui, const WorldChart* chart, const std::function<void(const Str&)>& goTo);
  void update();
  void UpdatePlaceNeed();
  void SetBntNeedVisible(bool visible);

 private:
  void UpdateCanAcceptTask();
  void listOffers();
  void listTasksOf(int school);

  Ref<UI::InGame::UI_WindowPlaces> ui_;
  const WorldChart* chart_ = nullptr;
  std::function<void(const Str&)> goTo_;
  std::vector<Ref<UI::InGame::UI_BntPlaceNeed>> bntneeds;
  bool bntneedvisible = false;
};

}  // namespace Tolvaran
