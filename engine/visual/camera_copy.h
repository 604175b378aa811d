/*
 * Each late frame, copies the chosen parts of a parent camera's state to the camera and object it
 * sits on.
 */
#pragma once
#include "engine/scene/scene_object.h"
#include "engine/visual/camera.h"

namespace Tolvaran::Engine {

// Makes the camera beside it follow another one.
class CameraCopy : public Component {
  GAME_CLASS(CameraCopy)
 public:
  Ref<Camera> parent;
  bool postion = false;
  bool mask = false;
  bool projection = true;

 protected:
  void onLateFrame() override {
    Camera* me = object()->get<Camera>();
    // Without a camera here, a parent or the parent's object, the last copied values stay.
    if (!me || !parent || !parent->object()) return;
    if (postion) {
      object()->setPosition(parent->object()->position());
      object()->setRotation(parent->object()->rotation());
    }
    if (mask) me->layerMask = parent->layerMask;
    if (projection) me->size = parent->size;
  }
};

}  // namespace Tolvaran::Engine
