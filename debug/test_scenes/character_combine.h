#pragma once
#include "engine/scene/scene_object.h"

namespace Tolvaran {

// Joins the parts of a figure into one mesh with one texture.
class CharacterCombine : public Engine::Component {
  GAME_CLASS(CharacterCombine)
 public:
  Engine::Handle<Engine::SceneObject> target;      // whose parts are joined
  Engine::Handle<Engine::SceneObject> targetBody;  // its own parts
  Engine::Handle<Engine::SceneObject> bodyTest;    // others to try

  void CombineTest();

 protected:
  void onFirstFrame() override;
};

}  // namespace Tolvaran
