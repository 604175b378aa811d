#pragma once
// Events of the running game. Managers, things, windows and scripts hear of them at once, in the order in which they
// asked to: EventMgr::Instance->EventTrigger(g_emEvent::EquipUpdate, npc, {item, 1});
#include <set>

#include "core/events/event_table.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class GLuaTable;
class Npc;
class Thing;
enum class g_emEvent;
enum class g_emFightDriverEvent;

class EventMgr : public IManagerModule {
  GAME_CLASS(EventMgr)
 public:
  using EventHandler = Action<Thing*, List<Value>>;

  static Ref<EventMgr> Instance;

  void RegisterEvent(g_emEvent id, const EventHandler& act) { table_.add(id, act); }
  void RemoveEvent(g_emEvent id, const EventHandler& act) { table_.remove(id, act); }
  // Nothing is heard while there is no world or one is loading.
  void EventTrigger(g_emEvent id, Thing* t = nullptr, const List<Value>& objs = {});
  void FightDriverEventTrigger(g_emFightDriverEvent e, OrNull<Thing> t, float f1, float f2, const Str& s1,
                               const Str& s2, OrNull<Npc> from, int fkey);
  // Scripts hear of these through their module "_Event".
  void LuaRegisterEvent(g_emEvent e) { scriptEvents_.insert(e); }
  void LuaUnRegisterEvent(g_emEvent e) { scriptEvents_.erase(e); }

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override;
  bool get_PreInit() const override { return true; }

 protected:
  virtual bool worldListens() const;
  virtual void tellScripts(g_emEvent id, Thing* t, const List<Value>& objs);

 private:
  EventTable<g_emEvent, Thing*, List<Value>> table_{false};
  std::set<g_emEvent> scriptEvents_;
  Ref<GLuaTable> scripts_;
};

}  // namespace Tolvaran
