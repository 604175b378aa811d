// Operations that are declared and not built yet.
#include "map/terrain_data.h"

namespace Tolvaran {

// The body does nothing but hand its label to LATER; the parameters stay unnamed because nothing
// here reads them.
void TerrainData::Init(int, int) { LATER("init"); }
// LATER also serves as an expression: its result must convert to whatever the method returns, a
// pointer here and Str, bool, int, List or Ref further down.
Map* TerrainData::get_map() const { return LATER("map"); }
TerrainDef* TerrainData::GetTerrain(int) const { return LATER("get terrain"); }
TerrainDef* TerrainData::GetTerrainUnder(int) const { return LATER("get terrain under"); }
TerrainDef* TerrainData::GetTerrainUnder2Top(int) const { return LATER("get terrain under2 top"); }
// Carries the same label as the overload that takes a single int, so the label alone does not tell
// which of the two was called.
TerrainDef* TerrainData::GetTerrain(int, int, Out<Str>, Out<g_emThingDir>) const { return LATER("get terrain"); }
TerrainDef* TerrainData::GetTerrainUnder(int, int) const { return LATER("get terrain under"); }
TerrainDef* TerrainData::GetTerrainUnder2Top(int, int) const { return LATER("get terrain under2 top"); }
Str TerrainData::GetTerrainName(int, bool) const { return LATER("get terrain name"); }
bool TerrainData::CheckTerrain(int, const Str&, const Str&, g_emThingDir) const { return LATER("check terrain"); }
// Both SetTerrain overloads pass the same label too; they differ only in whether the ground comes
// as a definition or as a name.
void TerrainData::SetTerrain(int, TerrainDef*, bool, const Str&, g_emThingDir, int, bool) { LATER("set terrain"); }
void TerrainData::SetTerrain(int, const Str&, bool, const Str&, g_emThingDir, int, bool) { LATER("set terrain"); }
void TerrainData::RemoveTerrain(int, bool) { LATER("remove terrain"); }
void TerrainData::SetTerrainStuff(int, const Str&) { LATER("set terrain stuff"); }
void TerrainData::RemoveTerrainStuff(int) { LATER("remove terrain stuff"); }
void TerrainData::FullTerrain(int, const Str&, bool) { LATER("full terrain"); }
List<Ref<Object>> TerrainData::GetElements(TerrainDef*, const Str&) const { return LATER("get elements"); }
void TerrainData::SetElement(int, g_emElementKind, float, bool) { LATER("set element"); }
void TerrainData::RefuseFloor(int, bool, bool) { LATER("refuse floor"); }
int TerrainData::FindTerrain(int, const Fn<bool(TerrainDef*, int)>&, g_emPathEndMode, int, int, int) {
  return LATER("find terrain");
}
int TerrainData::RandomTerrain(int, const Fn<bool(TerrainDef*, int)>&, bool, int, int) {
  return LATER("random terrain");
}
// Separate from ThingsData::RandomKillSchool, which has the same name but deals with things and
// NPCs.
void TerrainData::RandomKillSchool() { LATER("random kill school"); }
Ref<SL_TerrainData> TerrainData::GetSaveData() { return LATER("get save data"); }
void TerrainData::LoadSaveData(SL_TerrainData*) { LATER("load save data"); }
void TerrainData::AfterLoad() { LATER("after load"); }
void TerrainData::drawChange(int, TerrainDataUnit*, TerrainDef*, TerrainDef*, const Str&, int, bool) {
  LATER("draw change");
}
void TerrainData::drawEdge(int, const Str&) { LATER("draw edge"); }
void TerrainData::addLing(int, float) { LATER("add ling"); }
void TerrainData::addElements(int, TerrainDef*, const Str&, bool) { LATER("add elements"); }
// The return type needs its full qualification because it is written before the compiler has
// entered the scope of TerrainData.
TerrainData::TerrainDataUnit* TerrainData::unitOf(int) { return LATER("unit of"); }

}  // namespace Tolvaran
