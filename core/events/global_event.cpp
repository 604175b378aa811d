#include "core/events/global_event.h"

namespace Tolvaran {

Ref<GlobleEvent> GlobleEvent::Instance = new GlobleEvent;

void GlobleEvent::Step() {
  for (auto& [id, objs] : std::exchange(queue_, {})) EventTriger(id, objs);
}

void GlobleEvent::ForceDestroy() {
  queue_.clear();
  table_.clear();
}

}  // namespace Tolvaran

#include "core/events/global_event.inc"
