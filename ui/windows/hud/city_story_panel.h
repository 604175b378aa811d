#pragma once
#include "ui/bindings/UI_CityStory.h"

namespace Tolvaran {

class Region;

// The regions whose story waits for the player's decision, one at a time, with the time that is left.
class CityStoryPanel {
 public:
  void Init(UI::InGame::UI_CityStory* panel);
  void follow(const List<Value>& regions);  // by name: something has changed there
  void setCovered(bool covered);            // by the window of the regions
  void showCountdown();

 private:
  Region* shownRegion() const;
  void show();
  void turn(int by);

  Ref<UI::InGame::UI_CityStory> panel_;
  List<Str> waiting_ = List<Str>::make();
  int index_ = 0;
  bool covered_ = false;
};

}  // namespace Tolvaran
