#pragma once
// Mutations are cards that change the rules of the world. A trigger that the player chose for the game queues an
// offer, the offer is drawn when its turn comes, and the player's answer becomes a card (MutationCardSaveData).
// The definitions stand in MutationCatalog. Each section below has its file, mutation_mgr_SUBJECT.cpp.
#include "core/object/in_out.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class DifficultyPack;
class GLuaTable;
class ItemThing;
class JHNpcData;
class ModifierBase;
class MutataionRecordData;
class MutationCVar;
class MutationCardSaveData;
class MutationConditionDef;
class MutationData;
class DefTable;
class MutationEffectDef;
class MutationEffectInfo;
class MutationExtentDef;
class MutationExtentLimit;
class MutationExtentRandom;
class MutationFightMapBackData;
class MutationSelectResult;
class MutationTriggerDef;
class MutationTypeDef;
class MutationUISelectorDef;
class Npc;
class NpcDamage;
class Thing;
class TriggerRule;
class TriggerStartPhaseData;
enum class emMutationState;
enum class g_emConditionType;
enum class g_emGongStageLevel;
enum class g_emKillKind;
enum class g_emMutationCardTag;
enum class g_emMutationEffectKind;
enum class g_emMutationExtent;
enum class g_emMutationTriggerType;
enum class g_emMutationType;
enum class g_emSleepPlace;
enum class g_emSleepQuality;

class MutationMgr : public IManagerModule {
  GAME_CLASS(MutationMgr)
 public:
  static inline Ref<MutationMgr> Instance;
  static constexpr int MIN_LEVEL = 1;
  static constexpr int MAX_LEVEL = 3;
  static constexpr int MAX_TIPS = 30;
  static constexpr int MAX_MUTATION_BUFF_TIPS_NUM = 7;

  Ref<TriggerRule> Rule;              // of all chosen triggers together
  bool HasChosenTriggerType = false;  // the player wants mutations in this game
  bool SkipShowUI = false;            // for scripts that answer the offers themselves
  Ref<MutationCVar> CVar;
  Ref<MutataionRecordData> RecordData;
  List<Ref<TriggerStartPhaseData>> m_TriggerStartPhaseDatas;  // due, but not drawn yet
  List<Ref<MutationData>> m_TriggerPreparePhaseDatas;         // waiting for the player
  List<Ref<MutationCardSaveData>> m_MutationCards;            // the oldest first
  List<g_emMutationTriggerType> TriggerTypes;                 // all seven
  List<g_emMutationEffectKind> WorkCountEffectCheckList;      // the game reports when these come into play
  Str LingUpWave_Mutation = "LingUpWave_Mutation";            // the weather of surging ling
  Str Item_StoneBox2 = "Item_StoneBox2";                      // the ancient stone chest
  Str DieReasonIfGetAncientStoneChest;                        // of who takes that chest
  Str DieReasonIfChangeWeather;                               // of who changes the weather during such a surge

  MutationMgr();
  bool get_PreInit() const override { return true; }
  void InitConfig() override { OnParseConfig(); }
  void Init() override;
  void OnBeginRun() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;
  void Destroy() override;
  bool IsStarted() const;
  emMutationState GetModeType() const;
  void RemakeRules(OrNull<DifficultyPack> dp);
  bool IsTriggerChosen(g_emMutationTriggerType t) const { return HasTriggerType(t, Rule); }
  int GetMutationRandomExpandRange() const;
  Ref<MutationFightMapBackData> SaveMutationBackData() const;
  void LoadMutationBackData(OrNull<MutationFightMapBackData> back);

  // --- defs: the catalog as scripts reach it ---
  bool get_IsNeedLoadConfig() const;
  void OnParseConfig();
  MutationTriggerDef* GetTriggerDef(const Str& name) const;
  MutationUISelectorDef* GetUISelectorDef() const;
  g_emMutationExtent GetMutationExtentEnumByName(const Str& name) const;
  g_emMutationType GetMutationTypeEnumByName(const Str& name) const;
  bool HasTriggerType(g_emMutationTriggerType t, OrNull<TriggerRule> rule) const;
  bool TryCheckWorkCountEffectKind(const List<Str>& effects) const;
  static Ref<DefTable> get_m_MutationTriggerDefLoader();
  static Ref<DefTable> get_m_MutationTypeDefLoader();
  static Ref<DefTable> get_m_MutationExtentDefLoader();
  static Ref<DefTable> get_m_MutationConditionDefLoader();
  static Ref<DefTable> get_m_MutationEffectDefLoader();
  static Ref<DefTable> get_m_MutationConstantCardDefLoader();
  static Ref<DefTable> get_m_MutationUISelectorDefLoader();
  static Dict<g_emMutationTriggerType, Ref<MutationTriggerDef>> get_m_MutationTriggerDefDic();
  static Dict<g_emMutationExtent, Ref<MutationExtentDef>> get_m_MutationExtentDefDic();

