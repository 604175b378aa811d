/*
 * Explains to the player why something ordered or queued is not being done yet. Each question
 * walks through the possible obstacles in turn and returns the text for the first that applies, or
 * an empty text when there is nothing to tell. When only a worker is lacking, the answer comes
 * from whoDoes, which looks at who may do that kind of work and what they are busy with. isStored
 * and nameOf judge and name a single wanted material, and the building's list of awaited items
 * uses them too. Everything is read from the current state of the world, and nothing is changed
 * here.
 */
#include "ui/windows/panels/waiting_order.h"

#include "assets/listing.h"
#include "defs/command_type_def.h"
#include "defs/enums/building_state.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_storage.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/windows/panels/panel_thing_info.h"
#include "ui/windows/panels/texts.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/gone.h"
#include "work/job_npc_engine.h"
#include "work/lock_tool.h"
#include "work/orders/base_commands.h"
#include "work/orders/command.h"
#include "work/orders/command_mgr.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran {

using Work = g_emBehaviourWorkKind;

// The detail depends on how many people are available for the work: none gives the advice to
// assign somebody, one is named with the present job, two or three are listed below a general
// line, and from four on that line stands alone.
Str whoDoes(Work work) {
  constexpr int Most = 3;
  auto people = World::Instance->map->Things->GetPlayerActiveNpcs().copy();
  people.RemoveAll([&](Npc* npc) { return !npc->JobEngine->isAvailableFor(work); });
  if (people.empty()) return tr("眼下没有{0}：在“工作”里给谁勾上。", GameDefine::GetWorkName(work));
  if (people.Count() == 1)
    return tr("{0}只有{1}，眼下：{2}", GameDefine::GetWorkName(work), people[0]->GetName(),
              Panel_ThingInfo::GetNpcJobDesc(people[0]));
  Str text = tr("{0}得空便来。", GameDefine::GetWorkName(work));
  if (people.Count() <= Most)
    for (auto& npc : people) text += "\n" + tr("{0}：{1}", npc->GetName(), Panel_ThingInfo::GetNpcJobDesc(npc));
  return text;
}

// Neither forbidden nor being done.
static bool waits(Command& order, Thing& thing) {
  // DisCheckAct exempts an order from the test of whether the thing can be acted on.
  return order.IsValid() && !order.ActDisable && !order.get_OnlyWorkOn() && (order.DisCheckAct || thing.get_Actable());
}

Str whyNotStored(ItemThing& item) {
  Command* order = item.CheckCommandSingle("Carry");
  if (!order || !waits(*order, item) || onSpecialMap()) return {};
  auto slot = item.get_SpaceThing();
  auto store = slot ? as<AreaStorage>(slot->get_ParentArea()) : nullptr;
  if (store && store->CheckItemVaild(&item)) return {};  // it may only be moved to a better place
  // Space is sought for the whole count of the item. Only if there is some can the delay be put
  // down to the carriers.
  if (!AreaMgr::Instance->FindStorageSpace(item.Key, "Storage", nullptr, 0, item.Count, &item, false))
    return tr("储存区里没有它的地方。在“建造”的“区划”里可再划一块。");
  return tr("还没收进储存区。{0}", whoDoes(Work::Carry));
}

// Whoever works there fetches the materials himself. Cultivators refine, and offerings are shared out: no tick tells
// who.
static Work workAt(BuildingThing& building) {
  using enum g_emProduceKind;
  // Relies on the order of the enum: states before Working are still construction, those after
  // Stoped need no work, and what lies between counts as production, provided that a task is
  // queued.
  const auto state = building.get_BuildingState();
  if (state < g_emBuildingState::Working) return Work::Build;
  if (state > g_emBuildingState::Stoped) return Work::None;
  if (!building.ProduceMachine || building.ProduceMachine->GetTaskCount() == 0) return Work::None;
  const auto kind = building.def->Building->ProduceKind;
  if (kind == Refining || kind == RefiningDan || kind == Sacrifice) return Work::None;
  return GameDefine::ProdeceLinkWork.get(kind);
}

// For labels, one kind of material must cover the need alone. If 10 are needed, 6 usable of one
// kind and 7 of another are not enough. What counts is the usable stock, not all that is stored.
bool isStored(ThingsBag::GetingData& wanted) {
  auto& stores = *World::Instance->Warehouse;
  if (wanted.name.empty())
    return std::ranges::any_of(stores.GetLableCount(wanted.lables, wanted.count),
                               [&](auto& kind) { return stores.usable(kind->name) >= kind->need; });
  if (ThingMgr::Instance->GetItemNotChangeColorInfo(wanted.name)) return true;  // the well gives it
  return stores.usable(wanted.name) >= (wanted.locktool ? wanted.locktool->get_ToltalCount() : wanted.count);
}

