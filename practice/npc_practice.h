#pragma once
// How far an NPC has come in cultivation, and what it has learnt on the way. Its way has stages; a stage ends in necks
// that have to be broken through. Files: npc_practice.cpp, npc_practice_gain.cpp, npc_practice_necks.cpp,
// npc_practice_breakthrough.cpp, npc_practice_gold.cpp (dao-hang and souls, too), npc_practice_learning.cpp,
// npc_practice_tree.cpp, npc_practice_minds.cpp, npc_practice_masters.cpp.
#include "core/object/list.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "practice/recent_gain.h"

namespace Tolvaran {

enum class g_emGongBottleNeckType;
class BodyPractice;
class BuildingThing;
class EsotericaData;
class GodPractice;
class GongDef;
class GongStage;
class GongStageNeck;
class ItemEquptData;
class ItemThing;
class Npc;
class NpcSkillTreeDef;
class Thing;
enum class g_emEsotericaType;
enum class g_emGongStageLevel;
enum class g_emNeedType;
enum class g_emPracticeBehaviourKind;
enum class g_emPracticeResourceType;
namespace SaveLoad {
class SL_Thing;
}  // namespace SaveLoad
class FabaoBase;
struct BreakthroughChance;

// A talisman that became part of an NPC.
class NpcFuPracticeData : public Object {
  GAME_CLASS(NpcFuPracticeData, RECORD)
 public:
  Str funame;
  bool isselect = false;
  float quality = 0;
  int level = 0;
  float fupower = 0;
  List<Ref<ItemEquptData>> equptDatas;

  UNSAVED float get_Fupower() const { return fupower; }
  void set_Fupower(float v) { fupower = v; }
};

// Where somebody stood in a stage that his gong has no more. He stands there again if it returns before he goes on.
class LostGongStage : public Object {
  GAME_CLASS(LostGongStage, RECORD)
 public:
  Str Name;
  float StageValueP = 0;
  int NeckIndex = 0;
  bool TouchNeck = false;
};

class NpcPractice : public Object {
  GAME_CLASS(NpcPractice)
 public:
  using Element = g_emElementKind;
  using OwnElement = std::optional<g_emElementKind>;  // none: that of its gong

  static const List<g_emNpcSkillType> UpdateSill;
  static constexpr int MaxGodSouls = 64;

  SAVED float ZhuJiValue = 0;  // foundation, before any gong
  Ref<GongDef> _Gong;
  SAVED int StageIndex = -1;
  SAVED float StageValue = 0;
  SAVED float StageValueP = 0;
  SAVED int NeckIndex = -1;
  SAVED bool TouchNeck = false;  // waits at a neck
  SAVED int NeckTryCount = 0;
  SAVED g_emPracticeBehaviourKind BehaviourKind = {};
  SAVED float GoldLing = 0;
  SAVED float GoldLingYin = 0;
  SAVED float UnderstandV = 0;
  SAVED float ExperiencV = 0;
  SAVED g_emPracticeBehaviourKind PracticeMode = {};
  SAVED int MasterID = 0;
  SAVED int MasterRank = 0;
  SAVED List<int> ApprenticeList;
  SAVED Str MasterFlag;     // the places of its line among their masters' apprentices, its own first
  SAVED int GoldLevel = 0;  // 1 best to 9, 0 no core
  SAVED int GoldLevelYin = 0;
  SAVED float TimeEnterNeck = 0;
  SAVED List<Str> EsotericaList;  // only in old saves
  SAVED Dict<Str, int> EsotericaV;
  List<Str> _EsotericaVKeys;
  SAVED int EsotercaCount = 0;
  SAVED List<Str> DanFormulas = List<Str>::make();
  SAVED List<Str> FabaoFormulas = List<Str>::make();
  SAVED int ShieldID = 0;
  SAVED float StoryBrokenNeed = 0;
  SAVED float StoryBroken = 0;
  SAVED int JieCloudID = 0;
  SAVED int ZhujiLevel = 0;
  SAVED List<Str> Magics = List<Str>::make();
  SAVED float GodPenalty = 0;
  SAVED List<Str> Spells = List<Str>::make();
  SAVED List<Ref<NpcFuPracticeData>> BrokenSpells = List<Ref<NpcFuPracticeData>>::make();
  SAVED int GodCount = 0;
  SAVED Element GodElement = {};
  SAVED float TreeExp = 0;
  SAVED float TreeExp_TotalAdd = 0;
  SAVED int DaoHang = 0;
  SAVED int YangDaoHang = 0;
  SAVED int YinDaoHang = 0;
  SAVED int OtherDaoHang = 0;
  SAVED int XuanDaoHang = 0;
  SAVED List<Str> LearnedTree;  // only in old saves
  SAVED Dict<Str, int> LearnedTreeV = Dict<Str, int>::make();
  List<Str> _LearnedTree = List<Str>::make();
  SAVED float addptemp = 0;
  SAVED float addNeckTtemp = 0;
  SAVED float m_Potential = 0;
  SAVED float m_PotentialBase = 0;
  SAVED float AccumulativeLing = 0;
  SAVED int HeLianCount = 0;
  SAVED int DivideCount = 0;
  SAVED int GodSoulCount = 0;
  SAVED int LingPowerCount = 0;
  float FiveBaseTol = 0;
  bool TreeActived = false;
  SAVED int DaoHangJieCount = 0;
  SAVED Element daoHangJieElement = {};
  SAVED int AgeJieCount = 0;
  SAVED Element ageJieElement = {};
  SAVED Ref<GodPractice> GodPracticeData;
  SAVED Ref<BodyPractice> BodyPracticeData;
  SAVED Dict<int, List<float>> ObsessionMinds;  // value and level
  SAVED int LingPower = 0;
  SAVED int LastYinyangLvl = 0;
  SAVED HIDDEN Ref<LostGongStage> LostStage;
  Ref<Npc> _Master;
  Ref<Npc> me;
  List<g_emNpcSkillType> AddSkills{g_emNpcSkillType::Medicine,   g_emNpcSkillType::Manual,  g_emNpcSkillType::Fabao,
                                   g_emNpcSkillType::FightSkill, g_emNpcSkillType::Barrier, g_emNpcSkillType::Zhen};
  float lingpowertime = 0;
  bool waitlingpower = false;
  float dift = 0;  // on an adventure, for scripts: by how much its clock was ahead of home's when he came
  float checkomdt = 0;
  float old_t = 0;

