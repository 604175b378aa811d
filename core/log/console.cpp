#include "core/log/console.h"

#include <cstdio>
#include <map>
#include <mutex>

namespace Tolvaran::Console {
namespace {
struct State {
  std::recursive_mutex lock;
  std::map<int, Listener> listeners;
  int last = 0;
};
State& state() {
  static State* s = new State;  // the log writes until the very end of the program
  return *s;
}
}  // namespace

void write(ConsoleKind kind, std::string_view text) {
  FILE* out = kind == ConsoleKind::Message ? stdout : stderr;
  std::lock_guard guard(state().lock);
  fwrite(text.data(), 1, text.size(), out);
  if (!text.ends_with('\n')) fputc('\n', out);
  auto listeners = state().listeners;
  for (auto& [id, listener] : listeners) listener(kind, text);
}

int listen(Listener listener) {
  std::lock_guard guard(state().lock);
  state().listeners[++state().last] = std::move(listener);
  return state().last;
}

void unlisten(int id) {
  std::lock_guard guard(state().lock);
  state().listeners.erase(id);
}

}  // namespace Tolvaran::Console
