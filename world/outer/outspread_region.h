#pragma once
// One region of the outer world in which the sect has settled.
#include "world/enums/outs_build_type.h"

namespace Tolvaran {

class Npc;
class OutspreadBuildDef;
class OutspreadCost;
class OutspreadDisasterDef;
class OutspreadRegionDef;
enum class g_emNpcBasePropertyType;
enum class g_emNpcSex;
enum class g_emNpcSkillType;

// For tables that count: what comes to 0 is no longer in them.
template <class K>
int addToCount(Dict<K, int>& table, const std::type_identity_t<K>& key, int change) {
  int count = table[key] += change;
  if (count == 0) table.Remove(key);
  return count;
}

enum class StabilityLevel { emNone, emWorst, emBad, emGood, emBest };

class Region : public Object {
  GAME_CLASS(Region)
 public:
  static constexpr int OwnSect = -1;
  static constexpr float LeadingShare = 0.4f;  // of the people, for a sect to hold the region
  enum class SolveWay { None, Social, Fight, Charm, Intelligence, Food, LingStone, Wood, Rock, Member };

  class Religion : public Object {
    GAME_CLASS(Religion, RECORD)
   public:
    int Attractive = 0;
    int Population = 0;
  };
  class WaitingBuild : public Object {
    GAME_CLASS(WaitingBuild, RECORD)
   public:
    Str Build;
    double FinishTime = 0;
    double LastCurbTime = 0;
    double Duration = 0;
    Ref<OutspreadCost> price;  // for when the build's mod has gone

    UNSAVED OutspreadBuildDef* get_def() const;
    void ExtendWaitTime(double add) { FinishTime += add, Duration += add; }
    float GetProgress() const;  // 0 to 1
  };
  class PolicyData : public Object {
    GAME_CLASS(PolicyData, RECORD)
   public:
    Str Policy;
    Str prevPolicy;
    Str PolicyStory;
    double StoryFinishTime = 0;
    float StoryWaitSec = 0;
    SolveWay Way = {};
    List<int> Schools;
    Str Desc;
    double lastPolicyTime = 0;
    int lastCostDay = 0;

    bool AwaitsChoice() const { return !PolicyStory.empty() && Way == SolveWay::None; }
  };
  class DisasterData : public Object {
    GAME_CLASS(DisasterData)
   public:
    SAVED Str T;  // what started it
    SAVED Str Disaster;
    SAVED double DisasterStartTime = 0;
    SAVED double StoryTriggerTime = 0;
    SAVED int AidNeed = 0;
    SAVED int AidReceive = 0;
    SAVED Dict<int, int> SchoolAidReceive;
    SAVED HIDDEN Str policy;  // can be chosen until its end, whatever its definition says by then
    double DisasterEndTime = 0;
    HIDDEN bool ending = false;
    Ref<OutspreadDisasterDef> def;

    double get_StoryInterval() const;
    int get_OverrideStabilty() const;
    void FindDef();  // and with it the end
  };
  class SupriviseData : public Object {
    GAME_CLASS(SupriviseData, RECORD)
   public:
    double NextStoryTime = 0;
    double StopTime = 0;
  };
  // A disciple who lives there; only what the region needs of them.
  class Member : public Object {
    GAME_CLASS(Member)
   public:
    SAVED int memberid = 0;
    SAVED List<float> fiveBase;
    SAVED List<Str> flag;
    SAVED List<int> skilllevel;  // fighting, social, mining, farming
    SAVED Str name;
    SAVED g_emNpcSex sex = {};
    SAVED int seed = 0;
    SAVED float age = 0;
    SAVED int reincarid = 0;
    SAVED Str _race;
    Set<int> backstories;
    Set<Str> features;
    bool setfeature = false;  // these two are known

    int get_Fight() const { return skilllevel[0]; }
    int get_Social() const { return skilllevel[1]; }
    int get_Mining() const { return skilllevel[2]; }
    int get_Farming() const { return skilllevel[3]; }
    void set_Fight(int level) { setSkill(0, level); }
    void set_Social(int level) { setSkill(1, level); }
    void set_Mining(int level) { setSkill(2, level); }
    void set_Farming(int level) { setSkill(3, level); }
    Str get_Race() const { return _race.isNull() ? Str("Human") : _race; }
    void set_Race(const Str& race) { _race = race == "Human" ? Str() : race; }
    void GeneratorNpc(Npc* npc);
    void MakeSureFeature();  // after a load; dear, as the person is made anew from the seed
    HIDDEN static Ref<Member> of(Npc& npc);

