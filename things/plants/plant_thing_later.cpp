// Operations that are declared and not built yet.
#include "things/plants/plant_thing.h"

namespace Tolvaran {

Str PlantYunYangTargetInfo::ToString() const { return LATER("plant yun yang target info: to string"); }
void PlantThing::set_PlantState(g_emPlantState) { LATER("plant thing: plant state"); }
void PlantThing::SetGrowEffectAddP(float, float, bool) { LATER("plant thing: set grow effect add p"); }
void PlantThing::UpdateSize(bool) { LATER("plant thing: update size"); }
void PlantThing::WitherHide() { LATER("plant thing: wither hide"); }
PlantThing::GrowOffset PlantThing::measure() const { return LATER("plant thing: measure"); }
float PlantThing::efficiencyFor(const GrowOffset&, Out<bool>, Out<bool>) const {
  return LATER("plant thing: efficiency for");
}
float PlantThing::GetHarvestValue() const { return LATER("plant thing: get harvest value"); }
List<Ref<ItemThing>> PlantThing::DoHarvest(Npc*, bool, float) { return LATER("plant thing: do harvest"); }
List<Ref<ItemThing>> PlantThing::DoDrop(Npc*, bool, float) { return LATER("plant thing: do drop"); }
void PlantThing::CutRemove() { LATER("plant thing: cut remove"); }
void PlantThing::CheckGrowAndHarvest() { LATER("plant thing: check grow and harvest"); }
void PlantThing::FireRemove() { LATER("plant thing: fire remove"); }
void PlantThing::OnFire() { LATER("plant thing: on fire"); }
void PlantThing::FireRest() { LATER("plant thing: fire rest"); }
void PlantThing::SetFireHpRate(float) { LATER("plant thing: set fire hp rate"); }
void PlantThing::DoReproduce() { LATER("plant thing: do reproduce"); }
void PlantThing::ChangeToLingPlant() { LATER("plant thing: change to ling plant"); }
void PlantThing::AddLingSha(float) { LATER("plant thing: add ling sha"); }
void PlantThing::ResetMapEffectAura_LingSha() { LATER("plant thing: reset map effect aura ling sha"); }
float PlantThing::GetElemCoe(g_emElementKind) const { return LATER("plant thing: get elem coe"); }
float PlantThing::GetLingShaWeatherIncreaseSpeed() const {
  return LATER("plant thing: get ling sha weather increase speed");
}
bool PlantThing::CanYunYang() const { return LATER("plant thing: can yun yang"); }
bool PlantThing::CanYunYang(Thing*) const { return LATER("plant thing: can yun yang"); }
void PlantThing::LingPlantYunYang(Thing*) { LATER("plant thing: ling plant yun yang"); }
void PlantThing::TriggerLingStory(const Str&, bool, float, bool) { LATER("plant thing: trigger ling story"); }
Dict<Str, Str> PlantThing::GetLingPlantStoryExtxt() { return LATER("plant thing: get ling plant story extxt"); }
void PlantThing::UpdateGrowAndHarvestStory() { LATER("plant thing: update grow and harvest story"); }
void PlantThing::RemoveLingPlantArea() { LATER("plant thing: remove ling plant area"); }
PlantLuaHelper* PlantThing::get_LuaHelper() { return LATER("plant thing: lua helper"); }
bool PlantThing::get_IsLingTex() const { return LATER("plant thing: is ling tex"); }
Str PlantThing::GetLingTex() const { return LATER("plant thing: get ling tex"); }
Str PlantThing::GetNormalTex() const { return LATER("plant thing: get normal tex"); }
void PlantThing::UpdateTex(bool) { LATER("plant thing: update tex"); }
int PlantThing::GetPlantTile(const List<Ref<PlantLightTile>>&, bool) const {
  return LATER("plant thing: get plant tile");
}
PlantThing* PlantThing::GetGridDirPlant(g_emGridDir) const { return LATER("plant thing: get grid dir plant"); }
bool PlantThing::IsSkipSetTileLayer() const { return LATER("plant thing: is skip set tile layer"); }
void PlantThing::UpdateMineShadow() { LATER("plant thing: update mine shadow"); }
void PlantThing::OnDeath(g_emDamageSource) { LATER("plant thing: on death"); }
Str PlantThing::GetNameSuffix() { return LATER("plant thing: get name suffix"); }
void PlantThing::OnAfterLoad(SL_Thing*) { LATER("plant thing: on after load"); }
void PlantThing::OnPutToGround() { LATER("plant thing: on put to ground"); }
void PlantThing::OnPickUp() { LATER("plant thing: on pick up"); }
Str PlantThing::GetDebugLog() { return LATER("plant thing: get debug log"); }
void PlantThing::OnSelected(bool) { LATER("plant thing: on selected"); }
void PlantThing::OnInit(ThingDef*, bool) { LATER("plant thing: on init"); }
void PlantThing::OnDestroy() { LATER("plant thing: on destroy"); }
void PlantThing::OnStep(float) { LATER("plant thing: on step"); }
void PlantThing::OnDraw(bool) { LATER("plant thing: on draw"); }
void PlantThing::OnClearDraw() { LATER("plant thing: on clear draw"); }
void PlantThing::OnEnterRoom(AreaRoom*) { LATER("plant thing: on enter room"); }
void PlantThing::OnLeaveRoom() { LATER("plant thing: on leave room"); }
void PlantThing::CastOrCleanShadow(bool) { LATER("plant thing: cast or clean shadow"); }
void PlantThing::OnGetSaveData(SL_Thing*) { LATER("plant thing: on get save data"); }
void PlantThing::OnLoadSaveData(SL_Thing*) { LATER("plant thing: on load save data"); }
float PlantThing::GetEffectSourceValue(g_emMapEffectKind, float) {
  return LATER("plant thing: get effect source value");
}
PlantData* PlantThing::plant() const { return LATER("plant thing: plant"); }
void PlantThing::regrow() { LATER("plant thing: regrow"); }
List<Ref<DropItemData>> PlantThing::withMoreChests(const List<Ref<DropItemData>>&) {
  return LATER("plant thing: with more chests");
}
bool PlantThing::inRestHours() const { return LATER("plant thing: in rest hours"); }
void PlantThing::noteWithering(bool, float) { LATER("plant thing: note withering"); }
void PlantThing::growOrHeal(float, float) { LATER("plant thing: grow or heal"); }
void PlantThing::grow(float) { LATER("plant thing: grow"); }
bool PlantThing::wither(const GrowOffset&, float) { return LATER("plant thing: wither"); }
void PlantThing::setWitherReason(const GrowOffset&) { LATER("plant thing: set wither reason"); }
void PlantThing::followLevel(int) { LATER("plant thing: follow level"); }
void PlantThing::stepReproduction(float) { LATER("plant thing: step reproduction"); }
void PlantThing::stepLingPlant(float) { LATER("plant thing: step ling plant"); }
float PlantThing::growthSize() const { return LATER("plant thing: growth size"); }
bool PlantThing::isMine() const { return LATER("plant thing: is mine"); }
void PlantThing::dropAuras() { LATER("plant thing: drop auras"); }
void PlantThing::updateTile(bool) { LATER("plant thing: update tile"); }
void PlantThing::updateSprite(bool) { LATER("plant thing: update sprite"); }
void PlantThing::setWallTile(bool) { LATER("plant thing: set wall tile"); }
void PlantThing::makeView() { LATER("plant thing: make view"); }

}  // namespace Tolvaran
