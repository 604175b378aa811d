// What spells cost and how strong they are; the NPC as part of a formation.
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/enums/fight_skill_kind.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "map/grid_mgr.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/body_practice.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/npc_practice.h"
#include "story/modifiers/modifier_base.h"
#include "things/space_thing.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

// The property is a share added to 1: 0.2 turns a cost of 50 into 60.
float Npc::GetSkillBaseCostLing(FightSkillDef* skilldef) {
  return skilldef->LingCost * (1 + GetProperty("NpcFight_SpellLingCostAddP"));
}
// The cost of a formation's spell comes from ZhenMgr. For other spells costByZhen comes out true
// just when nextSkillModifyInfo has scaled the cost, which tells CheckSkillCostLing to split it
// among the members.
float Npc::GetSkillCostLing(FightSkillDef* skilldef, Out<bool> costByZhen) {
  costByZhen = false;
  if (FightBody && FightBody->IsZhenSkill(skilldef->Name))
    if (Zhen* zhen = ZhenMgr::Instance->GetZhen(this)) return ZhenMgr::Instance->GetZhenSkillCostLing(zhen, skilldef);
  float cost = GetSkillBaseCostLing(skilldef);
  if (!nextSkillModifyInfo || !CanModifyByNextSkillModifyInfo(skilldef)) return cost;
  costByZhen = true;
  return cost * nextSkillModifyInfo->fCostupK;
}
float Npc::GetSkillCostLing(FightSkillDef* skilldef) {
  bool shared;
  return GetSkillCostLing(skilldef, shared);
}
// Nothing is paid here. A shared cost is split evenly and every member must afford its part: 90
// among three asks 30 of each, so one member with 29 fails the check even if the others have
// plenty.
bool Npc::CheckSkillCostLing(FightSkillDef* skilldef) {
  bool shared;
  float cost = GetSkillCostLing(skilldef, shared);
  if (!shared) return cost <= get_LingV();
  Zhen* zhen = ZhenMgr::Instance->GetZhen(this);
  if (!zhen) return false;
  for (auto& member : zhen->npcInZhen)
    if (member->get_LingV() < cost / zhen->npcInZhen.Count()) return false;
  return true;
}
float Npc::GetSkillCD(FightSkillDef* def) { return def->CD * (1 + GetProperty("NpcFight_SpellCoolDownAddP")); }

float Npc::EstimateSkillDamage(FightSkillDef* skilldef) {
  float v = GetMagicValueFix(skilldef->Value, skilldef);
  return nextSkillModifyInfo && CanModifyByNextSkillModifyInfo(skilldef) ? v * nextSkillModifyInfo->fPowerupK : v;
}
// The factor is 1 outside a formation, so callers can multiply by it without asking.
float Npc::GetMagicValueZhenScale() {
  Zhen* zhen = formationOf(this);
  return zhen ? zhen->get_MagicPowerK_Normal() : 1;
}
// Both factors multiply: 100 with a property of 0.2 and a formation scale of 1.5 gives 180.
float Npc::GetMagicValueFix(float v) {
  return v * (1 + GetProperty("NpcFight_SpellPowerAddP")) * GetMagicValueZhenScale();
}
// Fixed damage and formation spells keep their value untouched. EstimateSkillDamage may still
// apply fPowerupK to a fixed one, as that factor comes afterwards.
float Npc::GetMagicValueFix(float v, FightSkillDef* skilldef) {
  bool fixed = skilldef->FixedDamage > 0 || (FightBody && FightBody->IsZhenSkill(skilldef->Name));
  return fixed ? v : GetMagicValueFix(v);
}
// Accepts null and answers false. Formation spells are refused whatever their kind.
bool Npc::CanModifyByNextSkillModifyInfo(FightSkillDef* skilldef) {
  return skilldef && !(FightBody && FightBody->IsZhenSkill(skilldef->Name)) &&
         (skilldef->Kind == g_emFightSkillKind::Damage || skilldef->Kind == g_emFightSkillKind::Health);
}

// --- Formations ---

bool Npc::get_CanSelect4Zhen() {
  // These conditions make an NPC eligible at all; get_CanZhen adds those about its present state.
  return get_IsDisciple() && !IsGod && get_IsAlive() && !get_IsEliteEnemy() && !get_IsRent() &&
         Camp != g_emFightCamp::Friend && get_CanDoDiscipleWork() && get_GongKind() != g_emGongKind::Body;
}
bool Npc::get_CanZhen() const {
  // The cast is needed because get_CanSelect4Zhen is not const. An NPC flagged MapExploring is
  // admitted only in Fight mode.
  return get_CanDoAction() && const_cast<Npc*>(this)->get_CanSelect4Zhen() && !HasSpecialFlag(Flag::BrokenNeck) &&
         (!HasSpecialFlag(Flag::MapExploring) || GameWatch::Instance()->Mode == g_emGameMode::Fight) &&
         !HasSpecialFlag(Flag::CancelZhenRecover);
}
bool Npc::HasZhenCoreNpcIsSelf() { return ZhenMgr::Instance && ZhenMgr::Instance->GetSchemeIdsFromCoreNpcId(ID); }

