#pragma once
#include "engine/draw/canvas.h"
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

// Looks at the map plane, z = 0, from in front of it. Screen points count in pixels from the lowest left corner,
// viewport points from 0 to 1.
class Camera : public Component {
  GAME_CLASS(Camera)
 public:
  float size = 10;     // half of the height that is seen
  int layerMask = -1;  // 1 << layer; 0 draws nothing but the background
  Color background{0, 0, 0, 1};
  bool clears = true;          // otherwise it draws over what is there
  int order = 0;               // higher ones draw later
  HIDDEN Ref<Texture> target;  // instead of the screen

  int pixelWidth() const;
  int pixelHeight() const;
  Vec3 worldToScreen(Vec3 point) const;
  Vec3 worldToViewport(Vec3 point) const;
  Vec3 screenToWorld(Vec2 point) const;  // on the map plane
  Vec3 viewportToWorld(Vec2 point) const;
  HIDDEN CameraView view() const;

  // Drawn over the camera's picture, in pixels from the top left.
  HIDDEN std::function<void(Canvas&)> afterDrawing;

  static Camera* main();                                     // the first that draws on the screen
  static const std::vector<Camera*>& all() { return all_; }  // in the order of drawing, after drawAll
  HIDDEN static void drawAll();

 protected:
  void onEnable() override { all_.push_back(this); }
  void onDisable() override { std::erase(all_, this); }

 private:
  void draw();
  static inline std::vector<Camera*> all_;
};

}  // namespace Tolvaran::Engine
