/*
 * Holds the settings of the outer world as plain records read from XML: regions and their points,
 * buildings, disasters and policies. Definitions refer to one another by name, as a region names
 * its first hall and a build its type and its upgrade. OutspreadMgr resolves such names when they
 * are needed, and an unknown one gives null, so users have to test for it. Nested records such as
 * costs and conditions hang on a Ref that may be null, which the building code takes as no demand.
 * Fields with DEFAULT start as UNSET, which keeps a value left out apart from one that was
 * written.
 */
#pragma once
// What the regions of the outer world are made of: Settings/Outspread.
#include "core/text/convert.h"
#include "defs/def_base.h"

namespace Tolvaran {

// Only declared here. An enum class has int beneath it unless told otherwise, so it can serve as a
// field type before its values are known; code that names the values includes outs_build_type.h.
enum class OutsBuildType;

class OutspreadBuildMaterial : public Object {
  GAME_CLASS(OutspreadBuildMaterial, RECORD)
 public:
  XML("@ItemName") Str ItemName;
  XML("@Count") int Count = 0;

  // Rounds up, so a count above 0 never becomes free at a scale above 0: 3 at scale 0.5 is 1.5 and
  // costs 2.
  int CountAt(float scale) const { return int(std::ceil(float(Count) * scale)); }
  int get_RealCostCount() const;  // before the sect's own reductions
};
// One form of price shared by builds, skills, supervision and the daily cost of a policy. Items
// stand in Mats; the other fields are plain amounts, 0 when left out.
class OutspreadCost : public Object {
  GAME_CLASS(OutspreadCost, RECORD)
 public:
  List<Ref<OutspreadBuildMaterial>> Mats;
  DEFAULT(0) int Faith = UNSET;
  DEFAULT(0) int Stability = UNSET;
  DEFAULT(0) int Population = UNSET;
  DEFAULT(0) int Influence = UNSET;
};

// --- Regions and their points ---

class OutspreadPointLinkPlace : public Object {
  // The place of an entry in a region's list is the slot number of the build on that point, so the
  // order of the list matters. Point is the name that GetPointDef looks up.
  GAME_CLASS(OutspreadPointLinkPlace)
 public:
  XML("@Point") Str Point;
  XML("@Place") Str Place;
};
class OutspreadRegionProduct : public Object {
  GAME_CLASS(OutspreadRegionProduct)
 public:
  XML("@Type") Str Type;
  XML("@Product") Str Product;
  XML("@Count") int Count = 0;
};
class OutspreadRegionStartReligion : public Object {
  GAME_CLASS(OutspreadRegionStartReligion)
 public:
  // Above 0 it is a sect whose relation to the player suffers when the region is opened;
  // OpenupRegion skips it if it has submitted.
  XML("@School") int School = 0;
  XML("@Attractive") int Attractive = 0;
  XML("@Population") Str population;  // what is no number counts as 0

  int get_Population() const { return toValue<int>(population, 0); }
};
class OutspreadRegionAttractiveSource : public Object {
  GAME_CLASS(OutspreadRegionAttractiveSource)
 public:
  DEFAULT(0) int DaySub = UNSET;
  DEFAULT(0) int MaxR = UNSET;
  DEFAULT(0) float DistanceScale = UNSET;
};
class OutspreadRegionSuprvise : public Object {
  GAME_CLASS(OutspreadRegionSuprvise)
 public:
  Ref<OutspreadCost> Cost;
  DEFAULT(0) float NeedPercent = UNSET;
  DEFAULT(0) float NeedDay = UNSET;
  DEFAULT(0) float IntervalDay = UNSET;
  List<Str> Stories;
};
// Population, Stability and Religions are only what a region starts with. OpenupRegion copies them
// into the saved region, and from then on that copy changes, not the definition.
class OutspreadRegionDef : public InheritDefBase {
  GAME_CLASS(OutspreadRegionDef)
 public:
  Str DisplayName;
  Str Icon;
  Str Desc;
  Str Type;
  // The element in the file is called Landform, in the singular. A build's condition names one
  // landform and is met if it is among these.
  XML("Landform") List<Str> Landforms;
  Str ClickPlace;  // stands for the region on the map of the world
  // Its Cost is also the price of opening the region, and OpenupRegion puts it into the hall's
  // slot.
  Str FirstHall;
  // Unlocked for as long as the region has a faith NPC; left empty, no policy hangs on it.
  Str FaithNpcPolicy;
  // Slots for point builds are numbered by position in this list, starting at 0.
  XML("Point") List<Ref<OutspreadPointLinkPlace>> Points;
  List<Ref<OutspreadRegionProduct>> BasicProduct;
  List<Ref<OutspreadRegionProduct>> AdvanceProduct;
  DEFAULT(0) int Population = UNSET;
  DEFAULT(0) int Stability = UNSET;
  List<Ref<OutspreadRegionStartReligion>> Religions;
  Ref<OutspreadRegionAttractiveSource> AttractiveSource;
  Ref<OutspreadRegionSuprvise> Suprivise;