  // --- The record (npc_practice.cpp) ---
  NpcPractice();
  void Init(Npc* n, bool resetmaster);
  void OnLoadSaveData(SL_Thing* rs);
  void AfterLoad();
  HIDDEN void meetChangedNeck();
  void RefreshLearnCache();
  void OnDestroy();
  void SetDifWorldT(float dif) { dift = dif; }
  void SetBehavourKind(g_emPracticeBehaviourKind k) { BehaviourKind = k; }
  void SetGong_4RPG(GongDef* gdef) { set_Gong(gdef); }
  void TEST_ResetTree(const Str& gong);

  SAVED_P GongDef* get_Gong() const { return _Gong; }
  void set_Gong(GongDef* gong);
  HIDDEN void meetChangedStage();      // when the game has begun, as scripts of mods may change stages at each start
  HIDDEN void findPlace();             // after loading, as the gong may have changed; a made-up one is empty at first
  HIDDEN Element gongElement() const;  // none without a gong
  HIDDEN bool isGongLost() const;      // for now, as when its mod is off
  GongStage* get_CurStage() const;
  // Which stage a save means, though mods have changed the gong.
  SAVED_P HIDDEN Str get_StageName() const;
  HIDDEN void set_StageName(const Str& name) { savedName_ = name; }
  SAVED_P HIDDEN int get_StageLevel() { return get_LogicStage(); }
  HIDDEN void set_StageLevel(int level) { savedLevel_ = level; }
  int get_CurStageValue() const;
  int get_PrevTotalStageValue();
  float get_TotalStageValue() { return StageValue + float(get_PrevTotalStageValue()); }
  int get_LogicStage();
  float get_LogicStageP() { return float(get_LogicStage()) + StageValueP; }
  g_emGongStageLevel get_GongStateLevel();
  GongStage* get_NextStage() const;
  GongStageNeck* get_CurNeck();
  GongStageNeck* get_NextNeck();
  HIDDEN GongStageNeck* neckAhead() { return TouchNeck ? get_CurNeck() : get_NextNeck(); }
  bool get_IsZhuJi() const;
  float get_Potential();
  float get_PotentialBase();
  Npc* get_Master();
  int get_UseGodSoul() const;
  int get_MaxGodSoulCount() const { return MaxGodSouls; }
  float get_GodFaith() const;
  Element get_AgeJieElement();
  void set_AgeJieElement(Element e) { ageJieElement = e; }
  Element get_DaoHangJieElement();
  void set_DaoHangJieElement(Element e) { daoHangJieElement = e; }
  List<Str> get_LearnedEsotericaList() const { return _EsotericaVKeys; }
  List<Str> get_LearnedTreeList() const { return _LearnedTree; }
  List<Str> get_GetFabaoFormulas();
  int GetGoldLevel() const { return std::max(GoldLevel, GoldLevelYin); }
  bool IsWaitReceive() const;