Str nameOf(ThingsBag::GetingData& wanted) {
  if (!wanted.name.empty()) return ThingMgr::Instance->GetDef(g_emThingType::Item, wanted.name)->get_ThingName();
  Str kinds;
  for (auto kind : wanted.lables) kinds += (kinds.empty() ? Str() : tr(" 或 ")) + GameDefine::GetItemLalbeName(kind);
  return kinds;
}

Str whyQueueWaits(BuildingThing& building) {
  auto queue = building.ProduceMachine.get();
  if (!queue || queue->GetTaskCount() == 0 || !building.Bag) return {};
  auto first = queue->GetTask(0);
  std::vector<std::string> lacking;
  for (auto& wanted : building.Bag->m_lisGetingList) {
    auto order = wanted->get_cmd();
    // Only materials for the first task matter, as the later ones wait behind it. Those already
    // being carried or with a disabled order are not reported as lacking.
    if (wanted->TaskID != first->ID || !order || order->ActDisable || order->get_HaveLocked()) continue;
    if (!isStored(*wanted)) lacking.push_back(nameOf(*wanted).str());
  }
  if (lacking.empty()) return {};
  const Str text = tr("{0}还缺{1}", first->name, listNames(lacking));
  // The advice to move another task forward is added only if there is another one.
  return queue->GetTaskCount() == 1 ? text : text + "\n" + tr("后面的都等着它。要先做别的，选中那一件，点“提前”。");
}

// Speaks up only when labour is the one thing lacking. Construction that restsUnbuilt is told
// first, before the checks that would silence it.
Str whyWorkWaits(BuildingThing& building) {
  const Work work = workAt(building);
  if (work == Work::Build && restsUnbuilt(building)) return tr("已无人知晓如何建造。它若来自模组，重新启用便可继续。");
  if (work == Work::None || !building.Bag || !building.get_Actable() || !building.CheckWorkSpaceOK()) return {};
  Command* making = building.CheckCommandSingle("MakeItem");
  if (making && making->get_OnlyWorkOn()) return {};
  // A MakeItem order that nobody works on is enough to count as waiting, even if no material is
  // awaited.
  bool anyWaits = making;
  for (auto& wanted : building.Bag->m_lisGetingList) {
    auto order = wanted->get_cmd();
    if (!order || order->ActDisable) continue;
    // A single material on its way or not in store ends the search without an answer, even if the
    // others could be fetched.
    if (order->get_HaveLocked() || !isStored(*wanted)) return {};  // the list above tells it
    anyWaits = true;
  }
  return anyWaits ? whoDoes(work) : Str();
}

// Orders without an icon are the game's own, but for what one of ours is to do, as to ask for advice.
static bool isForAnybody(Command& order) {
  auto action = as<CommandSimpleAction>(&order);
  if (action && action->BindNpc > 0) return false;  // the player has chosen who does it
  return !order.get_Icon().empty() || (action && action->MaxDid == 1);
}

static bool hasTradeSpace(ItemThing& item) {
  return CommandTradeCarry::FindStorageSpace(item.Key, nullptr, 0, 0, &item, /*needsort=*/false);
}

// Answers for the first order that waits and is open to anybody; later ones are not looked at. The
// reasons go from the hardest to the mildest: a mod that is not enabled, no path for anyone, no
// room in the trade area, and last the people for that work.
Str whyNobodyComes(Thing& thing) {
  for (auto& [type, orders] : CommandMgr::Instance->GetCommandsAtThing(&thing))
    for (auto& order : orders) {
      if (!order || !waits(*order, thing) || !isForAnybody(*order)) continue;
      if (order->isResting() && order->waitsForMod())
        return tr("它来自未启用的模组，重新启用后再办。想现在就办，先取消，再吩咐一次。");
      auto people = World::Instance->map->Things->GetPlayerActiveNpcs().copy();
      // One person with a path is enough, whether or not that person may do this work; whoDoes
      // deals with that part.
      const bool any = std::ranges::any_of(people, [&](auto& npc) { return order->CheckTouchPath(npc) > 0; });
      if (!any) return tr("吩咐已下，可谁也走不到那里。");
      if (auto item = as<ItemThing>(&thing); item && as<CommandTradeCarry>(order) && !hasTradeSpace(*item))
        return tr("交易区里没有它的地方。在“建造”的“区划”里可再划一块。");
      const Work work = order->def ? order->def->TaskKind : Work::None;
      return work == Work::None ? tr("吩咐已下，谁得空谁来办。") : tr("吩咐已下。{0}", whoDoes(work));
    }
  return {};
}

}  // namespace Tolvaran
