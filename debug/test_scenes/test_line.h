#pragma once
#include "engine/scene/scene_object.h"
#include "engine/visual/line_renderer.h"

namespace Tolvaran {

// A line that goes from one object to another in an arc.
class TestLine : public Engine::Component {
  GAME_CLASS(TestLine)
 public:
  Engine::Handle<Engine::SceneObject> start, target;
  Engine::Handle<Engine::LineRenderer> lr;

  HIDDEN static std::vector<Vec3> arc(Vec3 s, Vec3 t);

 protected:
  void onFrame() override;
};

}  // namespace Tolvaran
