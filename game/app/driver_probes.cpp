// What tests and benchmarks want to know of the program itself.
#include "core/log/console.h"
#include "core/object/collector.h"
#include "core/script/frame_watch.h"
#include "core/script/limits.h"
#include "core/state/puts_back.h"
#include "core/time/async_operation.h"
#include "game/app/driver.h"
#include "game/step_timer.h"

namespace Tolvaran {

void Driver::offerProbes() {
  // The errors logged since the last call, as one text.
  auto errors = std::make_shared<std::string>();
  logListener_ = Console::listen([errors](ConsoleKind kind, std::string_view text) {
    if (kind == ConsoleKind::Error) errors->append(text).append("\n");
  });
  offer("errors", [errors](const Value&) -> Value { return std::exchange(*errors, {}); });
  offer("noErrors", [errors](const Value&) -> Value {
    if (std::string text = std::exchange(*errors, {}); !text.empty()) throw std::runtime_error(text);
    return {};
  });

  // Whether the game goes on where a script has spoilt what it relies on. Sanitizers end the program, and tell more.
  offer("survivesFaults", [](const Value&) -> Value {
#if __has_feature(address_sanitizer)
    return false;
#else
    return true;
#endif
  });

  offer("objects", [this](const Value&) -> Value {
    lua_->DoString("collectgarbage()");
    collectRings();
    return objectCount();
  });

  // What locals, waiting tasks, scripts or captures of lambdas hold, for finding leaks
  offer("held", [this](const Value&) -> Value {
    Ref<LuaTable> table = lua_->NewTable();
    int count = 0;
    for (auto object : heldFromOutside()) table->Set(++count, object);
    return table;
  });

  // Whether frames wait for other threads, as tests need it; what they cost a player is seen without.
  offer("lockstep", [](const Value& on) -> Value {
    asyncInLockstep = on.toBool();
    return {};
  });

  // After how many seconds a script is left that is stuck within one instruction
  offer("patience", [](const Value& seconds) -> Value {
    ScriptLimits::mostSecondsStuck = seconds.toDouble();
    return {};
  });

  // How many seconds of computing a mod's scripts have in all, beyond ten times what the game computes
  offer("secondsOfMod", [](const Value& seconds) -> Value {
    ScriptAccount::mostSeconds = seconds.toDouble();
    return {};
  });

  // How much memory they may hold
  offer("bytesOfMod", [](const Value& bytes) -> Value {
    ScriptAccount::mostBytes = size_t(bytes.toWhole());
    return {};
  });

  // After how many seconds of computing a frame is left
  offer("longestFrame", [](const Value& seconds) -> Value {
    FrameWatch::mostSeconds = seconds.toDouble();
    return {};
  });

  // Calls a function and returns the seconds that each manager's steps took meanwhile.
  offer("profile", [this](const Value& play) -> Value {
    StepTimer::Accounts accounts;
    const Meanwhile profiling(StepTimer::accounts, &accounts);
    play.to<Action<>>()();
    Ref<LuaTable> seconds = lua_->NewTable();
    for (auto& [type, time] : accounts) seconds->Set(type->shortName(), time.count());
    return seconds;
  });
}

}  // namespace Tolvaran
