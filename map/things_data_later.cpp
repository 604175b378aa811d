// Operations that are declared and not built yet.
#include "map/things_data.h"

namespace Tolvaran {

void ThingsData::AddNpc2Key(Npc*, bool) { LATER("add npc2 key"); }
void ThingsData::RemoveNpc2Key(Npc*, int, bool) { LATER("remove npc2 key"); }
void ThingsData::RemoveNpc(Npc*) { LATER("remove npc"); }
List<Ref<Npc>> ThingsData::GetNpcByKey(int) const { return LATER("get npc by key"); }
Npc* ThingsData::GetAttackTargetByKey(int, Npc*) const { return LATER("get attack target by key"); }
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
void ThingsData::enterNpc(Thing*) { LATER("enter npc"); }
void ThingsData::leaveNpc(Thing*) { LATER("leave npc"); }
void ThingsData::moveNpc(Thing*, int) { LATER("move npc"); }
Thing* ThingsData::firstNpc(int) const { return LATER("first npc"); }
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
