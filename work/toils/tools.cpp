/*
 * Finds tools in an npc's equipment, shows them in his view, and deals with the ancient stone box
 * among things dug out.
 */
#include "work/toils/tools.h"

#include "assets/tf_mgr.h"
#include "defs/enums/equip_type.h"
#include "defs/thing_def.h"
#include "game/runtime_var.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"

namespace Tolvaran {

// No npc or no equipment counts as having no tool; the other functions here need an npc.
bool hasTool(Npc* npc, const Str& name) { return npc && npc->Equip && npc->Equip->FindTool(name); }

void showTool(Npc* npc, const Str& name) {
  if (npc->view) npc->view->HandWeapon(true, g_emEquipType::None, name);
}

void putToolAway(Npc* npc) {
  if (npc->view) npc->view->HandWeapon(false, g_emEquipType::Weapon);
}

void foundStoneBox(Npc* npc, const List<Ref<ItemThing>>& items) {
  for (auto& item : items) {
    // Without a MutationMgr there is no name to compare with, so nothing counts as the box.
    if (!MutationMgr::Instance || item->def->Name != MutationMgr::Instance->Item_StoneBox2) continue;
    AchievementMgr::unlock(AchievementId::DeepInTheRock);
    // The achievement comes first and for any finder. Death follows only if the runtime variable
    // is above 0 and the finder is a real player thing and no LingShou.
    if (RuntimeVar::get_Var()->KillWhenGetAncientStoneChest > 0 && npc->get_IsRealPlayerThing() &&
        !npc->get_IsLingShou()) {
      npc->get_BodyData()->Kill(MutationMgr::Instance->DieReasonIfGetAncientStoneChest);
      MutationMgr::Instance->AddCardWorkCount(g_emMutationEffectKind::AncientStoneChest, 0);
    }
  }
}

}  // namespace Tolvaran
