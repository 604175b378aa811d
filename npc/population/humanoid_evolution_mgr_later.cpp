// Operations that are declared and not built yet.
#include "npc/population/humanoid_evolution_mgr.h"

namespace Tolvaran {

void HumanoidEvolutionMgr::LoadSetting() { LATER("load setting"); }
void HumanoidEvolutionMgr::CheckSetting() { LATER("check setting"); }
void HumanoidEvolutionMgr::OnStep(float) { LATER("on step"); }
// Init and Destroy only pass the call on to LoopManager. Whoever adds steps here must keep that
// call, or the base class misses its start or its end.
void HumanoidEvolutionMgr::Init() { LoopManager::Init(); }
void HumanoidEvolutionMgr::Destroy() { LoopManager::Destroy(); }
void HumanoidEvolutionMgr::AfterLoad(SL_GAME* data) {
  // The base class gets the loaded data first, so its part is done before anything of this class
  // follows.
  IManagerModule_LoopInterval::AfterLoad(data);
  LATER("after load");
}
void HumanoidEvolutionMgr::AddThinkableAnimal(Npc*) { LATER("add thinkable animal"); }
Ref<ThinkFrag> HumanoidEvolutionMgr::CreateThink(const Str&, const Dict<Str, Ref<ThinkFragInfo>>&) {
  return LATER("create think");
}
Str HumanoidEvolutionMgr::RandomRaceFrag(const Str&, HERaceInfoDef*, ThinkFragInfo*, RandomType) {
  return LATER("random race frag");
}
Ref<ThinkFrag> HumanoidEvolutionMgr::CreateSingleFragThink(const Str&, ThinkFragInfo*) {
  return LATER("create single frag think");
}
Ref<ThinkFrag> HumanoidEvolutionMgr::CreateSingleFragThink(const Str&) { return LATER("create single frag think"); }
// The two AddThink overloads share one text though one returns nothing and the other a ThinkFrag.
// The pairs of CreateSingleFragThink, GetAggregate, MakeYsAnimalFrom and GetFinalNodeThinkInfo
// share theirs in the same way, so the text doesn't tell the overloads apart.
void HumanoidEvolutionMgr::AddThink(Npc*, ThinkData*, bool) { LATER("add think"); }
ThinkFrag* HumanoidEvolutionMgr::AddThink(Npc*, const Str&, int, bool) { return LATER("add think"); }
Ref<ThinkAggregate> HumanoidEvolutionMgr::GetAggregate(const List<Ref<ThinkFrag>>&, const Str&) {
  return LATER("get aggregate");
}
HumanoidEvolutionMgr::Aggregates HumanoidEvolutionMgr::GetAggregate(const List<Ref<ThinkFrag>>&, HERaceInfoDef*) {
  return LATER("get aggregate");
}
bool HumanoidEvolutionMgr::CheckMergeFrag(const Str&, const Str&) const { return LATER("check merge frag"); }
Ref<ThinkFinal> HumanoidEvolutionMgr::GetThinkFinal(const Aggregates&, HERaceInfoDef*) {
  return LATER("get think final");
}
g_emHEEnvirLight HumanoidEvolutionMgr::GetThingEnvirLight(Npc*) const { return LATER("get thing envir light"); }
int HumanoidEvolutionMgr::GetPerferEnviroment(Npc*) const { return LATER("get perfer enviroment"); }
float HumanoidEvolutionMgr::GetThinkInterval(Npc*) const { return LATER("get think interval"); }
Npc* HumanoidEvolutionMgr::CreateThinkAnimal(CatchAnimalInfo*) { return LATER("create think animal"); }
Npc* HumanoidEvolutionMgr::AddCatchThinkAnimal(CatchAnimalInfo*, int, Map*) { return LATER("add catch think animal"); }
bool HumanoidEvolutionMgr::CanStudy(Npc*, Thing*) const { return LATER("can study"); }
void HumanoidEvolutionMgr::ClearAllThink(Npc*) const { LATER("clear all think"); }
Str HumanoidEvolutionMgr::GetColor(HumanoidEvoRuleDef*, const Str&) { return LATER("get color"); }
int HumanoidEvolutionMgr::GetToHumanState(Npc*) const { return LATER("get to human state"); }
bool HumanoidEvolutionMgr::ToHuman(Npc*, const Str&, const Str&) { return LATER("to human"); }
void HumanoidEvolutionMgr::CreateA2HNpc(Npc*, const Str&, const Str&) { LATER("create a2 h npc"); }
List<Ref<HumanoidEvoFeatureDef>> HumanoidEvolutionMgr::FindFeature(const Finals&) const {
  return LATER("find feature");
}
void HumanoidEvolutionMgr::ModifyNpcPropertyByThinkFinals(Npc*, const Finals&, bool) {
  LATER("modify npc property by think finals");
}
void HumanoidEvolutionMgr::ModifyNpcByFrag(Npc*, const Str&, bool) { LATER("modify npc by frag"); }
void HumanoidEvolutionMgr::MakeYsAnimalFrom(Npc*, const Finals&, const Str&, bool, RandomType) {
  LATER("make ys animal from");
}
void HumanoidEvolutionMgr::MakeYsAnimalFrom(Npc*, int, RandomType) { LATER("make ys animal from"); }
Ref<ThinkFinal> HumanoidEvolutionMgr::Frag2FinalNode(const Str&, const Str&, const Str&) {
  return LATER("frag2 final node");
}
void HumanoidEvolutionMgr::RerandomThinkFinalsCreateT(Npc*, const Finals&, RandomType) {
  LATER("rerandom think finals create t");
}
int HumanoidEvolutionMgr::RandomYsHair(g_emNpcSex, RandomType) { return LATER("random ys hair"); }
void HumanoidEvolutionMgr::FixYsHair(Npc*) { LATER("fix ys hair"); }
Str HumanoidEvolutionMgr::GetFragDesc(Npc*, const Str&, bool) { return LATER("get frag desc"); }
Str HumanoidEvolutionMgr::GetAggListDesc(Npc*, const Aggregates&, const Str&, const Set<Str>&) {
  return LATER("get agg list desc");
}
Str HumanoidEvolutionMgr::GetAggThinkInfo(Npc*, const Aggregates&) { return LATER("get agg think info"); }
Str HumanoidEvolutionMgr::GetFinalNodeThinkInfo(const Str&, const Str&, ThinkFinal*, HumanoidEvoRuleDef*, bool) {
  return LATER("get final node think info");
}
Str HumanoidEvolutionMgr::GetFinalNodeThinkInfo(const Str&, const Finals&, bool) {
  return LATER("get final node think info");
}
void HumanoidEvolutionMgr::mayThink(Npc*, float) { LATER("may think"); }
ThinkFrag* HumanoidEvolutionMgr::think(Npc*, Ref<ThinkFrag>, bool) { return LATER("think"); }
void HumanoidEvolutionMgr::secretAnimalCaught(Thing*, const List<Value>&) { LATER("secret animal caught"); }

}  // namespace Tolvaran