  // --- Gains (npc_practice_gain.cpp) ---
  void Step(float dt);
  void DoPractice(float dt, bool justvalue = false);
  HIDDEN float gainEachSecond(BuildingThing* place = nullptr);  // of meditation there, else where he is
  HIDDEN BuildingThing* lastSeat() const;                       // on which he meditated, if he may again
  HIDDEN float dailyGain() const;                               // by meditation of late; 0: not known yet
  void AddPractice(float v, bool bodyuse = false);
  void SetStageValue(float v);
  void UpgradeStage(bool noevent = false, bool noactive = false);
  float GetCurPracticeNeed();
  float GetFiveBaseEfficiency(OwnElement kind = {});
  static float GetFiveBaseEfficiency(GongDef* g, Npc* npc, OwnElement kind = {});
  float Season2Practice(Element kind = {}, float day = -1);
  void AddResource(g_emPracticeResourceType t, float v);
  bool CheckResource(g_emPracticeResourceType t, float v);
  void CostResource(g_emPracticeResourceType t, float v);
  void ChangeMode(g_emPracticeBehaviourKind mode);
  void AddZhuJi(float v);
  HIDDEN float foundationEachSecond(float place);  // place: what exercise is worth there
  void OnDayChange(Thing* sender, const List<Value>& obs);
  float GetPracticeCost();
  int GetDingLuLevel();
  float GetMaxAccumulativeLing();
  float GetDaoHangMax();

  // --- Necks: when and how likely (npc_practice_necks.cpp) ---
  float GetNeckCountdown();
  float GetEnterNeckDuration();
  float GetNeckCountDownNeed_NoScale();
  void AddTimeEnterNeck(float v) { TimeEnterNeck += v; }
  bool CheckNeckCondition();
  void BrokenNeckCost();
  float GetBrokenRate(int subcount = 0, int key = 0);
  HIDDEN BreakthroughChance chanceOfBreakthrough(int key);  // where a roll decides; key: the place, 0 for none yet
  float FailedEffectBroken(int sub = 0);
  float LuckEffectBroken();
  float MindStateEffectBroken();
  float DanEffectBroken();
  float FengshuiEffectBroken();
  float GetLightEffectBroken(OwnElement kind = {});
  HIDDEN float lightEffect(OwnElement kind, float light);  // of that light, not of the present one
  float GetWeatherEffectBroken(OwnElement kind = {});
  float GetSeasonEffectBroken(OwnElement kind = {});
  float LingEffectBroken(int key);
  float ElementEffectBroken(int key, OwnElement kind = {});
  float GlodDanEffectBroken();
  bool TryBrokenNeck(int subcount = 0);
  void BeginBroken(bool isTianJie = false);
  void BeginWorkBroken();
  void WorkBrokenFinish();

  // --- What comes of it (npc_practice_breakthrough.cpp) ---
  bool BrokenNeck(bool god = false);
  void BrokenNeckFailed(int isTianJis = 0);
  void GetBronkenNeckRewards(OrNull<GongStageNeck> neck, bool msg = true, bool noaward = false);
  void ThunderKill();

  // --- Golden core (npc_practice_gold.cpp) ---
  void MakeGold(float v, float yinv = 0);
  float GoldEffectSpeed(int key, OwnElement kind = {}, float basefix = 1);
  HIDDEN float goldSpeed(int key, OwnElement kind, float basefix, float light);
  // What a yang core takes in; a yin core has the rest.
  HIDDEN static float yangOf(float light) { return (light / 100 - 0.1f) / 0.9f; }
  float BaseAbsorbEffectGold(float basefix = 1) { return basefix * 30; }
  float ElementEffectGold(int key, OwnElement kind = {});
  float LightEffectGold(OwnElement kind = {});
  float SeasonEffectGold(OwnElement kind = {});
  float WeatherEffectGold(OwnElement kind = {});
  float LuckEffectGold() { return LuckEffectBroken(); }
  float MindStateEffectGold();
  float LingAbsorbEffectGold(int key);

