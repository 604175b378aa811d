/*
 * Gathers the work on the regions in one manager, with its methods grouped by the source file that
 * holds them. Definitions sit in static tables keyed by name, the saved state in slData, and the
 * sums over the regions in dictionaries derived from it. OnStep is the way in for time: it leads
 * through stepRegion to the private steps for builds, goods, policies, disasters and faith. The
 * public calls act on a Region in place, so a change to what it stores or has built must reach the
 * sums as well.
 */
#pragma once
// The sect spreads over the regions of the outer world. An agent travels to a region and builds a hall there; from then
// on it has builds, a policy with its events, believers, products and disasters.
#include "core/object/in_out.h"
#include "game/loop_manager.h"
#include "world/outer/outspread_defs.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_region.h"

namespace Tolvaran {

class Map;
class Thing;
namespace SaveLoad {
// Only named here, so code that looks inside slData has to include sl_outspread.h, as
// outspread_mgr.cpp does.
class SL_Outspread;
}  // namespace SaveLoad
namespace ThingStep {
class DayCheck;
}  // namespace ThingStep

// The answer of GetPointByPlace: it leads from the name of a place to a region and the index of a
// point.
class PlacePointInfo : public Object {
  GAME_CLASS(PlacePointInfo)
 public:
  Str regionName;
  int pointIndex = 0;
};

// One entry of the forecast by GetOutsInfo, made for each region whose policy has a daily cost. It
// doesn't say which region it came from, so two regions with the same policy give two entries.
class PolicyCostInfo : public Object {
  GAME_CLASS(PolicyCostInfo)
 public:
  // This is the policy definition's own cost, not a copy, so it mustn't be changed. The amounts in
  // it are unscaled, and the reader has to multiply by Scale.
  Ref<OutspreadCost> Cost;
  float Scale = 1;
};

class OutspreadMgr : public LoopManager<OutspreadMgr> {
  GAME_CLASS(OutspreadMgr)
 public:
  // Why a build can't be placed.
  enum Refusal { Allowed, NoSuchBuild, WrongSlot, RegionUnfit, PointUnfit, TooMany, NoFreeSlot, TooDear, Locked };
  using ProductAction = Action<Region*, Str, int>;

  static constexpr const char* Statue = "Statue";
  static constexpr int HallSlot = 0;
  static constexpr int StatueSlot = 1;
  // The range of stability. CostMaterial and GiveBackMaterial hand their change to AddStability
  // without holding it to these bounds themselves.
  static constexpr int MinStability = -100;
  static constexpr int MaxStability = 100;
  static constexpr int MinAttractive = 0;
  static constexpr int MaxAttractive = 100;
  // These three repeat the numbers from MessageId by name, so a change there carries over.
  static constexpr int MSG_FAITH_FULL = MessageId::FaithFull;
  static constexpr int MSG_STORAGE_FULL = MessageId::StorageFull;
  static constexpr int MSG_NOPOLICY = MessageId::NoPolicy;
  static constexpr int MemFiveBaseCount = 6;
  static constexpr int MemSkillCount = 4;

  static inline Ref<OutspreadMgr> Instance;
  // The definitions belong to the class and not to a game, so loading a save doesn't renew them.
  // Regions refer to them by name, and a definition that came with a mod may be gone while a save
  // still names it. The result of a lookup therefore has to be tested for null, as stepRegion does
  // before it does anything else with a region.
  static inline Dict<Str, Ref<OutspreadRegionDef>> m_RegionDef;
  static inline Dict<Str, Ref<OutspreadPolicyDef>> m_PolicyDef;
  static inline Dict<Str, Ref<OutspreadPointDef>> m_PointDef;
  static inline Dict<Str, Ref<OutspreadDisasterDef>> m_DisasterDef;
  static inline Dict<Str, Ref<OutspreadProductDef>> m_ProductDef;
  static inline Dict<Str, Ref<OutspreadLandformDef>> m_LandformDef;
  static inline Dict<Str, Ref<OutspreadBuildTypeDef>> m_BuildTypeDef;
  static inline Dict<Str, Ref<OutspreadBuildDef>> m_BuildDef;
  static inline Dict<Str, Ref<OutspreadBuildSkillDef>> m_BuildSkillDef;
  static inline Dict<Str, Ref<OutspreadDisasterTriggerDef>> m_DisasterTriggerDef;
  static inline Dict<Str, Ref<OutspreadPolicyStoryDef>> m_PolicyStoryDef;
  static inline Dict<Str, Ref<OutspreadGoDef>> m_GoDef;
  static inline Dict<int, Ref<WorldRegionInfo>> m_WorldRegionInfo;
  static inline Dict<Str, int> m_PlaceSchool;
  static inline Dict<Str, Str> place2region;
  static inline Dict<Str, Ref<PlacePointInfo>> place2point;
  static inline int CanUseRegionDefCount = 0;  // this and the next: without those of mods
  static inline int WonderBuildCount = 0;

