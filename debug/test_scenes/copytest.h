#pragma once
#include "core/tasks/task.h"
#include "engine/scene/component.h"

namespace Tolvaran {

// Unpacks an archive of the game's assets, and one of the player's folder, into the folder "unzip" there.
class copytest : public Engine::Component {
  GAME_CLASS(copytest)
 public:
  bool wait = false;  // something was unpacked

  void UnZip();   // the folders of "Tolvaran.bytes"
  void UnZip2();  // all of "Tolvaran.zip" but two scripts

 protected:
  void onFirstFrame() override { UnZip(); }
};

}  // namespace Tolvaran
