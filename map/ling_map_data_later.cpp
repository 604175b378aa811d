// Operations that are declared and not built yet.
#include "map/ling_map_data.h"

namespace Tolvaran {

// The bodies use none of their arguments, so the parameters have no names. A program can link
// either this definition or the one in map/ling_map_data.cpp, not both.
void LingMapData::Init(int, int) { LATER("init"); }
// What LATER yields is returned directly, so it has to convert to the return type, here int.
int LingMapData::AddLingSource(const List<int>&, float) { return LATER("add ling source"); }
void LingMapData::RemoveLingSource(int) { LATER("remove ling source"); }
void LingMapData::AddLing(int, float) { LATER("add ling"); }
float LingMapData::GetLing(int) const { return LATER("get ling"); }
int LingMapData::GetMaxPoint() { return LATER("get max point"); }
float LingMapData::GetLingAdd(Map*, int) const { return LATER("get ling add"); }
void LingMapData::UpdateLQ(float, int, bool) { LATER("update lq"); }
void LingMapData::UpdateAll(bool, float) { LATER("update all"); }
void LingMapData::UpdateLingUnit(int, bool, float, bool) { LATER("update ling unit"); }
void LingMapData::UpdateRender(bool) { LATER("update render"); }
Ref<SL_LingData> LingMapData::GetSaveData() { return LATER("get save data"); }
void LingMapData::LoadSaveData(SL_LingData*) { LATER("load save data"); }
void LingMapData::AfterLoad() { LATER("after load"); }
// The same holds for a reference: the result must bind to LQData&, which a plain number couldn't
// do.
LingMapData::LQData& LingMapData::dataOf(int) { return LATER("data of"); }
LingMapData::Absorbed LingMapData::absorb(Map*, int, float, float) { return LATER("absorb"); }
float LingMapData::absorbByNpcs(Map*, int, float) { return LATER("absorb by npcs"); }

}  // namespace Tolvaran
