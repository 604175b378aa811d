// What scripts have had made only to look at it: somebody for a name, an item for its price. It lies nowhere, and
// nobody has it any more; yet every save would keep it for ever.
#include "core/files/script_reach.h"
#include "core/script/before_call.h"
#include "core/script/given_names.h"
#include "engine/app/guarded.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// The random machines keep nothing of what they hand out. The method that a book teaches has a name of its own, which
// scripts may have read.
[[maybe_unused]] static const auto Told = isMadeForScript = [](std::string_view operation, Object* made) {
  if (operation != "RandomNpc" && operation != "RandomItem") return false;
  auto item = as<ItemThing>(made);
  const bool isKnown = item ? !item->GongName.empty() : !as<Npc>(made);
  return !isKnown && GivenNames::isByMod();
};

// Effects have scripts, which know somebody as "me", and by whatever they have asked of him.
static bool hasMetScripts(Thing* thing) {
  auto npc = as<Npc>(thing);
  return npc && npc->_LuaHelper;
}

void ThingMgr::dropForgotten(size_t least) {
  if (!LuaMgr::Instance || ScriptActs::now()) return;
  LuaEnv& scripts = *LuaMgr::Instance->get_Env();
  stillLookedAt_ = std::min(stillLookedAt_, scripts.lookedAt());  // some may have been put to use
  if (scripts.lookedAt() < stillLookedAt_ + least) return;
  auto forgotten = scripts.takeForgotten();
  stillLookedAt_ = scripts.lookedAt();
  std::ranges::sort(forgotten, {}, [](auto& object) { return as<Thing>(object.get())->ID; });
  for (auto& object : forgotten) {
    auto thing = as<Thing>(object.get());
    if (FindThingByID(thing->ID) != thing || hasMetScripts(thing)) continue;  // it may have stayed in another world
    Engine::guarded("what a script has forgotten", [&] {
      RemoveThing(thing, /*removecmd=*/true);
      RemoveThingInList(thing);
    });
  }
}

}  // namespace Tolvaran
