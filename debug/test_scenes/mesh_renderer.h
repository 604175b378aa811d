#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

// Triangles made by code, at the object's place. The material's main texture fills them.
class MeshRenderer : public Engine::Drawable {
  GAME_CLASS(MeshRenderer)
 public:
  HIDDEN Ref<Engine::Mesh> mesh;
  Color color{1, 1, 1, 1};
  Color maskColor{0, 0, 0, 0};  // where the material's mask is white
  bool flipX = false;

  // What a picture covers, about its pivot.
  HIDDEN static Ref<Engine::Mesh> meshOf(const Engine::Sprite& sprite);
  // An object named "MeshSprite" that shows the picture by a mesh, where the other object is.
  HIDDEN static MeshRenderer* GenerateFormSprite(Engine::SceneObject& beside, Engine::Sprite& sprite,
                                                 Engine::Material& mat);
  HIDDEN void draw(Engine::DrawQueue& queue) override;
};

}  // namespace Tolvaran
