#pragma once
#include "engine/scene/component.h"

namespace Tolvaran {

// The player moves the map camera beside it: keys scroll, the wheel zooms towards the pointer.
class CameraSteering : public Engine::Component {
  GAME_CLASS(CameraSteering)
 protected:
  void onFrame() override;

 private:
  void scrollByKeys();
  void zoom();
};

}  // namespace Tolvaran
