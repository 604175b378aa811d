#include "uikit/event.h"

#include "uikit/element.h"

namespace Tolvaran::UI {

void Listeners::addHandler(const Handler& handler) {
  if (handler && std::find(handlers_.begin(), handlers_.end(), handler) == handlers_.end())
    handlers_.push_back(handler);
}

void Listeners::removeHandler(const Handler& handler) { std::erase(handlers_, handler); }

void Listeners::clear() { handlers_.clear(); }

void Listeners::call(Event& event) const {
  auto handlers = handlers_;
  for (auto& handler : handlers) handler(&event);
}

}  // namespace Tolvaran::UI

#include "uikit/event.inc"
