// Operations that are declared and not built yet.
#include "map/fog_of_war.h"

namespace Tolvaran {

// These bodies stand in for the operations of the fog of war: each hands a short label to LATER,
// and those that owe a result return what LATER yields. That result therefore has to convert to a
// vector, a number, a list or a reference alike.
Vec2 FogOfWarUnit::at() const { return LATER("at"); }
void FogOfWar::Reinitialize(int) { LATER("reinitialize"); }
void FogOfWar::Destroy() { LATER("destroy"); }
void FogOfWar::Step(float) { LATER("step"); }
// The call by cell and the call by position share one label, so the label alone doesn't tell them
// apart. UnLightfog lands here too.
void FogOfWar::Unfog(int, int) { LATER("unfog"); }
void FogOfWar::Unfog(Vec3) { LATER("unfog"); }
void FogOfWar::Lightfog(int, int) { LATER("lightfog"); }
void FogOfWar::SetAll(uint8_t) { LATER("set all"); }
// The tests for darkness and fog by cell or position go through these two, while those by index
// read values_ directly.
uint8_t FogOfWar::GetFogValue(int, int) const { return LATER("get fog value"); }
uint8_t FogOfWar::GetFogValue(Vec3) const { return LATER("get fog value"); }
float FogOfWar::CalculateFogVisibility() const { return LATER("calculate fog visibility"); }
float FogOfWar::ExploredArea(int) const { return LATER("explored area"); }
void FogOfWar::RegisterUnit(FogOfWarUnit*) { LATER("register unit"); }
void FogOfWar::RemoveUnit(FogOfWarUnit*) { LATER("remove unit"); }
List<Ref<FogOfWarUnit>> FogOfWar::GetNearlyUnit(Vec3) const { return LATER("get nearly unit"); }
void FogOfWar::CleanLightSharp(FogOfWarUnit*) { LATER("clean light sharp"); }
void FogOfWar::SetBlock(int, bool) { LATER("set block"); }
Ref<SL_FogData> FogOfWar::GetSaveData() const { return LATER("get save data"); }
void FogOfWar::Load(SL_FogData*) { LATER("load"); }
void FogOfWar::LoadSaveData(SL_FogData*) { LATER("load save data"); }
void FogOfWar::put(int, uint8_t, int) { LATER("put"); }
void FogOfWar::draw(FogOfWarUnit&) { LATER("draw"); }
void FogOfWar::look(const FogOfWarUnit&, const std::function<void(int)>&) { LATER("look"); }
void FogOfWar::fade() { LATER("fade"); }
void FogOfWar::followThings() { LATER("follow things"); }
void FogOfWar::tell(int, int, bool) { LATER("tell"); }

}  // namespace Tolvaran
