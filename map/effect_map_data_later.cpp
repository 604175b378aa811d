// Operations that are declared and not built yet.
#include "map/effect_map_data.h"

namespace Tolvaran {

// Each function defined here also has a definition in map/effect_map_data.cpp, so a program may
// link only one of the two; both together would clash as duplicate symbols.
float MapEffectSourceData::GetValue(int) const { return LATER("get value"); }
// Does not size the tables in data_, which the other constructor gives GridCount cells per kind.
EffectMapData::EffectMapData() {}
Ref<MapEffectSourceData> EffectMapData::AddEffectSource(int, g_emMapEffectKind, float, float, int, int, float, bool) {
  return LATER("add effect source");
}
void EffectMapData::RemoveEffectSource(MapEffectSourceData*) { LATER("remove effect source"); }
void EffectMapData::AddEffect(int, g_emMapEffectKind, float, float, bool, float) { LATER("add effect"); }
void EffectMapData::AddEffectBase(int, g_emMapEffectKind, float) { LATER("add effect base"); }
float EffectMapData::GetEffectBase(int, g_emMapEffectKind) const { return LATER("get effect base"); }
MapEffectData* EffectMapData::GetEffectData(int, g_emMapEffectKind) const { return LATER("get effect data"); }
float EffectMapData::GetEffect(int, g_emMapEffectKind, float, bool) const { return LATER("get effect"); }
float EffectMapData::GetEffectMax(int, g_emMapEffectKind, float) const { return LATER("get effect max"); }
// Whatever LATER yields must convert to a reference here, as well as to the numbers, pointer and
// Ref that its neighbours return.
MapEffectData& EffectMapData::dataOf(int, g_emMapEffectKind) { return LATER("data of"); }
float EffectMapData::sumOfSources(int, MapEffectData&, bool) const { return LATER("sum of sources"); }
int ElementMapData::GetElement(int) const { return LATER("get element"); }

}  // namespace Tolvaran
