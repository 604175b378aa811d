/*
 * Steers the one npc that the map keeps in RNpc. Button 0 sends it walking; button 1 gathers what
 * lies under the pointer into ClickThings and, if there is anything, offers it in the action
 * window.
 */
#include "ui/logic/ui_logic_mode_single_npc.h"
#include "defs/enums/thing_type.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "ui/logic/orders/order.h"
#include "ui/windows/adventure/wnd_rpg_action.h"
#include "view/npc/npc_view.h"
#include "work/job_npc_engine.h"
#include "work/orders/move_commands.h"

namespace Tolvaran {

void UILogicMode_SingleNpc::OnClickMap(Vec3 position, int key, int button) {
  if (button == 0) MoveCheck(key);
  if (button == 1 && CheckThing(position, key))
    Wnd_RPGAction::get_Instance()->ShowAct(ClickThings, World::Instance->map->RNpc);
}

bool UILogicMode_SingleNpc::CheckThing(Vec3 position, int key) {
  ClickThings.Clear();
  for (auto& npc : NpcView::At(position))
    if (!npc->get_IsHide() && npc->get_IsSelectAble() && npc->AtG) ClickThings.Add(npc);
  for (auto type : {g_emThingType::Item, g_emThingType::Building, g_emThingType::Plant})
    if (auto t = Orders::thingAt(key, type)) ClickThings.Add(t);
  return ClickThings.Count() > 0;
}

void UILogicMode_SingleNpc::MoveCheck(int key) {
  auto& map = *World::Instance->map;
  Npc* npc = map.RNpc;
  if (!npc || !GridMgr::Inst->KeyVaild(key)) return;
  int target = key;
  // Returning false ends the search, so the first lit cell that the npc can reach wins; if none is
  // found, target stays the clicked cell.
  GridMgr::Inst->DoAroundKey(key, Orders::WalkSearch, [&](int, int near) {
    bool good = !map.IsInDark(near, true) && Orders::canReach(npc, near);
    if (good) target = near;
    return !good;
  });
  // A MoveTo command already given only gets the new target, so repeated clicks do not pile up
  // commands.
  if (auto walk = as<CommandMoveTo>(npc->CheckCommandSingle("MoveTo"))) {
    walk->target = target;
    return;
  }
  npc->AddRPGCommand(npc, "MoveTo", {target});
  npc->JobEngine->FindAndStartJob();
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_single_npc.inc"