  // The constructor and Load both pass it through whole(), so the manager doesn't leave it null,
  // and its main tables can be used without a test.
  Ref<SL_Outspread> slData;
  // Sums over all regions, counted anew by a load
  Dict<Str, int> DisasterTriggerCount = Dict<Str, int>::make();
  // Standing builds by name, over all regions. Each region has its own BuildCount beside it, and a
  // build that comes or goes has to change both.
  Dict<Str, int> GlobalBuildCount = Dict<Str, int>::make();
  // The same for builds still waiting, which aren't part of GlobalBuildCount.
  Dict<Str, int> GlobalWaitBuildCount = Dict<Str, int>::make();
  // Stored items by name. CanCostItem and CostItem trust this sum without visiting the regions, so
  // stock should change through Add2RegionStorage, which keeps both sides equal. If the sum were
  // too high, CostItem would charge the map too little.
  Dict<Str, int> GlobalStorage = Dict<Str, int>::make();

  OutspreadMgr();
  // OnStep relies on this beat only for how often it runs; its timers count the dt they are given.
  float get_LoopInterval() const override { return 1; }
  bool get_NoFightMap() const override { return true; }
  bool get_NoRPG() const override { return true; }
  bool get_PreInit() const override { return true; }
  void Init() override;
  void Destroy() override;
  void OnStep(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  // Replaces the global sums with empty ones, counts each region into them and then caps waits
  // that reach too far ahead. Sums read between Load and this call still belong to the earlier
  // state.
  void AfterLoad(SL_GAME* data) override;

  Dict<Str, Ref<Region>> get_Regions() const;
  // Null if the sect has no such region, so test the result. A name can be known to GetRegionDef
  // and still give null here.
  Region* GetRegion(const Str& name) const { return get_Regions().get(name); }
  int GetOpenRegionCount() const { return get_Regions().Count(); }  // also those whose hall doesn't stand yet
  List<Str> GetOpenRegions() const;                                 // null if there is none
  List<Ref<MovingMember>> get_Moving() const;
  Str get_SpecialFocus() const;
  int get_Influence() const;
  // A negative amount spends. Listeners are told at each call, even if the amount is 0.
  void AddInfluence(int add);
  float get_BuildCostReducep() const;
  float get_PopulationAddp() const;
  int get_GodCityAdd() const;
  ThingStep::DayCheck* get_TDisasterDCheck() const;  // when disasters are looked for next
  int get_KnowLike() const;
  Dict<Str, int> get_GlobalBuildUnlock() const;
  Dict<Str, int> get_GlobalPolicyUnlock() const;
  Dict<Str, int> get_LastSolveWay() const;
  // Read from RuntimeVar at each call and not kept, so a change there takes hold at once.
  // get_BuildCostScale multiplies its reduction by this one.
  static float get_Build_Mat_Need_Scale();
  static float get_Policy_Cost_Scale();
  static float get_Policy_Interval_Scale();
  // An empty story name does nothing, so what drawStory returns can be passed on untested.
  void TriggerStory(Region* region, const Str& story, Region::WaitingBuild* waitingBuild = nullptr,
                    const List<int>& schools = {}, Region::DisasterData* disaster = nullptr);  // none: the present one
  HIDDEN static Str drawStory(const List<Str>& stories);                                       // null if there is none

  // --- Definitions and places (outspread_settings.cpp) ---
  void LoadSetting() override;
  void CheckSetting() override;
  static OutspreadRegionDef* GetRegionDef(const Str& name);
  static OutspreadPolicyDef* GetPolicyDef(const Str& name);
  static OutspreadPointDef* GetPointDef(const Str& name);
  static OutspreadDisasterDef* GetDisasterDef(const Str& name);
  static OutspreadProductDef* GetProductDef(const Str& name);
  static OutspreadLandformDef* GetLandformDef(const Str& name);
  static OutspreadBuildTypeDef* GetBuildTypeDef(const Str& name);
  static OutspreadBuildDef* GetBuildDef(const Str& name);
  static OutspreadBuildSkillDef* GetBuildSkillDef(const Str& name);
  static OutspreadPolicyStoryDef* GetPolicyStoryDef(const Str& name) { return m_PolicyStoryDef.get(name); }
  static OutspreadGoDef* GetGoDef(const Str& name) { return m_GoDef.get(name); }
  static WorldRegionInfo* GetWorldRegionInfo(int part) { return m_WorldRegionInfo.get(part); }
  List<Str> GetAllRegionName() const;
  static List<Str> get_basePolicies();
  static List<Str> get_baseBuilds();
  static Str GetRegionNameByPlace(const Str& place) { return place2region.get(place); }
  static PlacePointInfo* GetPointByPlace(const Str& place) { return place2point.get(place); }
  static int GetPlaceSchoolInDef(const Str& place);
  static int GetPlaceSchool(const Str& place);  // seated there, or else the one it is assigned to
  Str GetPlaceBuild(const Str& place) const;

  // --- Opening a region; agents and members (outspread_agents.cpp) ---
  static OutspreadCost* GetOpenUpCost(const Str& name);
  void PreOpenRegion(const Str& name);  // pays without asking
  void SetWaitPM(OrNull<Region> region, OrNull<Npc> npc);
  void SetNpcToOpenRegion(Npc* npc, const Str& name, int ResourceLevel);  // below 0: to take over an open one
  void SetRegionDisplayName(Region* region, const Str& prefix, const Str& suffix);
  void OpenupRegion(const Str& name);
  void SetRegionPM(Region* region, Npc* npc);
  void ChangeRegionPM(Npc* npc, const Str& name);
  void SendNpcBack(Npc* npc, const Str& from, const Str& desc = {});
  void CancelWaitPM(OrNull<Region> region);
  void CancelPMJob(OrNull<Npc> npc);
  void ResetRegion(const Str& name);
  bool AddMember(OrNull<Region> region, Npc* npc);
  void RemoveMember(OrNull<Region> region, OrNull<Region::Member> member);
  void SendMember(Npc* npc, const Str& name);
  int GetComingMemberCount(const Str& name = {}) const;
  int GetMemberRoom(Region* region) const;  // less those on their way
  void MoveFindNpcTo(Npc* npc, const Str& from, const Str& to);
  void SendZhaolanNpcBack(Npc* npc, const Str& from);
  static Vec2 GetLocation(const Str& name);                             // of no region: the sect's own
  static float GetCost(Npc* npc, const Str& from, const Str& to = {});  // seconds of the way
  static float GetCost(Npc* npc, OutspreadRegionDef* from, OrNull<OutspreadRegionDef> to);
  void CheckMinRegionLv();
  void DebugOpenUp(Npc* npc, const Str& name);
  void DebugSendbackPM(const Str& name);

  // --- Builds (outspread_builds.cpp) ---
  float get_BuildCostScale() const;
  int CanAdd_WithErrorCode(Region* region, int idx, const Str& build, OutsBuildType kind, bool replace, bool free);
  bool CanAdd(Region* region, int idx, const Str& build, OutsBuildType kind, bool replace, bool free);
  // Names the two flags that otherwise stand side by side as plain bools, where a mix-up would
  // still compile. Left out, both are false: a new build at full price.
  struct Terms {
    bool replace = false;  // it takes the place of another
    bool free = false;     // it costs nothing
  };
  // Only unpacks the terms for the overload with bools, so both forms give the same answer.
  HIDDEN int CanAdd_WithErrorCode(Region* region, int idx, const Str& build, OutsBuildType kind, Terms terms) {
    return CanAdd_WithErrorCode(region, idx, build, kind, terms.replace, terms.free);
  }
  HIDDEN bool CanAdd(Region* region, int idx, const Str& build, OutsBuildType kind, Terms terms) {
    return CanAdd(region, idx, build, kind, terms.replace, terms.free);
  }
  static Str CanAddErrorCodeDesc(int code);
  bool IsBuildUnlock(Region* region, OrNull<OutspreadBuildDef> def) const;
  static bool CheckRegionBuildCondition(Region* region, OrNull<OutspreadBuildCondition> condition);
  static bool CheckRegionBuildLandform(Region* region, OrNull<OutspreadBuildCondition> condition);
  static bool CheckPointBuildCondition(Region* region, int idx, OrNull<OutspreadBuildCondition> condition);
  bool CheckBuildCountLimit(Region* region, const Str& build, OutspreadBuildTypeDef* type) const;
  bool SetBuild(Region* region, int idx, OutsBuildType kind, const Str& build);  // none: clears the slot
  bool AddBuild(Region* region, int idx, const Str& build, OutsBuildType kind, bool free);
  void UpgradeBuild(Region* region, int idx, OutsBuildType kind);
  void CancelWaitBuild(Region* region, int idx, OutsBuildType kind);
  void FinishWait(Region* region, int idx, OutsBuildType kind);
  void GetUnlockBuild(Region* region, InOut<List<Str>> list);
  void GetUnlockBuild(Region* region, InOut<List<Str>> list, OutsBuildType type, int index);

  // --- What builds bring (outspread_effects.cpp) ---
  void AddBuildUnlockFlag(OrNull<Region> region, const Str& name, int change);  // no region: everywhere
  void AddBuildSkillUnlockFlag(Region* region, const Str& name, int change);
  static void GiveFreePuppet(int count);
  static void AddGodCityCount(int amount);
  // Packs a slot into one number, the type in the last digit and the index above it. A type of
  // value 2 at index 3 gives 2 + 30 = 32. Types have to stay within 0 to 9, or two slots would
  // share a key.
  static int OutsBuildType2Key(OutsBuildType type, int index) { return int(type) + index * 10; }
  // The way back: 32 % 10 gives type 2 and 32 / 10 gives index 3. It holds for an index of 0 or
  // more, as the remainder of a negative key is negative.
  HIDDEN static std::pair<OutsBuildType, int> ofKey(int key) { return {OutsBuildType(key % 10), key / 10}; }
  // Seconds until it can be used again.
  static double GetBuildSkillWait(Region* region, OutspreadBuildSkillDef* def, OutsBuildType type, int index);
  static bool CheckBuildSkillCD(Region* region, OrNull<OutspreadBuildSkillDef> def, OutsBuildType type, int index);
  bool CanUseBuildSkill(Region* region, const Str& name, OutsBuildType type, int index);
  void UseBuildSkill(Region* region, const Str& name, OutsBuildType type, int index);

  // --- Paying and producing (outspread_goods.cpp) ---
  bool CanCostMats(OrNull<Region> region, OrNull<OutspreadCost> cost, float scale);
  // Looks at the materials alone. CanCostMats adds influence and population to the question, so a
  // yes here isn't a yes to the whole cost.
  bool CanCostMatItems(OrNull<OutspreadCost> cost, float scale);
  bool CanCostItem(const Str& name, int count);
  bool CostMaterial(Region* region, OrNull<OutspreadCost> cost, float scale);
  void GiveBackMaterial(OrNull<Region> region, OrNull<OutspreadCost> cost, float scale);
  // The region only comes first in line; the other storehouses pay too. Without a map, the world's
  // own is charged.
  void CostItem(OrNull<Region> region, const Str& name, int count, Map* map = nullptr);
  // Takes what it finds and doesn't report a shortfall, so the count should be no more than
  // GlobalStorage holds, as CostItem sees to.
  void CostFromRegionStorage(OrNull<Region> first, const Str& name, int count);
  int CostRegionStorageItem(OrNull<Region> region, const Str& name, int count);  // tells what is still owed
  void Add2RegionStorage(Region* region, const Str& name, int count);
  // The fallback is a random grid of the map, used when the trade area offers no valid space.
  static int FindAddItemKey();
  static void AddItem2PlayerMap(int key, const Str& name, int count);
  // Looks for a new spot at each call, so the materials of one refund may land apart. For a load
  // that should lie together, find one key and call AddItem2PlayerMap with it, as
  // TakeProductFromStorage does.
  void AddItem2Map4Lua(const Str& name, int count) { AddItem2PlayerMap(FindAddItemKey(), name, count); }
  void TakeProductFromStorage(Region* region);
  // Yields at scale 1, whatever increase the region has at the moment.
  void Product(Region* region, const Str& product, int count) { _Product(region, product, count, 1); }
  void Product_WithScale(Region* region, const Str& product, int count);
  static void TraverProduct(Region* region, OutsBuildType type, int index, const Str& productType, bool advance,
                            const ProductAction& action);
  // Changes nothing itself: it calls the action once for each yield. GiveBuildProduct and
  // GetOutsInfo both go through it, so the forecast reads the same yields that are later paid out.
  static void TraverRegionProduct(OrNull<Region> region, OutsBuildType type, int index, const Str& build, int level,
                                  bool advance, const ProductAction& action);
  void GiveBuildProduct(Region* region, OutsBuildType type, int index, const Str& build, bool advance);
  void GiveAdvanceProduct(OrNull<Region> region);
  // Both results are replaced with new tables, so nothing the caller had in them is added to. It
  // changes no region and can be called at any time.
  void GetOutsInfo(InOut<Dict<Str, float>> products, InOut<List<Ref<PolicyCostInfo>>> costs);
  void SetRegionBaseProductIncrease(Region* region, float scale, float duration);
  void SetFaithNpcRegion(OrNull<Npc> npc, float scale, float duration);

  // --- Policies (outspread_policies.cpp) ---
  bool IsPolicyUnlock(Region* region, OrNull<OutspreadPolicyDef> def) const;
  void AddPolicyUnlockFlag(OrNull<Region> region, const Str& name, int change);  // no region: everywhere
  void SetPolicy(Region* region, const Str& name, const Str& reason = {});
  static bool CheckPolicyCondition(Region* region, OrNull<OutspreadPolicyDef> def);
  void GetUnlockPolicy(Region* region, InOut<List<Str>> list);
  void RefreshPolicyInterval();
  float GetPolicyInterval(Region* region);
  static float GetPolicyCostScale(Region* region, OrNull<OutspreadPolicyDef> def);
  void TriggerPolicy(Region* region, const Str& name, double now);
  void TriggerPolicy4Teach(Region* region, const Str& name, const Str& story);
  void ChooseSolveWay(Region* region, Region::SolveWay way);  // once for each event
  void FinishPolicyStory(Region* region);
  Region::SolveWay GetLastSolveWay(const Str& story) const;
  void SetSpecialFocus(OrNull<Region> region);

  // --- Disasters (outspread_disasters.cpp) ---
  void StartDisaster(Region* region, const Str& name, const Str& trigger);
  // Hands the rule on as the trigger; otherwise it is a plain StartDisaster.
  void StartDisaster4Teach(Region* region, const Str& name, const Str& rule) { StartDisaster(region, name, rule); }
  void StopDisaster(Region* region, bool solved);
  void AddDisasterAid(Region* region, int aid, int fromSchool);
  void SubDisasterNeed(Region* region, int amount);
  static bool CheckTime(int day, int start, int stop);
  static Str GetNpcDisasterStory(OrNull<Region> region, Npc* npc);
  static List<Str> GetRegionStory(Region* region, Npc* npc);

  // --- Growth, faith and supervision (outspread_faith.cpp) ---
  static float Stability2Faith(int stability);
  static float GetAddFaithAdd() { return 1; }
  int GetRegionPopulationAddPerday(Region* region) const;
  static float GetAddFaithPerDay(Region* region, bool force);  // force: also what goes to a god
  static int GetFaithNpcStatueMaxCount(OrNull<Npc> npc);
  // Counted from the regions at each call, so there is no separate tally to keep up to date.
  int GetFaithNpcStatueCount(Npc* npc) const { return worshippersOf(npc).Count(); }
  void SetFaithNpc(Region* region, OrNull<Npc> npc);
  void NpcFaithCountChange(Npc* npc, int count);
  float GetNpcFaithAddPerDay(Npc* npc);
  float GetFaithNpcTianJieAbout(OrNull<Npc> npc) const;
  // OnStep calls this after the regions have had their new day, so figures of the day before don't
  // carry over.
  void ClearNpcFaithPerDayCache() { NpcFaithPerDayCache.Clear(); }
  static bool IsPopulationEnough(Region* region);
  bool CanSupervise(Region* region);
  void StartSupervise(Region* region);
  void Supervise(Region* region);
  void SuperviseFail(Region* region);
  void SchoolSubmission(int schoolId);  // nobody believes in it any more
  void CheckRegionAndSubmissAchievement();

  // --- For trying things out ---
  void TestSetBuild(OutsBuildType type, int index, const Str& build);  // in the Central Plains
  void TestGetOuts();                                                  // into the log

 private:
  // An exception from here is caught in OnStep. The steps after the failing one are then left out
  // for that beat, so their order decides what a broken region still gets.
  void stepRegion(Region* region, float dt, bool newDay);
  // Adds to the global sums, so they must be emptied before the first region is counted.
  void count(Region* region);
  // Whether its time has come; then the next time is about an interval ahead.
  static bool isDue(double& next, double interval, float least, float most);
  static void BuildPlacePointLink();
  // Replaces the list and fills it with candidates only; being named doesn't mean that a thing is
  // unlocked.
  static void GetSIDictKey(List<Str>& list, const Dict<Str, int>& global, const Dict<Str, int>& local,
                           const List<Str>& base);
  void MovingUpdate(float dt);
  void sendAgentHome(Region* region);
  void sendAgentAgain(Region* region);

  void begin(Region* region, int idx, OutspreadBuildDef* def, OutsBuildType kind);
  void replace(Region* region, int idx, const Str& build, OutsBuildType kind);
  void _Add(Region* region, int idx, const Str& build, OutsBuildType kind);
  void _AddWait(Region* region, int idx, OutspreadBuildDef* def, OutsBuildType kind);
  void _Remove(Region* region, int idx, const Str& build, OutsBuildType kind);
  Str dropWait(Region* region, int idx, OutsBuildType kind);
  void WaitingBuildUpdate(Region* region, double now);
  void ActiveBuild(Region* region, const Str& build);
  void DeactiveBuild(Region* region, const Str& build);
  void addEffects(Region* region, OutspreadBuildDef& def, int sign);
  void give(Region* region, OutspreadBuildDef& def);
  void takeBack(Region* region, OutspreadBuildDef& def);
  void holdPolicies(Region* region, OutspreadBuildDef& def, int change);
  void noteBuildDefs();
  // AfterLoad runs this for each region before count and before the region's own AfterLoad.
  void renewGifts(Region* region);

  // Shared by Product and Product_WithScale. An unknown product does nothing; items beyond the
  // storage room are lost, not kept for later.
  void _Product(Region* region, const Str& product, int count, float scale);
  void RegionProductUpdate(Region* region, int day);

  void RegionPolicyStep(Region* region, double now);
  void RegionPolicyCostStep(Region* region, int day);
  void RegionPolicyDailyEffect(Region* region, OutspreadPolicyDailyEffect* effect);
  void beginPolicyStory(Region* region, const Str& story, float seconds, double now);

  void triggerDisasters();
  void stepDisaster(Region* region, double now);
  void forgetDisaster(Region* region);

  // Runs once on a new day, before any region has had its passDay.
  void spreadAttraction();
  // Comes ahead of the day's products in stepRegion, so these are worked out from the region as
  // the new day left it.
  void passDay(Region* region);
  void feedGod(Region* region, float dt);
  void stepSupervision(Region* region, double now);
  // The list holds references, so the regions stay alive while a caller works through it.
  List<Ref<Region>> worshippersOf(Npc* npc) const;
  // Gives the achievement check the shape of an event handler and ignores both arguments. Init
  // registers this method and Destroy removes it, so a change of name or signature touches both.
  void CheckRegionAchievement(Thing*, const List<Value>&) { CheckRegionAndSubmissAchievement(); }

  Dict<int, float> NpcFaithPerDayCache;
  Dict<Str, int> prevPolicyCount;  // for which the intervals were worked out
  Dict<Str, float> PolicyInterval;
  // Starts as true, so the first OnStep works out the intervals before a region is stepped. Set it
  // again when they should be renewed.
  bool updatePolicy = true;
  // Seconds left, counted down by OnStep. It starts at 0, so the first step looks for disasters at
  // once, and it isn't part of slData, so a save doesn't keep the wait.
  float untilDisasters_ = 0;
};

}  // namespace Tolvaran
