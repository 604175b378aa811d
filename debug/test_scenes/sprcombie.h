#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

class MeshRenderer;

// Turns a picture with a mask into meshes of different looks, and joins them into one.
class sprcombie : public Engine::Component {
  GAME_CLASS(sprcombie)
 public:
  HIDDEN Ref<Engine::Sprite> sprite, maskspr;
  HIDDEN Ref<Engine::Material> mat;
  Color color{1, 1, 1, 1};
  Engine::SortingLayer sortlayer = Engine::SortingLayer::Default;
  int orderlayer = 0;
  bool FlipX = false;
  HIDDEN Ref<Engine::Mesh> mm;  // all of them together

  // How far an overlay lies from the picture, in parts of the textures.
  HIDDEN static Vec4 offsetOf(const Engine::Sprite& overlay, const Engine::Sprite& sprite);

 protected:
  void onFirstFrame() override;

 private:
  void setLook(MeshRenderer& renderer, bool first) const;
};

}  // namespace Tolvaran
