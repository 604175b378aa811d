// Operations that are declared and not built yet.
#include "fight/fight_body.h"

namespace Tolvaran {

// Gives the listed members of SkillCastData and FightBody a body, so that code calling them can
// link. Each body only passes a short text, made from the member's name, to LATER. Void members
// drop the result and the others return it, so whatever LATER yields has to convert to pointers,
// int, float, bool, Vec3 and List alike. The parameters have no names because none is read, and
// these bodies touch no field themselves. The language allows one definition of such a member in a
// program, so a line leaves this list when a real body is written elsewhere.
Tolvaran::Thing* SkillCastData::get_Thing() const { return LATER("thing"); }
// Getter and setter pass the same text, so "thing" alone does not tell which of them was called.
void SkillCastData::set_Thing(Tolvaran::Thing*) { LATER("thing"); }
int SkillCastData::get_Key() const { return LATER("key"); }
Vec3 SkillCastData::get_Pos() const { return LATER("pos"); }
void FightBody::Init(Thing*, g_emFightBodyType) { LATER("init"); }
void FightBody::OnPutDown() { LATER("on put down"); }
void FightBody::OnPickUp() { LATER("on pick up"); }
void FightBody::OnChangeCamp() { LATER("on change camp"); }
void FightBody::SetCamp(g_emFightCamp, bool) { LATER("set camp"); }
void FightBody::Step(float) { LATER("step"); }
void FightBody::FightBegin(bool) { LATER("fight begin"); }
void FightBody::FightEnd() { LATER("fight end"); }
void FightBody::InterruptFight() { LATER("interrupt fight"); }
// The text "target" stands for this getter and for set_Target; SetTarget is a separate member and
// passes "set target".
Thing* FightBody::get_Target() const { return LATER("target"); }
void FightBody::set_Target(Thing*) { LATER("target"); }
void FightBody::SetTarget(Thing*) { LATER("set target"); }
Thing* FightBody::FindNextTarget() { return LATER("find next target"); }
Thing* FightBody::ScanEnemy(float, bool) { return LATER("scan enemy"); }
Thing* FightBody::ScanEnmeyNpcZombie(float) { return LATER("scan enmey npc zombie"); }
bool FightBody::CheckScanArea(AreaBase*) const { return LATER("check scan area"); }
void FightBody::OnFightBodyBeHit(Thing*, const List<Value>&) { LATER("on fight body be hit"); }
void FightBody::AddSkill(const Str&, bool) { LATER("add skill"); }
void FightBody::RemoveSkill(const Str&) { LATER("remove skill"); }
void FightBody::SetNormalAttack(const Str&) { LATER("set normal attack"); }
void FightBody::ResetLsSkill() { LATER("reset ls skill"); }
void FightBody::AddZhenSkill(const Str&, int) { LATER("add zhen skill"); }
void FightBody::RemoveZhenSkill() { LATER("remove zhen skill"); }
// Overload of the member above for a single name. Both pass the same text, so that text does not
// show whether one spell or the whole set was meant.
void FightBody::RemoveZhenSkill(const Str&) { LATER("remove zhen skill"); }
bool FightBody::IsZhenSkill(const Str&) const { return LATER("is zhen skill"); }
void FightBody::RecoverCD(const Str&) { LATER("recover cd"); }
void FightBody::SubAllFightSkillCD(float) { LATER("sub all fight skill cd"); }
bool FightBody::CastSkill(const Str&, Thing*, int, const Str&) { return LATER("cast skill"); }
// Two overloads share this text: one takes a prepared cast, the other only the name of the skill.
bool FightBody::CheckSkillCast(SkillCastData*) { return LATER("check skill cast"); }
bool FightBody::CheckSkillCast(const Str&) { return LATER("check skill cast"); }
bool FightBody::CheckNormalSkillCast(const Str&) { return LATER("check normal skill cast"); }
bool FightBody::CheckZhenSkillCast(const Str&) { return LATER("check zhen skill cast"); }
bool FightBody::CheckNormalFightSkill(const Str&) const { return LATER("check normal fight skill"); }
// The Out<int> is left unnamed and is not written, so a caller gets no key from this body and must
// not count on one.
Thing* FightBody::GetSkillCastTarget(SkillCastData*, Out<int>) { return LATER("get skill cast target"); }
void FightBody::CostSkillLing(const Str&) { LATER("cost skill ling"); }
// The key stays unwritten here as well, and LATER's result has to convert to a whole List instead
// of a single pointer.
List<Ref<FightBody>> FightBody::GetSkillTargets(SkillCastData*, Out<int>, bool, int) {
  return LATER("get skill targets");
}
void FightBody::PreCastSkill(SkillCastData*, const List<Ref<FightBody>>&, int) { LATER("pre cast skill"); }
void FightBody::CastSkillFail(SkillCastData*, const List<Ref<FightBody>>&, int) { LATER("cast skill fail"); }
void FightBody::DoCastSkill(SkillCastData*, const List<Ref<FightBody>>&, int, Vec3) { LATER("do cast skill"); }
void FightBody::CallDNSkill() { LATER("call dn skill"); }
void FightBody::CastZhenSkill() { LATER("cast zhen skill"); }
bool FightBody::_CastZhenSkill_Auto(const Str&, Zhen*) { return LATER("cast zhen skill_auto"); }
void FightBody::CallLsSkill() { LATER("call ls skill"); }
// Of the two results, only the bool comes back; the Npc behind the Out is never set here.
bool FightBody::FindSkillWho(const List<Ref<FightBody>>&, int, float, Out<Ref<Tolvaran::Npc>>) {
  return LATER("find skill who");
}
bool FightBody::_CheckAndCastLsSkill(const Str&, Tolvaran::Npc*) { return LATER("check and cast ls skill"); }
void FightBody::CallPlayerAutoSkill() { LATER("call player auto skill"); }
void FightBody::CallPlayAutoSkillBody() { LATER("call play auto skill body"); }
ItemThing* FightBody::GetWeapon() const { return LATER("get weapon"); }
void FightBody::Step_CastFabao() { LATER("step_cast fabao"); }
void FightBody::CastUnexistFabao(Vec3, g_emFaBaoMode) { LATER("cast unexist fabao"); }
// The two bools at the end mean mirror first and yin second. Swapping them still compiles, so the
// order needs care at every call.
FabaoBase* FightBody::_CastFabao(ItemThing*, g_emFaBaoMode, Vec3, bool, bool) { return LATER("cast fabao"); }
FabaoBase* FightBody::CastFaboFromBag(ItemThing*, g_emFaBaoMode, Vec3) { return LATER("cast fabo from bag"); }
// The first Vec3 is the starting point and the second the spread around it; the types alone do not
// tell them apart.
List<Ref<FabaoBase>> FightBody::CastFaboFromBagAll(g_emFaBaoMode, Vec3, Vec3) {
  return LATER("cast fabo from bag all");
}
List<Ref<FabaoBase>> FightBody::RecallFaBao(bool, g_emFaBaoMode) { return LATER("recall fa bao"); }
void FightBody::RemoveFabaoID(int, FabaoBase*) { LATER("remove fabao id"); }
void FightBody::CastJointFabao(float, float) { LATER("cast joint fabao"); }
void FightBody::DeleteJointFabao() { LATER("delete joint fabao"); }
float FightBody::GetFirstFabaoRawMaxLing() const { return LATER("get first fabao raw max ling"); }
void FightBody::OnBeReduceDamage(Tolvaran::Npc*) { LATER("on be reduce damage"); }
void FightBody::SetLastHit(Thing*) { LATER("set last hit"); }
// This getter is not const, while GetWeapon and get_Target are. Constness is part of a member's
// signature, so a definition has to agree with its declaration in this or it does not compile.
bool FightBody::get_RandomizeTargetPos() { return LATER("randomize target pos"); }
int FightBody::get_FB_Key() { return LATER("fb_key"); }
Vec3 FightBody::get_FB_TargetPos() { return LATER("fb_target pos"); }
bool FightBody::FB_IsVaild(Tolvaran::Npc*, bool) { return LATER("fb_is vaild"); }
bool FightBody::FB_BeHit(FabaoBase*) { return LATER("fb_be hit"); }
int FightBody::get_FB_ID() { return LATER("fb_id"); }
void FightBody::AddFB_Lock(int) { LATER("add fb_lock"); }
bool FightBody::isBusy() const { return LATER("is busy"); }
void FightBody::listenToBlows(bool) { LATER("listen to blows"); }
void FightBody::dropBadTarget() { LATER("drop bad target"); }
void FightBody::watch() { LATER("watch"); }
void FightBody::_AttackStep(float) { LATER("attack step"); }
void FightBody::flyOrLand() { LATER("fly or land"); }
bool FightBody::keepsChasing() { return LATER("keeps chasing"); }
List<Ref<FightBody>> FightBody::side(FightSkillDef*) const { return LATER("side"); }
void FightBody::apply(FightBody*, FightSkillDef*, SkillHelper*, float) { LATER("apply"); }
void FightBody::castMissiles(SkillCastData*, FightSkillDef*, const List<Ref<FightBody>>&, int, Vec3,
                             NextSkillModifyInfo*) {
  LATER("cast missiles");
}
void FightBody::fleeOrStrikeBack(Tolvaran::Npc*) { LATER("flee or strike back"); }
void FightBody::runAway() { LATER("run away"); }
void FightBody::woundByTreasure(FabaoBase*, const Str&) { LATER("wound by treasure"); }

}  // namespace Tolvaran
