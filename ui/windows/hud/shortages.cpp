/*
 * Puts into words why work isn't getting done. waitingFor() searches the buildings' bags for open
 * requests of a material and adds a line for each building that has one. whyNobodyComes() takes
 * the first order on a thing that could be carried out and checks whether any of the player's
 * active people has a path to it.
 */
#include "ui/windows/hud/shortages.h"

#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/windows/panels/texts.h"
#include "work/orders/command.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

static bool waitsFor(BuildingThing& building, const Str& material) {
  return building.IsValid && building.Bag &&
         std::ranges::any_of(building.Bag->m_lisGetingList, [&](auto& request) { return request->name == material; });
}

Str Shortages::waitingFor(const ThingDef& material) {
  Str text;
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Building)) {
    auto building = as<BuildingThing>(thing);
    if (!building || !waitsFor(*building, material.Name)) continue;
    auto machine = building->ProduceMachine;
    const int tasks = machine ? machine->GetTaskCount() : 0;
    // The first task is read only if there is one. With 3 tasks the text names the first and says
    // that 2 more are queued. Each line brings its own line break, so the result can be appended
    // to other text.
    text += tasks == 0 ? tr("\n{0}在等它", building->GetName())
            : tasks == 1
                ? tr("\n{0}在等它，好做{1}", building->GetName(), machine->GetTask(0)->thingDef->get_ThingName())
                : tr("\n{0}在等它，好做{1}；后面还排着{2}样", building->GetName(),
                     machine->GetTask(0)->thingDef->get_ThingName(), tasks - 1);
  }
  return text;
}

Str Shortages::whyNobodyComes(Thing& thing) {
  for (auto& [type, orders] : CommandMgr::Instance->GetCommandsAtThing(&thing))
    for (auto& order : orders) {
      if (!order || !order->IsValid() || order->get_Icon().empty() || order->get_OnlyWorkOn()) continue;
      if (order->ActDisable || !(order->DisCheckAct || thing.get_Actable())) continue;  // forbidden
      auto people = World::Instance->map->Things->GetPlayerActiveNpcs().copy();
      const bool any = std::ranges::any_of(people, [&](auto& npc) { return order->CheckTouchPath(npc) > 0; });
      // The first order that passes the tests above decides the answer; later ones aren't looked
      // at.
      return tr(any ? "吩咐已下，谁得空谁来办。" : "吩咐已下，可谁也走不到那里。");
    }
  return {};
}

}  // namespace Tolvaran
