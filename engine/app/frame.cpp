/*
 * Runs one frame from input over fixed steps, callbacks, tasks and tweens to drawing, and then
 * clears away what has ended. Functions given to Frame::at are called in every frame that reaches
 * their stage until Frame::clear, while those given to Frame::hand are called once. While there is
 * a game to lose, the frame may run under FrameWatch, and an exception that comes out of it is
 * logged and passed on as onLeft.
 */
#include "engine/app/frame.h"

#include <mutex>

#include "core/object/collector.h"
#include "core/state/puts_back.h"
#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "engine/input/pointer.h"
#include "engine/scene/callbacks.h"
#include "engine/scene/scenes.h"
#include "engine/sound/mixer.h"
#include "engine/tween/tween.h"
#include "engine/visual/camera.h"
#include "engine/web/web.h"

namespace Tolvaran::Engine {

static std::array<std::vector<std::function<void()>>, size_t(Stage::Count)> functions;

static void reach(Stage stage) {
  auto& list = functions[size_t(stage)];
  for (size_t i = 0; i < list.size(); ++i) guarded("frame", list[i]);
}

void Frame::at(Stage stage, std::function<void()> function) { functions[size_t(stage)].push_back(std::move(function)); }

static std::mutex handedLock;
static std::vector<std::function<void()>> handed;

void Frame::hand(std::function<void()> function) {
  const HeldLock lock(handedLock);
  handed.push_back(std::move(function));
}

static void takeHanded() {
  std::vector<std::function<void()>> taken;
  {
    const HeldLock lock(handedLock);
    // The lock is held only for the swap, not during the calls, so a function may itself call
    // Frame::hand. What it hands over then waits for the next frame.
    taken.swap(handed);
  }
  for (auto& function : taken) guarded("result of another thread", function);
}

void Frame::clear() {
  functions = {};
  hasGame = {}, onLeft = {};
  const HeldLock lock(handedLock);
  handed.clear();
}

TaskScheduler& tasks() {
  static TaskScheduler scheduler;
  if (!scheduler.onError) scheduler.onError = [](const std::string& text) { KLog::Err("Task: {0}", text); };
  return scheduler;
}

void Frame::run(double realSeconds) {
  // Whoever sets hasGame must set onLeft too, since that one is called without a check.
  if (!Faults::afterMods || !hasGame || !hasGame()) return runParts(realSeconds);
  try {
    FrameWatch::run([=] { runParts(realSeconds); });
  } catch (const std::exception& e) {
    KLog::Err("frame: {0}", e.what());
    onLeft();
  }
}

// The game relies on this order.
void Frame::runParts(double realSeconds) {
  Time::beginFrame(realSeconds);
  Input::beginFrame();
  tasks().beginFrame(Time::delta(), Time::realDelta());
  takeHanded();
  Web::advance();
  Mixer::advance(Time::realDelta());
  reach(Stage::Input);

  // A frame may hold no fixed step or several, so nothing in here may count on running once a
  // frame.
  while (Time::beginFixedStep()) {
    Callbacks::fixedStep();
    reach(Stage::FixedStep);
    Tween::advance(TweenClock::FixedStep, Time::delta());
    tasks().fixedStep();
    Time::endFixedStep();
    releaseEnded();
  }

  reach(Stage::Pointer);
  Pointer::sendEvents();
  Callbacks::firstFrames();
  Callbacks::frame();
  reach(Stage::Update);
  tasks().frame();

  Tween::advance(TweenClock::Frame, Time::delta());
  Tween::advance(TweenClock::Real, Time::realDelta());
  Callbacks::animate();
  reach(Stage::Animation);
  // Comes after tweens and animation, so that what late callbacks set is still there when the
  // cameras draw.
  Callbacks::lateFrame();
  reach(Stage::LateUpdate);

  Scenes::destroyMarked();
  if (draws) {
    Camera::drawAll();
    reach(Stage::Cameras);
    reach(Stage::Interface);
  }
  tasks().endOfFrame();
  // Scenes change after the callbacks and the drawing, so that one frame is not split between two
  // scenes.
  Scenes::change();
  if (collectsRingsSoon || ringsMayPileUp())
    collectRings();
  else
    releaseEnded();
}

}  // namespace Tolvaran::Engine
