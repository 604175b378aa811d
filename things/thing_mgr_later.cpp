// Operations that are declared and not built yet.
#include "things/thing_mgr.h"

namespace Tolvaran {

ThingMgr::ThingMgr() {}
ThingMgr::~ThingMgr() {}
void ThingMgr::Destroy() { LATER("thing mgr: destroy"); }
void ThingMgr::Step(float) { LATER("thing mgr: step"); }
void ThingMgr::Render(float) { LATER("thing mgr: render"); }
void ThingMgr::CheckRenderLod(float) { LATER("thing mgr: check render lod"); }
Ref<SL_Things> ThingMgr::GetSaveData() { return LATER("thing mgr: get save data"); }
void ThingMgr::LoadSaveData(SL_Things*) { LATER("thing mgr: load save data"); }
Ref<SL_CompressSpaceThings> ThingMgr::GetSLSpaceThings(const List<Ref<Thing>>&) {
  return LATER("thing mgr: get slspace things");
}
void ThingMgr::LoadSLSpaceThings(SL_CompressSpaceThings*) { LATER("thing mgr: load slspace things"); }
bool ThingMgr::QuickSaveWall(SL_CompressWalls*, BuildingThing*) { return LATER("thing mgr: quick save wall"); }
void ThingMgr::LoadQuickSaveWall(SL_CompressWalls*) { LATER("thing mgr: load quick save wall"); }
void ThingMgr::AfterLoad() { LATER("thing mgr: after load"); }
void ThingMgr::AfterLoad2() { LATER("thing mgr: after load2"); }
Str ThingMgr::GetSpecialRandomName(ThingDef*, ThingDef*) { return LATER("thing mgr: get special random name"); }
Str ThingMgr::GetSpecialNameDesc(const Str&) { return LATER("thing mgr: get special name desc"); }
Ref<Object> ThingMgr::RandomArtData(const Str&) { return LATER("thing mgr: random art data"); }
Ref<Object> ThingMgr::GetArtData(const Str&, int) { return LATER("thing mgr: get art data"); }
void ThingMgr::AddThing(Thing*, ThingDef*) { LATER("thing mgr: add thing"); }
void ThingMgr::AddThingIncreasement(g_emThingType, int) { LATER("thing mgr: add thing increasement"); }
void ThingMgr::UpdateMid() { LATER("thing mgr: update mid"); }
void ThingMgr::UpdateMidInRunningRPG(int) { LATER("thing mgr: update mid in running rpg"); }
Thing* ThingMgr::FindThingByID(int) const { return LATER("thing mgr: find thing by id"); }
List<Ref<Thing>> ThingMgr::GetThingList(g_emThingType) const { return LATER("thing mgr: get thing list"); }
List<Ref<Thing>> ThingMgr::GetThingList(g_emThingType, const Str&) const { return LATER("thing mgr: get thing list"); }
void ThingMgr::RefushThingFrameStep(Thing*) { LATER("thing mgr: refush thing frame step"); }
void ThingMgr::RemoveThing(Thing*, bool, bool) { LATER("thing mgr: remove thing"); }
void ThingMgr::RemoveThingInList(Thing*) { LATER("thing mgr: remove thing in list"); }
void ThingMgr::CheckRemove(List<int>) const { LATER("thing mgr: check remove"); }
void ThingMgr::CheckRemove(Set<int>) const { LATER("thing mgr: check remove"); }
void ThingMgr::DestoryIllegalNpc() { LATER("thing mgr: destory illegal npc"); }
ItemThing* ThingMgr::AddItemThing(int, const Str&, Map*, int, bool) { return LATER("thing mgr: add item thing"); }
PlantThing* ThingMgr::AddPlantThing(int, const Str&, Map*) { return LATER("thing mgr: add plant thing"); }
BuildingThing* ThingMgr::AddBuildingThing(int, const Str&, Map*, const Str&, g_emThingDir, g_emFightCamp,
                                          BuildingThing*, bool) {
  return LATER("thing mgr: add building thing");
}
SpaceThing* ThingMgr::AddSpaceThing(int, const Str&, Map*) { return LATER("thing mgr: add space thing"); }
SpaceThing* ThingMgr::AddCMDThing(int, Map*) { return LATER("thing mgr: add cmdthing"); }
Npc* ThingMgr::AddEmptyNpcThing(const Str&) { return LATER("thing mgr: add empty npc thing"); }
Npc* ThingMgr::AddNpc(const Str&, int, Map*, g_emFightCamp) { return LATER("thing mgr: add npc"); }
Npc* ThingMgr::AddLingChong(const Str&, int, Map*, g_emFightCamp) { return LATER("thing mgr: add ling chong"); }
Npc* ThingMgr::AddNpcThing(Npc*, int, Map*) { return LATER("thing mgr: add npc thing"); }
Npc* ThingMgr::AddPuppet(int, int, ItemThing*) { return LATER("thing mgr: add puppet"); }
ItemThing* ThingMgr::CreateItemThingByRewardInfo(RewardInfo*, int) {
  return LATER("thing mgr: create item thing by reward info");
}
ItemThing* ThingMgr::AddItemThingByRewardInfo(RewardInfo*, int, int) {
  return LATER("thing mgr: add item thing by reward info");
}
ItemThing* ThingMgr::RandomFishThing(int, const Str&, const Str&, float, g_emElementKind, int, RandomType) {
  return LATER("thing mgr: random fish thing");
}
ItemThing* ThingMgr::_DoAddFishThing(int, ThingDef*, int) { return LATER("thing mgr: do add fish thing"); }
ItemThing* ThingMgr::AddFaBao(ItemThing*, g_emItemLable, float, float, float, bool) {
  return LATER("thing mgr: add fa bao");
}
ItemThing* ThingMgr::RemakeFabao(ItemThing*, ItemThing*, g_emItemLable, float, float, float, bool) {
  return LATER("thing mgr: remake fabao");
}
ItemThing* ThingMgr::AddEsotericaItem(int, int, Map*) { return LATER("thing mgr: add esoterica item"); }
ItemThing* ThingMgr::AddGongItem(int, const Str&, Map*) { return LATER("thing mgr: add gong item"); }
ItemThing* ThingMgr::AddEsotericaItemCustomize(int, Map*, const Str&, g_emElementKind, g_emEsotericaType, float, int,
                                               int, const Str&) {
  return LATER("thing mgr: add esoterica item customize");
}
ItemThing* ThingMgr::AddEsotericaItemById(int, const Str&, Map*) {
  return LATER("thing mgr: add esoterica item by id");
}
ItemThing* ThingMgr::AddSysEsotericaItem(int, const Str&, Map*) { return LATER("thing mgr: add sys esoterica item"); }
ItemThing* ThingMgr::GetNormalWeapon(const Str&) { return LATER("thing mgr: get normal weapon"); }
void ThingMgr::AddDust(int) { LATER("thing mgr: add dust"); }
void ThingMgr::EquptNpc(Npc*, int, g_emNpcRichLable, bool, bool, int, float, bool, bool, g_emGongKind) {
  LATER("thing mgr: equpt npc");
}
void ThingMgr::EquptNpcBodyPracticeSuperPart(Npc*) { LATER("thing mgr: equpt npc body practice super part"); }
Npc* ThingMgr::CallNpc(const Str&, g_emNpcRichLable, int, int, float, int, bool) {
  return LATER("thing mgr: call npc");
}
Npc* ThingMgr::AddNormalNpc(const Str&, g_emNpcSex, int, const Str&, const Str&, const Str&) {
  return LATER("thing mgr: add normal npc");
}
void ThingMgr::RecordLingPlant(PlantThing*) { LATER("thing mgr: record ling plant"); }
void ThingMgr::RemoveLingPlant(PlantThing*) { LATER("thing mgr: remove ling plant"); }
int ThingMgr::RandomLingPlantLing() const { return LATER("thing mgr: random ling plant ling"); }
void ThingMgr::RecordYaoShou(Npc*) { LATER("thing mgr: record yao shou"); }
void ThingMgr::RemoveYaoShou(Npc*) { LATER("thing mgr: remove yao shou"); }
void ThingMgr::UnlockMade(const Str&, int) { LATER("thing mgr: unlock made"); }
bool ThingMgr::IsMadeUnlock(ThingDef*) const { return LATER("thing mgr: is made unlock"); }
void ThingMgr::CleanNpcMask(Npc*) { LATER("thing mgr: clean npc mask"); }
void ThingMgr::SearchAllNpc(Dict<g_emFightCamp, List<Ref<Npc>>>, g_emGongKind) { LATER("thing mgr: search all npc"); }
void ThingMgr::CheckNpc(Dict<g_emFightCamp, List<Ref<Npc>>>, Npc*, g_emGongKind) { LATER("thing mgr: check npc"); }
bool ThingMgr::GetItemNotChangeColorInfo(const Str&) const {
  return LATER("thing mgr: get item not change color info");
}
void ThingMgr::ReloadEsotericalItemDisplay() { LATER("thing mgr: reload esoterical item display"); }
void ThingMgr::ReloadItemThingDisplay(const Dict<Str, Str>&) { LATER("thing mgr: reload item thing display"); }
void ThingMgr::SetHotKey(Thing*, int) { LATER("thing mgr: set hot key"); }
void ThingMgr::SetHotKey(const List<Ref<Thing>>&, int) { LATER("thing mgr: set hot key"); }
void ThingMgr::Jump2HotKey(int) { LATER("thing mgr: jump2hot key"); }
void ThingMgr::loadSpecialItems() { LATER("thing mgr: load special items"); }
ItemThing* ThingMgr::addBook(int, EsotericaData*, Map*) { return LATER("thing mgr: add book"); }
void ThingMgr::loadWall(BuildingThing*, SL_CompressWallKey*, SL_CompressWallGroup*, int) {
  LATER("thing mgr: load wall");
}
void ThingMgr::cutStack(Thing*) { LATER("thing mgr: cut stack"); }
void ThingMgr::file(Thing*, ThingDef*) { LATER("thing mgr: file"); }
void ThingMgr::stepSlowly(float) { LATER("thing mgr: step slowly"); }
void ThingMgr::stepEachTick(float) { LATER("thing mgr: step each tick"); }
void ThingMgr::stepNpcs(float) { LATER("thing mgr: step npcs"); }
void ThingMgr::NpcJobStep(float) { LATER("thing mgr: npc job step"); }
bool ThingMgr::passedOver(Npc*, int) { return LATER("thing mgr: passed over"); }
bool ThingMgr::canStep(Thing*, int, StepList) { return LATER("thing mgr: can step"); }
void ThingMgr::dropGone() { LATER("thing mgr: drop gone"); }

}  // namespace Tolvaran
