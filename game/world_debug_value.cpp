/*
 * Lets a developer's script try out parts of a running game. One call lays a watched trap on the
 * current map, one counts what random thoughts consist of and logs the result, and two give an npc
 * a behaviour tree and send it events. They work on the live managers, so these and, for the trap,
 * a world with a map must exist.
 */
#include "game/world_debug_value.h"

#include <map>

#include "core/log/log.h"
#include "core/text/format.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_trap.h"
#include "map/map.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

void WorldDebugValue::AddTrap4Debug() {
  auto trap = as<AreaTrap>(AreaMgr::Instance->CreateArea("Trap", 2, World::Instance->map));
  for (int key : {5, 10}) trap->AddGrid(key);
  auto description = make<RPG_Element_Area>();
  description->areaid = trap->ID;
  description->rIdentity = new RPG_Element_Identity("", "");
  description->Condition = make<RPG_Element_Area_Condition>();
  description->Condition->player = true;
  auto watch = make<RPG_Event_Callback>();
  watch->eventname = "StayInTrap";
  watch->eventp = "3";
  description->callbacks = make<RPG_Event_Callbacks>();
  description->callbacks->scriptcallback = "testtrap";
  // The callback is filled in before it joins the list, and the area is handed over last, when its
  // description is complete.
  description->callbacks->AddCallback(watch);
  RPGMapMgr::Instance->_SetArea(trap, description);
}

void WorldDebugValue::debugfrag() {
  constexpr const char* Race = "YGRabbit";
  std::map<std::string, std::map<std::string, int>> counts;  // by type and tag
  for (int i = 0; i < 1000; ++i) {
    Ref<ThinkFrag> thought = HumanoidEvolutionMgr::Instance->CreateThink(Race);
    // Empty thoughts are skipped, so the sums can add up to less than 1000.
    if (!thought || thought->frags.empty()) continue;
    if (auto def = HumanoidEvolutionMgr::Fragments.GetDef(thought->mainFragment()))
      ++counts[formatText("{0}", def->Type)][def->Tag.str()];
  }
  int exotic = 0;
  std::string report;
  for (auto& [type, tags] : counts) {
    int sum = 0;
    report += type + ":\n";
    for (auto& [tag, count] : tags) {
      report += formatText("\t{0}:{1}\n", tag, count);
      sum += count;
      // Added up over all types: 3 under one and 4 under another give 7.
      if (tag == "Exotic") exotic += count;
    }
    report += formatText("={0}:{1}\n", type, sum);
  }
  KLog::Err("Exotic:{0}\n{1}", exotic, report);
}

void WorldDebugValue::DebugNpc(Npc* npc, const Str& t) {
  auto& beasts = *LingShouMgr::Instance;
  // The settings are loaded before the tree is built from them.
  beasts.TryLoadSetting(true);
  beasts.BuildTreeToNpc(npc, false, t.empty() ? LingShouMgr::UsualTree : t);
}

void WorldDebugValue::DebugTouch(Npc* npc, const Str& e) { LingShouMgr::Instance->AddEvent(npc, e, nullptr, {}); }

}  // namespace Tolvaran

#include "game/world_debug_value.inc"
