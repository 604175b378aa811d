#pragma once
#include "core/containers/singleton.h"
#include "core/events/event_table.h"
#include "online/dwy_data_mgr_center.h"

namespace Tolvaran {

enum class g_emUIEvent;

// Events that belong to the player and not to a game: windows outside of games listen to them.
class DwyEventMgr : public DwyDataMgrBase, public Singleton<DwyEventMgr> {
  GAME_CLASS(DwyEventMgr)
 public:
  using EventHandler = Action<List<Value>>;

  bool get_PreInit() const override { return true; }

  void RegisterEvent(g_emUIEvent id, const EventHandler& h) { table_.add(id, h); }
  void RemoveEvent(g_emUIEvent id, const EventHandler& h) { table_.remove(id, h); }
  void EventTrigger(g_emUIEvent id, const List<Value>& args = List<Value>::make()) { table_.raise(id, args); }
  void Clear() { table_.clear(); }

  static DwyEventMgr* get_Instance() { return Instance(); }

 private:
  EventTable<g_emUIEvent, List<Value>> table_{true};
};

}  // namespace Tolvaran
