/*
 * Holds the spirit beasts of the game, the definitions they follow and the stones in which they
 * rest. LoadSetting fills the static dictionaries, and the lookups below read from them. A beast
 * that is about stands in runningLss; SetLsToStone takes it out and puts its ID in a stone. One
 * stone at a time, waitBornNpc, counts towards RebornFromStone, which returns its beasts to
 * runningLss, while the others queue in waitSwitchNpc. The two dictionaries bd2Npc and
 * bdDefName2Id tie the stones to buildings.
 */
#pragma once
// Spirit beasts: who they are, which of them are about, and the stones in which the others rest. Files:
// ling_shou_mgr.cpp, ls_settings.cpp, ls_trees.cpp, ls_training.cpp (what they have learnt), ls_stones.cpp.
#include "game/loop_manager.h"
#include "practice/beasts/ls_defs.h"
#include "practice/beasts/ls_stone_data.h"
#include "practice/beasts/ls_tables.h"

namespace Tolvaran {

class BuildingThing;
class DefTable;
class LsTreeInfo;
class Thing;
class Tree;

class LingShouMgr : public LoopManager<LingShouMgr> {
  GAME_CLASS(LingShouMgr)
 public:
  static inline Ref<LingShouMgr> Instance;
  // The dictionaries from here to dicTreeInfo are static and stay unfilled until LoadSetting has
  // run, so the lookups further down must come after it.
  static inline Dict<Str, Ref<LsActionDef>> dicLsAction;
  static inline Dict<Str, Ref<LsActionTypeDef>> dicActionType;
  static inline Dict<Str, Ref<LsPropertyExtraDef>> dicPropertyExtra;
  static inline Dict<Str, Ref<LsRaceInfoDef>> dicRacePossible;
  static Ref<DefTable> get_RacePossibleV();
  static inline Dict<Str, Ref<LsFoodNutrition>> dicFoodNutri;
  static inline Dict<Str, Ref<LsActionJustice>> dicActionJustice;
  static inline Dict<Str, Ref<LsRaceInfo>> dicLsRaceInfo;
  static inline Dict<Str, List<Ref<ActionWeightCValue>>> dicAWV;  // by action
  static inline Dict<Str, Ref<LsEventInfo>> dicStateInfo;
  static inline Dict<Str, Ref<LsEventInfo>> dicEventInfo;
  static inline Dict<Str, Ref<JobPAction>> dicJobp2Action;
  static inline Dict<Str, Ref<LsFunTypeInfo>> dicFunTypeInfo;
  static inline Dict<Str, Ref<LsCD>> dicLsCD;
  static inline Dict<Str, Ref<LsJobProperty>> dicJobProp;
  static inline Dict<Str, Ref<LsTalkInfo>> dicTalkInfo;
  static inline Dict<Str, Ref<LsFoodTypeSummary>> dicFoodTypeSummary;
  static inline Dict<Str, Str> dicAction2Flag;
  static inline Dict<Str, Str> dicFlag2Action;
  static inline Dict<Str, Ref<LsTreeInfo>> dicTreeInfo;
  static inline const Str UsualTree = "Tree2";

  Dict<Str, List<Ref<Npc>>> raceLs = Dict<Str, List<Ref<Npc>>>::make();
  List<Ref<Npc>> LsNpcs = List<Ref<Npc>>::make();
  Ref<LsData> lsData;  // what a race starts from
  List<Str> knowFoods = List<Str>::make();
  Dict<Str, int> LsGSaveK = Dict<Str, int>::make();
  Dict<Str, Ref<LsData>> raceLsData = Dict<Str, Ref<LsData>>::make();
  List<Ref<Npc>> runningLss = List<Ref<Npc>>::make();  // those that are about
  List<Ref<Npc>> SortedRunningLss = List<Ref<Npc>>::make();
  Ref<Npc> runningLs;  // the first among them
  // Stones in the queue. A stone is here or in waitBornNpc, not in both, which is why
  // SwitchBornLsStone takes it out of this list before it puts it there.
  List<Ref<LsStoneData>> waitSwitchNpc = List<Ref<LsStoneData>>::make();
  // Its clock runs only while it has a building. A stone swapped back into the queue keeps the
  // time it had reached, so 600 seconds done are still done when its turn comes again.
  Ref<LsStoneData> waitBornNpc;  // the one whose beasts come back to life
  // Building ID to the IDs of the beasts it houses. The key alone marks a building as taken, since
  // ExistBdNpc does not look into the list, so the key must go when the last beast leaves.
  Dict<int, List<int>> bd2Npc = Dict<int, List<int>>::make();
  // Name of a building's definition to the ID of the last one of that kind to receive a stone. The
  // entry stays when the stone leaves, and lets BdThing2SearchBdId find the stone of a building
  // that is gone.
  Dict<Str, int> bdDefName2Id = Dict<Str, int>::make();

