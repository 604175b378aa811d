#pragma once
#include "core/tasks/scheduler.h"

namespace Tolvaran::Engine {

// Places in a frame where a layer can have its say, in this order.
enum class Stage : uint8_t {
  Input,       // keys and pointer are known; nothing of the game has run yet
  FixedStep,   // any number of times in a frame
  Pointer,     // clicks and drags are handed out
  Update,      // after the components' own frame callbacks
  Animation,   // after the tasks, with the tweens
  LateUpdate,  // after the components' late callbacks, which overwrite animated places
  Cameras,     // the map has been drawn
  Interface,   // drawn over everything
  Count
};

class Frame {
 public:
  static inline bool draws = true;  // off while nobody looks: the game goes on without pictures

  // Calls the function in every frame from now on, after those that are there already.
  static void at(Stage stage, std::function<void()> function);
  // One whole frame. The game sees this much real time pass.
  static void run(double realSeconds);
  // Whoever keeps a game that would be lost with a frame that never ends (core/script/frame_watch.h)
  static inline std::function<bool()> hasGame;
  static inline std::function<void()> onLeft;
  static void clear();  // forgets the functions
  // For other threads: the main one calls the function at the start of its next frame.
  static void hand(std::function<void()> function);

 private:
  static void runParts(double realSeconds);
};

// The tasks that wait for frames, steps and times. Objects start theirs with SceneObject::start.
TaskScheduler& tasks();

}  // namespace Tolvaran::Engine
