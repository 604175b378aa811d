#pragma once
// A formation before it is formed, drawn over the map: rings on its nodes, lines that grow along its chains, and then
// a likeness of each member. It goes by real time, since the game stands still meanwhile.
#include "engine/figures/figure.h"
#include "engine/scene/scene_object.h"

namespace Tolvaran {

class Npc;
class ZhenShape;

class FormationPreview {
 public:
  FormationPreview(ZhenShape* shape, Vec3 core, float delay);
  ~FormationPreview();
  FormationPreview(const FormationPreview&) = delete;

  void showMembers(const List<Ref<Npc>>& byNode);
  int nodeAt(Vec2 picture) const;  // -1: none
  Vec2 placeOf(int node) const { return places_[node]; }

 private:
  void draw(Engine::DrawQueue& queue);
  void drawChains(Engine::DrawQueue& queue, float reach) const;

  Ref<ZhenShape> shape_;
  std::vector<Vec2> places_;
  std::vector<std::optional<Engine::Figure>> members_;
  double begun_;
  Engine::Handle<Engine::SceneObject> object_;
};

}  // namespace Tolvaran
