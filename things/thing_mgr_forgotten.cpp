// What scripts make only to look at it: somebody for a name, an item for its price. It lies nowhere, and nobody has it
// any more; yet every save would keep it for ever.
#include <unordered_set>

#include "core/files/script_reach.h"
#include "core/object/collector.h"
#include "defs/enums/thing_type.h"
#include "engine/app/guarded.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "work/orders/command.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

ThingMgr::Unplaced* ThingMgr::unplacedOf(const Thing& thing) {
  if (thing.ThingType == g_emThingType::Npc) return &people_;
  return thing.ThingType == g_emThingType::Item ? &items_ : nullptr;
}

void ThingMgr::noteUnplaced(Thing* thing) {
  auto unplaced = ScriptActs::now() ? unplacedOf(*thing) : nullptr;
  if (unplaced) unplaced->ids.push_back(thing->ID);
}

void ThingMgr::tookPlace(Thing* thing) {
  auto unplaced = unplacedOf(*thing);
  if (!unplaced) return;
  auto at = std::ranges::lower_bound(unplaced->ids, thing->ID);
  if (at != unplaced->ids.end() && *at == thing->ID) unplaced->ids.erase(at);
}

// What is known by its number only: goods on their way home, those that stand for what the stores hold, claws and
// fists.
static std::unordered_set<int> onTheirWayHome(const List<Ref<Npc>>& npcs) {
  std::unordered_set<int> ids;
  for (auto& npc : npcs) ids.insert(npc->AwardItems.begin(), npc->AwardItems.end());
  return ids;
}
static bool isKnownByNumber(Thing* thing) {
  auto item = as<ItemThing>(thing);
  return item && (item->IsNormalWeapon || (item->TagData && item->TagData->GetTagLevel("_Remote") > 0) ||
                  CommandMgr::Instance->ThingHaveCommand(item) || TongLingMgr::Instance->HasTongLingData(item->ID));
}

void ThingMgr::dropForgotten(float dt) {
  constexpr float Pause = 5;  // seconds: to ask who holds them takes long
  auto areMany = [](const Unplaced& things) { return things.ids.size() >= things.held + 2 * things.known; };
  sinceLook_ += dt;
  if (sinceLook_ < Pause || !(areMany(people_) || areMany(items_)) || ScriptActs::now()) return;
  sinceLook_ = 0;
  collectsRingsSoon = true;  // whoever went the last time has left the lists by now

  auto dropEnded = [this] {
    for (auto unplaced : {&people_, &items_})
      std::erase_if(unplaced->ids, [this](int id) {
        Thing* thing = FindThingByID(id);
        return !thing || !thing->IsValid;
      });
  };
  dropEnded();
  const auto carried = onTheirWayHome(NpcList);
  std::vector<Object*> asked;
  for (auto unplaced : {&people_, &items_})
    for (size_t i = 0; i + unplaced->known < unplaced->ids.size(); ++i) {
      Thing* thing = FindThingByID(unplaced->ids[i]);
      if (!carried.contains(thing->ID) && !isKnownByNumber(thing)) asked.push_back(thing);
    }
  LuaMgr::Instance->get_Env()->CollectGarbage();  // scripts let go of what they have used only then
  // Lists of all things hold nobody.
  std::vector<const Object*> registers{m_mapThingbyID.container(), NpcList.container()};
  for (auto& [kind, things] : m_mapThings) registers.push_back(things.container());
  for (auto list : {&slow_, &eachTick_, &late_, &sortthings}) registers.push_back(list->container());
  // Nor do orders on them, as their own needs are, and the list of all effects.
  registers.push_back(ModifierMgr::Instance->m_mapModifiers.container());
  auto listed = asked;
  for (Object* thing : asked) {
    for (auto& [type, orders] : CommandMgr::Instance->GetCommandsAtThing(as<Thing>(thing)))
      registers.insert(registers.end(), orders.begin(), orders.end());
    if (auto npc = as<Npc>(thing); npc && npc->PropertyMgr)
      listed.insert(listed.end(), npc->PropertyMgr->m_lisModifiers.begin(), npc->PropertyMgr->m_lisModifiers.end());
  }
  std::erase(registers, nullptr);
  std::erase(listed, nullptr);
  for (Object* forgotten : heldOnlyBy(registers, listed))
    if (auto thing = as<Thing>(forgotten))
      Engine::guarded("what a script has forgotten", [&] { RemoveThing(thing, /*removecmd=*/true); });
  dropEnded();
  for (auto unplaced : {&people_, &items_})
    unplaced->held = unplaced->ids.size() - std::min(unplaced->ids.size(), unplaced->known);
}

}  // namespace Tolvaran
