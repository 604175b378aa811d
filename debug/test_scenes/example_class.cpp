/*
 * Copies a small mesh many times into one list of vertices and one of triangles, and hands both to
 * the draw queue in a single call. The lists are rebuilt in a frame that finds the count changed,
 * and otherwise drawn again as they are.
 */
#include "debug/test_scenes/example_class.h"

#include "debug/test_scenes/test_scene.h"
#include "engine/app/random.h"
#include "engine/input/input.h"

namespace Tolvaran {

using namespace Engine;

static const TestScene exampleClassScene("ExampleClass", [](Wnd_TestScene& window) {
  auto test = window.root().add<ExampleClass>();
  test->instanceMesh = Mesh::rectangle(6, 6);
  test->setMaterial(make<Material>("Sprite"));
  window.addSlider(1, ExampleClass::Most, test->instanceCount);
  window.addLabel([test] { return formatText("Instance Count: {0}", test->instanceCount); });
  window.camera().size = 100;
});

// The shapes lie in a ring, seen from above.
void ExampleClass::UpdateBuffers() {
  vertices_.clear();
  triangles_.clear();
  // Without a mesh the lists stay empty until the count changes again, so the mesh has to be there
  // before the first frame.
  for (int i = 0; i < instanceCount && instanceMesh; ++i) {
    float angle = Random::range(0.f, 6.2831855f), distance = Random::range(20.f, 100.f);
    Random::range(-2.f, 2.f);  // the height, which nobody sees
    float size = Random::range(0.05f, 0.25f);
    Vec2 at{std::sin(angle) * distance, std::cos(angle) * distance};
    // The mesh counts its corners from 0. With four corners to a shape, the third shape begins at
    // 8 and its corner 1 becomes 9.
    auto first = uint32_t(vertices_.size());
    for (Vec3 corner : instanceMesh->vertices) vertices_.push_back({at + corner.xy() * size});
    for (uint32_t corner : instanceMesh->triangles) triangles_.push_back(first + corner);
  }
  cachedInstanceCount = instanceCount;
}

void ExampleClass::onFrame() {
  if (cachedInstanceCount != instanceCount) UpdateBuffers();
  auto held = [](KeyCode arrow, KeyCode letter) { return Input::held(arrow) || Input::held(letter); };
  // Opposite keys held together cancel out.
  int way = held(KeyCode::RightArrow, KeyCode::D) - held(KeyCode::LeftArrow, KeyCode::A);
  constexpr int Step = 40000;
  // Applies in each frame while a key is held; the new count is built in the next one.
  if (way != 0) instanceCount = std::clamp(instanceCount + way * Step, 1, Most);
}

void ExampleClass::draw(DrawQueue& queue) {
  queue.add({sharedMaterial()->shader(), Texture::white(), sharedMaterial()}, vertices_, triangles_, drawOrder());
}

}  // namespace Tolvaran

#include "debug/test_scenes/example_class.inc"
