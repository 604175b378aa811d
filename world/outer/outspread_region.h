#pragma once
// One region of the outer world in which the sect has settled.

namespace Tolvaran {

class OutspreadDisasterDef;
class OutspreadRegionDef;
enum class OutsBuildType;
enum class g_emNpcSex;

class Region : public Object {
  GAME_CLASS(Region)
 public:
  static constexpr int OwnSect = -1;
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

    void ExtendWaitTime(double add) { FinishTime += add, Duration += add; }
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
    double DisasterEndTime = 0;
    Ref<OutspreadDisasterDef> def;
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
  };
  class SchoolUnion : public Object {
    GAME_CLASS(SchoolUnion)
   public:
    SAVED int PMId = 0;      // the sect's agent
    SAVED int WaitPMId = 0;  // on the way there
    SAVED List<Ref<Member>> members;
    SAVED int MaxMember = 0;

    bool CanAddMember() const { return MaxMember >= 1 && members.Count() < MaxMember; }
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
  bool SpecialFocus = false;

  OutspreadRegionDef* get_def() const;
  Str get_DisplayName() const;  // that the player gave it; null without one
  Str get_Policy() const { return RegionPolicy ? RegionPolicy->Policy : Str(); }

  int GetAvailableBuildCount(OutsBuildType type) const { return MaxTypeBuildCount.get(int(type)); }
  int GetBuildCount(OutsBuildType type) const { return Builds.get(int(type)).Count(); }
  int GetUsedBuildCount(OutsBuildType type) const;
  Str GetBuild(int idx, OutsBuildType type) const { return Builds.get(int(type)).get(idx); }
  WaitingBuild* GetWaitingBuild(int idx, OutsBuildType type) const { return WaitingBuilds.get(int(type)).get(idx); }
  int get_CanStorageSize() const;
  int GetLuaData(const Str& key) const { return key.isNull() ? 0 : LuaData.get(key); }
  void SetLuaData(const Str& key, int value) {
    if (!key.isNull()) LuaData[key] = value;
  }

  Religion* GetReligion(int school) const { return SchoolReligion.get(school); }
  Religion* GetOrAddReligion(int school);
  void RemoveReligion(int school) { SchoolReligion.Remove(school); }
  int get_UnbelieverCount() const;
  int GetRegionSchool() const;  // with the most believers, if these are 40 percent; 0: none
  int GetStability() const { return Disaster && Disaster->def ? disasterStability() : Stability; }
  int AddStability(int add);
  void SetSchoolRAttractive(int school, int value);
  void AddSchoolRAttractive(int school, int add);
  void AddSchoolRPopulation(int school, int add);

 private:
  int disasterStability() const;
  void changed() const;
};

class MovingMember : public Object {
  GAME_CLASS(MovingMember, RECORD)
 public:
  int NpcId = 0;
  Str From;
  Str To;
  float Dur = 0;
  float Need = 0;
};

}  // namespace Tolvaran
