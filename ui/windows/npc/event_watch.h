#pragma once
#include "game/event_mgr.h"

namespace Tolvaran {

// What a window wants to hear of, for as long as it is shown.
class EventWatch {
 public:
  ~EventWatch() { stop(); }
  void add(g_emEvent event, const EventMgr::EventHandler& handler) { handlers_.emplace_back(event, handler); }
  void start() {
    if (events_ == EventMgr::Instance) return;
    stop();
    events_ = EventMgr::Instance;
    if (events_)
      for (auto& [event, handler] : handlers_) events_->RegisterEvent(event, handler);
  }
  void stop() {
    if (auto events = std::exchange(events_, {}))
      for (auto& [event, handler] : handlers_) events->RemoveEvent(event, handler);
  }

 private:
  std::vector<std::pair<g_emEvent, EventMgr::EventHandler>> handlers_;
  Ref<EventMgr> events_;
};

}  // namespace Tolvaran
