#pragma once
#include "engine/input/input.h"
#include "engine/input/pointer_handlers.h"
#include "engine/scene/scene_object.h"

namespace Tolvaran::Engine {

// Makes an object reachable for the pointer: everywhere, or within a rectangle of the screen.
class PointerArea : public Component {
  GAME_CLASS(PointerArea)
 public:
  int order = 0;  // higher ones lie on top
  std::optional<Rect> pixels;

  bool contains(Vec2 position) const { return !pixels || pixels->contains(position); }
};

// Hands presses, clicks and drags to the components of the topmost area under the pointer.
// On release the order is: up, click, drag end. A drag that ends where it began is a click too.
class Pointer {
 public:
  static constexpr float DragDistance = 10;  // pixels that turn a press into a drag

  // Asked at each press and wheel turn: whatever lies under the interface hears nothing of them.
  static inline std::function<bool(Vec2)> overInterface;

  static void sendEvents();
  // What was pressed on the interface turns out to drag what lies below it.
  static void passOn(int pointer);
  static void reset();

 private:
  struct Press {
    Handle<SceneObject> target;
    PointerEvent event;
  };
  static SceneObject* areaAt(Vec2 position);
  static SceneObject* areaBelow(Vec2 position);
  static void down(int pointer, int button, Vec2 position);
  static void move(int pointer, Vec2 position);
  static void up(int pointer, Vec2 position);
  static void hover(Vec2 position);

  static inline std::unordered_map<int, Press> presses_;
  static inline Handle<SceneObject> hovered_;
  static inline Vec2 position_;
};

}  // namespace Tolvaran::Engine
