// Operations that are declared and not built yet.
#include "fight/fight_mgr.h"

namespace Tolvaran {

FightMgr::FightMgr() {}
FightMgr::~FightMgr() {}
Str FightMgr::get_Desc() const { return LATER("desc"); }
void FightMgr::InitConfig() { LATER("init config"); }
void FightMgr::Destroy() { LATER("destroy"); }
void FightMgr::Step(float) { LATER("step"); }
void FightMgr::Save(SL_GAME*) { LATER("save"); }
void FightMgr::Load(SL_GAME*) { LATER("load"); }
void FightMgr::AfterLoad(SL_GAME*) { LATER("after load"); }
void FightMgr::AddFightBody(FightBody*) { LATER("add fight body"); }
void FightMgr::RemoveFightBody(FightBody*) { LATER("remove fight body"); }
void FightMgr::ChangeCamp(FightBody*, g_emFightCamp) { LATER("change camp"); }
bool FightMgr::CheckFightBody(FightBody*) const { return LATER("check fight body"); }
List<Ref<Thing>> FightMgr::GetFightBody(Npc*, g_emFightCamp, g_emFightBodyType, const Fn<bool(Thing*)>&,
                                        const Fn<bool(Thing*)>&) const {
  return LATER("get fight body");
}
Thing* FightMgr::GeSortFightBody(Npc*, g_emFightCamp, g_emFightBodyType, const Fn<float(Thing*)>&,
                                 const Fn<float(Thing*)>&) const {
  return LATER("ge sort fight body");
}
Thing* FightMgr::GetRandomFightBody(Npc*, g_emFightCamp, g_emFightBodyType, const Fn<bool(Thing*)>&,
                                    const Fn<bool(Thing*)>&) const {
  return LATER("get random fight body");
}
List<Ref<FightBody>> FightMgr::GetFightBodyByRadius(g_emFightCamp, g_emFightSkillTargetTeam, Vec3, float) const {
  return LATER("get fight body by radius");
}
List<Ref<FightBody>> FightMgr::GetFightBodyByRadius(g_emFightCamp, Vec3, float) const {
  return LATER("get fight body by radius");
}
FightSkillDef* FightMgr::GetSkillDef(const Str&) const { return LATER("get skill def"); }
float FightMgr::GetSkillCD(FightSkillDef*, Npc*) const { return LATER("get skill cd"); }
float FightMgr::GetSkillCastTime(const Str&, Npc*) const { return LATER("get skill cast time"); }
SkillHelper* FightMgr::GetSkillScript(const Str&) { return LATER("get skill script"); }
void FightMgr::MeleeDamage(FightBody*, Npc*, FightSkillDef*, bool, float) { LATER("melee damage"); }
void FightMgr::SkillDamageApply(FightBody*, Npc*, FightSkillDef*, bool, float, float) { LATER("skill damage apply"); }
List<Ref<NpcDamagePackUnit>> FightMgr::GetFightDamages_Element(g_emElementKind) const {
  return LATER("get fight damages_element");
}
List<Ref<NpcDamagePackUnit>> FightMgr::GetDamagesPack(const Str&) const { return LATER("get damages pack"); }
void FightMgr::loadDamages() { LATER("load damages"); }
bool FightMgr::passes(FightBody*, Npc*, g_emFightBodyType) const { return LATER("passes"); }
void FightMgr::strikeWithWeapon(FightBody*, Npc*, FightSkillDef*, float) { LATER("strike with weapon"); }
void FightMgr::applyDamageSkill(Thing*, Npc*, FightSkillDef*, float, float) { LATER("apply damage skill"); }
void FightMgr::applyHeal(Thing*, Npc*, FightSkillDef*, float, float) { LATER("apply heal"); }
void FightMgr::applyStrengthening(Thing*, FightSkillDef*, float) { LATER("apply strengthening"); }

}  // namespace Tolvaran
