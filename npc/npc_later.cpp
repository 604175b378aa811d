// Operations that are declared and not built yet.
#include "npc/npc.h"

namespace Tolvaran {

Npc::Npc() {}
Npc::Npc(Map*) {}
Npc::~Npc() {}
void Npc::InitNpc(RaceDef*, bool, bool, bool, g_emNpcSex) { LATER("init npc"); }
void Npc::InitNpcReal() { LATER("init npc real"); }
void Npc::InitNeeds() { LATER("init needs"); }
void Npc::InitFun() { LATER("init fun"); }
void Npc::SetupJobSearchTree(Tree*) { LATER("setup job search tree"); }
void Npc::ChangeRank(g_emNpcRank, bool, bool, bool) { LATER("change rank"); }
bool Npc::JobStep(float) { return LATER("job step"); }
RaceDef* Npc::get_Race() const { return LATER("race"); }
g_emNpcSex Npc::get_Sex() const { return LATER("sex"); }
float Npc::get_Age() const { return LATER("age"); }
void Npc::AddMaxAge(float) { LATER("add max age"); }
NpcPractice* Npc::get_Practice() const { return LATER("practice"); }
NpcBodyData* Npc::get_BodyData() const { return LATER("body data"); }
NpcMoodMgr* Npc::get_MoodData() const { return LATER("mood data"); }
NpcRelation* Npc::get_RelationData() const { return LATER("relation data"); }
NpcLuaHelper* Npc::get_LuaHelper() { return LATER("lua helper"); }
int Npc::get_LogicStage() const { return LATER("logic stage"); }
float Npc::get_RealMoodValue() const { return LATER("real mood value"); }
g_emNpcRaceType Npc::get_RaceType() const { return LATER("race type"); }
g_emGongKind Npc::get_GongKind() { return LATER("gong kind"); }
Str Npc::get_FromRace() { return LATER("from race"); }
g_emNpcRaceType Npc::get_FromRaceType() { return LATER("from race type"); }
g_emNpcRaceType Npc::get_ViewRaceType() { return LATER("view race type"); }
int Npc::get_ViewHairID() const { return LATER("view hair id"); }
int Npc::get_ViewBodyColor() const { return LATER("view body color"); }
float Npc::get_HealthValue() const { return LATER("health value"); }
float Npc::get_AgeScale() { return LATER("age scale"); }
AreaRoom* Npc::get_MyRoom() const { return LATER("my room"); }
g_emNpcSex Npc::GetLogicSex() const { return LATER("get logic sex"); }
float Npc::GetProperty(const Str&) { return LATER("get property"); }
float Npc::GetProperty(int) { return LATER("get property"); }
float Npc::GetPropertyReal(const Str&) { return LATER("get property real"); }
float Npc::GetPropertySecond(const Str&) { return LATER("get property second"); }
float Npc::GetPropertySecond(int) { return LATER("get property second"); }
float Npc::GetWorkEfficiency(JobBase*) { return LATER("get work efficiency"); }
ModifierBase* Npc::AddModifier(const Str&, float, bool, int, float, bool, int) { return LATER("add modifier"); }
void Npc::RemoveModifier(const Str&) { LATER("remove modifier"); }
void Npc::RemoveModifier(int) { LATER("remove modifier"); }
void Npc::ClearJobAndVisterModifier() { LATER("clear job and vister modifier"); }
void Npc::PlayAnimation(const Str&, bool, float) { LATER("play animation"); }
void Npc::PlayAnimationView(const Str&) { LATER("play animation view"); }
void Npc::ResetAni4Loading() { LATER("reset ani4 loading"); }
void Npc::PlayAudio(const Str&) { LATER("play audio"); }
void Npc::SetModelOffset(Vec3) { LATER("set model offset"); }
void Npc::AddNpcModPath(const Str&, int) { LATER("add npc mod path"); }
void Npc::RemoveNpcModPath(const Str&) { LATER("remove npc mod path"); }
Str Npc::GetNpcModPath() { return LATER("get npc mod path"); }
void Npc::SetVisable(bool) { LATER("set visable"); }
void Npc::SetFixedRolepaint(const Str&) { LATER("set fixed rolepaint"); }
Vec3 Npc::GetBipPosition(const Str&) const { return LATER("get bip position"); }
Ref<EffectPicture> Npc::BindEffect(const Str&, const Str&, float) { return LATER("bind effect"); }
Ref<EffectPicture> Npc::BindEffect(int, const Str&, float) { return LATER("bind effect"); }
void Npc::raise(g_emEvent, const List<Value>&) { LATER("raise"); }
void Npc::SetAddActiveFuCount(int) { LATER("set add active fu count"); }
void Npc::OnAddLing(float) { LATER("on add ling"); }
void Npc::OnAddRPGCommand(Command*) { LATER("on add rpg command"); }
ItemThing* Npc::CreateThing(AuctionItem*) { return LATER("create thing"); }
void Npc::InitBehaviour() { LATER("init behaviour"); }
void Npc::InitDiscipleBehaviour() { LATER("init disciple behaviour"); }
void Npc::InitDiscipleVistorBehaviour() { LATER("init disciple vistor behaviour"); }
void Npc::InitWorkerBehaviour() { LATER("init worker behaviour"); }
void Npc::InitVistorWorkerBehaviour() { LATER("init vistor worker behaviour"); }
void Npc::InitRPGBehaviour() { LATER("init rpg behaviour"); }
void Npc::InitWalkTraderBehaviour() { LATER("init walk trader behaviour"); }
void Npc::InitRentBehaviour() { LATER("init rent behaviour"); }
void Npc::InitPlayerAttackerBehaviour() { LATER("init player attacker behaviour"); }
void Npc::InitNpcDefenderBehaviour() { LATER("init npc defender behaviour"); }
void Npc::InitZombieBehaviour() { LATER("init zombie behaviour"); }
void Npc::InitAnimalBehaviour() { LATER("init animal behaviour"); }
void Npc::InitPuppetBehaviour() { LATER("init puppet behaviour"); }
void Npc::InitSpecialBehaviour() { LATER("init special behaviour"); }
void Npc::InitBossBehaviour() { LATER("init boss behaviour"); }
void Npc::AddHealthState(g_emNpcHealthState) { LATER("add health state"); }
void Npc::RemoveHealthState(g_emNpcHealthState) { LATER("remove health state"); }
void Npc::OnLostAct() { LATER("on lost act"); }
bool Npc::get_CanDoActionNoMagic() const { return LATER("can do action no magic"); }
bool Npc::get_CanDoAction() const { return LATER("can do action"); }
bool Npc::get_CanDoAni() const { return LATER("can do ani"); }
bool Npc::get_CanDoMagic() const { return LATER("can do magic"); }
void Npc::set_ItemInHand(ItemThing*) { LATER("item in hand"); }
void Npc::PickItem(ItemThing*, bool) { LATER("pick item"); }
ItemThing* Npc::PutDownItem(int) { return LATER("put down item"); }
void Npc::ClearHand() { LATER("clear hand"); }
void Npc::MoveItemInHand2Bag() { LATER("move item in hand2 bag"); }
void Npc::ItemInHandDestroy(Thing*) { LATER("item in hand destroy"); }
void Npc::PickNpc(Npc*) { LATER("pick npc"); }
void Npc::PutDownNpc() { LATER("put down npc"); }
int Npc::CheckEquipCell(ItemThing*, bool) { return LATER("check equip cell"); }
int Npc::GetToolEquipCell(ItemThing*) const { return LATER("get tool equip cell"); }
int Npc::GetToolCell() const { return LATER("get tool cell"); }
int Npc::GetFuEquipCell(ItemThing*) const { return LATER("get fu equip cell"); }
int Npc::GetBagCell() const { return LATER("get bag cell"); }
int Npc::GetBagCellFree() const { return LATER("get bag cell free"); }
bool Npc::EquipItem(ItemThing*, g_emEquipType) { return LATER("equip item"); }
bool Npc::EquipItemMaybeJingguai(ItemThing*, g_emEquipType, float) { return LATER("equip item maybe jingguai"); }
ItemThing* Npc::GetEquip(g_emEquipType) const { return LATER("get equip"); }
ItemThing* Npc::GetFirstAtkFabao() const { return LATER("get first atk fabao"); }
bool Npc::HasAtkFabao() const { return LATER("has atk fabao"); }
List<g_emEquipType> Npc::get_AtkFabaoEquipTypes() { return LATER("atk fabao equip types"); }
void Npc::DropBagCell() { LATER("drop bag cell"); }
bool Npc::EatItem(ItemThing*, Npc*, bool) { return LATER("eat item"); }
void Npc::NormalEatItem(ItemThing*) { LATER("normal eat item"); }
void Npc::NormalInedible(ItemThing*) { LATER("normal inedible"); }
int Npc::GetFoodEquilibrium() { return LATER("get food equilibrium"); }
void Npc::AddFoodNutir(const Str&, float) { LATER("add food nutir"); }
void Npc::AddFoodShitP(float) { LATER("add food shit p"); }
float Npc::GetSpeed(bool) { return LATER("get speed"); }
float Npc::GetFlySpeed() { return LATER("get fly speed"); }
bool Npc::get_CanFly() { return LATER("can fly"); }
bool Npc::get_CanJump() { return LATER("can jump"); }
bool Npc::CheckFightFly(Npc*) { return LATER("check fight fly"); }
void Npc::EnterFlying() { LATER("enter flying"); }
void Npc::LeaveFlying() { LATER("leave flying"); }
void Npc::EnterJumping() { LATER("enter jumping"); }
void Npc::LeaveJumping() { LATER("leave jumping"); }
void Npc::Face2Pos(int, bool) { LATER("face2 pos"); }
void Npc::Face2Pos(Vec3, bool) { LATER("face2 pos"); }
void Npc::Face2Dir(g_emThingDir, bool) { LATER("face2 dir"); }
Vec3 Npc::get_Forword() const { return LATER("forword"); }
void Npc::FixCanNotStayKey(float) { LATER("fix can not stay key"); }
bool Npc::CheckKeyStayOK(int, bool) { return LATER("check key stay ok"); }
void Npc::JumpInBuilding(BuildingThing*, int, bool) { LATER("jump in building"); }
void Npc::JumpOutFromBuilding(bool) { LATER("jump out from building"); }
void Npc::BindBodyBuilding(BuildingThing*) { LATER("bind body building"); }
void Npc::OpenFog(int) { LATER("open fog"); }
void Npc::CutRemovePlantInCollider() { LATER("cut remove plant in collider"); }
void Npc::EnterMapExplore() { LATER("enter map explore"); }
void Npc::LeaveMapExplore() { LATER("leave map explore"); }
void Npc::EnterFightMapRealExplore() { LATER("enter fight map real explore"); }
void Npc::LeaveFightMapRealExplore() { LATER("leave fight map real explore"); }
float Npc::GetSkillBaseCostLing(FightSkillDef*) { return LATER("get skill base cost ling"); }
float Npc::GetSkillCostLing(FightSkillDef*, Out<bool>) { return LATER("get skill cost ling"); }
float Npc::GetSkillCostLing(FightSkillDef*) { return LATER("get skill cost ling"); }
bool Npc::CheckSkillCostLing(FightSkillDef*) { return LATER("check skill cost ling"); }
float Npc::GetSkillCD(FightSkillDef*) { return LATER("get skill cd"); }
float Npc::EstimateSkillDamage(FightSkillDef*) { return LATER("estimate skill damage"); }
float Npc::GetMagicValueZhenScale() { return LATER("get magic value zhen scale"); }
float Npc::GetMagicValueFix(float) { return LATER("get magic value fix"); }
float Npc::GetMagicValueFix(float, FightSkillDef*) { return LATER("get magic value fix"); }
bool Npc::CanModifyByNextSkillModifyInfo(FightSkillDef*) { return LATER("can modify by next skill modify info"); }
bool Npc::get_CanSelect4Zhen() { return LATER("can select4 zhen"); }
bool Npc::HasZhenCoreNpcIsSelf() { return LATER("has zhen core npc is self"); }
float Npc::GetStabilityNpcAddv(int, float) { return LATER("get stability npc addv"); }
float Npc::GetZhenPowerCostCoe(float, float) { return LATER("get zhen power cost coe"); }
void Npc::EnterZhen() { LATER("enter zhen"); }
void Npc::PickUpFightBody() { LATER("pick up fight body"); }
void Npc::PutDownFightBody() { LATER("put down fight body"); }
void Npc::LeaveZhen(bool) { LATER("leave zhen"); }
void Npc::FixLeaveZhenNpcPos() { LATER("fix leave zhen npc pos"); }
float Npc::get_ZhenQi() { return LATER("zhen qi"); }
float Npc::get_MaxZhenQi() { return LATER("max zhen qi"); }
void Npc::DoConcealment() { LATER("do concealment"); }
void Npc::UpdateThunderComingScale(float, float) { LATER("update thunder coming scale"); }
void Npc::FightWith(Thing*, bool, bool) { LATER("fight with"); }
void Npc::FightWithOnly(Thing*, bool, bool) { LATER("fight with only"); }
void Npc::_FightWith(Thing*, bool, bool) { LATER("fight with"); }
void Npc::CastSkill(const Str&, Thing*, int, const Str&) { LATER("cast skill"); }
void Npc::DoCastSkill(const Str&, int, int, const List<Ref<Tolvaran::FightBody>>&, Vec3) { LATER("do cast skill"); }
void Npc::DoCastSkillLua(const Str&, int, int, const List<int>&, Vec3) { LATER("do cast skill lua"); }
void Npc::BeHit() { LATER("be hit"); }
bool Npc::CheckEnemyVaild(Npc*) { return LATER("check enemy vaild"); }
bool Npc::CostLingFromDamage(float, DamageInfo*, Out<float>) { return LATER("cost ling from damage"); }
float Npc::get_ShieldConversion() { return LATER("shield conversion"); }
bool Npc::ReduceLingDamage(float, g_emElementKind, bool, const Str&, Npc*) { return LATER("reduce ling damage"); }
NpcDamage* Npc::AddDamage(const Str&, const Str&, float, bool) { return LATER("add damage"); }
Ref<Npc> Npc::CreateFightPart(RacePart*) { return LATER("create fight part"); }
void Npc::InitFightPart(Npc*, const Str&) { LATER("init fight part"); }
bool Npc::CheckFightPart(const Str&) const { return LATER("check fight part"); }
Npc* Npc::GetFightPartNpc(const Str&) const { return LATER("get fight part npc"); }
void Npc::SetFightPartsFightState(bool) { LATER("set fight parts fight state"); }
void Npc::AddModifier2FightPart(const Str&, float, bool, int, float) { LATER("add modifier2 fight part"); }
void Npc::RmoveModifier2FightPart(const Str&) { LATER("rmove modifier2 fight part"); }
Str Npc::GetFightPartBorkenTxt() { return LATER("get fight part borken txt"); }
Thing* Npc::ToRealTarget(Thing*) { return LATER("to real target"); }
NpcFightDriver* Npc::GetParentFightDriver() { return LATER("get parent fight driver"); }
void Npc::ChangeFightDriverState(int) { LATER("change fight driver state"); }
void Npc::SetFightDriverTempData(const Str&, float) { LATER("set fight driver temp data"); }
float Npc::GetFightDriverTempData(const Str&) { return LATER("get fight driver temp data"); }
float Npc::GetFightDriverStageTime(const Str&) { return LATER("get fight driver stage time"); }
bool Npc::get_IsPassiveAttacker() const { return LATER("is passive attacker"); }
bool Npc::get_IsWarningAttacker() { return LATER("is warning attacker"); }
void Npc::AddNoLimitEnemyModifier() { LATER("add no limit enemy modifier"); }
void Npc::DoDeath(bool) { LATER("do death"); }
void Npc::ChangeToCorpse(bool, bool) { LATER("change to corpse"); }
bool Npc::DeathStep(float) { return LATER("death step"); }
bool Npc::CorpseStep(float) { return LATER("corpse step"); }
void Npc::DestroySelf() { LATER("destroy self"); }
void Npc::ImmortalNpcDeath(bool) { LATER("immortal npc death"); }
void Npc::DoDeath_Follow() { LATER("do death_follow"); }
void Npc::DoDeath_RPG() { LATER("do death_rpg"); }
void Npc::BodyPartBroken(Npc*) { LATER("body part broken"); }
void Npc::AddSchoolDeathData(int, bool) { LATER("add school death data"); }
void Npc::AddAwardItem(ItemThing*) { LATER("add award item"); }
bool Npc::DropAllAwardItem() { return LATER("drop all award item"); }
void Npc::DropGrabJoiner() { LATER("drop grab joiner"); }
void Npc::DropCatchAnimal() { LATER("drop catch animal"); }
void Npc::DropOneOffDrop() { LATER("drop one off drop"); }
void Npc::DropSoulCrystal() { LATER("drop soul crystal"); }
void Npc::DropAuctionItems() { LATER("drop auction items"); }
void Npc::SetNoDropPart(const Str&) { LATER("set no drop part"); }
bool Npc::PartHasDrop(int) const { return LATER("part has drop"); }
bool Npc::get_CanBeSlaughter() const { return LATER("can be slaughter"); }
void Npc::DoSlaughter(Npc*) { LATER("do slaughter"); }
void Npc::Resurrection() { LATER("resurrection"); }
void Npc::PayResurrention() { LATER("pay resurrention"); }
bool Npc::TryBack2Life(bool) { return LATER("try back2 life"); }
int Npc::GetMaxBack2LifeC() { return LATER("get max back2 life c"); }
void Npc::BossBack2Life() { LATER("boss back2 life"); }
void Npc::_Back2Life() { LATER("back2 life"); }
void Npc::Reborn(Npc*, bool) { LATER("reborn"); }
void Npc::TongLingNpcReborn() { LATER("tong ling npc reborn"); }
void Npc::TongLingNpcReborn_ResetRate() { LATER("tong ling npc reborn_reset rate"); }
void Npc::Change2Puppet() { LATER("change2 puppet"); }
void Npc::Change2Zombie() { LATER("change2 zombie"); }
void Npc::AddPuppetHP(float) { LATER("add puppet hp"); }
void Npc::BeRobBody(Npc*, int, int) { LATER("be rob body"); }
void Npc::BeOverride(Npc*, const List<Ref<ModifierBase>>&) { LATER("be override"); }
void Npc::RPGOverride(Npc*) { LATER("rpg override"); }
Ref<Npc> Npc::GetRealClone() { return LATER("get real clone"); }
void Npc::AfterSplitNpc(Npc*) { LATER("after split npc"); }
Npc* Npc::get_SplitFrom() const { return LATER("split from"); }
Npc* Npc::get_SplitChild() const { return LATER("split child"); }
void Npc::SetCamp(g_emFightCamp, bool) { LATER("set camp"); }
void Npc::SetCamp_WithSaveOriCamp(g_emFightCamp) { LATER("set camp_with save ori camp"); }
void Npc::RestoreCamp() { LATER("restore camp"); }
bool Npc::CanChangeCamp() { return LATER("can change camp"); }
void Npc::UpdateCampAndVistor_Camp(g_emFightCamp, g_emFightCamp) { LATER("update camp and vistor_camp"); }
void Npc::OnChangeRealPlayer(bool) { LATER("on change real player"); }
void Npc::TryRecordBecomePlayerTime() { LATER("try record become player time"); }
void Npc::TryRecordBecomePlayerDiscipleTime() { LATER("try record become player disciple time"); }
void Npc::UpdateSchoolGlobalModifier(bool) { LATER("update school global modifier"); }
void Npc::DoModifierEffect(const Str&) { LATER("do modifier effect"); }
void Npc::UndoModifierEffect(const Str&) { LATER("undo modifier effect"); }
void Npc::AddDissatisfaction(int) { LATER("add dissatisfaction"); }
void Npc::GoingDefection() { LATER("going defection"); }
void Npc::NpcDefection() { LATER("npc defection"); }
void Npc::RemoveWalkTraderCommand() { LATER("remove walk trader command"); }
void Npc::AddAuctionItems(const List<Ref<AuctionItem>>&) { LATER("add auction items"); }
void Npc::OnAfterLoad_TradeAuction() { LATER("on after load_trade auction"); }
void Npc::MakeTianqian(int, bool) { LATER("make tianqian"); }
bool Npc::get_IsDisciple() const { return LATER("is disciple"); }
bool Npc::get_IsMiniFollower() const { return LATER("is mini follower"); }
bool Npc::get_CanSearch() const { return LATER("can search"); }
bool Npc::get_CanBeHunting() const { return LATER("can be hunting"); }
bool Npc::get_CanExpel() const { return LATER("can expel"); }
int Npc::AddTitle(const Str&, int, g_emNpcTitleType, int, const Str&, bool) { return LATER("add title"); }
int Npc::RemoveTitleByType(g_emNpcTitleType, std::optional<int>) { return LATER("remove title by type"); }
void Npc::RemoveTitleByName(const Str&) { LATER("remove title by name"); }
void Npc::RemoveTitleByID(int) { LATER("remove title by id"); }
NpcTitle* Npc::GetCurTitle() { return LATER("get cur title"); }
void Npc::SetTitle(int) { LATER("set title"); }
Str Npc::GetTitleName(g_emNpcTitleType) const { return LATER("get title name"); }
void Npc::AddTangMaster(int) { LATER("add tang master"); }
void Npc::RemoveTangMaster(int) { LATER("remove tang master"); }
void Npc::SetMaxTangPressure(int) { LATER("set max tang pressure"); }
void Npc::SetJoinedTang(int) { LATER("set joined tang"); }
void Npc::LevelTang() { LATER("level tang"); }
void Npc::AddMemery(const Str&, int) { LATER("add memery"); }
NpcMemery* Npc::GetRandomMemery() const { return LATER("get random memery"); }
void Npc::SetFollow(Npc*) { LATER("set follow"); }
void Npc::StartFollowing() { LATER("start following"); }
Npc* Npc::FindFollowTarget(int) { return LATER("find follow target"); }
void Npc::StopFollowing(bool) { LATER("stop following"); }
void Npc::ClearFollow(bool) { LATER("clear follow"); }
void Npc::FollowStep(float) { LATER("follow step"); }
void Npc::OnAfterLoad_Follow() { LATER("on after load_follow"); }
void Npc::SetBed(BuildingThing*) { LATER("set bed"); }
void Npc::SetPracticePlace(BuildingThing*) { LATER("set practice place"); }
bool Npc::get_InBed() const { return LATER("in bed"); }
NpcMood* Npc::AddMood(const Str&, const Str&) { return LATER("add mood"); }
FavourLable* Npc::AddFavour(Npc*, const Str&, const Str&) { return LATER("add favour"); }
void Npc::CallWeakUp() { LATER("call weak up"); }
void Npc::InvokeMessageRemoveEven() { LATER("invoke message remove even"); }
void Npc::set_EliteEnemyStayInMap(bool) { LATER("elite enemy stay in map"); }
void Npc::MakeSelfToEliteEnemy(int, float, bool) { LATER("make self to elite enemy"); }
void Npc::MakeEliteEnemyFromSelf(int) { LATER("make elite enemy from self"); }
Npc* Npc::AddEliteEnemy(const Str&, int) { return LATER("add elite enemy"); }
void Npc::CheckIfMakeSelfToEliteEnemey() { LATER("check if make self to elite enemey"); }
void Npc::AddEliteModifier(int, float, bool) { LATER("add elite modifier"); }
void Npc::RemoveEliteModifier(int) { LATER("remove elite modifier"); }
void Npc::IncreaseEliteLevel(int) { LATER("increase elite level"); }
void Npc::UpdateEliteFabao(bool) { LATER("update elite fabao"); }
Ref<ItemThing> Npc::CreateNewFabaoItem(int, ItemThing*) { return LATER("create new fabao item"); }
void Npc::CreateGuardArea(int) { LATER("create guard area"); }
void Npc::RemoveGuardArea() { LATER("remove guard area"); }
void Npc::SetEliteExtraDrop(const Str&) { LATER("set elite extra drop"); }
void Npc::DropEliteAward() { LATER("drop elite award"); }
int Npc::GetLsGrowLevel() const { return LATER("get ls grow level"); }
Str Npc::GetLsGrowLevelDesc() const { return LATER("get ls grow level desc"); }
void Npc::MakeSelfToLingShou(Tree*, bool) { LATER("make self to ling shou"); }
void Npc::MakeLsNeeds() { LATER("make ls needs"); }
void Npc::RebuildLsTree(bool) { LATER("rebuild ls tree"); }
void Npc::OnAfterLoad_Ls() { LATER("on after load_ls"); }
void Npc::LsStep_FromNpcStep(float) { LATER("ls step_from npc step"); }
void Npc::LsStep_FromMgrStep(float) { LATER("ls step_from mgr step"); }
void Npc::LsIncreaseGrowth(float) { LATER("ls increase growth"); }
void Npc::RefreshLsPExtra(const Str&, int, bool) { LATER("refresh ls p extra"); }
void Npc::ActiveLsPExtra(LsPropertyExtraLv*, const Str&, const Str&) { LATER("active ls p extra"); }
void Npc::DeactiveLsPExtra(LsPropertyExtraLv*, const Str&) { LATER("deactive ls p extra"); }
LsPropertyExtraLv* Npc::FindLsPExtra(const Str&) { return LATER("find ls p extra"); }
float Npc::GetNpcLspPercent(const Str&, float) { return LATER("get npc lsp percent"); }
void Npc::NpcLsPValue2ViewPropertyValue(const Str&, float, Out<Str>, Out<float>) {
  LATER("npc ls p value2 view property value");
}
int Npc::GetNeedV(const Str&, LsFoodNutrition*) { return LATER("get need v"); }
void Npc::LingShouShit() { LATER("ling shou shit"); }
void Npc::LsEatItem(ItemThing*) { LATER("ls eat item"); }
void Npc::ListenLing(bool) { LATER("listen ling"); }
void Npc::OnListenLsLing(float) { LATER("on listen ls ling"); }
void Npc::LsNoLingToStone() { LATER("ls no ling to stone"); }
void Npc::CopyLsInfo(Npc*, const List<Str>&) { LATER("copy ls info"); }
bool Npc::get_CanChangeBodyType() const { return LATER("can change body type"); }
bool Npc::get_LikeHuman() const { return LATER("like human"); }
void Npc::QiZhi(const List<Ref<ThinkFrag>>&) { LATER("qi zhi"); }
void Npc::DoThinkData(const List<Ref<ThinkData>>&) { LATER("do think data"); }
void Npc::DoThinkData(ThinkData*) { LATER("do think data"); }
void Npc::RefreshPerferLevel() { LATER("refresh perfer level"); }
void Npc::HEStep(float) { LATER("he step"); }
void Npc::ToHumanThunderSuccess() { LATER("to human thunder success"); }
void Npc::ToHumanThunderFail() { LATER("to human thunder fail"); }
void Npc::SetAnimalHumanBodyType(int) { LATER("set animal human body type"); }
void Npc::HERebornBeforeSetProperty() { LATER("he reborn before set property"); }
void Npc::HERebornAfterSetProperty() { LATER("he reborn after set property"); }
void Npc::OnAfterLoad_A2H() { LATER("on after load_a2 h"); }
bool Npc::IsBreeding(ItemThing*, Npc*) { return LATER("is breeding"); }
void Npc::Breeding(ItemThing*, Npc*) { LATER("breeding"); }
void Npc::ChangeToBreedingAnimal(g_emFightCamp) { LATER("change to breeding animal"); }
void Npc::RPGStep(float) { LATER("rpg step"); }
void Npc::OnMoved_RPG() { LATER("on moved_rpg"); }
void Npc::GetMoveDistancePosition(float, Out<Vec3>, Out<Vec3>) { LATER("get move distance position"); }
void Npc::GetMoveDistancePosition(Npc*, Out<Vec3>, Out<Vec3>) { LATER("get move distance position"); }
float Npc::GetRPGMoveDistance(Npc*) { return LATER("get rpg move distance"); }
float Npc::GetMaxMoveDistancePosition() { return LATER("get max move distance position"); }
bool Npc::get_MayMoveInRPG() { return LATER("may move in rpg"); }
bool Npc::get_IsSelectInRPG() { return LATER("is select in rpg"); }
bool Npc::get_CustomFly() { return LATER("custom fly"); }
void Npc::SetAIMoveType(g_emRPGNpcAIMoveType) { LATER("set ai move type"); }
void Npc::SetMovePath(const List<int>&) { LATER("set move path"); }
void Npc::SetAIPathMove(const List<int>&) { LATER("set ai path move"); }
void Npc::GuardStep(Npc*, float) { LATER("guard step"); }
void Npc::AutoAttackStep(float) { LATER("auto attack step"); }
void Npc::LeaveRangeFightStep(float) { LATER("leave range fight step"); }
void Npc::RPGJumpStep(float, bool) { LATER("rpg jump step"); }
bool Npc::get_IsDeath() const { return LATER("is death"); }
bool Npc::get_NeedRender() const { return LATER("need render"); }
bool Npc::get_CanZhen() const { return LATER("can zhen"); }
Vec3 Npc::get_ViewPos() const { return LATER("view pos"); }
Vec3 Npc::get_ViewHitPos() const { return LATER("view hit pos"); }
bool Npc::get_IsSelectAble() const { return LATER("is select able"); }
bool Npc::get_ForbidLing() const { return LATER("forbid ling"); }
float Npc::get_MaxHp() const { return LATER("max hp"); }
float Npc::get_MaxLing() const { return LATER("max ling"); }
bool Npc::RedeceDamage(float, DamageInfo*, Out<float>) { return LATER("redece damage"); }
bool Npc::ReduceDamage(float, Npc*, g_emElementKind, g_emDamageSource, Vec3, float, const Str&, FabaoBase*) {
  return LATER("reduce damage");
}
void Npc::OnChangeCamp() { LATER("on change camp"); }
void Npc::OnDeath(g_emDamageSource) { LATER("on death"); }
void Npc::DynamicAddLing(float) { LATER("dynamic add ling"); }
void Npc::AddLing(float, int) { LATER("add ling"); }
Str Npc::GetName() { return LATER("get name"); }
Str Npc::GetNameSuffix() { return LATER("get name suffix"); }
void Npc::OnAfterLoad0(SL_Thing*) { LATER("on after load0"); }
void Npc::OnAfterLoad(SL_Thing*) { LATER("on after load"); }
void Npc::OnChangePos() { LATER("on change pos"); }
void Npc::OnChangeKey(int) { LATER("on change key"); }
void Npc::OnPutToGround() { LATER("on put to ground"); }
void Npc::OnPickUp() { LATER("on pick up"); }
void Npc::OnMoved() { LATER("on moved"); }
void Npc::OnDestroy() { LATER("on destroy"); }
void Npc::OnStep(float) { LATER("on step"); }
void Npc::OnDraw(bool) { LATER("on draw"); }
void Npc::OnClearDraw() { LATER("on clear draw"); }
void Npc::Render(float) { LATER("render"); }
void Npc::OnAddHp(float) { LATER("on add hp"); }
void Npc::OnGetSaveData(SL_Thing*) { LATER("on get save data"); }
void Npc::OnLoadSaveData(SL_Thing*) { LATER("on load save data"); }
Str Npc::GetDebugLog() { return LATER("get debug log"); }

}  // namespace Tolvaran