  int GetRegionSchool() const;                                                // that leads it at first
  List<Ref<OutspreadRegionProduct>> GetBasicProducts(const Str& type) const;  // null if there are none
  List<Ref<OutspreadRegionProduct>> GetAdvProducts(const Str& type) const;
};
class OutspreadPointDef : public InheritDefBase {
  GAME_CLASS(OutspreadPointDef)
 public:
  Str DisplayName;
  Str Icon;
  Str Desc;
  XML("Product") List<Ref<OutspreadRegionProduct>> Products;
  XML("AdvanceProduct") List<Ref<OutspreadRegionProduct>> AdvanceProducts;
  // A build that asks for symbols fits only if all of them are found here; further symbols do no
  // harm.
  List<Str> BuildSymbols;

  List<Ref<OutspreadRegionProduct>> GetProducts(const Str& type) const;  // null if there are none
  List<Ref<OutspreadRegionProduct>> GetAdvProducts(const Str& type) const;
};
class OutspreadLandformDef : public InheritDefBase {
  GAME_CLASS(OutspreadLandformDef)
 public:
  Str DisplayName;
  Str Icon;
  Str Desc;
};
class OutspreadProductDef : public InheritDefBase {
  GAME_CLASS(OutspreadProductDef)
 public:
  DEFAULT(0) float Influence = UNSET;
  XML_FLAT XML_ITEM("li") List<Str> Products;
};

// Who holds one of the parts that the map of the world is cut into.
class WorldRegionInfo : public Object {
  GAME_CLASS(WorldRegionInfo)
 public:
  int School = 0;
  Str Region;
};

// --- Buildings ---

class OutspreadBuildTypeDef : public InheritDefBase {
  GAME_CLASS(OutspreadBuildTypeDef)
 public:
  // Counted over all regions, standing builds and orders together, while RegionLimit counts within
  // one. The default of 9999 is in effect no limit.
  DEFAULT(9999) int GlobalLimit = UNSET;
  DEFAULT(9999) int RegionLimit = UNSET;
  // Has to match the kind of slot a build is ordered for, or CanAdd_WithErrorCode answers
  // WrongSlot.
  OutsBuildType Type = {};
};
class OutspreadBuildCondition : public Object {
  GAME_CLASS(OutspreadBuildCondition)
 public:
  // Empty means that any landform will do.
  Str Landform;
  // Believers of the player's own sect that the region must have, not its inhabitants.
  DEFAULT(0) int Population = UNSET;
  // Looked at only for builds on points, where the point has to bear all of them.
  List<Str> Symbols;
};
// Trouble during construction: while the order waits, WaitingBuildUpdate draws one of the stories
// each time the interval is over.
class OutspreadBuildCurb : public Object {
  GAME_CLASS(OutspreadBuildCurb)
 public:
  List<Str> Stories;
  // Measured on the world's clock, the same one that FinishTime is set by.
  float IntervalSec = 0;
};
// What is saved is what a build gives for as long as it stands.
class OutspreadBuildDef : public InheritDefBase {
  GAME_CLASS(OutspreadBuildDef)
 public:
  Str DisplayName;
  Str Desc;
  Str Effect;
  Str Icon;
  // Names the OutspreadBuildTypeDef that gives the kind of slot and the limits. A build whose type
  // is unknown cannot be ordered.
  Str BuildType;
  DEFAULT(0) int Secret = UNSET;
  DEFAULT(0) int Base = UNSET;  // above 0: known from the start
  List<Str> ProductTypes;       // by level
  // Above 0, SetBuild neither clears nor replaces the build. UpgradeBuild does not look at it, and
  // ResetRegion removes the build all the same.
  DEFAULT(0) int Immortal = UNSET;
  Ref<OutspreadBuildCondition> BuildCondition;
  // Charged when the build is ordered, not when it is finished, and copied into the order for a
  // later refund.
  Ref<OutspreadCost> Cost;
  Ref<OutspreadBuildCurb> Curb;
  // Multiplied by DaySeconds for the waiting time; below 1 the build stands at once.
  DEFAULT(0) int BuildDay = UNSET;
  DEFAULT(0) int NeedUnlock = UNSET;
  SAVED DEFAULT(0) int MaxFaith = UNSET;
  // Name of the build that UpgradeBuild orders for the same slot. If it leads to no definition,
  // there is no upgrade.
  Str Upgrade;
  SAVED DEFAULT(0) int UnlockRegionBuild = UNSET;
  SAVED DEFAULT(0) int UnlockPointBuild = UNSET;
  SAVED DEFAULT(0) int UnlockWonder = UNSET;
  SAVED DEFAULT(0) int FaithCollectLevel = UNSET;
  DEFAULT(0) int MainLevel = UNSET;
  SAVED DEFAULT(0) int MaxMemberCount = UNSET;
  SAVED DEFAULT(0) int MaxStorageSize = UNSET;
  Str BuildInFightMap;
  SAVED DEFAULT(0) float BuildCostReduce = UNSET;
  DEFAULT(0) int FreePuppet = UNSET;
  SAVED DEFAULT(0) float BuyPriceReduce = UNSET;
  SAVED DEFAULT(0) int GodCityArea = UNSET;
  SAVED DEFAULT(0) float ZhenStability = UNSET;
  SAVED DEFAULT(0) int FriendPoint = UNSET;
  SAVED DEFAULT(0) float FaithSpeed = UNSET;
  SAVED DEFAULT(0) float AttractiveAdd = UNSET;
  SAVED DEFAULT(0) float HumanAdd = UNSET;
  SAVED DEFAULT(0) int KnowLike = UNSET;
  SAVED Str World;
  // Builds opened for one region; the next field is for all regions. IsBuildUnlock accepts either.
  SAVED List<Str> UnlockBuild;
  SAVED List<Str> UnlockBuildGlobal;
  SAVED List<Str> UnlockPolicy;
  SAVED List<Str> UnlockPolicyGlobal;
  SAVED List<Str> UnlockSkill;
  SAVED XML_FLAT XML_ITEM("BanDisaster") List<Str> BanDisaster;
  SAVED List<Str> Stories;