  // --- Dao-hang and tribulations (npc_practice_dao.cpp) ---
  void AddDaoHang(int setdaohang, bool other = false, bool justvalue = false, int yinyang = 0);
  struct Share {
    bool other = false;   // of arts that others have made
    bool evenly = false;  // half yang, half yin
    int yinyang = 0;      // 1: yang, -1: yin, 0: both
  };
  HIDDEN void AddDaoHang(int v, Share share) { AddDaoHang(v, share.other, share.evenly, share.yinyang); }
  int GetDaoHang(bool nomax = false);
  int GetYangDaoHang(bool nomax = false);
  int GetYinDaoHang(bool nomax = false);
  int GetDaoHangNeckCount() { return GetDaoHang(true) / 100; }
  int GetAgeNeckCount();
  void UpdateYinyangEffect();
  void _UpdateYinyangEffect();
  FabaoBase* AddJieCloud(Element jieCloudElement = {});
  void KillCloud();
  bool HaveCloud();
  void AgeTianJieSuc();
  void DaoHangTianJieSuc();
  void BeginJieNan(int /*type*/) {}

  // --- God souls, another gong, another body (npc_practice_souls.cpp) ---
  void DivideGodSoul(bool free, int count);
  void AddDivideGodSoul(int count);
  void CostDivideGodSoul(int count);
  float GetDivideCostMaxLing() const { return float((DivideCount + 1) * (DivideCount + 1)) * 1000; }
  float GetDivideCostAge() const { return float((DivideCount + 1) * (DivideCount + 1)) * 10; }
  void AddGodCount(int v);
  void ChangeGong(const Str& name);
  void Reborn(float TreeExpPercent = 0);
  void RefushAfterBeRobBody(bool rob);

  // --- Secret arts and tree nodes (npc_practice_learning.cpp) ---
  bool IsLearnedEsoterica(const Str& name) const { return EsotericaV.ContainsKey(name); }
  bool CheckIsLearnedEsoteric(const Str& name);
  bool CheckIsLearnEsotericaDisplayName(const Str& name);
  bool CanBeTeach(const Str& name);
  int GetMaxOtherDaohang() const { return int(std::floor(float(XuanDaoHang) * 0.25f)); }
  bool CheckCanLearnEsoteric(const Str& name, Npc* master = nullptr, bool needexp = true);
  Str GetCheckCanLearnEsotericString(const Str& name, Npc* master = nullptr, bool itemcheck = false);
  float GetTreeExpNeed(int dif, int yinyang = 0);
  float GetTreeExpNeed(NpcSkillTreeDef* def);
  float AddTreeExp(float v, bool immediate = false);
  HIDDEN float insightFrom(float v) const;  // what a clear or dull mind makes of it
  void LearnEsoterica(ItemThing* mjitem);
  void LearnTreeEquptNode(ItemThing* item) { LearnEsoterica(item); }
  // msg: 0 nothing is said, 3 all
  void LearnEsotericaEx(const Str& id, float expp, bool msg, bool dontAddDaoHang = false) {
    LearnEsotericaEx(id, expp, msg ? 3 : 0, dontAddDaoHang);
  }
  void LearnEsotericaEx(const Str& id, float expp, int msg, bool dontAddDaoHang);
  void AddEsotericaList(const Str& id);
  bool AddEsotericaExp(float exp, OrNull<Npc> npc, g_emEsotericaType type = {});
  void LearnTreeNode(NpcSkillTreeDef* def, float expp, bool msg, bool dontAddDaoHang = false) {
    LearnTreeNode(def, expp, msg ? 3 : 0, dontAddDaoHang, false);
  }
  void LearnTreeNode(NpcSkillTreeDef* def, float expp, int msg, bool dontAddDaoHang, bool justaddlist);
  Str RandomLearnedEsoteric();
  Str GetRandomLearnedEsoterica();
  int GetLearnedEsotericalVersion(const Str& id) const { return EsotericaV.get(id, -1); }
  int GetLearnedTreeNodeVersion(const Str& eid);
  int GetEsoLearnedVersion(const Str& eid);
  bool UnLearnedEsoterical(const Str& id);
  bool UnlearnedTreeNode(const Str& eid);
  bool CheckMagic(const Str& name) const { return Magics.Contains(name); }
  bool AddMagic(const Str& name);
  void RemoveMagic(const Str& name) { Magics.Remove(name); }
  bool LearnDanFormulas(const Str& name);
  bool LearnFabaoFormulas(const Str& name);
  bool LearnSpell(const Str& name);
  bool UnLearnSpell(const Str& name) { return Spells.Remove(name); }