  // --- triggers ---
  void OnSchoolScoreUpdate();
  void OnStageLevelUpdate(OrNull<Npc> target, g_emGongStageLevel newLevel, g_emGongStageLevel oldLevel);
  void TryTriggerTaizhen(int prev, int target);
  bool TryTrigger(OrNull<Npc> npc, g_emMutationTriggerType type, OrNull<MutationExtentLimit> limit,
                  OrNull<MutationExtentRandom> random);
  void TestTrigger(g_emMutationTriggerType trigger, const Str& extent, const Str& type);
  void OnTryShowTriggerUi(OrNull<MutationCardSaveData> card);  // null: the waiting offers; else its changed effect

  // --- offers ---
  Ref<MutationData> RandomMutationData(g_emMutationTriggerType triggerType, const Str& extentDefName,
                                       const Str& typeDefName);
  int DetermineMutationLevel(MutationTypeDef* typeDef) const;
  static int MakeFlag(int minlevel, int maxlevel);  // 2 for that level alone, 13 for the levels 1 to 3
  List<Str> RandomConditionByLevel(g_emMutationExtent extent, bool oneOnly, int count, int minLevel, int maxLevel);
  List<Str> RandomEffectByLevel(g_emMutationCardTag tag, g_emMutationExtent extent, bool allowEffectForOne,
                                bool allowHard, bool mustHasNormal, int count, int minLevel, int maxLevel,
                                const List<Str>& exclude = {});
  List<Str> RandomConstantCards(g_emMutationExtent extent, int count);
  bool RandomIfCanRemakeEffect(int minlevel, int maxlevel) const;

  // --- cards ---
  void SelectCard(const List<Ref<MutationSelectResult>>& results);
  void QuickSelectOne();  // chance answers the first offer
  void QuickSelectAll();
  void AddCard(OrNull<MutationCardSaveData> card);
  void AddDebugCard(const Str& extentDef, const Str& typeDef, const Str& cardName);
  void AddDebugCard(const Str& extentDef, const Str& typeDef, const Str& condition, const Str& effect1,
                    const Str& effect2 = {}, const Str& cover1 = {}, const Str& cover2 = {});
  void RemoveDebugCard(int index);
  void AddCardWorkCount(g_emMutationEffectKind effectKind, int uniqueId);  // a changed rule has come into play
  List<Ref<MutationCardSaveData>> GetWorkCountCards(g_emMutationEffectKind kind) const;
  bool AddWorkCountCard(OrNull<MutationCardSaveData> card);
  bool RemoveWorkCountCard(OrNull<MutationCardSaveData> card);
  void LoadWorkCountCards();
  bool IsSelectOrWaitSelectConstantCard(const Str& cardName) const;
  Dict<g_emMutationExtent, int> GetMutationExtentInfo() const;  // null in a game without mutations
  int GetMutationNumByExtent(g_emMutationExtent extent) const;
  List<Ref<MutationCardSaveData>> GetCardListByTriggerTypeAndExtent(g_emMutationTriggerType trigger,
                                                                    g_emMutationExtent extent) const;

