#pragma once
// The player's sect: its name and fame, what it knows, its people, halls and daily plan.
#include "core/object/in_out.h"
#include "game/i_manager_module.h"
#include "world/enums/school_data.h"

namespace Tolvaran {

class AreaTang;
class Npc;
class TangMasteryDef;
class Thing;
enum class g_emFengshuiRank;
enum class g_emPrestigeRank;
enum class g_emSchoolLevel;
enum class g_emSchoolRelationRank;
enum class g_emSchoolScoreType;
enum class g_emTimePlanning;

// One of the halls of the sect.
class Tang : public Object {
  GAME_CLASS(Tang, RECORD)
 public:
  int Id = 0;
  int Master = 0;
  Str Mastery;  // what it is good at
  Str Name;
  bool close = false;
  int Area = 0;
  List<int> Npcs = List<int>::make();
  Str Effect;  // on its members, which outlasts the definition that named it

  bool IsActive() const;
  int GetTangMasterPower() const;
  int GetTangMasterPressure() const;
  HIDDEN TangMasteryDef* mastery() const;  // null: none was chosen yet
};

// The sect of an earlier game.
class OldData : public Object {
  GAME_CLASS(OldData, RECORD)
 public:
  Str Name;
  g_emPrestigeRank Rank = {};
  Str Master;
};

class SchoolMgr : public IManagerModule {
  GAME_CLASS(SchoolMgr)
 public:
  static inline Ref<SchoolMgr> Instance;
  HIDDEN static constexpr float LeastFame = 300;  // good or evil, to be judged by it
  HIDDEN static constexpr int JustHome = -1;      // from a journey, for which its rise has waited, too
  static inline const List<Str> FoodNames{"Item_HomeFood", "Item_DeliciousFood", "Item_DelicacyFood"};

  SAVED_P List<g_emTimePlanning> TimePlanning;  // by hour
  SAVED bool AutoCook = false;
  SAVED int FoodIndex = 0;
  SAVED_P int ApprenticeLevel = 0;  // the highest so far; -1: no disciple yet
  SAVED_P Str Prefix;
  SAVED_P Str Suffix;
  SAVED int _DiscipleCount = 0;
  SAVED bool Created = false;
  SAVED List<float> Scores{0, 0, 0};  // base, infamy, good fame
  SAVED g_emPrestigeRank PrestigeRank = {};
  SAVED int MasterID = 0;
  SAVED List<Str> UnLockBds = List<Str>::make();
  SAVED g_emSchoolLevel Level = {};
  SAVED Str GrandMaster;
  SAVED bool FirstOne = true;
  SAVED int UnLockLevel = 0;
  SAVED_P float UnLockScore = 0;
  SAVED List<Str> GongList = List<Str>::make();
  SAVED_P bool Practice = false;
  SAVED List<Str> GongListBak = List<Str>::make();
  SAVED Dict<int, float> SchoolRelation;
  SAVED bool TipFengshui = false;
  SAVED Dict<g_emSchoolData, int> SchoolData = Dict<g_emSchoolData, int>::make();
  SAVED List<Ref<Tang>> Tangs = List<Ref<Tang>>::make();
  SAVED int TangMID = 0;
  SAVED int UpdatePower = 0;     // the day on which its halls and masters were judged last, or JustHome
  SAVED bool SuffixDue = false;  // of a new level: the player is just choosing it
  SAVED int OldFbao = 0;
  SAVED List<Str> OldNames;
  SAVED Ref<OldData> OldSchoolData;
  SAVED float OldLevel = 0;
  SAVED int TalkGetSecret = 0;
  float FengShuiValue = 0;
  Dict<int, int> map_FengshuiTol = Dict<int, int>::make();
  int didday = 0;
  bool updateCount = false;

  void InitConfig() override {}
  void Init() override;
  void Destroy() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad2(SL_GAME* data) override;

  // --- Name and fame ---
  Str get_Name() const;
  void CreateSchool();
  void ChangeSchoolName(const Str& p, const Str& s);
  void SelectSchoolName(bool msg);
  List<Str> GetSuffixs(int type) const;  // 1: of temples
  float get_Score() const { return Scores[0] + Scores[1] + Scores[2]; }
  float get_BaseScore() const { return Scores[0]; }
  float get_BadScore() const { return Scores[1]; }
  float get_GoodScore() const { return Scores[2]; }
  void set_BaseScore(float v) { setScore(0, v); }
  void set_BadScore(float v) { setScore(1, v); }
  void set_GoodScore(float v) { setScore(2, v); }
  void AddScore(g_emSchoolScoreType type, float value);
  void AddScoreRaw(g_emSchoolScoreType type, float value);
  bool TryDoAddScoreRandom(InOut<g_emSchoolScoreType> type, InOut<float> value);
  void ChangeBaseScoreP(float p) { set_BaseScore(get_BaseScore() * p); }
  static Str GetSchoolScoreTypeDesc(g_emSchoolScoreType t);
  void ScoreUpdate();
  void AddUnLockScore(float score);
  void NewApprenticeLevel(int level) { ApprenticeLevel = std::max(ApprenticeLevel, level); }

