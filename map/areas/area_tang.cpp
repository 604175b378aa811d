/*
 * Keeps a list of the player's own people standing in an area and, while a hall is bound to it,
 * renews a craft modifier on those who belong to that hall. Entering, leaving and changes of cells
 * keep Npcs up to date. Step reads that list every few seconds and gives modifiers that run out by
 * themselves unless renewed.
 */
#include "map/areas/area_tang.h"

#include "assets/tf_mgr.h"
#include "defs/tang_mastery_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/thing_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

constexpr float Interval = 5;

void AreaTang::OnInit(AreaTypeDef*) {
  if (Name.empty()) Name = TFMgr::Get("分堂区域");
  HasHUD = true;
}

void AreaTang::SetTang(Tang* tang) {
  // Null goes past this check even when nothing is bound, so the default name is put back and the
  // update is still sent.
  if (tang && tang->Id == BindTang) return;
  BindTang = tang ? tang->Id : 0;
  Name = tang ? tang->Name : TFMgr::Get("分堂区域");
  EventMgr::Instance->EventTrigger(g_emEvent::AreaUpdate, nullptr, {this});
}

void AreaTang::OnNpcEnterArea(Npc* npc, int) {
  if (npc->get_IsPlayerThing() && !npc->get_IsVistor() && !Npcs.Contains(npc->ID)) Npcs.Add(npc->ID);
}
void AreaTang::OnNpcLeaveArea(Npc* npc, int) { Npcs.Remove(npc->ID); }
void AreaTang::OnAddGird(int key) {
  for (auto& npc : get_map()->Things->GetNpcByKey(key)) OnNpcEnterArea(npc, key);
  AreaBase::OnAddGird(key);
}
void AreaTang::OnRemoveGird(int key) {
  for (auto& npc : get_map()->Things->GetNpcByKey(key)) OnNpcLeaveArea(npc, key);
  AreaBase::OnRemoveGird(key);
}

void AreaTang::OnRemove() {
  if (BindTang > 0) SchoolMgr::Instance->BingTangArea(BindTang, nullptr);
}

// Members who are in their hall are better at its craft, as long as they stay.
void AreaTang::Step(float dt) {
  // T starts at 5, so a new area acts on its first step instead of waiting a whole interval.
  if ((T += dt) < Interval) return;
  T = 0;
  SchoolMgr& school = *SchoolMgr::Instance;
  Tang* tang = BindTang > 0 ? school.GetTang(BindTang) : nullptr;
  int power = tang && tang->IsActive() ? tang->GetTangMasterPower() : 0;
  TangMasteryDef* mastery = power > 0 ? tang->mastery() : nullptr;
  if (!mastery) return;
  power += school.GetMasterPower();
  for (int id : Npcs) {
    Npc* npc = Npc::byId(id);
    if (!npc || npc->TangJoined != BindTang || npc->get_IsDeath()) continue;
    // Both kinds go before one is given anew, so a changed power takes hold and someone who is
    // hidden keeps neither.
    npc->PropertyMgr->RemoveModifier(mastery->AreaModifierNei, true);
    npc->PropertyMgr->RemoveModifier(mastery->AreaModifierWai, true);
    if (!npc->AtG || npc->get_IsHide()) continue;
    ModifierBase* skill =
        npc->AddModifier(npc->get_IsDisciple() ? mastery->AreaModifierNei : mastery->AreaModifierWai, 1, false, power);
    // Half a second more than the interval bridges the gap until the next renewal.
    if (skill) skill->Duration = Interval + 0.5f;
  }
}

}  // namespace Tolvaran

#include "map/areas/area_tang.inc"