  Str GetProductType(int level) const;
};
class OutspreadBuildSkillDef : public InheritDefBase {
  GAME_CLASS(OutspreadBuildSkillDef)
 public:
  DEFAULT(0) float CD = UNSET;
  Str Lua;
  Str Icon;
  Str DisplayName;
  Str Desc;
  Ref<OutspreadCost> Cost;
};

// --- Disasters and policies ---

class OutspreadDisasterAid : public Object {
  GAME_CLASS(OutspreadDisasterAid)
 public:
  XML("@Item") Str Item;
  XML("@Count") int Count = 0;
};
class OutspreadDisasterDef : public InheritDefBase {
  GAME_CLASS(OutspreadDisasterDef)
 public:
  DEFAULT(0) int SecretId = UNSET;
  Str DisplayName;
  Str Icon;
  Str Desc;
  DEFAULT(0) int DurationDay = UNSET;
  DEFAULT(0) float IntervalDay = UNSET;
  Str SymbioticPolicy;
  List<Str> Stories;
  List<Str> PlaceStoris;
  Str FinishStory;
  Str SolveStory;
  Ref<OutspreadDisasterAid> Aid;
  // Unlike its neighbours this does not fall back to 0: a disaster that leaves it out gets -50.
  DEFAULT(-50) int OverrideStabilty = UNSET;
  DEFAULT(0) int StartYearDay = UNSET;
  DEFAULT(0) int StopYearDay = UNSET;
};
class OutspreadDisasterTrigger : public Object {
  GAME_CLASS(OutspreadDisasterTrigger)
 public:
  XML("@Region") Str Region;
  XML("@Disaster") Str Disaster;
  XML("@Rate") float Rate = 0;
  XML("@StartYearDay") int StartYearDay = 0;
  XML("@StopYearDay") int StopYearDay = 0;
};
// Rests on NameDefBase, and Max starts at a plain 0 instead of UNSET, so a value left out cannot
// be told from a written 0.
class OutspreadDisasterTriggerDef : public NameDefBase {
  GAME_CLASS(OutspreadDisasterTriggerDef)
 public:
  int Max = 0;
  List<Ref<OutspreadDisasterTrigger>> Events;
};
class OutspreadPolicyStory : public Object {
  GAME_CLASS(OutspreadPolicyStory)
 public:
  XML("@Story") Str Story;
  XML("@WaitSec") float WaitSec = 0;
  XML("@Weight") int Weight = 0;
};
class OutspreadLevelPolicyStory : public Object {
  GAME_CLASS(OutspreadLevelPolicyStory)
 public:
  XML_FLAT XML_ITEM("li") List<Ref<OutspreadPolicyStory>> Stories;
};
class OutspreadFocus : public Object {
  GAME_CLASS(OutspreadFocus)
 public:
  float IntervalDay = 0;
  float CostScale = 0;
};
class OutspreadPolicyDailyEffect : public Object {
  GAME_CLASS(OutspreadPolicyDailyEffect)
 public:
  DEFAULT(0) int DisasterAid = UNSET;
};
class OutspreadPolicyDef : public InheritDefBase {
  GAME_CLASS(OutspreadPolicyDef)
 public:
  Str DisplayName;
  Str Desc;
  Str Icon;
  DEFAULT(0) int Base = UNSET;
  Str Product;
  // A list of lists: the outer one goes by level, and each of its entries holds the stories for
  // that level.
  XML_ITEM("Stories") List<Ref<OutspreadLevelPolicyStory>> LevelStories;
  // Kept as text, since it has no value until the number of regions is put in for k.
  Str IntervalDay;  // an expression of k, the regions with this policy
  Ref<OutspreadCost> CostPerDay;
  Ref<OutspreadFocus> Focus;
  Ref<OutspreadPolicyDailyEffect> DEffect;
  DEFAULT(0) int NoSupervise = UNSET;
};
class OutspreadPolicyStoryDef : public NameDefBase {
  GAME_CLASS(OutspreadPolicyStoryDef)
 public:
  Str DisplayName;
  Str Desc;
  Str Story;
  int ReligionNeed = 0;
};
class OutspreadGoDef : public NameDefBase {
  GAME_CLASS(OutspreadGoDef)
 public:
  double IntervalSec = 0;
  List<Str> Stories;
};

// --- Files ---

class OutspreadRegionDefs : public Object {
  GAME_CLASS(OutspreadRegionDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadRegionDef>> Defs;
};
class OutspreadPolicyDefs : public Object {
  GAME_CLASS(OutspreadPolicyDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadPolicyDef>> Defs;
};
class OutspreadPointDefs : public Object {
  GAME_CLASS(OutspreadPointDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadPointDef>> Defs;
};
class OutspreadDisasterDefs : public Object {
  GAME_CLASS(OutspreadDisasterDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadDisasterDef>> Defs;
};
class OutspreadProductDefs : public Object {
  GAME_CLASS(OutspreadProductDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadProductDef>> Defs;
};
class OutspreadLandformDefs : public Object {
  GAME_CLASS(OutspreadLandformDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadLandformDef>> Defs;
};
class OutspreadBuildTypeDefs : public Object {
  GAME_CLASS(OutspreadBuildTypeDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadBuildTypeDef>> Defs;
};
// A build that is in none of the loaded files is unknown to GetBuildDef. Orders for it then stay
// waiting until it returns or something else is wanted in the slot.
class OutspreadBuildDefs : public Object {
  GAME_CLASS(OutspreadBuildDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadBuildDef>> Defs;
};
class OutspreadBuildSkillDefs : public Object {
  GAME_CLASS(OutspreadBuildSkillDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadBuildSkillDef>> Defs;
};
// This class and the two after it hold definitions that rest on NameDefBase; the layout of the
// file is the same.
class OutspreadDisasterTriggerDefs : public Object {
  GAME_CLASS(OutspreadDisasterTriggerDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadDisasterTriggerDef>> Defs;
};
class OutspreadPolicyStoryDefs : public Object {
  GAME_CLASS(OutspreadPolicyStoryDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadPolicyStoryDef>> Defs;
};
class OutspreadGoDefs : public Object {
  GAME_CLASS(OutspreadGoDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<OutspreadGoDef>> Defs;
};

}  // namespace Tolvaran
