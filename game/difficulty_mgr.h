/*
 * Declares the manager that holds the rules of the running game and judges its achievements.
 * Definitions and the rules in force are static, while the record of deeds and the names already
 * decided belong to the instance. Calls such as FlyGod or SetWalkerBuy note a deed in ac through
 * succeed or raise, and CheckAcType then tests the achievements indexed under that kind, which may
 * end in MarkUnlock or MarkFail. Days and years test all achievements, because a deadline can pass
 * without a deed. InitConfig has to run first, since it fills the tables and indexes.
 */
#pragma once
#include "game/difficulty_defs.h"
#include "game/difficulty_pack.h"
#include "game/i_manager_module.h"
#include "game/immortal_achievement_c.h"
#include "game/runtime_var.h"

namespace Tolvaran {

class DefTable;
class EventDriverDef;
class ImmortalAchievementDef;
class ImmortalAchieventCondition;

// Turns what the player chose for a game into its tuning, and follows the achievements that belong to its rules.
class DifficultyMgr : public IManagerModule {
  GAME_CLASS(DifficultyMgr)
 public:
  using Test = Fn<bool(Str)>;
  enum class ACType {
    Unknow,
    BornNpc,
    KillYaoShou,
    WalkTrade,
    SchoolTrade,
    GLevel,
    Build,
    SchoolLevel,
    FlyGod,
    Submiss,
    MinFiveBase,
    DragonHoleStay,
    LongDie,
    FengDie,
    ZLDie,
    EnemyKill,
    OutsMinLevel,
    MainTask,
    LingShouKillYaoShou,
    LeaderFavour
  };
  static constexpr int DifPackVer = 1;
  static Ref<DifficultyMgr> Instance;

  // Definitions, read once in the life of the program
  static Dict<Str, Ref<DifficultyLabelDef>> defs;
  HIDDEN static DefLoaderT<DefsBase<ImmortalConstraintDef>, ImmortalConstraintDef> IConstraints;
  HIDDEN static DefLoaderT<DefsBase<ImmortalAchievementDef>, ImmortalAchievementDef> IAchievement;
  HIDDEN static DefLoaderT<DefsBase<ImmortalLevelDef>, ImmortalLevelDef> ILevel;
  HIDDEN static DefLoaderT<DefsBase<DifficultySetDef>, DifficultySetDef> IDifficultySet;
  static Ref<DefTable> get_IConstraints();
  static Ref<DefTable> get_IAchievement();
  static Ref<DefTable> get_ILevel();
  static Ref<DefTable> get_IDifficultySet();
  static List<Str> ImmortalConstraintC;  // rules as the player sees them
  HIDDEN static std::vector<std::pair<Str, int>> SortedLevels;
  // By rule, only the achievements that ask for that rule and no other.
  static Dict<Str, List<Str>> ConstraintAchievement;
  static Dict<Str, Set<Str>> BuildAchievement;
  static Dict<ACType, Set<Str>> ACTypeAcievement;

  // The running game
  static Set<Str> Constraints;
  // The sum of the points of the rules; the level of the game and achievements with a LevelNeed go
  // by it.
  static int ImmortalPoint;
  static Str ConstraintLevel;
  static Str ConstraintLevelDisplayName;
  static int ConstraintRate;
  static Set<DLC> ClosedDLC;
  // The part of the achievements that is saved: deeds and numbers, not what was decided from them.
  Ref<ImmortalAchievementC> ac = new ImmortalAchievementC;
  // A name in this set or the next is no longer tested in this game.
  Set<Str> alreadyFail = Set<Str>::make();
  Set<Str> alreadyUnlock = Set<Str>::make();
  List<DLC> readOpenDLC;  // switched on again with this load

  void InitConfig() override;
  void Init() override;
  void Destroy() override { Instance = nullptr; }
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;
  void OnBeginRun() override;
  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;