   private:
    void setSkill(int index, int level) {
      if (skilllevel.Count() <= index) skilllevel = {0, 0, 0, 0};
      skilllevel[index] = level;
    }
  };
  // The agent and the members. A tenth of what they can do adds to the agent's abilities.
  class SchoolUnion : public Object {
    GAME_CLASS(SchoolUnion)
   public:
    SAVED int PMId = 0;      // the sect's agent
    SAVED int WaitPMId = 0;  // on the way there
    SAVED int LeftPMId = 0;  // the agent who went home as nobody knew the region any more
    SAVED List<Ref<Member>> members;
    SAVED int MaxMember = 0;
    List<float> fiveBaseAdd = {0, 0, 0, 0, 0, 0};  // this and the next three are sums over the members
    List<int> skilllevel = {0, 0, 0, 0};
    Dict<Str, int> features = Dict<Str, int>::make();
    Dict<int, int> backstories = Dict<int, int>::make();
    bool allgen = false;  // the last two count every member

    bool CanAddMember() const { return MaxMember >= 1 && members.Count() < MaxMember; }
    void AddMember(OrNull<Member> member, bool dataOnly = false);
    void RemoveMember(OrNull<Member> member, bool skipCheck = false);
    void AddupMemberInfo(Member* member) { countTraits(*member, 1); }
    bool CheckBackStory(int story) { return backstories.get(story) > 0 || CheckUnsetMember(story, {}); }
    bool CheckFeature(const Str& feature) { return features.get(feature) > 0 || CheckUnsetMember(0, feature); }
    bool CheckUnsetMember(int backstoryid, const Str& feaname);
    void ResumeAllMember() { CheckUnsetMember(0, {}); }

    Npc* get_Agent() const;
    Str GetPMName() const;
    int GetSkill(g_emNpcSkillType type, int add) const;
    float GetProperty(g_emNpcBasePropertyType prop) const;
    float GetPotenital() const;
    int get__Fight() const { return skilllevel[0]; }  // this and the next three: the members' sums
    int get__Social() const { return skilllevel[1]; }
    int get__Mining() const { return skilllevel[2]; }
    int get__Farming() const { return skilllevel[3]; }
    void set__Fight(int sum) { skilllevel[0] = sum; }
    void set__Social(int sum) { skilllevel[1] = sum; }
    void set__Mining(int sum) { skilllevel[2] = sum; }
    void set__Farming(int sum) { skilllevel[3] = sum; }
    int get_Fight() const;
    int get_Social() const;
    int get_Mining() const;
    int get_Farming() const;
    float get_Charm() const;
    float get_Intelligence() const;

   private:
    void countValues(const Member& member, int sign);
    void countTraits(const Member& member, int sign);
  };

  SAVED Str RegionName;
  SAVED Str DisplayPrefix;
  SAVED Str DisplaySuffix;
  SAVED int Level = 0;
  SAVED bool IsSupervise = false;
  SAVED Ref<SupriviseData> SupData;
  SAVED Dict<int, Dict<int, Str>> Builds;  // by kind and slot
  SAVED Dict<int, Dict<int, Ref<WaitingBuild>>> WaitingBuilds;
  SAVED Dict<int, Ref<Religion>> SchoolReligion;
  SAVED int MaxFaith = 0;
  SAVED int Faith = 0;
  SAVED int FaithCollectLevel = 0;
  SAVED float FaithCollectSpeedAddp = 0;
  SAVED int FaithNpcId = 0;
  SAVED float FaithAddToNpcT = 0;
  SAVED float FaithAddToBuildSkipT = 0;
  SAVED int Stability = 0;
  SAVED int Attractive = 0;
  SAVED float AttractiveScale = 0;
  SAVED int Population = 0;
  SAVED float IncreateScale = 0;
  SAVED float IncreaseDur = 0;
  SAVED Dict<Str, int> UnlockBuild;
  SAVED Dict<int, int> MaxTypeBuildCount;
  SAVED Ref<SchoolUnion> UnionData;
  SAVED Dict<Str, int> ProductStorage;
  SAVED int MaxStorageSize = 0;
  SAVED int LastAutoProductDay = 0;
  SAVED Ref<PolicyData> RegionPolicy;
  SAVED Dict<Str, int> BuildSkill;
  SAVED Dict<int, Dict<Str, double>> lastSkillTime;
  SAVED Dict<Str, int> UnlockPolicy;
  SAVED Ref<DisasterData> Disaster;
  SAVED Dict<Str, int> Stories;
  SAVED Dict<Str, int> LuaData;
  SAVED int AutoFaithNpcId = 0;
  SAVED float OpenCostScale = 0;  // at which the first hall was paid
  // Which places the buildings at its points stand at, by their numbers.
  SAVED_P HIDDEN Dict<int, Str> get_Sites() const;
  HIDDEN void set_Sites(const Dict<int, Str>& sites) { sites_ = sites; }
  bool SpecialFocus = false;
  // Counted from the builds
  Dict<Str, int> BanDisaster = Dict<Str, int>::make();
  Dict<Str, int> BuildCount = Dict<Str, int>::make();
  Dict<Str, int> WaitBuildCount = Dict<Str, int>::make();

