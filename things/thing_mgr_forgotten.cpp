// What scripts have had made only to look at it: somebody for a name, an item for its price. It lies nowhere, and
// nobody has it any more; yet every save would keep it for ever.
#include "core/files/script_reach.h"
#include "core/script/before_call.h"
#include "core/script/given_names.h"
#include "engine/app/guarded.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "npc/population/npc_random_mechine.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// The random machines keep nothing of what they hand out, nor does what makes plain items. But the method that a book
// teaches has a name of its own, which scripts may have read; and scripts of effects, which know somebody as "me", may
// have asked for his number.
[[maybe_unused]] static const auto Told = numberOfMade = [](const Method& operation, const Object* self, Object* made) {
  const ClassDef* maker = operation.forms[0].owner;
  const bool isRandom = maker == ItemRandomMachine::classInfo()->def || maker == NpcRandomMechine::classInfo()->def;
  const bool isMaking =
      self ? self == ThingMgr::Instance && operation.name == std::string_view("AddItemThing") : isRandom;
  if (!isMaking || !GivenNames::isByMod()) return 0;
  auto item = as<ItemThing>(made);
  auto npc = as<Npc>(made);
  const bool isUnknown = item ? item->GongName.empty() : npc && !npc->_LuaHelper;
  return isUnknown && !as<Thing>(made)->AtG ? as<Thing>(made)->ID : 0;
};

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
    if (FindThingByID(thing->ID) != thing) continue;  // it may have stayed in another world
    Engine::guarded("what a script has forgotten", [&] {
      RemoveThing(thing, /*removecmd=*/true);
      RemoveThingInList(thing);
    });
  }
}

}  // namespace Tolvaran
