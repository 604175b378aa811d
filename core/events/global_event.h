#pragma once
// Events of the application, which lives longer than a game: windows, fog, quitting.
#include "core/events/event_table.h"
#include "core/object/marks.h"

namespace Tolvaran {

enum class g_emGlobleEventType { None, OpenFog, OpenWindow, OpenFogByIndex, ModeQuit, WindowEvent };

class GlobleEvent : public Object {
  GAME_CLASS(GlobleEvent)
 public:
  using EventHandler = Action<List<Value>>;

  static Ref<GlobleEvent> Instance;

  void RegisterEvent(g_emGlobleEventType id, const EventHandler& act);
  void RemoveEvent(g_emGlobleEventType id, const EventHandler& act);
  void EventTriger(g_emGlobleEventType id, const List<Value>& objs = {});
  void EventTrigerAync(g_emGlobleEventType id, const List<Value>& objs = {}) { queue_.emplace_back(id, objs); }
  void Step();  // raises what was queued before it
  GAMES_OWN void ForceDestroy();
  GAMES_OWN void Destroy() { Instance = nullptr; }

 private:
  void noteDelay() const;

  EventTable<g_emGlobleEventType, List<Value>> table_{true};
  std::vector<std::pair<g_emGlobleEventType, List<Value>>> queue_;
};

}  // namespace Tolvaran
