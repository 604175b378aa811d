// Operations that are declared and not built yet.
#include "map/things_data.h"

namespace Tolvaran {

void ThingsData::Init(int, int) { LATER("init"); }
void ThingsData::visitReferences(ReferenceVisitor&) const { LATER("visit references"); }
void ThingsData::dropReferences() { LATER("drop references"); }
bool ThingsData::AddThing(Thing*) { return LATER("add thing"); }
void ThingsData::RemoveThing(Thing*) { LATER("remove thing"); }
void ThingsData::UpdateThingKey(Thing*, int) { LATER("update thing key"); }
void ThingsData::AddNpc2Key(Npc*, bool) { LATER("add npc2 key"); }
void ThingsData::RemoveNpc2Key(Npc*, int, bool) { LATER("remove npc2 key"); }
void ThingsData::RemoveNpc(Npc*) { LATER("remove npc"); }
Thing* ThingsData::GetThingAtGrid(int, g_emThingType) const { return LATER("get thing at grid"); }
List<Ref<Thing>> ThingsData::GetThingsAtGrid(int) const { return LATER("get things at grid"); }
ItemThing* ThingsData::GetItemAtGrid(int) const { return LATER("get item at grid"); }
List<Ref<Npc>> ThingsData::GetNpcByKey(int) const { return LATER("get npc by key"); }
Npc* ThingsData::GetAttackTargetByKey(int, Npc*) const { return LATER("get attack target by key"); }
int ThingsData::GetFreeGird(int, int, bool) const { return LATER("get free gird"); }
List<Ref<Npc>> ThingsData::GetANpcs(g_emNpcRaceType, g_emFightCamp, int, const NpcTest&) { return LATER("get a npcs"); }
List<Ref<Npc>> ThingsData::GetActiveNpcs() const { return LATER("get active npcs"); }
List<Ref<Npc>> ThingsData::GetNpcsLua(const NpcTest&) const { return LATER("get npcs lua"); }
Npc* ThingsData::GetNpcByID(int) const { return LATER("get npc by id"); }
Npc* ThingsData::GetNpcByIndex(int) const { return LATER("get npc by index"); }
Npc* ThingsData::RandomNpc(const NpcTest&) { return LATER("random npc"); }
Npc* ThingsData::RandomNpcEven(const NpcTest&) { return LATER("random npc even"); }
Str ThingsData::GetPlayerBestNpcGongName() { return LATER("get player best npc gong name"); }
bool ThingsData::OnlyBossExist() const { return LATER("only boss exist"); }
Npc* ThingsData::FindBoss(const Str&) const { return LATER("find boss"); }
bool ThingsData::Exists(int, g_emThingType) const { return LATER("exists"); }
List<int> ThingsData::GetItems(const Str&, const Str&) const { return LATER("get items"); }
bool ThingsData::CheckItemCount(const Str&, int) const { return LATER("check item count"); }
ItemThing* ThingsData::RandomItemFromTag(const Str&) const { return LATER("random item from tag"); }
int ThingsData::GetSpecialItemFreeCount(const Str&) { return LATER("get special item free count"); }
List<Ref<ItemThing>> ThingsData::FindItems(Npc*, int, int, const Str&, int, const Str&, int, int, const ItemTest&, bool,
                                           bool) {
  return LATER("find items");
}
ItemThing* ThingsData::FindItem(Npc*, int, const Str&, int, bool, const Str&, int, int, const ItemTest&, bool) {
  return LATER("find item");
}
ItemThing* ThingsData::FindItemByLables(Npc*, int, const List<g_emItemLable>&, int, bool, const List<Str>&, const Str&,
                                        int, int, const ItemTest&, int) {
  return LATER("find item by lables");
}
ItemThing* ThingsData::HighTag(ItemThing*, ItemThing*, const Str&, int, int) const { return LATER("high tag"); }
BuildingThing* ThingsData::FindBuilding(const List<Ref<Thing>>&, Npc*, int, const Str&, SearchBuildingInfo*) {
  return LATER("find building");
}
BuildingThing* ThingsData::FindBuilding(Npc*, int, const Str&, SearchBuildingInfo*) { return LATER("find building"); }
BuildingThing* ThingsData::FindBuilding(Npc*, int, const Str&, int, bool, bool, int, int, const BuildingTest&,
                                        const Str&, bool) {
  return LATER("find building");
}
BuildingThing* ThingsData::FindBuilding(const List<Ref<Thing>>&, Npc*, int, const Str&, int, bool, bool, int, int,
                                        const BuildingTest&, const Str&, bool) {
  return LATER("find building");
}
List<Ref<BuildingThing>> ThingsData::FindBuildingsNearly(int, int, const BuildingTest&, const Str&) {
  return LATER("find buildings nearly");
}
List<Ref<BuildingThing>> ThingsData::FindBuildingForTag(const Str&) const { return LATER("find building for tag"); }
List<Ref<BuildingThing>> ThingsData::FindBuildingForName(const Str&) const { return LATER("find building for name"); }
void ThingsData::RandomKillSchool() { LATER("random kill school"); }
void ThingsData::AddItem(Thing*) { LATER("add item"); }
void ThingsData::RemoveItem(Thing*) { LATER("remove item"); }
void ThingsData::enterNpc(Npc*) { LATER("enter npc"); }
void ThingsData::leaveCells(Thing*) { LATER("leave cells"); }
bool ThingsData::takes(ItemThing*, bool) const { return LATER("takes"); }
ItemThing* ThingsData::_FindItem(Npc*, int, const Str&, int, bool, const Str&, int, int, const ItemTest&, bool) {
  return LATER("find item");
}
ItemThing* ThingsData::_FindItemByLables(Npc*, int, const List<g_emItemLable>&, int, bool, const List<Str>&, const Str&,
                                         int, int, const ItemTest&, int) {
  return LATER("find item by lables");
}
bool ThingsData::permits(BuildingThing*, Npc*, bool) { return LATER("permits"); }

}  // namespace Tolvaran
