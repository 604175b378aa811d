#pragma once
#include "debug/test_scenes/body_parts.h"

namespace Tolvaran {

// Puts parts that stand beside a body in the places of its own. They fit by the ends of their names: "new_hair" takes
// the place of "body_hair".
class NpcViewTest : public Engine::Component {
  GAME_CLASS(NpcViewTest)
 public:
  HIDDEN std::vector<Engine::Handle<Engine::SceneObject>> TestPart;

  void ChangePart();

 protected:
  void onFirstFrame() override;

 private:
  void Init();
  std::map<std::string, Engine::Handle<Engine::SceneObject>> mapBaseRenderers;
};

}  // namespace Tolvaran
