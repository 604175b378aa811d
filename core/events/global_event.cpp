#include "core/events/global_event.h"

namespace Tolvaran {

Ref<GlobleEvent> GlobleEvent::Instance = new GlobleEvent;

// Handlers added or removed during an event take effect only after it. The log tells of it, since that is hard to find
// out.
void GlobleEvent::noteDelay() const {
  if (table_.raising()) KLog::Dbg("Mod m_TempEvent");
}

void GlobleEvent::RegisterEvent(g_emGlobleEventType id, const EventHandler& act) {
  noteDelay();
  table_.add(id, act);
}

void GlobleEvent::RemoveEvent(g_emGlobleEventType id, const EventHandler& act) {
  noteDelay();
  table_.remove(id, act);
}

void GlobleEvent::EventTriger(g_emGlobleEventType id, const List<Value>& objs) { table_.raise(id, objs); }

void GlobleEvent::Step() {
  for (auto& [id, objs] : std::exchange(queue_, {})) EventTriger(id, objs);
}

void GlobleEvent::ForceDestroy() {
  queue_.clear();
  table_.clear();
}

}  // namespace Tolvaran

#include "core/events/global_event.inc"