  // --- deeds: what the game reports, for the conditions of cards ---
  static bool IsNpcCanTriggerMutation(OrNull<Npc> npc);
  void OnNpcEatItem(Thing* eater, const List<Value>& objs);
  void TryCheckMutationEat(OrNull<Npc> target, ItemThing* item);
  void TryCheckMutationDamage(OrNull<Npc> target, NpcDamage* npcDamage);
  void TryCheckMutationBrokenNeck(OrNull<Npc> target, g_emGongStageLevel newLevel, g_emGongStageLevel oldLevel);
  void MutationDeclaration(OrNull<Npc> from, Npc* to, bool success);
  void TryCheckMutationKill(OrNull<Npc> killer, Npc* target, g_emKillKind killKind);
  // The plain ones at the end, with the whole time; the special ones once a second, with the time since the last.
  void TryCheckMutationDaZuo(OrNull<Npc> target, float seconds);
  void TryCheckMutationDaZuoSpecial(OrNull<Npc> target, float seconds);
  void TryCheckMutationSleep(OrNull<Npc> target, float seconds, g_emSleepPlace place, g_emSleepQuality quality);
  void TryCheckMutationSleepSpecial(OrNull<Npc> target, float seconds, g_emSleepPlace place, g_emSleepQuality quality);
  void TalkToJHNpc(OrNull<Npc> target, Npc* talkTarget, JHNpcData* targetdata = nullptr);
  void InviteJHNpc(OrNull<Npc> target, Npc* talkTarget, JHNpcData* targetdata = nullptr);
  void UnlockJHNpcHeart(OrNull<Npc> target, Npc* talkTarget, JHNpcData* targetdata = nullptr);
  void SendGiftToJHNpc(OrNull<Npc> target, Npc* talkTarget, OrNull<JHNpcData> targetdata, ItemThing* gift);
  void TryCheckMutationSchool(int prevlevel, int nowlevel, float preScore, float nowScore);
  void TryCheckMutationSacrifice(int count = 1);
  void TryCheckLuaCondition(OrNull<Npc> npc, const Str& luaConditionKey, const Str& datakey, float value);
  void TriggerDebugCondition(OrNull<Npc> npc, const Str& key, float v);

  // --- effects: scripted ones, and what the player is told ---
  void DoApplyLuaEffect(OrNull<Npc> npc, int cardID, MutationEffectDef* def, MutationEffectInfo* effectInfo);
  void DoLeaveLuaEffect(int cardID, MutationEffectDef* def, MutationEffectInfo* effectInfo, int useTimes);
  void ShowMutationCardEffect(OrNull<Npc> target, OrNull<MutationCardSaveData> cardData);
  // The modifiers that come from mutations share one badge. False if there are none; maxtips -1 lists all.
  static bool MakeMutationBuffCollection(const List<Ref<ModifierBase>>& modifiers, Out<Str> name, Out<Str> desc,
                                         int maxtips);
  static bool MakeMutationBuffCollection(const List<Ref<ModifierBase>>& modifiers, InOut<Str> name,
                                         InOut<List<Str>> descList, int maxtips);

 private:
  using Card = MutationCardSaveData;

  bool running() const;
  void listen(bool on);

  void OnGameStart(Thing*, const List<Value>&);
  void OnDayChange(Thing*, const List<Value>&);
  void OnNpcFly(Thing* thing, const List<Value>&);
  void noteSchool();
  void TryTriggerTaiXu(Npc* target, g_emGongStageLevel newLevel);
  void AddTriggerData(g_emMutationTriggerType type, MutationExtentDef* extent, MutationTypeDef* kind, const Str& desc);
  void OnPrepareSecondPhaseData(bool makeAll);

  void indexCard(Card* card);
  void _CheckCardEnterApply(Card* card);
  bool _RemoveCard(Ref<Card> card);

  void forCardsOf(g_emConditionType type, const std::function<void(Card&, MutationConditionDef&)>& feed);
  void countMeditation(g_emConditionType type, Npc* target, float seconds);
  void countSleep(g_emConditionType type, Npc* target, float seconds, g_emSleepPlace place, g_emSleepQuality quality);
  void TryCheckMutationJH(g_emConditionType type, Npc* target, Npc* talkTarget, ItemThing* gift = nullptr);
  static void feedSchool(Card& card, int prevlevel, int nowlevel, float preScore, float nowScore);

  void OnDayChangeEventTrigger(Thing*, const List<Value>&);
  void OnMutationEffectDisappear(Thing*, const List<Value>& objs);
  GLuaTable* GetLuaEffectTable();

  Dict<g_emConditionType, List<Ref<MutationCardSaveData>>> m_ConditionTypeCards;
  Dict<g_emMutationEffectKind, List<Ref<MutationCardSaveData>>> WorkCountCardDic;  // those without a condition
  Ref<GLuaTable> _effectTable;
  float mutationCheckStartTime = 0;
};

}  // namespace Tolvaran
