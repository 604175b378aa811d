#include "uikit/event.h"

#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/state/puts_back.h"
#include "uikit/element.h"

namespace Tolvaran::UI {

void Listeners::addHandler(const Handler& handler) {
  if (handler && std::find(handlers_.begin(), handlers_.end(), handler) == handlers_.end())
    handlers_.push_back(handler);
}

void Listeners::removeHandler(const Handler& handler) { std::erase(handlers_, handler); }

void Listeners::clear() { handlers_.clear(); }

// Events can cause one another without end. Once that has failed, the handlers that still wait are left out: each of
// them would begin it all anew.
static int openEvents = 0;
static bool wasEndless = false;

// Nobody else suffers from an error: some events come from destructors, which would end the program.
void Listeners::call(Event& event) const {
  constexpr int Usual = 50;
  const Meanwhile oneMore(openEvents, openEvents + 1);
  auto handlers = handlers_;
  for (auto& handler : handlers) {
    if (openEvents == 1) wasEndless = false;
    if (wasEndless) return;
    try {
      Faults::contain([&] { handler(&event); });
    } catch (const std::exception& error) {
      if (openEvents > Usual) wasEndless = true;
      KLog::Err("an event of {0} failed: {1}", event.sender ? event.sender->get_name().str() : "", error.what());
    }
  }
}

}  // namespace Tolvaran::UI

#include "uikit/event.inc"
