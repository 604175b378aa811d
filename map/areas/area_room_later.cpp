// Operations that are declared and not built yet.
#include "map/areas/area_room.h"

namespace Tolvaran {

g_emFengshuiRank AreaRoom::get_FengShui() const { return LATER("feng shui"); }
void AreaRoom::UpdateRoom() { LATER("update room"); }
void AreaRoom::AddOwner(Npc*) { LATER("add owner"); }
void AreaRoom::RemoveOwner(Npc*) { LATER("remove owner"); }
BuildingThing* AreaRoom::FindBuilding(Npc*, int, const Str&, int, bool, bool, int, int, const Fn<bool(BuildingThing*)>&,
                                      const Str&) {
  return LATER("find building");
}
int AreaRoom::GetNearestEnterSpace(int) { return LATER("get nearest enter space"); }
void AreaRoom::OnWallLeave(Thing*) { LATER("on wall leave"); }
void AreaRoom::DoUpdateData() { LATER("do update data"); }
void AreaRoom::UpdateFengshuiModifier(Npc*, bool) { LATER("update fengshui modifier"); }
void AreaRoom::EnableFSItemModifier(int, const Str&, Npc*, bool, float, int) { LATER("enable fs item modifier"); }
void AreaRoom::EnableFSItemModifier(int, const Str&, bool, float, int) { LATER("enable fs item modifier"); }
void AreaRoom::RemoveModifier(const Str&) { LATER("remove modifier"); }
void AreaRoom::OnInit(AreaTypeDef*) { LATER("on init"); }
void AreaRoom::OnAfterLoad() { LATER("on after load"); }
void AreaRoom::OnAddGird(int) { LATER("on add gird"); }
void AreaRoom::OnRemoveGird(int) { LATER("on remove gird"); }
void AreaRoom::OnThingEnter(int, Thing*) { LATER("on thing enter"); }
void AreaRoom::OnThingLeave(int, Thing*) { LATER("on thing leave"); }
void AreaRoom::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaRoom::OnNpcLeaveArea(Npc*, int) { LATER("on npc leave area"); }
void AreaRoom::OnRemove() { LATER("on remove"); }
void AreaRoom::Step(float) { LATER("step"); }
void AreaRoom::enterAll(int) { LATER("enter all"); }
void AreaRoom::findWalls() { LATER("find walls"); }
float AreaRoom::heatOf(ThingDef*, int) const { return LATER("heat of"); }
float AreaRoom::heatOfThings() const { return LATER("heat of things"); }
float AreaRoom::judgeThings() { return LATER("judge things"); }
float AreaRoom::judgeDoors(bool&) { return LATER("judge doors"); }
void AreaRoom::judgeItems() { LATER("judge items"); }
void AreaRoom::tellRank() { LATER("tell rank"); }
g_emThingDir AreaRoom::directionOut(Thing*, Out<bool>) { return LATER("direction out"); }

}  // namespace Tolvaran