  LingShouMgr();
  bool get_PreInit() const override { return true; }
  bool get_NoRPG() const override { return true; }
  bool get_DontInitByThread() const override { return true; }
  float get_LoopInterval() const override { return 60; }
  void LoadSetting() override;
  void CheckSetting() override;
  void OnStep(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  // --- Who they are. There is one beast of each race. ---
  bool CanToLs(Npc* npc) const;
  // A race counts as taken as soon as it has a key in raceLs, even if the list behind it is empty.
  bool CanToLs(const Str& race) const { return !raceLs.ContainsKey(race); }
  void AddLsNpc(Npc* npc, bool addToStone = false);
  void RemoveLsNpc(Npc* npc);
  Npc* GetRaceLs(const Str& race) const;
  // For a whole stone, ls_stones.cpp passes updateMain as false for each beast and calls
  // UpdateMainRunningLs once after the last.
  void AddNpc2Running(OrNull<Npc> npc, bool updateMain);
  void RemoveNpcFromRunning(Npc* npc);
  void UpdateMainRunningLs();
  bool get_NoRunningLs() const { return runningLss.empty(); }
  void SecLsNotify(Npc* npc);
  int GetLSGSaveK(const Str& k) const { return LsGSaveK.get(k); }
  void SetLSGSaveK(const Str& k, int v) { LsGSaveK[k] = v; }
  bool IsNpcNeedCarry(Npc* npc, OrNull<Thing> dest);

  // --- Trees (ls_trees.cpp) ---
  Ref<Tree> BuildNpcTree(const Str& treeName);  // null, with a word in the log, if its description is faulty
  void BuildTreeToNpc(Npc* npc, bool tryToStone = false, const Str& treeName = {});
  // The event goes to runningLs, which may be null; that is why the longer form takes an OrNull.
  void AddEvent(const Str& eventk, OrNull<Npc> npc, const Str& ek) { AddEvent(runningLs.get(), eventk, npc, ek); }
  void AddEvent(OrNull<Npc> ls, const Str& eventk, OrNull<Npc> npc, const Str& ek);
  Value GetJobLuaFunc(const Str& func);
  HIDDEN Value callScript(const Str& func, const Value& a, const Value& b, const Value& c, const Value& d = {});

  // --- Definitions (ls_settings.cpp) ---
  void _LoadTree(const Str& txt, const Str& frommod = {});
  LsTreeInfo* GetTreeInfo(const Str& treeName) const;
  // An unknown name gives null and nothing is logged here, unlike in GetTreeInfo, so callers must
  // check.
  LsEventInfo* GetEventInfo(const Str& name) const { return dicEventInfo.get(name); }
  LsEventInfo* GetStateInfo(const Str& name) const { return dicStateInfo.get(name); }
  // The beast makes no difference to the answer, which depends on funType alone.
  LsFunTypeInfo* GetFunTypeInfo(const Str& funType, Npc* = nullptr) const { return dicFunTypeInfo.get(funType); }
  LsCD* GetLsCD(const Str& name) const { return dicLsCD.get(name); }
  LsTalkInfo* GetTalkDef(const Str& talk) const { return dicTalkInfo.get(talk); }
  LsJobProperty* GetLsActionProp(const Str& jobp) const { return dicJobProp.get(jobp); }
  LsActionJustice* GetLsActionJustice(const Str& action) const { return dicActionJustice.get(action); }
  Str GetJobpAction(const Str& jobp) const;
  Str GetRealJobp(const Str& jobp) const;
  Str GetActionFlag(const Str& action) const { return dicAction2Flag.get(action); }
  Str GetActionByFlag(const Str& flag) const { return dicFlag2Action.get(flag); }
  List<Str> GetActionTypeList() const { return dicActionType.Keys(); }
  List<Str> GetActionListOfType(const Str& type) const;
  List<Str> GetAllFoodType() const { return dicFoodTypeSummary.Keys(); }
  Dict<int, List<Str>> GetTypeFood(const Str& foodType) const;  // by level
  // The order of food levels: 0 gives 0, 1, 2 from low to high, and any other value gives 2, 1, 0.
  // The numbers match the levels that key GetTypeFood.
  List<int> GetEatSortK(int eatSort) const { return eatSort ? List<int>{2, 1, 0} : List<int>{0, 1, 2}; }
  Str GetFoodTypeName(const Str& foodType) const;
  Str GetFoodTypeDetailDesc(const Str& foodType) const;
  LsActionDef* GetActionDef(const Str& action) const;
  LsActionTypeDef* GetActionType(const Str& actionType) const;
  LsRaceInfo* GetLsRaceInfo(const Str& race) const { return dicLsRaceInfo.get(race); }
  LsRaceInfoDef* GetRacePossible(const Str& race) const;
  Str GetRaceBdTag(const Str& race) const;
  LsFoodNutrition* GetLsFoodNutrition(const Str& food) const;
  LsPropertyExtraLv* FindExtra(const Str& k, int value, const Str& race) const;

  // --- What they have learnt (ls_training.cpp) ---
  LsData* GetLsData(OrNull<Npc> npc);
  float GetActionExp(OrNull<Npc> npc, const Str& action);
  int GetActionLevel(OrNull<Npc> npc, const Str& action);
  // 0 means that there is no level at all, not the lowest one, which is 1.
  int AWValue2Level(OrNull<LsActionDef> actDef, float awv) const { return actDef ? actDef->GetLv(awv) : 0; }
  void AddActionWeight(OrNull<Npc> npc, const Str& aw, float v);
  void SetActionWeight(OrNull<Npc> npc, const Str& aw, float v);
  void SetActionWeight(OrNull<Npc> npc, LsActionDef* actDef, float v, float before);
  float GetLsProperty(const Str& property,
                      OrNull<Npc> npc);  // one of its own values, or one that follows from training
  static Str GetPName(const Str& p);
  static Str GetPNuName(const Str& p);
  Str GetActionExtraDesc(const Str& action, int lv) const;
  int GetJustice(OrNull<Npc> npc);
  void ResetLingShouJustice(Npc* npc);
  void AddFoodNutrition(const Str& food);
  List<Str> GetKnowFood() const { return knowFoods; }
  void ForeachAction(const Action<Str>& doAct);

  // --- Stones (ls_stones.cpp) ---
  LsStoneData* FindStoneData(Npc* npc) const;
  void SetLsToStone(Npc* npc, bool effect);
  Ref<LsStoneData> CreateStoneData(Npc* npc);
  void FlyBackRunningLs(bool ani, Vec3 flyTarget = {});
  void SwitchBornLsStone(LsStoneData* newWait);
  void SwitchBornLsStone(BuildingThing* bd);
  void WaitBornNpcStep(float dt);
  void RebornFromStone(LsStoneData* lsStoneData);
  void SetBuildWorkable(BuildingThing* bd, bool workable);
  void ActiveLcBuild(OrNull<Thing> t);
  int BdThing2SearchBdId(OrNull<Thing> bd) const;
  bool ExistBdNpc(int bdid) const { return bd2Npc.ContainsKey(bdid); }
  bool ExistBdNpc(OrNull<Thing> bd) const { return ExistBdNpc(BdThing2SearchBdId(bd)); }
  // Not the plain opposite of ExistBdNpc(bd): this looks at the building's own ID, while the other
  // may answer for a vanished building of the same kind. Null gives false here.
  bool NoExistBdNpc(OrNull<Thing> bd) const;
  BuildingThing* FindNpcStoneBuild(Npc* npc);
  void TryFindNpcStoneBuild(LsStoneData* sd, OrNull<Npc> searchBuillNpc);
  void _SetBuild(LsStoneData* lsStoneData, OrNull<BuildingThing> building);
  bool SetBdId(LsStoneData* lsStoneData, BuildingThing* bd);
  bool RemoveThenUpdateBdIdIfFit(LsStoneData* lsStoneData, int bdid);
  void MakeStoneBuildInfoInLoad(OrNull<LsStoneData> stoneData);

 private:
  Dict<Str, Value> _jobLuaFunc = Dict<Str, Value>::make();
};

}  // namespace Tolvaran
