#pragma once
#include "engine/draw/device.h"

namespace Tolvaran::Engine {

struct AppOptions {
  Screen screen = Screen::Window;  // a window, pictures in memory, or no graphics at all
  int width = 1280, height = 720;
  bool fullScreen = false;
  std::string userFolder;  // empty: the usual one, or without a window a fresh one that goes at the end
  // Without a window time is counted, not measured: each frame lasts this long, and runs as fast as it can.
  float frameSeconds = 1 / 15.f;
};

// The running program.
class App {
 public:
  static void start(const AppOptions& options);  // throws when there is no screen of the wanted kind
  static void run();                             // frames until the end
  static void frame();
  static void frames(int count);
  static void finish();
  static bool running() { return running_; }
  static bool inWindow() { return options_.screen == Screen::Window; }
  // Somebody answers questions and reads messages: a person, or a script that plays one.
  static bool attended() { return inWindow() || attended_; }
  static void setAttended(bool v) { attended_ = v; }

  // Asks to end the program. Every listener hears of it; when one of them refuses, the program goes on.
  static void quit() { quitAsked_ = true; }
  static void refuseQuit() { quitAsked_ = false; }
  static void onQuit(std::function<void()> listener);

  static bool focused() { return focused_; }
  static void onFocus(std::function<void(bool focused)> listener);
  static void setFrameRate(int framesPerSecond) { frameRate_ = std::clamp(framesPerSecond, 1, 1000); }
  static void setFrameSeconds(float seconds) { options_.frameSeconds = seconds; }  // without a window
  static int frameRate() { return frameRate_; }
  // During long work on the main thread: answers the desktop, which takes the program for hung otherwise.
  static void keepAlive();

 private:
  friend class WindowEvents;
  static void setFocus(bool focused);
  static void waitForNextFrame();
  static void decideQuit();

  static inline AppOptions options_;
  static inline bool running_ = false, quitAsked_ = false, focused_ = true, attended_ = false;
  static inline int frameRate_ = 30;
};

}  // namespace Tolvaran::Engine
