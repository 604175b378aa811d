/*
 * Turns the calls of a script into input and lets frames run after it, so that the game has had
 * its chance to react when the call returns.
 */
#include "engine/app/person.h"

#include <stdexcept>

#include "engine/app/app.h"
#include "engine/input/input.h"

namespace Tolvaran::Engine {

// Relies on the mouse keys following each other in KeyCode; a button of 5 counts as 2.
static KeyCode buttonKey(int button) { return KeyCode(int(KeyCode::Mouse0) + std::clamp(button, 0, 2)); }

void Person::wait(int frames) { App::frames(frames); }

void Person::point(float x, float y) {
  // Input counts y from the bottom: at a height of 720, 20 from the top becomes 700.
  Input::move({x, Device::height() - y});
  wait();
}

void Person::click(float x, float y, int button) {
  point(x, y);
  Input::press(buttonKey(button));
  wait();
  Input::release(buttonKey(button));
  wait();
}

void Person::drag(float fromX, float fromY, float toX, float toY, int button) {
  constexpr int Steps = 8;
  point(fromX, fromY);
  Input::press(buttonKey(button));
  // Each step gets a frame of its own: from 0 to 80 the pointer moves by 10.
  for (int i = 1; i <= Steps; ++i) point(fromX + (toX - fromX) * i / Steps, fromY + (toY - fromY) * i / Steps);
  Input::release(buttonKey(button));
  wait();
}

void Person::turnWheel(float amount) {
  Input::turnWheel(amount);
  wait();
}

void Person::press(const Str& key) {
  auto code = enumOf<KeyCode>()->find(key);
  if (!code) throw std::runtime_error("no key is called " + key.str());
  Input::press(KeyCode(*code));
  wait();
  Input::release(KeyCode(*code));
  wait();
}

void Person::type(const Str& text) {
  Input::type(text.str());
  wait();
}

bool Person::picture(const Str& file) { return Device::drawing() && savePng(file.str(), Device::capture()); }

void Person::quit() { App::quit(); }

}  // namespace Tolvaran::Engine
#include "engine/app/person.inc"
