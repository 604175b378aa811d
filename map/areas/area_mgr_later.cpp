// Operations that are declared and not built yet.
#include "map/areas/area_mgr.h"

namespace Tolvaran {

// This is the one operation here that does not go through LATER. The members take their values
// from the initialisers in the class.
AreaMgr::AreaMgr() {}
Str AreaMgr::get_Desc() const { return LATER("desc"); }
void AreaMgr::InitConfig() { LATER("init config"); }
void AreaMgr::PreRun() { LATER("pre run"); }
void AreaMgr::Step(float) { LATER("step"); }
void AreaMgr::Destroy() { LATER("destroy"); }
// What LATER yields has to convert to the return type of each function that returns it: a Ref
// here, further down also plain pointers, lists, a bool and a number.
Ref<SL_Areas> AreaMgr::GetSaveData() { return LATER("get save data"); }
void AreaMgr::LoadSaveData(SL_Areas*) { LATER("load save data"); }
// The using lines in the class keep inherited overloads of this name and of AfterLoad2 visible
// beside these.
void AreaMgr::AfterLoad() { LATER("after load"); }
void AreaMgr::AfterLoad2() { LATER("after load2"); }
void AreaMgr::visitReferences(ReferenceVisitor&) const { LATER("visit references"); }
void AreaMgr::dropReferences() { LATER("drop references"); }
AreaTypeDef* AreaMgr::GetDef(const Str&) { return LATER("get def"); }
AreaBase* AreaMgr::CreateArea(const Str&, int, Map*) { return LATER("create area"); }
AreaBase* AreaMgr::MustCreateArea(const Str&) { return LATER("must create area"); }
AreaBase* AreaMgr::CreateOrAddArea(const Str&, int, Map*) { return LATER("create or add area"); }
AreaBase* AreaMgr::AddAreaFromFightMap(const Str&, int, const List<int>&, Map*) {
  return LATER("add area from fight map");
}
void AreaMgr::UpdateMID() { LATER("update mid"); }
// Both overloads of RemoveArea pass the same text, so it does not tell which of them was called.
void AreaMgr::RemoveArea(AreaBase*) { LATER("remove area"); }
void AreaMgr::RemoveArea(int, const Str&) { LATER("remove area"); }
void AreaMgr::RandomKillSchool() { LATER("random kill school"); }
bool AreaMgr::CheckType(int, const Str&) const { return LATER("check type"); }
AreaBase* AreaMgr::CheckArea(int, std::string_view) const { return LATER("check area"); }
List<Ref<AreaBase>> AreaMgr::CheckAreas(int, std::string_view) const { return LATER("check areas"); }
List<Ref<AreaBase>> AreaMgr::GetAreas(const Str&) const { return LATER("get areas"); }
// The CheckArea that takes a function is defined in the class and calls this, so it ends here too.
AreaBase* AreaMgr::CheckAreaObj(const AreaTest&) const { return LATER("check area obj"); }
int AreaMgr::GetAreaCount(const AreaTest&) const { return LATER("get area count"); }
int AreaMgr::RandomAreaSpace(const Str&, Npc*, bool, const AreaTest&) { return LATER("random area space"); }
void AreaMgr::ThingEnter(int, Thing*) { LATER("thing enter"); }
void AreaMgr::ThingLeave(int, Thing*) { LATER("thing leave"); }
void AreaMgr::UpdateNpcKey(Npc*, int, int) { LATER("update npc key"); }
void AreaMgr::RegiestWall(AreaRoom*, const List<Ref<Thing>>&, bool) { LATER("regiest wall"); }
void AreaMgr::ShowAllArea(const Str&) { LATER("show all area"); }
// The default of needsort stands in the class and must not be repeated here.
SpaceThing* AreaMgr::FindStorageSpace(int, const Str&, Npc*, int, int, ItemThing*, bool) {
  return LATER("find storage space");
}
void AreaMgr::ClearStorageItemCharCache() { LATER("clear storage item char cache"); }
void AreaMgr::indexCell(AreaBase*, int) { LATER("index cell"); }
void AreaMgr::leaveCell(AreaBase*, int, bool) { LATER("leave cell"); }
AreaBase* AreaMgr::make(AreaTypeDef*, int) { return LATER("make"); }
void AreaMgr::sortStorages(List<Ref<AreaStorage>>, Npc*) const { LATER("sort storages"); }

}  // namespace Tolvaran