  static bool HasLabelDef(const Str& name) { return defs.ContainsKey(name); }
  static DifficultyLabelDef* GetLabelDef(const Str& name);  // must exist
  float GetDifficultyValue(const Str& name, DifficultyPack* pack, int index = 0) {
    return pack->GetSelectValue(name, index);
  }
  Ref<EventDriverDef> MakeDriver(DifficultyPack* pack);
  void SetRuntimeVar(const Set<Str>& constraints);
  // Puts v in force as it stands; the other form builds a var from the names of rules.
  void SetRuntimeVar(RuntimeVar* v) { RuntimeVar::set_Var(v); }
  void ParseDriverImmortalConstraints(const Set<Str>& constraints);
  static Str GetDriverImmortalConstraints(const Set<Str>& constraints);
  static Str GetFitImmortalLevel(int point);
  // SortedLevels rises by points, so the last has the most.
  static int GetMaxImmortalLevelPoint() { return SortedLevels.empty() ? 0 : SortedLevels.back().second; }
  // Asks for the name alone. A group has to go through the forms below, which look at its members.
  static bool IsConstraintActive(const Str& name) { return Constraints.Contains(name); }
  static bool IsConstraintActive(ImmortalConstraintDef* def, const Test& func = nullptr);
  static bool IsConstraintActive(ImmortalConstraintDef* def, const Test& func, Out<bool> hasActiveChild);
  static List<Str> GetConstraintAchievement4Single(const Str& name) { return ConstraintAchievement.get(name); }
  void ParseClosedDLC(const Set<Str>& dlcs, int version);
  void RemoveRuntimePFlag(const Str& flag);
  void RemovePBiemeDamage(const Str& name);
  void RefreshImmortalDifficulty(RuntimeVar* = nullptr);

  // Called when something happens that counts for an achievement
  void BornNpcDie();
  void AddBornYsDie() { succeed(ACType::KillYaoShou); }
  void SetWalkerBuy(int rate) { raise(ACType::WalkTrade, rate); }
  void SetSchoolBuy(int rate) { raise(ACType::SchoolTrade, rate); }
  void BrokenNeck(int l) { raise(ACType::GLevel, l); }
  // Stores nothing: the check counts buildings in the Warehouse, so the building must be there
  // before this is called.
  void AddBuild(const Str& build) { CheckAcType(ACType::Build, build); }
  // The new level must already stand in SchoolMgr, where the check reads it.
  void UpSchoolLevel() { CheckAcType(ACType::SchoolLevel); }
  void FlyGod() { succeed(ACType::FlyGod); }
  void AllSubmission() { succeed(ACType::Submiss); }
  // Kept as whole hundredths with the rest cut off: 1.239 becomes 123.
  void SetMinFiveBase(float v) { raise(ACType::MinFiveBase, int(v * 100)); }
  // Whole seconds: 599.9 becomes 599, one short of the 600 that a DragonHoleStayDay of 1 is
  // compared with.
  void SetDragonHoleStay(float sec) { raise(ACType::DragonHoleStay, int(sec)); }
  void LongDie() { succeed(ACType::LongDie); }
  void ZLDie() { succeed(ACType::ZLDie); }
  void FengDie() { succeed(ACType::FengDie); }
  // Has to come before AddEnemyKill, which counts nothing without a number needed.
  void SetEnemyNeedKill(const Str& enemyType, int c);
  void AddEnemyKill(const Str& enemyType);
  void EliteEnemyKillByLingShou(int nPowerLevel) { raise(ACType::LingShouKillYaoShou, nPowerLevel); }
  void FinishMainTask(int id);
  void SetOutsMinLevel(int lv) { raise(ACType::OutsMinLevel, lv); }
  void UpdateLeaderFavour(int lseed);
  void UpdateLeaderFavour();
  // The argument isn't used: deadlines go by DayCount and YearCount in World, so these must be
  // advanced first.
  void CheckDay(int /*day*/) { CheckAllImmortalAcheventment(); }
  void CheckYear(int /*year*/) { CheckAllImmortalAcheventment(); }

  void CheckImmortalAchievement(const Str& name);
  void CheckAcType(ACType kind, const Str& p = {});
  void CheckAllImmortalAcheventment();
  int CheckImmortalAchievementCondition(ImmortalAchievementDef* def);  // 1 met, 0 open, -1 failed
  int CheckImmortalACondition(ImmortalAchieventCondition* c);
  bool IsUnsure(const Str& name) const { return !alreadyFail.Contains(name) && !alreadyUnlock.Contains(name); }
  void MarkUnlock(ImmortalAchievementDef* def);
  void MarkFail(ImmortalAchievementDef* def, bool setOnly);
  void AddAchievemetFailNotify(ImmortalAchievementDef* def);
  void MakeAlreadyFailAndUnlock();

 private:
  static void loadLabels();
  static void loadAchievements();
  static void sortSettings();
  static void indexAchievements();
  void applyConstraint(RuntimeVar* var, ImmortalConstraintDef* def);
  void scaleRecipes();
  void settleLoaded();
  void reopenPacks();
  void nameHarms();
  void pointOutSouthMount();
  bool meetsRules(ImmortalAchievementDef* def) const;
  void succeed(ACType kind);
  void raise(ACType kind, int value);

  // AfterLoad sets Journey when the party is away and File otherwise; None means a new game or a
  // load already settled.
  enum class Source { None, File, Journey };
  Source loadedFrom_ = Source::None;  // until the game begins to run
};

}  // namespace Tolvaran