  OutspreadRegionDef* get_def() const;
  Str get_DisplayName() const;  // that the player gave it; null without one
  bool get_IsOpen() const { return Level >= 1; }
  bool get_HasAgent() const { return UnionData && (UnionData->PMId > 0 || UnionData->WaitPMId > 0); }  // or awaits one
  Str get_Policy() const { return RegionPolicy ? RegionPolicy->Policy : Str(); }
  void SetPolicy(const Str& policy);
  SchoolUnion* GetOrAddUnion();
  int GetLuaData(const Str& key) const { return key.isNull() ? 0 : LuaData.get(key); }
  void SetLuaData(const Str& key, int value) {
    if (!key.isNull()) LuaData[key] = value;
  }
  void AfterLoad();
  HIDDEN void changed() const;                           // tells the windows
  HIDDEN void post(int message, const Str& text) const;  // news that lead to this region

  // --- Builds and storage ---
  int GetAvailableBuildCount(OutsBuildType type) const { return MaxTypeBuildCount.get(int(type)); }
  void UnlockCount(OutsBuildType type, int count) { addToCount(MaxTypeBuildCount, int(type), count); }
  int GetBuildCount(OutsBuildType type) const { return Builds.get(int(type)).Count(); }
  int GetUsedBuildCount(OutsBuildType type) const;
  Str GetBuild(int idx, OutsBuildType type) const { return Builds.get(int(type)).get(idx); }
  WaitingBuild* GetWaitingBuild(int idx, OutsBuildType type) const { return WaitingBuilds.get(int(type)).get(idx); }
  void SetBuild(int idx, OutsBuildType type, const Str& name);  // none: clears the slot
  WaitingBuild* SetWaitBuild(int idx, OutsBuildType type, const Str& name);
  // The action may change the slots.
  void ForeachBuild(const Action<OutsBuildType, int, Str>& action) const;
  void ForeachWaitBuild(const Action<OutsBuildType, int, WaitingBuild*>& action) const;
  List<Str> GetEnumer_Build() const;
  List<Ref<WaitingBuild>> GetEnumer_WaitBuild() const;
  int get_CanStorageSize() const;
  void AddIntoStorage(const Str& product, int count);  // as far as there is room
  HIDDEN void warnIfFull() const;
  Value GetProductInfo(bool advance);  // for scripts: {{Product =, Count =, def =}, ...}

  // --- People, their beliefs and their mood (outspread_believers.cpp) ---
  Religion* GetReligion(int school) const { return SchoolReligion.get(school); }
  Religion* GetOrAddReligion(int school);
  void RemoveReligion(int school) { SchoolReligion.Remove(school); }
  int get_ReligionCount() const { return SchoolReligion.Count(); }
  int get_NotMeReligionCount() const { return SchoolReligion.Count() - SchoolReligion.ContainsKey(OwnSect); }
  int get_SelfReligionPopulation() const;
  int get_SelfReligionAttracitve() const;
  void set_SelfReligionAttracitve(int value) { SetSchoolRAttractive(OwnSect, value); }
  void SetSchoolRAttractive(int school, int value);
  void AddSchoolRAttractive(int school, int add);
  int get_UnbelieverCount() const;
  int GetRegionSchool() const;         // with the most believers, if these are 40 percent; 0: none
  int GetNotSelfRegionSchool() const;  // by chance
  void RawAddPopulation(int add);
  void AddPopulation(int add, int school);  // school 0: unbelievers come, or people of all beliefs go
  void _AddSchoolRPopulation(int school, int add);
  void AddSchoolRPopulation(int school, int add);
  void ReligonAttracive2Population();
  int TrulyAddRPopulation(int count, int toschool, bool isDisaster);  // converts people; tells how many
  int GetStability() const { return Disaster && Disaster->def ? Disaster->get_OverrideStabilty() : Stability; }
  int AddStability(int add);
  StabilityLevel GetStabilityLevel() const;
  void AddFaith(int add);
  Npc* get_FaithNpc() const;
  void set_FaithNpc(OrNull<Npc> npc);
  void Influencial(int add);

 private:
  void tellNewOwner(int before) const;

  // --- Places that mods have moved (outspread_sites.cpp) ---
  List<int> usedSites() const;
  List<Str> siteNames() const;
  void findSites();
  void moveSites(const Dict<int, int>& now);
  Dict<int, Str> sites_;  // of the save
};

// A recruit on the way to a region.
class MovingMember : public Object {
  GAME_CLASS(MovingMember, RECORD)
 public:
  int NpcId = 0;
  Str From;
  Str To;
  float Dur = 0;
  float Need = 0;

  UNSAVED float get_Percent() const { return Need > 0 ? Dur / Need : 0; }
};

// `story.target` in the scripts of a region's stories.
class OutsStoryInfo : public Object {
  GAME_CLASS(OutsStoryInfo)
 public:
  Str story;
  Ref<Region> region;
  Ref<Region::DisasterData> disaster;
  Ref<Region::WaitingBuild> waitingBuild;
  List<int> schools;
};

}  // namespace Tolvaran
