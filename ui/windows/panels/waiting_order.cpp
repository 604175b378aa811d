#include "ui/windows/panels/waiting_order.h"

#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "ui/windows/panels/texts.h"
#include "work/orders/command.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

Str whyNobodyComes(Thing& thing) {
  for (auto& [type, orders] : CommandMgr::Instance->GetCommandsAtThing(&thing))
    for (auto& order : orders) {
      if (!order || !order->IsValid() || order->get_Icon().empty() || order->get_OnlyWorkOn()) continue;
      if (order->ActDisable || !(order->DisCheckAct || thing.get_Actable())) continue;  // forbidden
      auto people = World::Instance->map->Things->GetPlayerActiveNpcs().copy();
      const bool any = std::ranges::any_of(people, [&](auto& npc) { return order->CheckTouchPath(npc) > 0; });
      return tr(any ? "吩咐已下，谁得空谁来办。" : "吩咐已下，可谁也走不到那里。");
    }
  return {};
}

}  // namespace Tolvaran
