#include "ui/windows/panels/waiting_order.h"

#include "defs/command_type_def.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "ui/windows/panels/texts.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"
#include "work/orders/base_commands.h"
#include "work/orders/command.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

using Work = g_emBehaviourWorkKind;

Str whoDoes(Work work) {
  auto people = World::Instance->map->Things->GetPlayerActiveNpcs().copy();
  const bool any = std::ranges::any_of(people, [&](auto& npc) { return npc->JobEngine->isAvailableFor(work); });
  return tr(any ? "{0}得空便来。" : "眼下没有{0}：在“工作”里给谁勾上。", GameDefine::GetWorkName(work));
}

// Orders without an icon are the game's own, but for what one of ours is to do, as to ask for advice.
static bool isForAnybody(Command& order) {
  auto action = as<CommandSimpleAction>(&order);
  if (action && action->BindNpc > 0) return false;  // the player has chosen who does it
  return !order.get_Icon().empty() || (action && action->MaxDid == 1);
}

Str whyNobodyComes(Thing& thing) {
  for (auto& [type, orders] : CommandMgr::Instance->GetCommandsAtThing(&thing))
    for (auto& order : orders) {
      if (!order || !order->IsValid() || !isForAnybody(*order) || order->get_OnlyWorkOn()) continue;
      if (order->ActDisable || !(order->DisCheckAct || thing.get_Actable())) continue;  // forbidden
      auto people = World::Instance->map->Things->GetPlayerActiveNpcs().copy();
      const bool any = std::ranges::any_of(people, [&](auto& npc) { return order->CheckTouchPath(npc) > 0; });
      if (!any) return tr("吩咐已下，可谁也走不到那里。");
      const Work work = order->def ? order->def->TaskKind : Work::None;
      return work == Work::None ? tr("吩咐已下，谁得空谁来办。") : tr("吩咐已下。{0}", whoDoes(work));
    }
  return {};
}

}  // namespace Tolvaran
