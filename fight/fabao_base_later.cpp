// Operations that are declared and not built yet.
#include "fight/fabao_base.h"

namespace Tolvaran {

// The bodies here read no argument and touch no field; each only hands a label to LATER. They
// define methods that fight/fabao_base.cpp and fight/fabao_abilities.cpp define too, and a program
// may hold just one definition of each, so these sources can't be linked together with those.
void FabaoBase::Init(int, ItemThing*, Thing*, g_emFaBaoMode, Vec3) { LATER("init"); }
void FabaoBase::SetPos(Vec3, bool) { LATER("set pos"); }
void FabaoBase::RevertView() { LATER("revert view"); }
void FabaoBase::SetTarget(IFaBaoTarget*) { LATER("set target"); }
void FabaoBase::Recall(bool) { LATER("recall"); }
void FabaoBase::KillSelf() { LATER("kill self"); }
void FabaoBase::Destroy() { LATER("destroy"); }
void FabaoBase::CallMirror(int, float) { LATER("call mirror"); }
void FabaoBase::set_State(g_emFaBaoState) { LATER("state"); }
// A method with a result has to return something, so what LATER gives must convert to float here,
// and to bool, int, pointers and Vec3 in other methods.
float FabaoBase::get_Ling() const { return LATER("ling"); }
void FabaoBase::set_Ling(float) { LATER("ling"); }
float FabaoBase::get_MaxLing() { return LATER("max ling"); }
float FabaoBase::GetOwnerProperty(const Str&) { return LATER("get owner property"); }
float FabaoBase::GetProperty(g_emFaBaoP) const { return LATER("get property"); }
void FabaoBase::Step(float, bool, int) { LATER("step"); }
void FabaoBase::AddLing(float) { LATER("add ling"); }
void FabaoBase::Freezen(float, int) { LATER("freezen"); }
void FabaoBase::KnockBack(Vec3, float, float, float) { LATER("knock back"); }
IFaBaoTarget* FabaoBase::FindTarget(int, bool) { return LATER("find target"); }
bool FabaoBase::CheckEnemyVaild(Npc*) { return LATER("check enemy vaild"); }
Vec3 FabaoBase::GetTargetPos(IFaBaoTarget*) { return LATER("get target pos"); }
float FabaoBase::GetPower() { return LATER("get power"); }
// The defaults for npc and fb stand in the class only; giving them again here would not compile.
float FabaoBase::GetAtkPower(int, Npc*, FabaoBase*) { return LATER("get atk power"); }
void FabaoBase::HitTarget() { LATER("hit target"); }
void FabaoBase::OnBeforeHitFightBody(FightBody*) { LATER("on before hit fight body"); }
void FabaoBase::OnHitFightBody(FightBody*, float) { LATER("on hit fight body"); }
void FabaoBase::OnAfterHitFightBody(FightBody*) { LATER("on after hit fight body"); }
void FabaoBase::SetHitInfo(const Str&, const Str&, float) { LATER("set hit info"); }
void FabaoBase::HitGround(int) { LATER("hit ground"); }
void FabaoBase::SetFabaooSpecialPowerAddp(const Str&, float) { LATER("set fabaoo special power addp"); }
int FabaoBase::AddSpecialAbilityFlag(g_emFabaoSpecialAbility, int, int) { return LATER("add special ability flag"); }
void FabaoBase::SetSpecialAbilityFlag(g_emFabaoSpecialAbility, int, int) { LATER("set special ability flag"); }
// The const belongs to the signature. Without it this would be a different method, which the class
// doesn't declare.
int FabaoBase::GetSpecialAbilityFlag(g_emFabaoSpecialAbility, int) const { return LATER("get special ability flag"); }
void FabaoBase::RemoveSpecialAbility(g_emFabaoSpecialAbility, int) { LATER("remove special ability"); }
void FabaoBase::CastSkill(const Str&, Thing*) { LATER("cast skill"); }
void FabaoBase::DoAction(FabaoSpecialAbility*) { LATER("do action"); }
void FabaoBase::FabaoEffect(FabaoBase*, int) { LATER("fabao effect"); }
void FabaoBase::OnNpcDeathMultiKill(Thing*, const List<Value>&) { LATER("on npc death multi kill"); }
void FabaoBase::SetJieCloudProgress(float) { LATER("set jie cloud progress"); }
void FabaoBase::BeginJieCloud() { LATER("begin jie cloud"); }
void FabaoBase::CloudKillSelf() { LATER("cloud kill self"); }
// This method and the next two are virtual. The class's table of virtual methods refers to them,
// so they need a body even if nothing calls them.
int FabaoBase::get_FB_Key() { return LATER("fb_key"); }
bool FabaoBase::FB_IsVaild(Npc*, bool) { return LATER("fb_is vaild"); }
bool FabaoBase::FB_BeHit(FabaoBase*) { return LATER("fb_be hit"); }
// From here on the methods are private, so outside the class nothing can call them directly. They
// still need a definition as soon as one of its own methods uses them.
bool FabaoBase::stateStep(float, int) { return LATER("state step"); }
bool FabaoBase::act(g_emFaBaoState, float) { return LATER("act"); }
bool FabaoBase::IdleStep(float) { return LATER("idle step"); }
bool FabaoBase::MoveCenterStep(float) { return LATER("move center step"); }
bool FabaoBase::WaitAtkStep(float) { return LATER("wait atk step"); }
bool FabaoBase::AtkStep(float) { return LATER("atk step"); }
bool FabaoBase::KnockBackStep(float) { return LATER("knock back step"); }
bool FabaoBase::BackStep(float) { return LATER("back step"); }
bool FabaoBase::JieCloudStep(float) { return LATER("jie cloud step"); }
bool FabaoBase::StepLive(float) { return LATER("step live"); }
bool FabaoBase::StepFreeze(float) { return LATER("step freeze"); }
bool FabaoBase::CheckDrop() { return LATER("check drop"); }
bool FabaoBase::NeedAdjustPosByDistance() const { return LATER("need adjust pos by distance"); }
void FabaoBase::reviewTarget(int) { LATER("review target"); }
void FabaoBase::fly(float) { LATER("fly"); }
bool FabaoBase::orbit(float) { return LATER("orbit"); }
void FabaoBase::resume() { LATER("resume"); }
void FabaoBase::recharge(float) { LATER("recharge"); }
bool FabaoBase::targetIsValid() { return LATER("target is valid"); }
bool FabaoBase::staysOut() const { return LATER("stays out"); }
float FabaoBase::centreRadius() const { return LATER("centre radius"); }
float FabaoBase::heading(Vec3) const { return LATER("heading"); }
void FabaoBase::warn() { LATER("warn"); }
void FabaoBase::hold(IFaBaoTarget*, bool) { LATER("hold"); }
void FabaoBase::UpdateHitInfo() { LATER("update hit info"); }
IFaBaoTarget* FabaoBase::findTreasure(const std::vector<g_emFightCamp>&) { return LATER("find treasure"); }
void FabaoBase::rankBodies(const std::vector<List<Ref<FightBody>>>&, bool) { LATER("rank bodies"); }
FightBody* FabaoBase::chooseBody(const std::vector<List<Ref<FightBody>>>&, bool) { return LATER("choose body"); }
void FabaoBase::OnEnter() { LATER("on enter"); }
void FabaoBase::OnLeave() { LATER("on leave"); }
void FabaoBase::stepAbilities(float) { LATER("step abilities"); }
void FabaoBase::onChangeState(g_emFaBaoState) { LATER("on change state"); }
void FabaoBase::onHitFabao(FabaoBase*, bool, float) { LATER("on hit fabao"); }
bool FabaoBase::countTo(FabaoSpecialAbility*) { return LATER("count to"); }
void FabaoBase::strikeOwner(float) { LATER("strike owner"); }
bool FabaoBase::gatheringEnds() const { return LATER("gathering ends"); }

}  // namespace Tolvaran
