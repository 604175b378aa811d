// What a script does in the player's place. Places are in pixels from the top left, as on a saved picture.
#include <chrono>

#include "core/random/math_util.h"
#include "core/time/machine.h"
#include "engine/app/app.h"
#include "engine/app/folders.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/app/driver.h"
#include "game/app/driving.h"
#include "uikit/pointer.h"

namespace Tolvaran {

using Engine::App, Engine::Input, Engine::KeyCode;

namespace {

const auto programBegan = std::chrono::steady_clock::now();

void pass(int frames = 1) {
  Unseen unseen;
  App::frames(frames);
}

LuaTable& tableOf(const Value& wish) {
  auto table = as<LuaTable>(wish.toObject());
  if (!table) throw std::runtime_error("a table is expected");
  return *table;
}

Vec2 placeOf(LuaTable& table) { return {float(table.Get("x").toDouble()), float(table.Get("y").toDouble())}; }

void pressOrRelease(LuaTable& table, KeyCode (*keyOf)(const Value&)) {
  if (Value down = table.Get("down"); !down.isNull()) Input::press(keyOf(down));
  if (Value up = table.Get("up"); !up.isNull()) Input::release(keyOf(up));
  pass();
}

KeyCode button(const Value& number) { return KeyCode(int(KeyCode::Mouse0) + std::clamp(int(number.toWhole()), 0, 2)); }

KeyCode key(const Value& name) {
  auto code = enumOf<KeyCode>()->find(name.toText());
  if (!code) throw std::runtime_error("no key is called " + name.toText().str());
  return KeyCode(*code);
}

// The mouse goes there; then a button goes down or up: mouse{x = 3, y = 5, down = 0}
Value useMouse(const Value& wish) {
  Vec2 at = placeOf(tableOf(wish));
  Input::move({at.x, Engine::Device::height() - at.y});
  pressOrRelease(tableOf(wish), button);
  return {};
}

// key("Escape") is a stroke; key{down = "LeftShift"} holds it until key{up = "LeftShift"}.
// key{"B", "Return"} are strokes within one frame.
Value useKey(const Value& wish) {
  if (wish.kind() == Kind::Object) {
    for (int i = 1; i <= tableOf(wish).Length(); ++i) {
      const KeyCode struck = key(tableOf(wish).Get(i));
      Input::press(struck);
      Input::release(struck);
    }
    pressOrRelease(tableOf(wish), key);
    return {};
  }
  Input::press(key(wish));
  pass();
  Input::release(key(wish));
  pass();
  return {};
}

}  // namespace

void Driver::offerInput() {
  offer("mouse", useMouse);
  offer("key", useKey);
  offer("type", [](const Value& text) -> Value {
    Input::type(text.toText().str());
    pass();
    return {};
  });
  offer("wheel", [](const Value& steps) -> Value {  // above 0: away from the player
    Input::turnWheel(float(steps.toDouble()));
    pass();
    return {};
  });
  offer("frames", [](const Value& count) -> Value {
    pass(count.isNull() ? 1 : int(count.toWhole()));
    return {};
  });
  offer("watch", [](const Value& count) -> Value {  // frames that are drawn
    App::frames(count.isNull() ? 1 : int(count.toWhole()));
    return {};
  });
  offer("drawAll", [](const Value& yes) -> Value {  // drawAll(false): only those that are watched
    drawEachFrame(yes.isNull() || yes.toBool());
    return {};
  });
  // Longer frames, as on a slow machine, bring the game further with less work.
  offer("pace", [](const Value& seconds) -> Value {
    App::setFrameSeconds(seconds.isNull() ? Engine::AppOptions().frameSeconds : float(seconds.toDouble()));
    return {};
  });
  offer("running", [](const Value&) -> Value { return App::running(); });
  offer("clock", [](const Value&) -> Value {  // seconds since the program began
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - programBegan).count();
  });
  // From now on the game shows its questions and waits for answers, as it does in a window.
  offer("attend", [](const Value& yes) -> Value {  // attend(false): the player leaves again
    App::setAttended(yes.isNull() || yes.toBool());
    return {};
  });
  // From now on hour and chance are the same in each run.
  offer("repeatable", [](const Value&) -> Value {
    Machine::repeat(Engine::Time::real);
    setenv("TZ", "UTC", 1);
    tzset();
    constexpr int Seed = 1;
    GMathUtl::SetRandomSeed(Seed);
    GMathUtl::SetGeneralSeed(Seed);
    return {};
  });
  // The element that a click would meet: hit{x = 3, y = 5}
  offer("hit", [](const Value& at) -> Value { return UI::Pointer::instance().hit(placeOf(tableOf(at))); });
  // Whether the window there has just come up by itself, and takes no press yet: unread{x = 3, y = 5}
  offer("unread", [](const Value& at) -> Value {
    const auto& pointer = UI::Pointer::instance();
    return pointer.isUnread(pointer.hit(placeOf(tableOf(at))));
  });
  game_->Set("folder", Str(Engine::Folders::user()));
  game_->Set("width", Engine::Device::width());
  game_->Set("height", Engine::Device::height());
}

}  // namespace Tolvaran
