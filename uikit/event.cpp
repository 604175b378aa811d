#include "uikit/event.h"

#include "core/log/log.h"
#include "core/script/faults.h"
#include "uikit/element.h"

namespace Tolvaran::UI {

void Listeners::addHandler(const Handler& handler) {
  if (handler && std::find(handlers_.begin(), handlers_.end(), handler) == handlers_.end())
    handlers_.push_back(handler);
}

void Listeners::removeHandler(const Handler& handler) { std::erase(handlers_, handler); }

void Listeners::clear() { handlers_.clear(); }

// Nobody else suffers from an error: some events come from destructors, which would end the program.
void Listeners::call(Event& event) const {
  auto handlers = handlers_;
  for (auto& handler : handlers) {
    try {
      Faults::contain([&] { handler(&event); });
    } catch (const std::exception& error) {
      KLog::Err("an event of {0} failed: {1}", event.sender ? event.sender->get_name().str() : "", error.what());
    }
  }
}

}  // namespace Tolvaran::UI

#include "uikit/event.inc"
