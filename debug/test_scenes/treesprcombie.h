#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

class MeshRenderer;

// Turns the picture of a tree into meshes with different snow on them.
class Treesprcombie : public Engine::Component {
  GAME_CLASS(Treesprcombie)
 public:
  HIDDEN Ref<Engine::Sprite> sprite;
  HIDDEN Ref<Engine::Sprite> trunk;  // there may be none
  HIDDEN Ref<Engine::Material> mat;
  Color color{1, 1, 1, 1};
  Engine::SortingLayer sortlayer = Engine::SortingLayer::Default;
  int orderlayer = 0;
  bool FlipX = false;

 protected:
  void onFirstFrame() override;

 private:
  void setLook(MeshRenderer& renderer, bool first) const;
};

}  // namespace Tolvaran
