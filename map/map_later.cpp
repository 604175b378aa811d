// Operations that are declared and not built yet.
#include "map/a_star_utils.h"
#include "map/map.h"
#include "map/map_touch_cache.h"

namespace Tolvaran {

Map::Map() {}
Map::Map(int) {}
Map::~Map() {}
void Map::Init(BiomeDef*) { LATER("init"); }
void Map::Step(float) { LATER("step"); }
void Map::Draw() { LATER("draw"); }
void Map::Destroy() { LATER("destroy"); }
Ref<SL_Map> Map::GetSaveData() { return LATER("get save data"); }
void Map::LoadSaveData(SL_Map*) { LATER("load save data"); }
void Map::AfterLoad() { LATER("after load"); }
BiomeDef* Map::get_Biomedef() { return LATER("biomedef"); }
void Map::set_Biomedef(BiomeDef*) { LATER("biomedef"); }
void Map::SetNoFog() { LATER("set no fog"); }
bool Map::KeyVaild(int) const { return LATER("key vaild"); }
List<int> Map::GetAroundKey(int, int) { return LATER("get around key"); }
void Map::AddLifeArea(int, bool) { LATER("add life area"); }
void Map::RemoveLifeArea(int, bool) { LATER("remove life area"); }
Set<int> Map::GetHsLifeAreaGrid() const { return LATER("get hs life area grid"); }
List<int> Map::GetActivityScope() const { return LATER("get activity scope"); }
bool Map::IsInActivityScope(int) const { return LATER("is in activity scope"); }
int Map::RandomBronGrid() { return LATER("random bron grid"); }
int Map::GetRandomInLifeArea() { return LATER("get random in life area"); }
int Map::GetRandomWalkAbleKeyinLifeArea() { return LATER("get random walk able keyin life area"); }
int Map::GetRandomInLifeAreaSafe(int) { return LATER("get random in life area safe"); }
int Map::GetRandomWalkableInMap() { return LATER("get random walkable in map"); }
int Map::GetRandomSideKey(g_emThingDir) { return LATER("get random side key"); }
int Map::GetRandomCenterKey() { return LATER("get random center key"); }
void Map::AddNodeWalkCost(int, int) { LATER("add node walk cost"); }
int Map::GetNodeWalkCost(int, bool) const { return LATER("get node walk cost"); }
bool Map::CheckGridWalkAble(int, bool) const { return LATER("check grid walk able"); }
bool Map::CheckDatakeyWalkAble(int) const { return LATER("check datakey walk able"); }
bool Map::CheckDatakeyWalkAbleFog(int) const { return LATER("check datakey walk able fog"); }
int Map::CheckKeyLinkCount(int) const { return LATER("check key link count"); }
void Map::AddWalkAbleCache(int) { LATER("add walk able cache"); }
List<int> Map::PathFind(int, int, bool, bool, const PathStop&, bool, bool) { return LATER("path find"); }
List<int> Map::PathFind(Npc*, int, bool, bool, const PathStop&, bool, bool) { return LATER("path find"); }
int Map::CheckPath(int, int, g_emPathEndMode, bool, bool) { return LATER("check path"); }
int Map::CheckPath(Npc*, int, g_emPathEndMode, bool, bool, bool) { return LATER("check path"); }
int Map::CheckPath(Thing*, int, g_emPathEndMode, bool, bool) { return LATER("check path"); }
int Map::GetWalkAbleTouchGrid(int, int, bool) { return LATER("get walk able touch grid"); }
int Map::GetWalkableAround(int, int, bool, int, const KeyTest&) { return LATER("get walkable around"); }
int Map::GetRandomGrid(int, int, int, bool, int, const KeyTest&) { return LATER("get random grid"); }
int Map::GetFreeKey(int, int, bool) { return LATER("get free key"); }
bool Map::CheckDropWater(int) const { return LATER("check drop water"); }
bool Map::GirdCanDrop(int, int, ThingDef*, bool, Thing*) { return LATER("gird can drop"); }
ItemThing* Map::DropItem(ItemThing*, int, bool, bool, bool, bool, float, bool, bool, const List<int>&) {
  return LATER("drop item");
}
List<Ref<ItemThing>> Map::DropItems(const Str&, const Str&, int, int, bool, bool, float, float, bool, bool) {
  return LATER("drop items");
}
List<Ref<ItemThing>> Map::DropOriginalItems(const Str&, int, int, bool, bool, float, bool, bool) {
  return LATER("drop original items");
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
bool Map::CantMakeRoom(int) { return LATER("cant make room"); }
List<int> Map::FindRoom(int) { return LATER("find room"); }
void Map::CheckRoom(int, bool, const List<int>&) { LATER("check room"); }
float Map::GetGlobleTemperature() { return LATER("get globle temperature"); }
float Map::GetTemperature(int) { return LATER("get temperature"); }
float Map::GetLight(int) { return LATER("get light"); }
float Map::GetSunLight(int) { return LATER("get sun light"); }
float Map::GetBeauty(int, bool) { return LATER("get beauty"); }
void Map::AddBeauty(int, float) { LATER("add beauty"); }
float Map::GetBaseBeauty(int) const { return LATER("get base beauty"); }
List<float> Map::GetElement(int) { return LATER("get element"); }
void Map::GetElement(int, Out<List<float>>) { LATER("get element"); }
List<float> Map::GetElementProportion(int) { return LATER("get element proportion"); }
void Map::GetElementProportion(int, Out<List<float>>) { LATER("get element proportion"); }
float Map::GetElementPower(int, g_emElementKind) { return LATER("get element power"); }
float Map::GetAvgElementPower(int, g_emElementKind, int, float) { return LATER("get avg element power"); }
float Map::GetFertility(int) { return LATER("get fertility"); }
void Map::AddFertilityAddtion(int, float) { LATER("add fertility addtion"); }
float Map::GetLing(int) { return LATER("get ling"); }
void Map::RemoveHotFreePoint(int) { LATER("remove hot free point"); }
int Map::GetRandomHotPoint() { return LATER("get random hot point"); }
void Map::AddAnimalCall(const Str&, int) { LATER("add animal call"); }
bool Map::IsInLight(int) const { return LATER("is in light"); }
bool Map::IsInDark(int, bool) const { return LATER("is in dark"); }
void Map::OpenFog(int, int) { LATER("open fog"); }
void Map::OpenFogPathNode(int) { LATER("open fog path node"); }
void Map::StepFog(float) { LATER("step fog"); }
void Map::AddGlobleModifier(const Str&) { LATER("add globle modifier"); }
void Map::RemoveGlobleModifier(const Str&) { LATER("remove globle modifier"); }
void Map::ApplyGlobleModifier(Npc*) { LATER("apply globle modifier"); }
void Map::StrikePoint(int, float, float, std::optional<Vec3>) { LATER("strike point"); }
void Map::StrikePoint(Npc*, float, float, std::optional<Vec3>) { LATER("strike point"); }
void Map::AddFirecrackerCount(int) { LATER("add firecracker count"); }
Task<> Map::BeginWulong() { co_return; }
void Map::RandomKillSchool() { LATER("random kill school"); }
bool Map::AddTongLingItem(const Str&, const Str&, Object*, g_emThingDir) { return LATER("add tong ling item"); }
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
void Map::AddDelayJoiner(const Str&, int, int, float, const List<float>&) { LATER("add delay joiner"); }
void Map::AddDelayEnemy(const Str&, int, int, float, g_emNpcRichLable, float, int) { LATER("add delay enemy"); }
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
void Map::_Init() { LATER("init"); }
void Map::startLayers(BiomeDef*) { LATER("start layers"); }
void Map::OnSpreadChange(Thing*, const List<Value>&) { LATER("on spread change"); }
void Map::OnOpenFog(const List<Value>&) { LATER("on open fog"); }
void Map::listen(bool) { LATER("listen"); }

}  // namespace Tolvaran
