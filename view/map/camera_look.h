#pragma once
#include "engine/visual/camera.h"

namespace Tolvaran {

// A colour look: the map is drawn into a picture, and a second camera shows that in other colours.
class CameraLook : public Engine::Drawable {
  GAME_CLASS(CameraLook)
 public:
  static constexpr int Layer = 30;         // that only the second camera sees
  static constexpr int WeatherLayer = 28;  // is seen, too, while the map shows fighters only
  static constexpr int WindowLayer = 29;   // what is shown in a window, by a camera of its own

  HIDDEN void watch(Engine::Camera* map, int index);  // as in GameDefine::CameraEffect, from 1
  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onLateFrame() override;
  void onDestroy() override;

 private:
  Engine::Handle<Engine::Camera> map_, screen_;
};

}  // namespace Tolvaran
