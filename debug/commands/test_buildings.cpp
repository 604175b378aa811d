// Buildings, and people at work in them.
#include "core/log/log.h"
#include "core/random/math_util.h"
#include "core/text/string_util.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/test_parts.h"
#include "debug/test_manager.h"
#include "defs/building_data.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/stage/building_picture.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/population/npc_random_mechine.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"

namespace Tolvaran {

namespace {

// Makes a random person who cannot be selected or walk off, puts them at the place and then turns
// them to its angle.
void place(BuildingThing& building, int space, const Str& animations) {
  Ref<Npc> worker = NpcRandomMechine::RandomNpc("Human");
  worker->AddSpecialFlag(int(g_emNpcSpecailFlag::FLAG_CANTSELECT));
  worker->LockStep = true;
  worker->SetPostion(building.GetWorkSpacePos(space));
  worker->view->Face2Pos(building.GetWorkSpaceAng(space), true);
  // Of "a,b" one is picked at random for each worker; empty text plays nothing. The upper bound
  // given is one past the last index, so RandomRange has to leave it out.
  if (auto names = splitText(animations, ","); !animations.empty())
    worker->PlayAnimation(names[World::RandomRange(0, int(names.size()))]);
  // The list is what showAtWork goes by to send these people away next time; somebody missing from
  // it would stay.
  TestManager::get_Instance()->WorkNpcs.Add(worker);
}

// Takes the list by reference, so clearing it empties TestManager's own list and not a copy.
void dismiss(List<Ref<Npc>>& workers) {
  for (auto& worker : workers) ThingMgr::Instance->RemoveThing(worker);
  workers.Clear();
}

}  // namespace

// Puts somebody at each of its places; those of the last time leave.
void showAtWork(BuildingThing& building) {
  building.View->OnWorkBegin();
  auto spaces = building.GetWorkSpaces();
  if (spaces.empty()) return;
  // There is one list for all buildings, so workers put at another building leave too.
  if (auto& workers = TestManager::get_Instance()->WorkNpcs; !workers.empty()) {
    dismiss(workers);
    building.View->OnWorkEnd();
  }
  // Runs only when the question is answered. So it holds its own copy of the places and a Ref that
  // keeps the building.
  auto fill = [=, at = Ref<BuildingThing>(&building)](const Str& animations) {
    for (int space : spaces) place(*at, space, animations);
  };
  // Proposes the animations from the building's definition; the answer may be changed to another
  // list with commas.
  CommandMenu::askText("动画", fill, {.proposal = building.def->Building->WorkAnimation, .modal = true});
}

void logBuildingNames() {
  // Collects each name once, in the order found: a, b, a gives a, b. The whole list goes out as a
  // single log entry.
  auto names = List<Str>::make();
  std::string text = "当前建筑列表(去重):\n";
  for (auto& building : ThingMgr::Instance->GetThingList(g_emThingType::Building)) {
    if (Str name = building->GetName(); !names.Contains(name)) {
      names.Add(name);
      text += name.str() + "\n";
    }
  }
  KLog::Dbg("{0}", text);
}

void makeBuilding(const Str& name) {
  // A name without a definition builds nothing.
  if (!ThingMgr::Instance->GetDef(g_emThingType::Building, name, false)) return;
  ThingMgr::Instance->AddBuildingThing(World::Instance->map->RandomBronGrid(), name, nullptr, {}, g_emThingDir::Down,
                                       g_emFightCamp::None);
}

}  // namespace Tolvaran
