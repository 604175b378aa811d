// Operations that are declared and not built yet.
#include "practice/npc_practice.h"

namespace Tolvaran {

void NpcPractice::Init(Npc*, bool) { LATER("init"); }
void NpcPractice::OnLoadSaveData(SL_Thing*) { LATER("on load save data"); }
void NpcPractice::AfterLoad() { LATER("after load"); }
void NpcPractice::RefreshLearnCache() { LATER("refresh learn cache"); }
void NpcPractice::OnDestroy() { LATER("on destroy"); }
void NpcPractice::TEST_ResetTree(const Str&) { LATER("test_reset tree"); }
void NpcPractice::set_Gong(GongDef*) { LATER("gong"); }
GongStage* NpcPractice::get_CurStage() const { return LATER("cur stage"); }
int NpcPractice::get_CurStageValue() const { return LATER("cur stage value"); }
int NpcPractice::get_PrevTotalStageValue() { return LATER("prev total stage value"); }
int NpcPractice::get_LogicStage() { return LATER("logic stage"); }
g_emGongStageLevel NpcPractice::get_GongStateLevel() { return LATER("gong state level"); }
GongStage* NpcPractice::get_NextStage() const { return LATER("next stage"); }
GongStageNeck* NpcPractice::get_CurNeck() { return LATER("cur neck"); }
GongStageNeck* NpcPractice::get_NextNeck() { return LATER("next neck"); }
bool NpcPractice::get_IsZhuJi() const { return LATER("is zhu ji"); }
float NpcPractice::get_Potential() { return LATER("potential"); }
float NpcPractice::get_PotentialBase() { return LATER("potential base"); }
Npc* NpcPractice::get_Master() { return LATER("master"); }
int NpcPractice::get_UseGodSoul() const { return LATER("use god soul"); }
float NpcPractice::get_GodFaith() const { return LATER("god faith"); }
NpcPractice::Element NpcPractice::get_AgeJieElement() { return LATER("age jie element"); }
NpcPractice::Element NpcPractice::get_DaoHangJieElement() { return LATER("dao hang jie element"); }
List<Str> NpcPractice::get_GetFabaoFormulas() { return LATER("get fabao formulas"); }
bool NpcPractice::IsWaitReceive() const { return LATER("is wait receive"); }
void NpcPractice::Step(float) { LATER("step"); }
void NpcPractice::DoPractice(float, bool) { LATER("do practice"); }
void NpcPractice::AddPractice(float, bool) { LATER("add practice"); }
void NpcPractice::SetStageValue(float) { LATER("set stage value"); }
void NpcPractice::UpgradeStage(bool, bool) { LATER("upgrade stage"); }
float NpcPractice::GetCurPracticeNeed() { return LATER("get cur practice need"); }
float NpcPractice::GetFiveBaseEfficiency(OwnElement) { return LATER("get five base efficiency"); }
float NpcPractice::GetFiveBaseEfficiency(GongDef*, Npc*, OwnElement) { return LATER("get five base efficiency"); }
float NpcPractice::Season2Practice(Element, float) { return LATER("season2 practice"); }
void NpcPractice::AddResource(g_emPracticeResourceType, float) { LATER("add resource"); }
bool NpcPractice::CheckResource(g_emPracticeResourceType, float) { return LATER("check resource"); }
void NpcPractice::CostResource(g_emPracticeResourceType, float) { LATER("cost resource"); }
void NpcPractice::ChangeMode(g_emPracticeBehaviourKind) { LATER("change mode"); }
void NpcPractice::AddZhuJi(float) { LATER("add zhu ji"); }
void NpcPractice::OnDayChange(Thing*, const List<Value>&) { LATER("on day change"); }
float NpcPractice::GetPracticeCost() { return LATER("get practice cost"); }
int NpcPractice::GetDingLuLevel() { return LATER("get ding lu level"); }
float NpcPractice::GetMaxAccumulativeLing() { return LATER("get max accumulative ling"); }
float NpcPractice::GetDaoHangMax() { return LATER("get dao hang max"); }
float NpcPractice::GetNeckCountdown() { return LATER("get neck countdown"); }
float NpcPractice::GetEnterNeckDuration() { return LATER("get enter neck duration"); }
float NpcPractice::GetNeckCountDownNeed_NoScale() { return LATER("get neck count down need_no scale"); }
bool NpcPractice::CheckNeckCondition() { return LATER("check neck condition"); }
void NpcPractice::BrokenNeckCost() { LATER("broken neck cost"); }
float NpcPractice::GetBrokenRate(int, int) { return LATER("get broken rate"); }
float NpcPractice::FailedEffectBroken(int) { return LATER("failed effect broken"); }
float NpcPractice::LuckEffectBroken() { return LATER("luck effect broken"); }
float NpcPractice::MindStateEffectBroken() { return LATER("mind state effect broken"); }
float NpcPractice::DanEffectBroken() { return LATER("dan effect broken"); }
float NpcPractice::FengshuiEffectBroken() { return LATER("fengshui effect broken"); }
float NpcPractice::GetLightEffectBroken(OwnElement) { return LATER("get light effect broken"); }
float NpcPractice::GetWeatherEffectBroken(OwnElement) { return LATER("get weather effect broken"); }
float NpcPractice::GetSeasonEffectBroken(OwnElement) { return LATER("get season effect broken"); }
float NpcPractice::LingEffectBroken(int) { return LATER("ling effect broken"); }
float NpcPractice::ElementEffectBroken(int, OwnElement) { return LATER("element effect broken"); }
float NpcPractice::GlodDanEffectBroken() { return LATER("glod dan effect broken"); }
bool NpcPractice::TryBrokenNeck(int) { return LATER("try broken neck"); }
void NpcPractice::BeginBroken(bool) { LATER("begin broken"); }
void NpcPractice::BeginWorkBroken() { LATER("begin work broken"); }
void NpcPractice::WorkBrokenFinish() { LATER("work broken finish"); }
bool NpcPractice::BrokenNeck(bool) { return LATER("broken neck"); }
void NpcPractice::BrokenNeckFailed(int) { LATER("broken neck failed"); }
void NpcPractice::GetBronkenNeckRewards(GongStageNeck*, bool, bool) { LATER("get bronken neck rewards"); }
void NpcPractice::ThunderKill() { LATER("thunder kill"); }
void NpcPractice::MakeGold(float, float) { LATER("make gold"); }
float NpcPractice::GoldEffectSpeed(int, OwnElement, float) { return LATER("gold effect speed"); }
float NpcPractice::ElementEffectGold(int, OwnElement) { return LATER("element effect gold"); }
float NpcPractice::LightEffectGold(OwnElement) { return LATER("light effect gold"); }
float NpcPractice::SeasonEffectGold(OwnElement) { return LATER("season effect gold"); }
float NpcPractice::WeatherEffectGold(OwnElement) { return LATER("weather effect gold"); }
float NpcPractice::MindStateEffectGold() { return LATER("mind state effect gold"); }
float NpcPractice::LingAbsorbEffectGold(int) { return LATER("ling absorb effect gold"); }
void NpcPractice::AddDaoHang(int, bool, bool, int) { LATER("add dao hang"); }
int NpcPractice::GetDaoHang(bool) { return LATER("get dao hang"); }
int NpcPractice::GetYangDaoHang(bool) { return LATER("get yang dao hang"); }
int NpcPractice::GetYinDaoHang(bool) { return LATER("get yin dao hang"); }
int NpcPractice::GetAgeNeckCount() { return LATER("get age neck count"); }
void NpcPractice::UpdateYinyangEffect() { LATER("update yinyang effect"); }
void NpcPractice::_UpdateYinyangEffect() { LATER("update yinyang effect"); }
FabaoBase* NpcPractice::AddJieCloud(Element) { return LATER("add jie cloud"); }
void NpcPractice::KillCloud() { LATER("kill cloud"); }
bool NpcPractice::HaveCloud() { return LATER("have cloud"); }
void NpcPractice::AgeTianJieSuc() { LATER("age tian jie suc"); }
void NpcPractice::DaoHangTianJieSuc() { LATER("dao hang tian jie suc"); }
void NpcPractice::DivideGodSoul(bool, int) { LATER("divide god soul"); }
void NpcPractice::AddDivideGodSoul(int) { LATER("add divide god soul"); }
void NpcPractice::CostDivideGodSoul(int) { LATER("cost divide god soul"); }
void NpcPractice::AddGodCount(int) { LATER("add god count"); }
void NpcPractice::ChangeGong(const Str&) { LATER("change gong"); }
void NpcPractice::Reborn(float) { LATER("reborn"); }
void NpcPractice::RefushAfterBeRobBody(bool) { LATER("refush after be rob body"); }
bool NpcPractice::CheckIsLearnedEsoteric(const Str&) { return LATER("check is learned esoteric"); }
bool NpcPractice::CheckIsLearnEsotericaDisplayName(const Str&) {
  return LATER("check is learn esoterica display name");
}
bool NpcPractice::CanBeTeach(const Str&) { return LATER("can be teach"); }
bool NpcPractice::CheckCanLearnEsoteric(const Str&, Npc*, bool) { return LATER("check can learn esoteric"); }
Str NpcPractice::GetCheckCanLearnEsotericString(const Str&, Npc*, bool) {
  return LATER("get check can learn esoteric string");
}
float NpcPractice::GetTreeExpNeed(int, int) { return LATER("get tree exp need"); }
float NpcPractice::GetTreeExpNeed(NpcSkillTreeDef*) { return LATER("get tree exp need"); }
float NpcPractice::AddTreeExp(float, bool) { return LATER("add tree exp"); }
void NpcPractice::LearnEsoterica(ItemThing*) { LATER("learn esoterica"); }
void NpcPractice::LearnEsotericaEx(const Str&, float, int, bool) { LATER("learn esoterica ex"); }
void NpcPractice::AddEsotericaList(const Str&) { LATER("add esoterica list"); }
bool NpcPractice::AddEsotericaExp(float, Npc*, g_emEsotericaType) { return LATER("add esoterica exp"); }
void NpcPractice::LearnTreeNode(NpcSkillTreeDef*, float, int, bool, bool) { LATER("learn tree node"); }
Str NpcPractice::RandomLearnedEsoteric() { return LATER("random learned esoteric"); }
Str NpcPractice::GetRandomLearnedEsoterica() { return LATER("get random learned esoterica"); }
int NpcPractice::GetLearnedTreeNodeVersion(const Str&) { return LATER("get learned tree node version"); }
int NpcPractice::GetEsoLearnedVersion(const Str&) { return LATER("get eso learned version"); }
bool NpcPractice::UnLearnedEsoterical(const Str&) { return LATER("un learned esoterical"); }
bool NpcPractice::UnlearnedTreeNode(const Str&) { return LATER("unlearned tree node"); }
bool NpcPractice::AddMagic(const Str&) { return LATER("add magic"); }
bool NpcPractice::LearnDanFormulas(const Str&) { return LATER("learn dan formulas"); }
bool NpcPractice::LearnFabaoFormulas(const Str&) { return LATER("learn fabao formulas"); }
bool NpcPractice::LearnSpell(const Str&) { return LATER("learn spell"); }
int NpcPractice::CheckTreeUnitCanLearn(const Str&, bool) { return LATER("check tree unit can learn"); }
Str NpcPractice::GetTreeUnitCanLearnString(const Str&) { return LATER("get tree unit can learn string"); }
bool NpcPractice::CheckTreeActive() { return LATER("check tree active"); }
void NpcPractice::RefuseTreeActive() { LATER("refuse tree active"); }
void NpcPractice::LearnTreeSkillNode(g_emNpcSkillType, float) { LATER("learn tree skill node"); }
void NpcPractice::RandomTree(bool, Str, bool) { LATER("random tree"); }
Str NpcPractice::GetRandomTreeLearnAble(Str, bool) { return LATER("get random tree learn able"); }
float NpcPractice::GetPenalty() { return LATER("get penalty"); }
void NpcPractice::AddPenalty(float) { LATER("add penalty"); }
float NpcPractice::GetPenaltyFix2Cloud() { return LATER("get penalty fix2 cloud"); }
void NpcPractice::AddObsessionMindValue(int, float) { LATER("add obsession mind value"); }
void NpcPractice::RandomObsessionMind() { LATER("random obsession mind"); }
void NpcPractice::CheckObsessionMind(float) { LATER("check obsession mind"); }
void NpcPractice::ObsessionMindSub() { LATER("obsession mind sub"); }
int NpcPractice::HasObsessionMind() { return LATER("has obsession mind"); }
int NpcPractice::GetRandomObsessionMindCanLook(bool) { return LATER("get random obsession mind can look"); }
void NpcPractice::UpGradeObsessionMind(int) { LATER("up grade obsession mind"); }
void NpcPractice::ClearObsessionMind() { LATER("clear obsession mind"); }
void NpcPractice::PreApprentice(const Str&, Npc*) { LATER("pre apprentice"); }
void NpcPractice::CancelApprentice() { LATER("cancel apprentice"); }
void NpcPractice::Apprentice(Npc*) { LATER("apprentice"); }
void NpcPractice::ReceiveApprentice(Npc*) { LATER("receive apprentice"); }
Str NpcPractice::GetApprenticeRelation(Npc*) { return LATER("get apprentice relation"); }
void NpcPractice::UpdateApprenticeFlag() { LATER("update apprentice flag"); }
int NpcPractice::GetApprenticeIndex() const { return LATER("get apprentice index"); }
int NpcPractice::GetMaxApprenticeLevel() { return LATER("get max apprentice level"); }
void NpcPractice::AdjustSetCampNpcMasterRank() { LATER("adjust set camp npc master rank"); }
float NpcPractice::GetMasterEffect() { return LATER("get master effect"); }
void NpcPractice::Up2DiscipleBefore() { LATER("up2 disciple before"); }
void NpcPractice::Up2Disciple(const Str&, int) { LATER("up2 disciple"); }
bool NpcPractice::realPlayers() const { return LATER("real players"); }
NpcPractice::Element NpcPractice::element(OwnElement) const { return LATER("element"); }
int NpcPractice::needLevel(g_emNeedType) const { return LATER("need level"); }
void NpcPractice::tellChange(bool) { LATER("tell change"); }
void NpcPractice::keepStageInGong() { LATER("keep stage in gong"); }
void NpcPractice::enterNeck() { LATER("enter neck"); }
void NpcPractice::countDown(float) { LATER("count down"); }
void NpcPractice::forceBreakthrough(float) { LATER("force breakthrough"); }
void NpcPractice::releaseLingPower(float) { LATER("release ling power"); }
bool NpcPractice::wakeSpirit(Thing*, int) { return LATER("wake spirit"); }
float NpcPractice::neckNumber(const Str&) { return LATER("neck number"); }
void NpcPractice::ascend() { LATER("ascend"); }
Str NpcPractice::rewardText(GongStageNeck*, bool) { return LATER("reward text"); }
void NpcPractice::heavenlyStrike() { LATER("heavenly strike"); }
void NpcPractice::postNeckResult(bool) { LATER("post neck result"); }
void NpcPractice::knowEachOther(Npc*, Npc*) { LATER("know each other"); }
void NpcPractice::joinKind() { LATER("join kind"); }
void NpcPractice::resetCrafts() { LATER("reset crafts"); }
void NpcPractice::chooseShield() { LATER("choose shield"); }
NpcPractice::Element NpcPractice::tribulationOf(Element) const { return LATER("tribulation of"); }
void NpcPractice::dropMaster() { LATER("drop master"); }
bool NpcPractice::obsessionFull(int, const List<float>&) const { return LATER("obsession full"); }
bool NpcPractice::hasObsessions() const { return LATER("has obsessions"); }

}  // namespace Tolvaran
