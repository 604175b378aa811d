#pragma once
#include "engine/draw/draw_queue.h"
#include "engine/scene/scene_object.h"

namespace Tolvaran::Engine {

// A component that shows something on the map. Cameras draw those whose object's layer they see.
class Drawable : public Component {
  GAME_CLASS(Drawable)
 public:
  SortingLayer sortingLayer = SortingLayer::Default;
  int order = 0;  // within the layer
  HIDDEN bool visible = true;

  // The shared one may belong to many drawables. The own one is a copy of it, made when first asked for.
  HIDDEN Material* sharedMaterial() const { return material_; }
  HIDDEN void setMaterial(Material* material);
  HIDDEN Material* ownMaterial();

  HIDDEN virtual void draw(DrawQueue& queue) = 0;

  static const std::vector<Drawable*>& all() { return all_; }

 protected:
  Drawable() = default;
  Drawable(const Drawable& other);
  void onEnable() override { all_.push_back(this); }
  void onDisable() override { std::erase(all_, this); }

  // The object's place as the camera sees it.
  Affine place() const;
  DrawOrder drawOrder() const;

 private:
  Ref<Material> material_;
  bool materialIsOwn_ = false;
  static inline std::vector<Drawable*> all_;
};

}  // namespace Tolvaran::Engine