  // --- Other sects, by their number ---
  float GetSchoolRelation(int id);
  float AddSchoolRelation(int id, float value);
  g_emSchoolRelationRank GetSchoolRelationRank(int id) { return Relation2Rank(GetSchoolRelation(id)); }
  static g_emSchoolRelationRank Relation2Rank(float relation);
  int RandomSchoolRelationExist(int t);  // 1 liked, 2 disliked, 0 any

  // --- What it knows ---
  bool IsGongUnLocked(const Str& name) const { return GongList.Contains(name); }
  bool UnLockGong(const Str& name, bool msg = false);
  bool IsBuildingInUnLockList(const Str& name) const { return UnLockBds.Contains(name); }
  void UnLockBuilding(const Str& name);

  // --- Its people (school_members.cpp) ---
  int GetSchoolData(g_emSchoolData kind) const { return SchoolData.get(kind); }
  void AddSchoolData(g_emSchoolData kind, int add);
  int GetNpcCount() const {
    return GetSchoolData(g_emSchoolData::NumDisciple) + GetSchoolData(g_emSchoolData::NumWorker);
  }
  void UpdateCount();
  void UpdateCountNextStep() { updateCount = true; }
  void CheckSchoolKill();
  int GetDiscipleMax() const;
  void UpNpc2Disciple(Npc* npc);
  void AddDiscipleCount(Npc* npc);
  int get_DiscipleCount() const { return _DiscipleCount; }
  void set_DiscipleCount(int v) { _DiscipleCount = std::max(v, 0); }  // who came as a cultivator wasn't counted
  void KickNpc(int id);
  void SaleNpc(int id, int toschool);

  // --- Fengshui, the plan of the day, meals ---
  g_emFengshuiRank get_FengShui() const;
  void SetUnitFengshui(int id, g_emFengshuiRank rank);
  void RemoveUnitFengshui(int id);
  void UnitFengshuiTolChange();
  bool CheckAllBuildFengshuiBest();
  void CheckTipFengShui();
  void SetPlan(int hour, g_emTimePlanning plan) { TimePlanning[hour] = plan; }
  g_emTimePlanning GetTimePlanning() const;
  int GetFristEatHour() const;
  bool SendFoodCMD();

  // --- Halls and masters (school_halls.cpp) ---
  void CreateTang(const Str& name);
  void RemoveTang(int id);
  void ChangeTangName(int id, const Str& name);
  void ChangeTangMastery(int id, const Str& mastery);
  void SetTangNpcs(int id, const List<int>& npcs);
  void TangRemoveNpc(int id, Npc* npc);
  void ChangeTangMaster(int id, OrNull<Npc> master);
  void BingTangArea(int id, OrNull<AreaTang> area);
  Tang* GetTang(int id) const;
  int GetMasterPower(Npc* masternpc = nullptr) const;
  int GetMasterPressure() const;
  void UpdateMasterPower();
  void UpdateTangPower(Tang* tang, bool clear = false);
  void UpdateSchoolPower();
  void SetMaster(OrNull<Npc> master);
  void UpdateMaster();
  void UpdateNpcMood(Npc* npc, const Str& good, const Str& bad, int tang);
  void UpdateNpcRemove(Npc* npc, bool justmaster = false);

  HIDDEN bool hasRoom();                                    // for one more member
  HIDDEN bool endsWithout(const List<int>& leaving) const;  // ids of people

 private:
  void setScore(int index, float v);
  void changed();
  void found(const Str& prefix, const Str& suffix);
  void DoChangeLevel(g_emSchoolLevel level);
  void DoSchoolKill();
  void listen(bool on);
  void OnNpcDeath(Thing* t, const List<Value>& args);
  void orderMeals();
  bool expel(Npc* npc, const char* mood, int leave);
  g_emFengshuiRank meanFengshui() const;
  void leaveHall(Tang* tang, Npc* npc);

  bool asksAgain_ = false;  // for the suffix
};

}  // namespace Tolvaran
