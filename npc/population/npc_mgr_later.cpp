// Operations that are declared and not built yet.
#include "npc/population/npc_mgr.h"

namespace Tolvaran {

NpcMgr::NpcMgr() {}
Str NpcMgr::get_Desc() const { return LATER("desc"); }
void NpcMgr::InitConfig() { LATER("init config"); }
void NpcMgr::Init() { LATER("init"); }
void NpcMgr::Step(float) { LATER("step"); }
void NpcMgr::Save(SL_GAME*) { LATER("save"); }
void NpcMgr::Load(SL_GAME*) { LATER("load"); }
void NpcMgr::Destroy() { LATER("destroy"); }
Npc* NpcMgr::AddNpc(Npc*, int, Map*, g_emFightCamp) { return LATER("add npc"); }
Npc* NpcMgr::AddNpcTest(int, Map*) { return LATER("add npc test"); }
Npc* NpcMgr::SplitNpc(Npc*) { return LATER("split npc"); }
RaceDef* NpcMgr::GetRaceDef(const Str&) { return LATER("get race def"); }
BodyDef* NpcMgr::GetBodyDef(const Str&) { return LATER("get body def"); }
Str NpcMgr::GetPartNameByBody(const Str&, const Str&) { return LATER("get part name by body"); }
RaceSpecialModDef* NpcMgr::GetRaceSpecialModDef(const Str&, g_emNpcSex) { return LATER("get race special mod def"); }
Str NpcMgr::GetRandomRace(const Str&, RandomType) { return LATER("get random race"); }
bool NpcMgr::HasRacePlayerNpc(const Str&) const { return LATER("has race player npc"); }
NpcDamageDef* NpcMgr::GetDamageDef(const Str&) { return LATER("get damage def"); }
NpcMoodDef* NpcMgr::GetMoodDef(const Str&) { return LATER("get mood def"); }
NpcRelationDef* NpcMgr::GetRelationDef(const Str&) { return LATER("get relation def"); }
NpcFavourDef* NpcMgr::GetFavourDef(const Str&) { return LATER("get favour def"); }
NpcStoryDef* NpcMgr::GetNpcStoryDef(const Str&) { return LATER("get npc story def"); }
NpcMoodDef* NpcMgr::GetRandomMood() { return LATER("get random mood"); }
void NpcMgr::InitReincarnateData() { LATER("init reincarnate data"); }
List<int> NpcMgr::GetReincarnateIDs(bool) { return LATER("get reincarnate i ds"); }
Dict<int, Ref<ReincarnateData>> NpcMgr::GetCreatReincarnatesValues() { return LATER("get creat reincarnates values"); }
ReincarnateData* NpcMgr::GetReincarnateDataByName(const Str&, g_emNpcSex, const Str&) {
  return LATER("get reincarnate data by name");
}
ReincarnateData* NpcMgr::GetReincarnateDataByID(int, bool) { return LATER("get reincarnate data by id"); }
ReincarnateData* NpcMgr::RandomReincarnateData(bool) { return LATER("random reincarnate data"); }
bool NpcMgr::AddReincarnateData(ReincarnateData*) { return LATER("add reincarnate data"); }
NpcBackstoryData* NpcMgr::GetStory(int) { return LATER("get story"); }
NpcBackstoryData* NpcMgr::GetRandomStory(g_emBackstoryGrades, g_emNpcSex, const Str&, bool) {
  return LATER("get random story");
}
List<Ref<NpcBackstoryData>> NpcMgr::GetNpcBackstoryDatas(g_emBackstoryGrades, g_emNpcSex, const Str&, bool) {
  return LATER("get npc backstory datas");
}
List<Ref<NpcBackstoryData>> NpcMgr::GetAllkNpcBackstoryDatas(g_emBackstoryGrades, g_emNpcSex, const Str&) {
  return LATER("get allk npc backstory datas");
}
Dict<int, Ref<NpcBackstoryData>> NpcMgr::GetCreatNpcBackStorys() { return LATER("get creat npc back storys"); }
void NpcMgr::AddAllNpcBackStoryData(NpcBackstoryData*) { LATER("add all npc back story data"); }
void NpcMgr::RemoveBackStoryData(int) { LATER("remove back story data"); }
Str NpcMgr::GetRandomPrefixName(const Str&, g_emNpcSex, RandomType) { return LATER("get random prefix name"); }
Str NpcMgr::GetRandomSuffixName(const Str&, g_emNpcSex, RandomType) { return LATER("get random suffix name"); }
Str NpcMgr::GetRandomFullName(const Str&, g_emNpcSex, RandomType) { return LATER("get random full name"); }
Str NpcMgr::RandomTitle(Npc*, int, RandomType) { return LATER("random title"); }
Str NpcMgr::RandomTitle(const Str&, const Str&, int, int) { return LATER("random title"); }
void NpcMgr::AddNpcHotPoint(int, int) { LATER("add npc hot point"); }
int NpcMgr::GetNpcHotRank(int) { return LATER("get npc hot rank"); }
bool NpcMgr::IsHotNpc(int) { return LATER("is hot npc"); }
void NpcMgr::TriggerNpcStory(const Str&, Npc*, Npc*, const Str&, bool, bool) { LATER("trigger npc story"); }
void NpcMgr::TestNpcStory(Npc*, Npc*) { LATER("test npc story"); }
NpcRelationDef* NpcMgr::RandomRelation(Npc*, Npc*, float) { return LATER("random relation"); }
NpcRebornSaveData* NpcMgr::GetRebornSaveData(Npc*, int) { return LATER("get reborn save data"); }
void NpcMgr::AfterRebornNpc(Npc*, NpcRebornSaveData*) { LATER("after reborn npc"); }
void NpcMgr::RebornNpc(Npc*, bool, int) { LATER("reborn npc"); }
Str NpcMgr::RandomJYRace(TerrainDef*, Map*) { return LATER("random jy race"); }
Npc* NpcMgr::CreateEliteEnemy(const Str&, int, Map*, int, int, float, bool) { return LATER("create elite enemy"); }
List<Ref<Npc>> NpcMgr::CreateEliteEnemysAtKey(const Str&, int, Map*, int, int, int, float, const Str&, bool) {
  return LATER("create elite enemys at key");
}
List<Ref<Npc>> NpcMgr::CreateEliteEnemysAtSide(const Str&, g_emThingDir, Map*, int, int, int, float, const Str&) {
  return LATER("create elite enemys at side");
}
void NpcMgr::DoCheckWorkFree() { LATER("do check work free"); }
void NpcMgr::UpdateWorkNpcList() { LATER("update work npc list"); }
void NpcMgr::AutoDistributionWorks() { LATER("auto distribution works"); }
void NpcMgr::AutoDistributionWorksDedicated(const List<Ref<Npc>>&) { LATER("auto distribution works dedicated"); }
void NpcMgr::AutoDistributionWorksSaturation(const List<Ref<Npc>>&) { LATER("auto distribution works saturation"); }
void NpcMgr::loadRaces() { LATER("load races"); }
void NpcMgr::loadBodies() { LATER("load bodies"); }
void NpcMgr::loadSmallDefinitions() { LATER("load small definitions"); }
void NpcMgr::loadBackstories() { LATER("load backstories"); }
void NpcMgr::fillHandbook() { LATER("fill handbook"); }
NpcMgr::Table NpcMgr::nameTable(const Str&, g_emNpcSex, bool) { return LATER("name table"); }
NpcMgr::Table NpcMgr::titleTable(const Str&) { return LATER("title table"); }
void NpcMgr::rankHotNpcs() { LATER("rank hot npcs"); }

}  // namespace Tolvaran
