// Operations that are declared and not built yet.
#include "map/spread_map_data.h"

namespace Tolvaran {

// Does nothing beyond the members' own initial values, so an object can be made, with FalseFire
// false and both counts 0, without reaching LATER. The operations below hand LATER their name in
// words; what it gives back has to convert to bool, int and float alike, as they return it
// directly.
SpreadMapData::SpreadMapData() {}
void SpreadMapData::Init(int, int) { LATER("init"); }
void SpreadMapData::SetSpread(int, g_emSpreadKind, int) { LATER("set spread"); }
void SpreadMapData::AddFireAtKey(int, int, bool) { LATER("add fire at key"); }
bool SpreadMapData::CheckFlammability(int, bool) { return LATER("check flammability"); }
int SpreadMapData::GetSpreadPower(int, g_emSpreadKind) const { return LATER("get spread power"); }
bool SpreadMapData::IsDataEmpty(SpreadData*) const { return LATER("is data empty"); }
void SpreadMapData::Step(float) { LATER("step"); }
void SpreadMapData::Destroy() { LATER("destroy"); }
void SpreadMapData::GetSaveData(SL_Map*) { LATER("get save data"); }
void SpreadMapData::LoadSaveData(SL_Map*) { LATER("load save data"); }
void SpreadMapData::visit(int, SpreadData*) { LATER("visit"); }
bool SpreadMapData::hasFuel(int) const { return LATER("has fuel"); }
float SpreadMapData::interval(Out<int>) const { return LATER("interval"); }

}  // namespace Tolvaran
