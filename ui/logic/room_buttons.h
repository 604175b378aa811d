#pragma once
// A button on each room, with which it gets a floor or a roof all at once.
#include "uikit/component.h"

namespace Tolvaran {

class ThingDef;

class RoomButtons {
 public:
  void show(ThingDef* stuff, bool onWalls, const Action<int>& fill);  // fill gets the room's id
  void follow();                                                      // the camera
  void clear();

 private:
  struct RoomData {
    int BindKey;
    Ref<UI::Component> Btn;
  };
  std::vector<RoomData> buttons_;
};

}  // namespace Tolvaran
