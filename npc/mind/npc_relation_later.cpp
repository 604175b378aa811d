// Operations that are declared and not built yet.
#include "npc/mind/npc_relation.h"

namespace Tolvaran {

void NpcRelation::Step(float) { LATER("step"); }
NpcRelationData* NpcRelation::GetRelationData(Npc*) const { return LATER("get relation data"); }
void NpcRelation::InitRelationData(Npc*) { LATER("init relation data"); }
float NpcRelation::GetCurFavour(Npc*) const { return LATER("get cur favour"); }
FavourLable* NpcRelation::AddFavour(Npc*, const Str&, const Str&) { return LATER("add favour"); }
void NpcRelation::RemoveFavour(Npc*, const Str&) { LATER("remove favour"); }
void NpcRelation::RemoveFavour(Npc*, FavourLable*) { LATER("remove favour"); }
void NpcRelation::AddBeFavour(Npc*, const Str&) { LATER("add be favour"); }
void NpcRelation::RemoveBeFavour(Npc*, const Str&) { LATER("remove be favour"); }
void NpcRelation::RemoveAllFavour() { LATER("remove all favour"); }
void NpcRelation::RemoveNpcFavour(Npc*) { LATER("remove npc favour"); }
void NpcRelation::AddRelationShip(Npc*, const Str&) { LATER("add relation ship"); }
void NpcRelation::RemoveRelationShip(Npc*, const Str&) { LATER("remove relation ship"); }
void NpcRelation::RemoveNpcRelationShip(Npc*) { LATER("remove npc relation ship"); }
void NpcRelation::RemoveAllRelationShip() { LATER("remove all relation ship"); }
List<Str> NpcRelation::GetRelationShip(Npc*) const { return LATER("get relation ship"); }
List<Ref<Npc>> NpcRelation::GetRelationShipNpcs(const Str&) const { return LATER("get relation ship npcs"); }
g_emRelationLevel NpcRelation::GetMaxRelationLevel(Npc*, Out<Str>) const { return LATER("get max relation level"); }
g_emRelationLevel NpcRelation::GetMaxRelationLevel(Npc*) const { return LATER("get max relation level"); }
bool NpcRelation::IsFamily(Npc*) const { return LATER("is family"); }
int NpcRelation::GetSocialContactLevel(Npc*) const { return LATER("get social contact level"); }
float NpcRelation::GetRelationK(Npc*) { return LATER("get relation k"); }
void NpcRelation::MakeRivalInLove(Npc*) { LATER("make rival in love"); }
void NpcRelation::BeRobBody(NpcRelation*) { LATER("be rob body"); }
void NpcRelation::Reborn() { LATER("reborn"); }
void NpcRelation::CleanNpcMask(Npc*) { LATER("clean npc mask"); }
void NpcRelation::GetSaveData(SL_NpcPropertyMgr*) { LATER("get save data"); }
void NpcRelation::AfterLoad(SL_NpcPropertyMgr*) { LATER("after load"); }
void NpcRelation::InitCache(bool) { LATER("init cache"); }
void NpcRelation::AddOrEditorNameCacheData(g_emNpcSex, const Str&, const Str&, const Str&, int, int, bool, bool) {
  LATER("add or editor name cache data");
}
NpcRelationCache* NpcRelation::GetNameCacheData(g_emNpcSex, const Str&, bool) const {
  return LATER("get name cache data");
}
void NpcRelation::RemoveNameCacheData(const Str&, const Str&, const Str&) { LATER("remove name cache data"); }
void NpcRelation::ChangePName() { LATER("change p name"); }
Str NpcRelation::GetRandomRelationName() const { return LATER("get random relation name"); }
bool NpcRelation::InteractiveToNpc(Npc*, int) { return LATER("interactive to npc"); }
void NpcRelation::InteractiveToNpc_WisdomToWisdom(Npc*, int) { LATER("interactive to npc_wisdom to wisdom"); }
void NpcRelation::InteractiveToNpc_AnimalToWisdom(Npc*, int) { LATER("interactive to npc_animal to wisdom"); }
bool NpcRelation::InteractiveToNpc_AnimalToAnimal(Npc*, int) { return LATER("interactive to npc_animal to animal"); }
bool NpcRelation::LikeInteractive(int, Npc*) { return LATER("like interactive"); }
bool NpcRelation::LoverInteractive(int, Npc*) { return LATER("lover interactive"); }
void NpcRelation::InteractiveToNpc(Npc*, g_emNpcInteractiveKind, const Str&, bool) { LATER("interactive to npc"); }
void NpcRelation::FightToNpc(Npc*, g_emNpcInteractiveKind) { LATER("fight to npc"); }
bool NpcRelation::CheckInteractiveCD(Npc*) const { return LATER("check interactive cd"); }
void NpcRelation::AddInteractiveCD(Npc*) { LATER("add interactive cd"); }
Npc* NpcRelation::me() const { return LATER("me"); }
NpcInteractiveData* NpcRelation::interaction(Npc*) { return LATER("interaction"); }
float NpcRelation::fit(Npc*) const { return LATER("fit"); }
void NpcRelation::labelsGone(Npc*, NpcFavourDef*) { LATER("labels gone"); }
void NpcRelation::tellFavour() { LATER("tell favour"); }
void NpcRelation::considerLove(Npc*, int, const List<Str>&, bool) { LATER("consider love"); }
void NpcRelation::declareLove(Npc*, int) { LATER("declare love"); }

}  // namespace Tolvaran
