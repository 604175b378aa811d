/*
 * Writes texts to the standard streams, keeps the latest errors and passes each text on to the
 * listeners. All of it goes through one State under one lock, so texts of several threads don't
 * mix. Past MostWritten the streams get nothing more, but errors are still kept and listeners
 * still called.
 */
#include "core/log/console.h"

#include <cstdio>
#include <deque>
#include <map>
#include <mutex>

#include "core/state/puts_back.h"

namespace Tolvaran::Console {
namespace {
struct State {
  // Recursive, as listeners are called while it is held and may themselves write, listen or
  // unlisten.
  std::recursive_mutex lock;
  std::map<int, Listener> listeners;
  int last = 0;
  std::deque<std::string> errors;
  size_t written = 0;
};
// Started from the desktop, the program writes into a file of the system's, and scripts can print for hours.
constexpr size_t MostWritten = 100 << 20;
constexpr size_t MostErrors = 30, LongestError = 1000;
State& state() {
  static State* s = new State;  // the log writes until the very end of the program
  return *s;
}
}  // namespace

std::string legible(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    const auto at = [&](size_t place) { return place < text.size() ? uint8_t(text[place]) : 0; };
    const bool isOrder = (at(i) < ' ' && at(i) != '\n' && at(i) != '\t') || at(i) == 0x7F;
    const bool isLongOrder = at(i) == 0xC2 && at(i + 1) >= 0x80 && at(i + 1) < 0xA0;  // U+0080 to U+009F
    if (isLongOrder) ++i;
    if (isOrder || isLongOrder) out += '^';
    // Escape, 0x1B, becomes ^[ as 0x1B ^ 0x40 is 0x5B. U+009B is C2 9B in UTF-8: i already stands
    // on the 9B, and 0x9B - 0x40 gives the same bracket.
    out += isLongOrder ? char(at(i) - 0x40) : isOrder ? char(at(i) ^ 0x40) : text[i];
  }
  return out;
}

void write(ConsoleKind kind, std::string_view text) {
  const std::string shown = legible(text);
  FILE* out = kind == ConsoleKind::Message ? stdout : stderr;
  const HeldLock guard(state().lock);
  if (state().written < MostWritten) {
    const std::string_view piece = std::string_view(shown).substr(0, MostWritten - state().written);
    state().written += piece.size() + 1;
    fwrite(piece.data(), 1, piece.size(), out);
    if (!piece.ends_with('\n')) fputc('\n', out);
  }
  if (auto& errors = state().errors; kind == ConsoleKind::Error) {
    errors.emplace_back(shown, 0, LongestError);
    if (errors.size() > MostErrors) errors.pop_front();
  }
  // A copy, because a listener may add or end listeners during the loop. One that is ended
  // meanwhile still gets this text.
  auto listeners = state().listeners;
  for (auto& [id, listener] : listeners) listener(kind, text);
}

int listen(Listener listener) {
  const HeldLock guard(state().lock);
  state().listeners[++state().last] = std::move(listener);
  return state().last;
}

void unlisten(int id) {
  const HeldLock guard(state().lock);
  state().listeners.erase(id);
}

std::vector<std::string> lastErrors() {
  const HeldLock guard(state().lock);
  return {state().errors.begin(), state().errors.end()};
}

void forgetErrors() {
  const HeldLock guard(state().lock);
  state().errors.clear();
}

}  // namespace Tolvaran::Console
