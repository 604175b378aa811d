#include "game/event_mgr.h"

#include "core/script/g_lua_table.h"
#include "core/state/puts_back.h"
#include "engine/app/guarded.h"
#include "game/enums/event.h"
#include "game/script_bearer.h"
#include "game/world_mgr.h"
#include "lua/lua_mgr.h"

namespace Tolvaran {

Ref<EventMgr> EventMgr::Instance;

bool EventMgr::worldListens() const { return WorldMgr::Instance && !WorldMgr::Instance->IsLoading; }

// Many events come amid what the game does, such as a meal, which has to be finished whatever scripts make of them.
void EventMgr::tellScripts(g_emEvent id, Thing* t, const List<Value>& objs) {
  const Meanwhile its(scriptBearer, {});  // the module sets that of each listener
  try {
    if (!scripts_) scripts_ = new GLuaTable(LuaMgr::Instance->GetModule("_Event"));
    scripts_->tell("OnEvent", {id, t, objs});
  } catch (const std::exception& e) { Engine::warnOnce(e.what()); }  // a mod has taken the module away
}

void EventMgr::EventTrigger(g_emEvent id, Thing* t, const List<Value>& objs) {
  if (!worldListens()) return;
  const List<Value> values = objs ? objs : List<Value>::make();  // scripts count them
  table_.raise(id, t, values);
  if (scriptEvents_.contains(id)) tellScripts(id, t, values);
}

void EventMgr::FightDriverEventTrigger(g_emFightDriverEvent e, Thing* t, float f1, float f2, const Str& s1,
                                       const Str& s2, Npc* from, int fkey) {
  EventTrigger(g_emEvent::FightDriverEvent, t, {e, f1, f2, s1, s2, from, fkey});
}

void EventMgr::Destroy() {
  scriptEvents_.clear();
  if (scripts_) scripts_->Destory();
  Instance = nullptr;
}

}  // namespace Tolvaran

#include "game/event_mgr.inc"
