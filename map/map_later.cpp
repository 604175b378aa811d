// Operations that are declared and not built yet.
#include "map/map.h"
#include "things/thing.h"

namespace Tolvaran {

ItemThing* Map::DropItem(ItemThing*, int, bool, bool, bool, bool, float, bool, bool, const List<int>&) {
  return LATER("drop item");
}
List<Ref<ItemThing>> Map::DropItems(const Str&, const Str&, int, int, bool, bool, float, float, bool, bool) {
  return LATER("drop items");
}
List<Ref<ItemThing>> Map::DropItems(const List<Ref<DropItemData>>&, Thing*, int, float, bool, bool, float, int, bool,
                                    bool) {
  return LATER("drop items");
}
List<Ref<ItemThing>> Map::DropItemsEx(const List<Ref<DropItemData>>&, Thing*, int, float, bool, bool, float, int, bool,
                                      bool, const Action<DropItemData*>&, const Fn<bool(DropItemData*)>&) {
  return LATER("drop items ex");
}
Ref<ItemGroup> Map::ItemGroupFromDropdata(DropItemData*, Thing*, float) { return LATER("item group from dropdata"); }
bool Map::IsSpaceRingOpen() const { return LATER("is space ring open"); }
bool Map::AddToSpaceRing(const Str&, int) { return LATER("add to space ring"); }
int Map::GetSpaceRingItemCount(const Str&) const { return LATER("get space ring item count"); }
bool Map::CostItemInMap(const Str&, int) { return LATER("cost item in map"); }
void Map::CollectToRemoteStorage(int) { LATER("collect to remote storage"); }
void Map::AddGlobleModifier(const Str&) { LATER("add globle modifier"); }
void Map::RemoveGlobleModifier(const Str&) { LATER("remove globle modifier"); }
void Map::ApplyGlobleModifier(Npc*) { LATER("apply globle modifier"); }
void Map::StrikePoint(int, float, float, std::optional<Vec3>) { LATER("strike point"); }
void Map::StrikePoint(Npc*, float, float, std::optional<Vec3>) { LATER("strike point"); }
Task<> Map::BeginWulong() { co_return; }
void Map::RandomKillSchool() { LATER("random kill school"); }
bool Map::AddTongLingItem(const Str&, const Str&, const Str&, const Str&, g_emThingDir) {
  return LATER("add tong ling item");
}
void Map::SetSnow(float) { LATER("set snow"); }
bool Map::ClearPlantArea(const Str&, int, bool, bool) { return LATER("clear plant area"); }
bool Map::ClearBuildingArea(const Str&, int, g_emThingDir, bool, bool) { return LATER("clear building area"); }
void Map::AddJoiner(const Str&, int, int, int, const List<float>&) { LATER("add joiner"); }
void Map::_AddJoiner(const Str&, int, int, const Str&, int, const List<float>&, const Fn<int()>&,
                     const Action<Npc*, Str, int>&) {
  LATER("add joiner");
}
void Map::_NormalJoinerAfter(Npc*, const Str&, int) { LATER("normal joiner after"); }
void Map::_GrabJoinerAfter(Npc*, const Str&, int) { LATER("grab joiner after"); }
void Map::GrabJoiner(Npc*, const Str&, int, int, const List<float>&) { LATER("grab joiner"); }
Npc* Map::AddWalker(int, const Str&, int, int, const Str&) { return LATER("add walker"); }
void Map::AddWalker(Npc*, const Str&, int, int, const Str&) { LATER("add walker"); }
void Map::AddWalker(const Str&, int, const Str&, int, int, const Str&, int, int) { LATER("add walker"); }
void Map::AddWalkerAnimal(const Str&, int, int) { LATER("add walker animal"); }
void Map::EnterRPGMode(Npc*) { LATER("enter rpg mode"); }
List<Ref<Npc>> Map::CallEnemies(const Str&, int, g_emNpcRichLable, bool, int, bool, int) {
  return LATER("call enemies");
}
bool Map::AddEnemyAtSide(const Str&, g_emThingDir, int, g_emNpcRichLable, float, float, int, int, const Str&) {
  return LATER("add enemy at side");
}
bool Map::AddEnemyAtSide(Out<List<Ref<Npc>>>, const Str&, g_emThingDir, int, g_emNpcRichLable, float, float, int, int,
                         const Str&) {
  return LATER("add enemy at side");
}
bool Map::AddEnemyAtKey(Out<List<Ref<Npc>>>, const Str&, const Str&, int, int, g_emNpcRichLable, float, float, int, int,
                        float, int, int, g_emEnemyType, bool, const Action<Npc*>&, g_emFightCamp, bool) {
  return LATER("add enemy at key");
}
bool Map::AddEnemyAtKey(const Str&, const Str&, int, int, g_emNpcRichLable, float, float, int, int, float, int, int,
                        g_emEnemyType, bool, const Action<Npc*>&, g_emFightCamp, bool) {
  return LATER("add enemy at key");
}
bool Map::AddEnemyAtKey(Npc*, const Str&, int, float, float, int, float, int, int, g_emEnemyType, const Action<Npc*>&,
                        g_emFightCamp, bool, int) {
  return LATER("add enemy at key");
}
bool Map::AddGodAnimal(const Str&, float) { return LATER("add god animal"); }
Npc* Map::CallBoss(const Str&, int, bool) { return LATER("call boss"); }
void Map::BossFightEnd() { LATER("boss fight end"); }
void Map::OnSpreadChange(Thing*, const List<Value>&) { LATER("on spread change"); }
void Map::letArrive() { LATER("arrivals"); }

List<Ref<ItemThing>> Map::DropOriginalItems(const Str&, int, int, bool, bool, float, bool, bool) {
  return LATER("dropping items");
}
void Map::AddFirecrackerCount(int) { LATER("firecrackers"); }

}  // namespace Tolvaran
