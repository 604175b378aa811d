#include "core/log/assert.h"

#include <mutex>
#include <set>

#include "core/log/call_stack.h"
#include "core/log/log.h"
#include "core/script/given_names.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

void GException::ErrorMsg(std::string_view message) { KLog::LogMsgBox("Error", message); }

// A script that names what doesn't exist gets a plain error: its author has no use for the game's own calls.
static void refuseName(std::string_view message) {
  constexpr size_t Shortest = 3;
  const std::string name = GivenNames::find([&](std::string_view text) {
    const bool isName = text.size() >= Shortest && text.find_first_not_of("-0123456789") != text.npos;
    return text == message || (isName && message.find(text) != message.npos);
  });
  if (name.empty()) return;
  throw AssertError(name == message ? "there is no \"" + name + "\"" : std::string(message));
}

// What is amiss in a save can fail in every step of the game. The calls are collected the first time, as that takes
// long.
static bool isNewPlace(const void* place) {
  static std::mutex lock;
  static auto& told = *new std::set<const void*>;
  const HeldLock guard(lock);
  return told.insert(place).second;
}

void GException::fail(std::string_view message) {
  refuseName(message);
  if (!isNewPlace(__builtin_return_address(0))) throw AssertError("Assert: " + std::string(message));
  std::string text = "Assert Failed:\n" + callStack(1);
  if (!message.empty()) text = formatText("{0}\nMsg:{1}", text, message);
  KLog::Err2("Assert", "{0}", text);
  throw AssertError("Assert: " + text);
}

}  // namespace Tolvaran