  // --- The tree of its gong (npc_practice_tree.cpp) ---
  bool IsLearnedTreeUnit(const Str& name) const { return LearnedTreeV.ContainsKey(name); }
  int CheckTreeUnitCanLearn(const Str& name, bool add = false);  // 1: yes; 0 and less: why not
  Str GetTreeUnitCanLearnString(const Str& name);
  bool CheckDaoHang(float /*v*/) { return true; }
  bool CheckTreeActive();
  void RefuseTreeActive();
  void LearnTreeSkillNode(g_emNpcSkillType skill, float expfix = 1);
  void RandomTree(bool skill, Str gongname = {}, bool NoUpLevel = false);
  Str GetRandomTreeLearnAble(Str gongname = {}, bool NoUpLevel = false);

  // --- Burdens (npc_practice_minds.cpp) ---
  float GetPenalty();
  void AddPenalty(float v);
  float GetPenaltyFix2Cloud();
  void AddObsessionMindValue(int id, float v);
  void RandomObsessionMind();
  void CheckObsessionMind(float dt);
  void ObsessionMindSub();
  int HasObsessionMind();
  List<float> GetObsessionMindData(int id) const { return ObsessionMinds.get(id); }
  int GetRandomObsessionMindCanLook(bool random);
  void UpGradeObsessionMind(int id);
  void ClearObsessionMind();
  HIDDEN void showMinds();

  // --- Masters and apprentices (npc_practice_masters.cpp) ---
  void PreApprentice(const Str& gongname, Npc* master = nullptr);
  void CancelApprentice();
  void Apprentice(Npc* master = nullptr);
  void ReceiveApprentice(Npc* npc);
  Str GetApprenticeRelation(Npc* to);
  void UpdateApprenticeFlag();
  int GetApprenticeIndex() const;
  int GetMaxApprenticeLevel();
  void AdjustSetCampNpcMasterRank();
  float GetMasterEffect();
  void Up2DiscipleBefore();
  void Up2Disciple(const Str& gongname = {}, int llevel = 0);

  HIDDEN g_emGongBottleNeckType neckKind();
  HIDDEN float expNeededFor(const Str& art);
  HIDDEN float thunderPenalty();    // of his own deeds and of the world's fate together
  HIDDEN void spendNeed(float dt);  // what practising for this long takes of the need to practise

 private:
  float gainFrom(BuildingThing* place, float ling, float elementPower);
  float elementPowerAt(int key);
  bool realPlayers() const;  // the player's, and not a visitor
  Element element(OwnElement kind) const { return kind.value_or(gongElement()); }
  int needLevel(g_emNeedType type) const;
  void tellChange(bool param = false);
  void enterNeck();
  void seekExperience(const GongStageNeck& neck);
  float neckNumber(const Str& text);  // a figure, or the name of a property
  void countDown(float dt);
  void forceBreakthrough(float before);
  void releaseLingPower(float dt);
  bool wakeSpirit(Thing* thing, int lifetime);
  Str rewardText(GongStageNeck* neck, bool noaward);
  void heavenlyStrike();
  void postNeckResult(bool succeeded);
  void knowEachOther(Npc* a, Npc* b);
  template <class F>
  void eachFellow(F use);
  void joinKind();
  void learnForBody(const List<Str>& weapons, const List<Str>& methods, const List<Str>& stances, bool tell);
  void resetCrafts();
  void chooseShield();
  Element tribulationOf(Element e) const;
  void findStage();
  void passLostNeck();
  void dropMaster();
  int freePlace() const;
  bool obsessionFull(int id, const List<float>& data) const;
  bool hasObsessions() const;
  void layDownTreasures();
  void finishAllLearnt();
  Str talismanText(NpcFuPracticeData* fu);
  float priceOf(EsotericaData* art);
  bool tooForeign(EsotericaData* art);  // too much of it is not of its own way already
  template <class F>
  bool lacksBase(NpcSkillTreeDef* def, F report);

  Str savedName_;
  int savedLevel_ = 0;
  int foundSize_ = 0;  // of his stage, when he was loaded
  List<int> before_;   // points of all stages before each
  int lastSeat_ = 0;
  RecentGain meditated_;
};

}  // namespace Tolvaran
