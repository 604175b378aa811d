// Operations that are declared and not built yet.
#include "practice/practice_mgr.h"

namespace Tolvaran {

PracticeMgr::PracticeMgr() {}
Str PracticeMgr::get_Desc() const { return LATER("desc"); }
void PracticeMgr::InitConfig() { LATER("init config"); }
void PracticeMgr::Init() { LATER("init"); }
void PracticeMgr::Destroy() { LATER("destroy"); }
void PracticeMgr::Save(SL_GAME*) { LATER("save"); }
void PracticeMgr::Load(SL_GAME*) { LATER("load"); }
void PracticeMgr::AfterLoad(SL_GAME*) { LATER("after load"); }
GongDef* PracticeMgr::GetGongDef(const Str&) { return LATER("get gong def"); }
DanFormulaDef* PracticeMgr::GetDanFormulaDef(const Str&) { return LATER("get dan formula def"); }
FabaoFormulaDef* PracticeMgr::GetFabaoFormulaDef(const Str&) { return LATER("get fabao formula def"); }
List<Str> PracticeMgr::GetAllCanRandomGongName(g_emGongKind) const { return LATER("get all can random gong name"); }
Str PracticeMgr::RandomGong(g_emGongKind) { return LATER("random gong"); }
Str PracticeMgr::RandomUnLockGong() { return LATER("random un lock gong"); }
void PracticeMgr::UnLockAllDan(Npc*) { LATER("un lock all dan"); }
void PracticeMgr::UnLockAllFabao(Npc*) { LATER("un lock all fabao"); }
void PracticeMgr::InitAllIllustratedHand() { LATER("init all illustrated hand"); }
SpellDef* PracticeMgr::GetSpellDef(const Str&) { return LATER("get spell def"); }
Str PracticeMgr::RandomSpellName() { return LATER("random spell name"); }
ThingDef* PracticeMgr::GetSpellDefByLevel(int) { return LATER("get spell def by level"); }
Str PracticeMgr::GetSpellIconByLevel(int) { return LATER("get spell icon by level"); }
ItemThing* PracticeMgr::RandomSpellItem(const Str&, const Str&, float, float, int, bool, int) {
  return LATER("random spell item");
}
MagicDef* PracticeMgr::GetMagicDef(const Str&) { return LATER("get magic def"); }
void PracticeMgr::UnLockAllMagic(Npc*) { LATER("un lock all magic"); }
MagicBase* PracticeMgr::GetMagicClass(const Str&) { return LATER("get magic class"); }
Ref<MagicBase> PracticeMgr::NewMagicClass(const Str&) { return LATER("new magic class"); }
void PracticeMgr::AddMagicMood(MagicDef*, Npc*, Npc*) { LATER("add magic mood"); }
void PracticeMgr::AddMagicLookMood(const Str&, Npc*, Npc*, Npc*) { LATER("add magic look mood"); }
BodyQuenchingLabelDef* PracticeMgr::GetBodyQuenchingLabelDef(const Str&) {
  return LATER("get body quenching label def");
}
BPLabelCacheDef* PracticeMgr::GetBPLabelCacheDef(const Str&) { return LATER("get bp label cache def"); }
BPQuenchingMethodDef* PracticeMgr::GetBodyQuenchingMethodDef(const Str&) {
  return LATER("get body quenching method def");
}
BPSuperPartDef* PracticeMgr::GetBPSuperPartDef(const Str&) { return LATER("get bp super part def"); }
BPAttitudeDef* PracticeMgr::GetBodyAttitudeDef(const Str&) { return LATER("get body attitude def"); }
List<Str> PracticeMgr::GetRandomSuperPart(g_emSuperPartEquptKind, int, const Str&) {
  return LATER("get random super part");
}
Str PracticeMgr::GetSuperPartName(const Str&) { return LATER("get super part name"); }
GodCityBuildingDef* PracticeMgr::GetGodCityBuildingDef(const Str&) { return LATER("get god city building def"); }
GodGuardDef* PracticeMgr::GetGodGuardDef(const Str&) { return LATER("get god guard def"); }
Str PracticeMgr::RandomGodGuard(int, int) { return LATER("random god guard"); }
std::shared_ptr<const KTabObject> PracticeMgr::GetGodNameCacheTable() { return LATER("get god name cache table"); }
int PracticeMgr::RandomGodWish(bool) { return LATER("random god wish"); }
void PracticeMgr::loadGongs() { LATER("load gongs"); }
void PracticeMgr::loadFormulas() { LATER("load formulas"); }
void PracticeMgr::loadSpells() { LATER("load spells"); }
void PracticeMgr::loadMagic() { LATER("load magic"); }
void PracticeMgr::loadBodies() { LATER("load bodies"); }
void PracticeMgr::loadGods() { LATER("load gods"); }
void PracticeMgr::makeFreeTalisman(ItemThing*, int, float) { LATER("make free talisman"); }
void PracticeMgr::makeTalisman(ItemThing*, SpellDef*, float, float, bool) { LATER("make talisman"); }

}  // namespace Tolvaran