// Spare key points earn 10 each up to 50, while missing ones cost 30 each without a floor. With 5
// points, 3 nodes and no added power the result is 20; with 3 points and 5 nodes it is -60.
float Npc::GetStabilityNpcAddv(int nodeCount, float zhenAddPower) {
  if (get_IsEnemyThing()) return 0;
  float x = get_ZhenKeyPointNum() - nodeCount + zhenAddPower;
  return x > 0 ? std::min(10 * x, 50.f) : 30 * x;
}
// Spare power gives 0.01 a unit, capped at 0.1, and a shortage takes 0.1 a unit. Power 15 against
// pressure 10 gives 0.05; 8 against 10 gives -0.2.
float Npc::GetZhenPowerCostCoe(float fPressure, float zhenAddPower) {
  if (get_IsEnemyThing()) return 0;
  float x = get_ZhenEnginePower() - fPressure + zhenAddPower;
  return x > 0 ? std::min(0.01f * x, 0.1f) : 0.1f * x;
}

void Npc::EnterZhen() {
  DoStopWorking();
  if (SpaceThing* slot = get_SpaceThing()) {
    // The slot has to give the thing up before the link to it is cleared below.
    if (Count > 0) slot->PickOutThing(Count);
    set_SpaceThing(nullptr);
  }
  PickUpFightBody();
}
void Npc::PickUpFightBody() {
  SetSpecialFlag(Flag::FLAG_FIGHTHIDE, 1);
  if (FightBody) FightBody->OnPickUp();
}
void Npc::PutDownFightBody() {
  RemoveSpecialFlag(Flag::FLAG_FIGHTHIDE);
  if (FightBody && !FightMgr::Instance->CheckFightBody(FightBody)) FightBody->OnPutDown();
}
// With nopos the NPC stays where it is. Otherwise FixLeaveZhenNpcPos also puts the body down and
// opens the fog, hence the early return.
void Npc::LeaveZhen(bool nopos) {
  if (!nopos) return FixLeaveZhenNpcPos();
  PutDownFightBody();
  OpenFog(Key);
}
// After leaving a formation, an NPC stands where its picture was seen last, which was moved away from its cell.
void Npc::FixLeaveZhenNpcPos() {
  if (viewModelOffset != Vec3{}) {
    // Taken before the move, because SetPostion changes what Pos is measured from.
    Vec3 seen = Pos + viewModelOffset;
    PickUpFightBody();
    RemoveSpecialFlag(Flag::FLAG_FIGHTHIDE);
    SetPostion(GridMgr::Inst->Pos2Grid(seen, true), true);
    // Cleared once the NPC stands in the new cell, or the picture would be shifted a second time.
    SetModelOffset({});
  }
  PutDownFightBody();
  LeaveFlying();
  OpenFog(Key);
}

// --- Others ---

float Npc::get_ZhenQi() {
  BodyPractice* body = get_Practice() ? get_Practice()->BodyPracticeData.get() : nullptr;
  return body && get_GongKind() == g_emGongKind::Body ? body->QiValue : 0;
}
float Npc::get_MaxZhenQi() {
  BodyPractice* body = get_Practice() ? get_Practice()->BodyPracticeData.get() : nullptr;
  return body && get_GongKind() == g_emGongKind::Body ? body->get_MaxZhenQi() : 0;
}
void Npc::DoConcealment() {
  constexpr const char* name = "SysConcealmentModifier";
  if (!IsInConcealment())
    AddModifier(name);
  else if (ModifierBase* concealment = PropertyMgr->FindModifier(name)) {
    // Renews the running modifier instead of adding another one.
    concealment->Duration = 5;
    concealment->UpdateTime();  // from now on
  }
}
void Npc::UpdateThunderComingScale(float prevScale, float nowScale) {
  // Keeps the value in proportion to the scale: 60 at scale 2 becomes 30 at scale 1. prevScale
  // must not be zero.
  if (AnimalHumanFrom && AnimalHumanFrom->state == 0)
    AnimalHumanFrom->ThunderComing = AnimalHumanFrom->ThunderComing / prevScale * nowScale;
  if (NpcPractice* practice = get_Practice(); practice && practice->GetNeckCountDownNeed_NoScale() > 0)
    practice->AddTimeEnterNeck((prevScale - nowScale) * practice->GetEnterNeckDuration() / prevScale);
}

}  // namespace Tolvaran
