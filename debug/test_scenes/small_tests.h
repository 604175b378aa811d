#pragma once
#include "engine/scene/scene_object.h"

namespace Tolvaran {

// Makes a definition in code.
class DoTest : public Engine::Component {
  GAME_CLASS(DoTest)
 protected:
  void onFirstFrame() override;
};

// Held a cursor once, and is no longer wanted.
class CustomCursor : public Engine::Component {
  GAME_CLASS(CustomCursor)
 public:
  bool TeachCursor = false;

 protected:
  void onCreate() override { object()->destroy(); }
};

}  // namespace Tolvaran
