// Operations that are declared and not built yet.
#include "things/buildings/building_produce.h"

namespace Tolvaran {

// The signatures here are the same as in building_produce.cpp, so a program can link only one of
// the two, and a changed declaration must be followed in both. The constructor makes no LATER
// call: it ignores its arguments, leaves Building null and keeps the defaults of the header.
BuildingProduce::BuildingProduce(BuildingThing*, const List<Ref<BuildingProduceMenuData>>&) {}
// The three overloads give the same text, so the text alone doesn't tell which of them was called.
BuildingProduceData* BuildingProduce::AddTask(int, int, ThingDef*) { return LATER("building produce: add task"); }
BuildingProduceData* BuildingProduce::AddTask(const Str&) { return LATER("building produce: add task"); }
BuildingProduceData* BuildingProduce::AddTask(BuildingProduceData*) { return LATER("building produce: add task"); }
void BuildingProduce::AddProduce(BuildingProduceData*, int) { LATER("building produce: add produce"); }
void BuildingProduce::RemoveTask(int, bool) { LATER("building produce: remove task"); }
void BuildingProduce::RemoveTaskByID(int, bool) { LATER("building produce: remove task by id"); }
void BuildingProduce::UpTask(int) { LATER("building produce: up task"); }
void BuildingProduce::LoopTask(int, int) { LATER("building produce: loop task"); }
void BuildingProduce::UpdateTaskBeg(BuildingProduceData*) { LATER("building produce: update task beg"); }
void BuildingProduce::EnableTaskBeg(int) { LATER("building produce: enable task beg"); }
void BuildingProduce::Step(float) { LATER("building produce: step"); }
// Nothing is written to itemlist before LATER is reached.
float BuildingProduce::Making(float, Npc*, g_emProduceKind, Out<List<Ref<ItemThing>>>, float, float) {
  return LATER("building produce: making");
}
void BuildingProduce::InterruptCurJob() { LATER("building produce: interrupt cur job"); }
void BuildingProduce::UpdateAfterMove() { LATER("building produce: update after move"); }
void BuildingProduce::OnGetSaveData(SL_Building*) { LATER("building produce: on get save data"); }
void BuildingProduce::OnLoadSaveData(SL_Building*) { LATER("building produce: on load save data"); }
void BuildingProduce::OnAfterLoad(SL_Building*) { LATER("building produce: on after load"); }
void BuildingProduce::remove(BuildingProduceData*, bool) { LATER("building produce: remove"); }
void BuildingProduce::changed() { LATER("building produce: changed"); }
// The same LATER expression is returned as pointer, float, bool and list in this file, so what it
// yields must convert to each of these. In the void functions it stands as a statement of its own.
bool BuildingProduce::reserveMaterials(BuildingProduceData*) { return LATER("building produce: reserve materials"); }
void BuildingProduce::useUpMaterials(BuildingProduceData*) { LATER("building produce: use up materials"); }
void BuildingProduce::loop(BuildingProduceData*) { LATER("building produce: loop"); }
List<Ref<ItemThing>> BuildingProduce::finish(BuildingProduceData*, Npc*, g_emProduceKind, float) {
  return LATER("building produce: finish");
}
void BuildingProduce::record(BuildingProduceData*, Npc*, g_emProduceKind, int) { LATER("building produce: record"); }
float BuildingProduce::qualityOf(Npc*, g_emProduceKind) const { return LATER("building produce: quality of"); }
void BuildingProduce::handOver(ItemThing*, Npc*, g_emProduceKind) { LATER("building produce: hand over"); }

}  // namespace Tolvaran
