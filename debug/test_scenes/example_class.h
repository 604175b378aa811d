#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

// Draws one shape very often, in one go. The arrow keys and a slider say how often.
class ExampleClass : public Engine::Drawable {
  GAME_CLASS(ExampleClass)
 public:
  static constexpr int Most = 5000000;

  int instanceCount = 5000;
  HIDDEN Ref<Engine::Mesh> instanceMesh;

  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onFrame() override;

 private:
  void UpdateBuffers();

  int cachedInstanceCount = -1;
  std::vector<Engine::Vertex> vertices_;
  std::vector<uint32_t> triangles_;
};

}  // namespace Tolvaran
