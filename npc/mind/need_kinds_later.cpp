// Operations that are declared and not built yet.
#include "npc/mind/need_kinds.h"

namespace Tolvaran {

BiomeNeed::BiomeNeed(g_emNeedType, Npc*) {}
float BiomeNeed::fall() const { return LATER("fall"); }
bool BiomeNeed::needsNothing() const { return LATER("needs nothing"); }
bool BiomeNeed::fighting() const { return LATER("fighting"); }
void BiomeNeed::writeOrder(const Str&, int, bool) { LATER("write order"); }
void BiomeNeed::interruptFor(const Str&, const Str&) { LATER("interrupt for"); }
void BiomeNeed::interruptFollowing(const Str&) { LATER("interrupt following"); }
void BiomeNeed::hurt() { LATER("hurt"); }
void BiomeNeed::post(int, int) { LATER("post"); }
int StomachNeed::GetMoodLevel() const { return LATER("get mood level"); }
void StomachNeed::OnLevelChange(int, int) { LATER("on level change"); }
bool StomachNeed::restsInThisGame() const { return LATER("rests in this game"); }
float StomachNeed::slowAsleep(float) const { return LATER("slow asleep"); }
void StomachNeed::dropWorkFor() { LATER("drop work for"); }
bool StomachNeed::spared() const { return LATER("spared"); }
void StomachNeed::starve() { LATER("starve"); }
FoodNeed::FoodNeed(Npc*) {}
float FoodNeed::GetSubValue() { return LATER("get sub value"); }
float FoodNeed::GetSubValue(float) { return LATER("get sub value"); }
void FoodNeed::OnLevelChange(int, int) { LATER("on level change"); }
void FoodNeed::OnValueChange(float, float) { LATER("on value change"); }
void FoodNeed::OnStep(float) { LATER("on step"); }
float WaterNeed::GetSubValue() { return LATER("get sub value"); }
float WaterNeed::GetSubValue(float) { return LATER("get sub value"); }
void WaterNeed::OnLevelChange(int, int) { LATER("on level change"); }
void WaterNeed::OnValueChange(float, float) { LATER("on value change"); }
float RestNeed::GetSubValue() { return LATER("get sub value"); }
void RestNeed::OnLevelChange(int, int) { LATER("on level change"); }
int FunNeed::GetLevel() const { return LATER("get level"); }
float FunNeed::GetSubValue() { return LATER("get sub value"); }
void FunNeed::OnLevelChange(int, int) { LATER("on level change"); }
void FunNeed::OnValueChange(float, float) { LATER("on value change"); }
PracticeNeed::PracticeNeed(Npc*) {}
int PracticeNeed::GetLevel() const { return LATER("get level"); }
void PracticeNeed::OnLevelChange(int, int) { LATER("on level change"); }
void PracticeNeed::OnValueChange(float, float) { LATER("on value change"); }
void PracticeNeed::start() { LATER("start"); }
GodPowerNeed::GodPowerNeed(Npc*) {}
float GodPowerNeed::get_RealValue() const { return LATER("real value"); }
int GodPowerNeed::GetLevel() const { return LATER("get level"); }
float GodPowerNeed::GetSubValue() { return LATER("get sub value"); }
void GodPowerNeed::OnValueChange(float, float) { LATER("on value change"); }
void GodPowerNeed::OnStep(float) { LATER("on step"); }
void GodPowerNeed::ValueChange(int) { LATER("value change"); }
void GodPowerNeed::start() { LATER("start"); }
bool GodPowerNeed::strives() const { return LATER("strives"); }
MindStateNeed::MindStateNeed(Npc*) {}
float MindStateNeed::get_RealValue() const { return LATER("real value"); }
int MindStateNeed::GetLevel() const { return LATER("get level"); }
float MindStateNeed::GetSubValue() { return LATER("get sub value"); }
void MindStateNeed::OnLevelChange(int, int) { LATER("on level change"); }
void MindStateNeed::MindLevelUp() { LATER("mind level up"); }
float MindStateNeed::GodChangeSpeed() { return LATER("god change speed"); }
void MindStateNeed::start() { LATER("start"); }
int DemonNeed::GetLevel() const { return LATER("get level"); }
float DemonNeed::GetSubValue() { return LATER("get sub value"); }
void DemonNeed::OnValueChange(float, float) { LATER("on value change"); }
void DemonNeed::start() { LATER("start"); }
float AnimalFoodNeed::GetSubValue() { return LATER("get sub value"); }
void AnimalFoodNeed::OnLevelChange(int, int) { LATER("on level change"); }
void AnimalFoodNeed::OnValueChange(float, float) { LATER("on value change"); }
float AnimalRestNeed::GetSubValue() { return LATER("get sub value"); }
void AnimalRestNeed::OnLevelChange(int, int) { LATER("on level change"); }

}  // namespace Tolvaran
