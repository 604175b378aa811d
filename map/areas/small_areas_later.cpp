// Operations that are declared and not built yet.
#include "map/areas/small_areas.h"

namespace Tolvaran {

void AreaLife::OnThingEnter(int, Thing*) { LATER("on thing enter"); }
void AreaLife::OnThingLeave(int, Thing*) { LATER("on thing leave"); }
void AreaFlag::OnInit(AreaTypeDef*) { LATER("on init"); }
void AreaBuildingWorkSpace::OnThingEnter(int, Thing*) { LATER("on thing enter"); }
void AreaBuildingWorkSpace::OnThingLeave(int, Thing*) { LATER("on thing leave"); }
void AreaBuildingWorkSpace::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaBuildingWorkSpace::OnNpcLeaveArea(Npc*, int) { LATER("on npc leave area"); }
void AreaBuildingWorkSpace::OnNpcEnter(int, Npc*) { LATER("on npc enter"); }
void AreaBuildingWorkSpace::OnNpcLeave(int, Npc*) { LATER("on npc leave"); }
void AreaTang::SetTang(Object*) { LATER("set tang"); }
void AreaTang::OnInit(AreaTypeDef*) { LATER("on init"); }
void AreaTang::OnAddGird(int) { LATER("on add gird"); }
void AreaTang::OnRemoveGird(int) { LATER("on remove gird"); }
void AreaTang::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaTang::OnNpcLeaveArea(Npc*, int) { LATER("on npc leave area"); }
void AreaTang::OnRemove() { LATER("on remove"); }
void AreaTang::Step(float) { LATER("step"); }
void AreaTrade::OnInit(AreaTypeDef*) { LATER("on init"); }
void AreaTrade::OnItemEnter(int, ItemThing*) { LATER("on item enter"); }
void AreaTrade::OnItemLeave(int, ItemThing*) { LATER("on item leave"); }
void AreaTrade::OnAddGird(int) { LATER("on add gird"); }
void AreaTrade::OnRemoveGird(int) { LATER("on remove gird"); }
void AreaSheild::set_Runner(Npc*) { LATER("runner"); }
float AreaSheild::ReduceDamage(float, DamageInfo*) { return LATER("reduce damage"); }
void AreaSheild::OnAfterLoad() { LATER("on after load"); }
void AreaWarning::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaGuard::AddGuard(Npc*) { LATER("add guard"); }
void AreaGuard::RemoveGuard(Npc*) { LATER("remove guard"); }
void AreaGuard::AttackIntruder() { LATER("attack intruder"); }
void AreaGuard::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaGuard::OnNpcLeaveArea(Npc*, int) { LATER("on npc leave area"); }
bool AreaGuard::overlooks(Npc*, Npc*) const { return LATER("overlooks"); }
void AreaModifier::AddModifierInfo(const Str&, float) { LATER("add modifier info"); }
void AreaModifier::AddModifier(Npc*) { LATER("add modifier"); }
void AreaModifier::RemoveModifier(Npc*) { LATER("remove modifier"); }
void AreaModifier::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaModifier::OnNpcLeaveArea(Npc*, int) { LATER("on npc leave area"); }
void AreaModifier::OnAddGird(int) { LATER("on add gird"); }
void AreaModifier::OnRemoveGird(int) { LATER("on remove gird"); }
void AreaTrap::SetAreaCondition(RPG_Element_Area_Condition*) { LATER("set area condition"); }
void AreaTrap::AddEventP(const Str&, const Str&) { LATER("add event p"); }
void AreaTrap::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaTrap::OnNpcLeaveArea(Npc*, int) { LATER("on npc leave area"); }
void AreaTrap::Step(float) { LATER("step"); }
bool AreaTrap::CheckEventCondition(Npc*) const { return LATER("check event condition"); }

}  // namespace Tolvaran
