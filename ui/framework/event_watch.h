#pragma once
#include "core/object/life.h"
#include "game/event_mgr.h"

namespace Tolvaran {

// What a window wants to hear of, for as long as it is shown.
class EventWatch {
 public:
  ~EventWatch() { stop(); }
  // The handler may keep a plain pointer to the window: an event that is under way when it goes is not passed on.
  void add(g_emEvent event, const EventMgr::EventHandler& handler) {
    handlers_.emplace_back(event, life_.only(handler));
  }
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
  Life life_;
};

}  // namespace Tolvaran
