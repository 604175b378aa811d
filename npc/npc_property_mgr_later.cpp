// Operations that are declared and not built yet.
#include "npc/npc_property_mgr.h"

namespace Tolvaran {

NpcPropertyMgr::NpcPropertyMgr() {}
NpcPropertyMgr::NpcPropertyMgr(Npc*, RaceDef*) {}
NpcPropertyMgr::~NpcPropertyMgr() {}
void NpcPropertyMgr::Init(Npc*, RaceDef*) { LATER("init"); }
void NpcPropertyMgr::InitLua() { LATER("init lua"); }
void NpcPropertyMgr::OnDestroy() { LATER("on destroy"); }
void NpcPropertyMgr::Step(float) { LATER("step"); }
Str NpcPropertyMgr::get_Name() const { return LATER("name"); }
void NpcPropertyMgr::ChangeName(const Str&, const Str&) { LATER("change name"); }
void NpcPropertyMgr::RandomAgeSexAndName(g_emNpcSex, bool) { LATER("random age sex and name"); }
void NpcPropertyMgr::AddAge(float, bool) { LATER("add age"); }
void NpcPropertyMgr::AddMaxAge(float) { LATER("add max age"); }
bool NpcPropertyMgr::BanJob(g_emBehaviourWorkKind, bool) { return LATER("ban job"); }
float NpcPropertyMgr::GetProperty(const Str&, bool, bool, bool) { return LATER("get property"); }
float NpcPropertyMgr::GetProperty(int, bool, bool, bool) { return LATER("get property"); }
float NpcPropertyMgr::GetProperty_NoOverride(int, bool, bool, bool) { return LATER("get property_no override"); }
float NpcPropertyMgr::GetBaseProperty(const Str&) { return LATER("get base property"); }
float NpcPropertyMgr::GetBodyFunction(g_emNpcBasePropertyType) { return LATER("get body function"); }
float NpcPropertyMgr::GetFlagProperty(const Str&, int) { return LATER("get flag property"); }
PropertyExData* NpcPropertyMgr::GetGetPropertyData(const Str&) const { return LATER("get get property data"); }
void NpcPropertyMgr::ModifierProperty(const Str&, float, float, float, float) { LATER("modifier property"); }
void NpcPropertyMgr::ModifierProperty(int, float, float, float, float) { LATER("modifier property"); }
void NpcPropertyMgr::CleanModifierProperty(const Str&) { LATER("clean modifier property"); }
void NpcPropertyMgr::SetPropertyOverwrite(const Str&, float) { LATER("set property overwrite"); }
void NpcPropertyMgr::SetPropertyOverwrite(int, float) { LATER("set property overwrite"); }
void NpcPropertyMgr::RemovePropertyOverwrite(const Str&) { LATER("remove property overwrite"); }
void NpcPropertyMgr::RemovePropertyOverwrite(int) { LATER("remove property overwrite"); }
ModifierBase* NpcPropertyMgr::AddModifier(const Str&, float, bool, int, bool, int) { return LATER("add modifier"); }
ModifierBase* NpcPropertyMgr::AddModifier(ModifierBase*, float, bool, int, bool) { return LATER("add modifier"); }
ModifierBase* NpcPropertyMgr::AddModifier(NpcFeatureDef*) { return LATER("add modifier"); }
ModifierBase* NpcPropertyMgr::AddModifier(NpcExperienceDef*) { return LATER("add modifier"); }
ModifierBase* NpcPropertyMgr::FindModifier(const Str&, const Fn<bool(ModifierBase*)>&) const {
  return LATER("find modifier");
}
void NpcPropertyMgr::RemoveModifier(ModifierBase*) { LATER("remove modifier"); }
void NpcPropertyMgr::RemoveModifier(const Str&, bool) { LATER("remove modifier"); }
void NpcPropertyMgr::RemoveModifier(int, bool) { LATER("remove modifier"); }
void NpcPropertyMgr::RemoveModifier(NpcFeatureDef*, bool) { LATER("remove modifier"); }
void NpcPropertyMgr::RemoveModifier(NpcExperienceDef*, bool) { LATER("remove modifier"); }
void NpcPropertyMgr::RemoveAllModifier() { LATER("remove all modifier"); }
void NpcPropertyMgr::ClearFightModifier(bool) { LATER("clear fight modifier"); }
void NpcPropertyMgr::ClearNoSyncModifier() { LATER("clear no sync modifier"); }
void NpcPropertyMgr::ClearNormalTimeModifier(bool) { LATER("clear normal time modifier"); }
void NpcPropertyMgr::ClearNormalModifier(bool) { LATER("clear normal modifier"); }
void NpcPropertyMgr::RemoveModifierEffect() { LATER("remove modifier effect"); }
void NpcPropertyMgr::RemoveNotVaild(float) { LATER("remove not vaild"); }
void NpcPropertyMgr::OnNpcPickUp() { LATER("on npc pick up"); }
void NpcPropertyMgr::OnNpcPutDown() { LATER("on npc put down"); }
void NpcPropertyMgr::AddFeature(const Str&) { LATER("add feature"); }
bool NpcPropertyMgr::CheckFeature(const Str&) const { return LATER("check feature"); }
bool NpcPropertyMgr::CheckFeatureMutex(const Str&) const { return LATER("check feature mutex"); }
void NpcPropertyMgr::RemoveFeature(const Str&) { LATER("remove feature"); }
void NpcPropertyMgr::RevemoFeature(NpcFeatureDef*) { LATER("revemo feature"); }
void NpcPropertyMgr::AddExperience(const Str&, const Str&) { LATER("add experience"); }
bool NpcPropertyMgr::CheckExperienceVaild(const Str&) const { return LATER("check experience vaild"); }
void NpcPropertyMgr::RemoveExperience(const Str&) { LATER("remove experience"); }
void NpcPropertyMgr::RemoveExperience(NpcExperienceDef*) { LATER("remove experience"); }
Str NpcPropertyMgr::GetExperinceDesc(NpcExperienceDef*) const { return LATER("get experince desc"); }
void NpcPropertyMgr::EffectStory(NpcBackstoryData*, bool, const Str&) { LATER("effect story"); }
Str NpcPropertyMgr::GetStoryDesc(NpcBackstoryData*) const { return LATER("get story desc"); }
void NpcPropertyMgr::OnPutDown() { LATER("on put down"); }
Ref<SL_NpcPropertyMgr> NpcPropertyMgr::GetSaveData() { return LATER("get save data"); }
void NpcPropertyMgr::LoadSaveData(SL_NpcPropertyMgr*) { LATER("load save data"); }
void NpcPropertyMgr::AfterLoad(Npc*, RaceDef*) { LATER("after load"); }
void NpcPropertyMgr::VersionFix() { LATER("version fix"); }
void NpcPropertyMgr::RealCloneAfterLoad(Npc*, RaceDef*) { LATER("real clone after load"); }
void NpcPropertyMgr::OverrideAfterLoad(Npc*, RaceDef*) { LATER("override after load"); }
void NpcPropertyMgr::RewriteTempModifierId(const List<int>&) { LATER("rewrite temp modifier id"); }
void NpcPropertyMgr::BeOverride(NpcPropertyMgr*, const List<Ref<ModifierBase>>&) { LATER("be override"); }
void NpcPropertyMgr::BeRobBody(NpcPropertyMgr*) { LATER("be rob body"); }
void NpcPropertyMgr::Reborn(Npc*) { LATER("reborn"); }
float NpcPropertyMgr::fiveBase(int) const { return LATER("five base"); }
int NpcPropertyMgr::replaced(int) const { return LATER("replaced"); }
PropertyExData* NpcPropertyMgr::entry(int) { return LATER("entry"); }
void NpcPropertyMgr::dropIfIdle(int, PropertyExData*) { LATER("drop if idle"); }
void NpcPropertyMgr::grow(float) { LATER("grow"); }
void NpcPropertyMgr::growOld() { LATER("grow old"); }
void NpcPropertyMgr::clearModifiers(const Fn<bool(ModifierBase*)>&) { LATER("clear modifiers"); }
void NpcPropertyMgr::restoreModifiers() { LATER("restore modifiers"); }
void NpcPropertyMgr::takeOldNames() { LATER("take old names"); }

}  // namespace Tolvaran
