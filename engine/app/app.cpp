/*
 * Opens the parts of the engine, runs one frame after another and closes the parts again. A wish
 * to quit only sets a flag; the next frame puts it to the listeners before the game moves on. With
 * a window the length of a frame is measured by the clock, without one it is the fixed
 * frameSeconds.
 */
#include "engine/app/app.h"

#include <chrono>
#include <stdexcept>
#include <thread>

#include "engine/app/folders.h"
#include "engine/app/frame.h"
#include "engine/app/guarded.h"
#include "engine/app/preferences.h"
#include "engine/app/time.h"
#include "engine/app/window_events.h"
#include "engine/assets/assets.h"
#include "engine/input/pointer.h"
#include "engine/scene/scenes.h"
#include "engine/sound/mixer.h"
#include "engine/tween/tween.h"
#include "engine/web/web.h"

namespace Tolvaran::Engine {

using Clock = std::chrono::steady_clock;
static Clock::time_point frameBegan;
// Both lists are emptied by finish, which start calls first, so listeners have to be added after
// start.
static std::vector<std::function<void()>> quitListeners;
static std::vector<std::function<void(bool)>> focusListeners;

void App::start(const AppOptions& options) {
  finish();
  options_ = options;
  Folders::open(options.userFolder, !inWindow());
  Preferences::open(Folders::user() + "/preferences.txt");
  if (!Device::open({options.screen, options.width, options.height, options.fullScreen}))
    throw std::runtime_error("no screen to draw on");
  Mixer::open(inWindow());
  Assets::open();
  Time::reset();
  frameBegan = Clock::now();
  running_ = true;
  quitAsked_ = false;
  focused_ = true;
}

void App::finish() {
  // The flag is cleared before anything closes, so a second call returns at once.
  if (!std::exchange(running_, false)) return;
  Scenes::destroyAll();
  tasks().stopAll();
  Tween::reset();
  Pointer::reset();
  Input::reset();
  Frame::clear();
  quitListeners.clear();
  focusListeners.clear();
  Preferences::onUnwritten = {};  // there is nobody left to tell
  Web::close();
  Assets::close();
  Mixer::close();
  releaseEnded();
  Device::close();
  // Has to come before Folders::close, as the file may lie in the temporary folder that is removed
  // there.
  Preferences::save();
  Folders::close();
}

void App::run() {
  while (running_) frame();
}

void App::frames(int count) {
  for (int i = 0; i < count && running_; ++i) frame();
}

void App::frame() {
  double seconds = options_.frameSeconds;
  if (inWindow()) {
    waitForNextFrame();
    auto now = Clock::now();
    // The exchange makes now the beginning of this frame, so the sleep before it counts as time
    // passed.
    seconds = std::chrono::duration<double>(now - std::exchange(frameBegan, now)).count();
    WindowEvents::read();
  }
  if (quitAsked_) decideQuit();
  // decideQuit may just have closed the device and the scenes.
  if (!running_) return;
  Frame::run(seconds);
  Device::present();
}

void App::waitForNextFrame() {
  // At 30 frames a second this wakes about 33 ms after the last frame began, or at once if that
  // time is past.
  std::this_thread::sleep_until(
      frameBegan + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1.0 / frameRate_)));
}

void App::decideQuit() {
  for (auto& listener : quitListeners) guarded("quit", listener);
  // refuseQuit clears the flag, so it is read only after every listener has been called.
  if (std::exchange(quitAsked_, false)) finish();
}

void App::keepAlive() {
  if (inWindow()) WindowEvents::read();
}

void App::setFocus(bool focused) {
  if (focused == focused_) return;
  focused_ = focused;
  if (!focused) Input::releaseAll();
  for (auto& listener : focusListeners) guarded("focus", [&] { listener(focused); });
}

void App::onQuit(std::function<void()> listener) { quitListeners.push_back(std::move(listener)); }
void App::onFocus(std::function<void(bool)> listener) { focusListeners.push_back(std::move(listener)); }

}  // namespace Tolvaran::Engine
