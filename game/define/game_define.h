/*
 * Gathers the fixed data of the game behind one class name: constants, tables defined in .cpp
 * files, and helpers that read them. A number often passes through two look-ups: GetValueByMap
 * turns a score into a step or rank, and that result is then the key or index for a text, colour
 * or factor. RandomByMap instead treats a table's values as weights and draws a key. The data is
 * const except for the scratch members at the end, which tips and stories share, so one use has to
 * finish before the next begins.
 */
#pragma once
// Numbers, words and colours of the whole game, and small rules that rest on them.
// Tables stand in the order of the files game_define_*.cpp. Their texts change to the player's language when it is set.
// "Steps" tables go from the highest threshold down and are read with GetValueByMap.
#include "core/random/math_util.h"
#include "game/game_time.h"

namespace Tolvaran {

// Names alone are enough here, since the declarations below use these types through pointers,
// references or containers. Code that reaches into such an object has to include its own header as
// well.
class AreaRoom;
class BuildingData;
class BuildingThing;
class DamageInfo;
class ItemCostData;
class Map;
class Npc;
class NpcBackstoryData;
class NpcDamagePackUnit;
class Thing;
class ThingBeMadeData;
class ThingDef;
// An enum class declared without a base has int beneath it, so these can be passed, cast and
// stored although their enumerators are unknown here. That is why defaults below read {} and not a
// name: {} is the value 0. An enum given another base in its own header must be declared here with
// the same base, or the two declarations clash.
enum class CustItemType;
enum class DLC;
enum class NpcBiographyKind;
enum class eTileFlags;
enum class g_emBehaviourWorkKind;
enum class g_emBodyPartKind;
enum class g_emBodyPractice_Property;
enum class g_emBuildingState;
enum class g_emChineseTime;
enum class g_emElementKind;
enum class g_emElementRelation;
enum class g_emEquipType;
enum class g_emEsotericaType;
enum class g_emFengshuiItemLocal;
enum class g_emFengshuiRank;
enum class g_emGongKind;
enum class g_emGongStageLevel;
enum class g_emItemKind;
enum class g_emItemLable;
enum class g_emJHNpcDataType;
enum class g_emJHNpc_Feature;
enum class g_emMindStateLevel;
enum class g_emNpcBasePropertyType;
enum class g_emNpcRichLable;
enum class g_emNpcSex;
enum class g_emNpcSkillType;
enum class g_emPlantWitherReason;
enum class g_emPracticeBehaviourKind;
enum class g_emPracticeResourceType;
enum class g_emPrestigeRank;
enum class g_emProduceKind;
enum class g_emRoomKind;
enum class g_emSchoolLevel;
enum class g_emSchoolRelationRank;
enum class g_emSuperPartEquptKind;
enum class g_emThingDir;
enum class g_emTimePlanning;
enum class g_emWeaponKind;

// Apart from the nested record types it holds static members, so it is used as GameDefine::Name
// without an object. A new table needs two edits: the declaration here and the definition in a
// .cpp.
class GameDefine : public Object {
  GAME_CLASS(GameDefine)
 public:
  using RandomType = GMathUtl::RandomType;
  // Only an alias: to the compiler Steps<int> is the same as Dict<float, int>, so nothing checks
  // that the keys really go downwards.
  template <class V>
  using Steps = Dict<float, V>;
  using Elements = Dict<g_emElementKind, g_emElementKind>;

  // A stage of mind of those who strive for godhood.
  class MindStateLevel2Logic : public Object {
    GAME_CLASS(MindStateLevel2Logic)
   public:
    g_emGongStageLevel Stage = {};  // needed to go on; None: any
    // Has a {0:N1} slot for a number of days and must be formatted before it is shown. The last
    // level, which can't be passed, has plain text without a slot.
    Str BrokenDesc;
    // Grows with the level, from 1000 at Lv0 to 2000000 at Lv6.
    int SafePopulation = 0;
    Str Display;
    Str SpeedDesc;
    // A hex code such as #33CC00, kept as text.
    Str Color;
  };
  class ObsessionMindData : public Object {
    GAME_CLASS(ObsessionMindData)
   public:
    int ID = 0;
    Str Name;
    List<int> Count;  // by level
    Str Desc;
    Str ConDesc;
    Str Modifier;
  };
  class RoomKindData : public Object {
    GAME_CLASS(RoomKindData)
   public:
    Str Name;
    g_emThingDir Dir = {};  // where it should face
    Str Desc;
  };
  class ValueToSymbolStepValue : public Object {
    GAME_CLASS(ValueToSymbolStepValue)
   public:
    static constexpr float LsStep = 0.001352f;
    static constexpr float Ls_WeatherStep = 0.0012f;
    // Equal to Ls_WeatherStep but a constant of its own: changing one leaves the other alone.
    static constexpr float Ls_SeasonStep = 0.0012f;
    static constexpr float Ls_AreaElemStep = 0.0004f;
    static constexpr float Ls_JiaoGanIncreaseStep = 0.00096f;
  };
  // Match comes first and so is 0, the value a variable of this type gets from {}.
  enum class ZhenNodeSlotMatchType { Match, MathWithoutEffect, Special };

  // -- Looking up and drawing

  // What belongs to the highest threshold that x reaches; below all of them the last.
  template <class K, class V>
  static V GetValueByMap(const Dict<K, V>& valuemap, std::type_identity_t<K> x) {
    // Stays V{} only if the map is empty, so an empty table gives 0 or a default-made object, not
    // an error. The type_identity_t in the signature keeps x out of template deduction: K comes
    // from the map alone, and an int can be passed for float keys.
    V last{};
    // Goes in the map's own order, so the order of the rows decides the result. In
    // MoodComplexity2Rate, {200, 0}, {100, 3}, {50, 6}, {10, 9}, {0, 12}, an x of 75 passes 200
    // and 100 and returns 6 at 50. Were the rows written upwards, the 0 row would match first and
    // 75 would give 12.
    for (auto& [threshold, value] : valuemap) {
      // A threshold belongs to its own step: in the same table 100 gives 3 and 99 gives 6.
      if (threshold <= x) return value;
      // Remembered for an x below all thresholds: -3 passes the five rows without a match and ends
      // with 12, the value of the lowest one. A NaN ends there too, as its comparisons are all
      // false.
      last = value;
    }
    return last;
  }
  static Value GetValueByMap(const Value& valuemap, float x);  // for scripts, which see no templates
  // The same, but sliding from one threshold to the next.
  static float GetLinearValueByMap(const Steps<float>& map, float v);
  // A key by weight. A total above the sum of the weights leaves a chance of none.
  template <class K, class V, class F>
  static K RandomByMap(const Dict<K, V>& map, F t2v, float tol = 0, RandomType randomType = {}) {
    // A tol of 0 means the plain sum of the weights. t2v then runs in this pass and again in the
    // drawing loop, so it must give the same weight for the same value both times and have no side
    // effects.
    if (tol == 0)
      for (auto& [key, value] : map) tol += t2v(value);
    // The draw is a point on a line from 0 to tol, where each key owns a stretch as long as its
    // weight. With weights 1, 3 and 6 the line ends at 10; a draw of 3.5 lies beyond the first
    // key's 1 but within 1 + 3 = 4, so the second key wins.
    float rest = drawUpTo(tol, randomType), sum = 0;
    for (auto& [key, value] : map) {
      sum += t2v(value);
      // With >= a draw of exactly the full sum still finds the last key. Both loops add the
      // weights in the same order, so the two totals agree.
      if (sum >= rest) return key;
    }
    // Reached if the map is empty or the draw lies beyond the weights: with a sum of 10 and a tol
    // of 40, draws above 10 end here. K{} is 0 for an int or enum key, so a caller who passes a
    // larger tol must not use 0 as a real key, or can't tell it from none.
    return K{};
  }
  // A script brings a table whose types are unknown here, so the weight function takes a Value and
  // is an Fn object, not a template parameter.
  static Value RandomByMap(const Value& map, const Fn<float(Value)>& t2v, float tol = 0, RandomType randomType = {});

  // -- Words

  static Str GetGongStageLevelTxt(g_emGongStageLevel l, g_emGongKind gkind = {});
  static Str GetSkillName(g_emNpcSkillType type, bool disciple = false, g_emGongKind gkind = {});
  static Str GetSkillDesc(g_emNpcSkillType type, bool disciple = false, g_emGongKind gkind = {});
  static Str GetSkillDesc(g_emNpcSkillType type, Npc* npc);
  static Str GetSkillIcon(g_emNpcSkillType type, bool disciple = false, g_emGongKind gkind = {});
  static Str GetSkillLevelDes(int l);
  // The enum's number is the position in functiontxt, so list and enum have to change together: a
  // property put in the middle of the enum shifts the names of those after it.
  static Str GetBasePropertyName(g_emNpcBasePropertyType type) { return functiontxt[int(type)]; }
  static Str GetWorkName(g_emBehaviourWorkKind work, bool disciple = false);
  static bool HasItemLalbeName(g_emItemLable lable) { return ItemLabletxt.ContainsKey(lable); }
  // Expects the label to be in the table. For a label that may have no text, ask HasItemLalbeName
  // first.
  static Str GetItemLalbeName(g_emItemLable lable) { return ItemLabletxt.at(lable); }
  // Second half of a chain: Time2ChineseTime turns an hour into the enum, whose number is the
  // position in ChineseTimeTxt.
  static Str ChineseTime2Txt(g_emChineseTime t) { return ChineseTimeTxt[int(t)]; }
  static Str GetEsotericaTypeStr(g_emEsotericaType type) { return EsotericaTypeStr.get(type); }
  static Str RandomTalk();
  static Str GetMindStateLevelString(g_emMindStateLevel cur, g_emMindStateLevel max);
  static Str FishScaleTitle(float scale);
  static Str FishCountTitle(float count);
  static Str GetOutsAttractiveTxt(int Attractive);
  static Str GetBuildingTerrainTip(BuildingData* data);
  static Str GetInfluenceDes();
  static Str GetInfluenceIcon() { return "res/Sprs/object/object_zhengzhi01"; }
  static Str GetCustItemTypeName(CustItemType type);
  static Str GetNpcBiographyTypeStr(int type);
  static Str GetBuildStateStr(g_emBuildingState state);
  static Str GetDrawFuLevelDes(int level);
  static Str GetPopulationAddDes(int populationAdd);
  static Str GetWitherReason(g_emPlantWitherReason s);
  static Str JoinName(const List<Str>& strs);

  static Color GetElementColor(g_emElementKind kind);
  // Three rates share a colour: 0 to 2 take the first, 7 takes 7 / 3 = 2, the third, and 24 or
  // more the ninth. The clamp also sends negative rates to the first. RateColors therefore needs
  // at least nine entries.
  static Color GetRateColor(int rate) { return RateColors[std::clamp(rate / 3, 0, 8)]; }
  static Str BindUBBColor(const Color& c, const Str& s);
  static Str BindUBBColor(const Str& c, const Str& s);
  static Str ValueToSymbol(float value, float step, int max);

  static g_emChineseTime Time2ChineseTime(float hour);
  // A shift for display: year 1 is shown as 247. Sums and comparisons between years should stay
  // with the unshifted number.
  static int GetDisplayYear(int year) { return year + 246; }
  static Str Time2String(float t, bool justday = false);
  HIDDEN static float wholeHours(float seconds);  // 0: it's told in days
  HIDDEN static bool tellsHours();                // not seconds: in languages with spaces between words

  // Lines that gather while a tip is computed.
  static void SetTempDescOpen(bool open) { TempDescOpen = open; }
  static void AddTempDescLine(const Str& txt);
  // Empties the text but leaves TempDescOpen as it is, and SetTempDescOpen in turn keeps old
  // lines. A new tip therefore needs both: clear what the last one left, open, compute, read
  // TempDesc, then close.
  static void ClearTempDesc() { TempDesc = nullptr; }

  // What something costs and where it comes from.
  static Str GetItemCostDataName(ItemCostData* itemdata);
  static Str GetStuffFrom(g_emItemLable lable);
  static Str GetBackStoryLogicDesc(NpcBackstoryData* story);
  static Str GetBeMadeTip(ThingBeMadeData* data, ThingDef* tDef, int needCount, Out<bool> canMade);
  static Str GetBeMadeTip(ThingBeMadeData* data);
  static bool GetCanMade(ThingBeMadeData* data, OrNull<ThingDef> tDef, int needCount);

  // -- Stories: [NAME], [HE], [TXT] and the like get their words.

  static Str GetFixedStory(const Str& npcname, g_emNpcSex sex, const Str& txt, const Str& npcname2 = nullptr,
                           g_emNpcSex sex2 = {}, const Str& extxt = nullptr, const Dict<Str, Str>& extxts = nullptr,
                           const Str& time = nullptr, const Str& weathername = nullptr, const Str& tname = nullptr);
  static Str GetFixedStory(OrNull<Npc> npc, const Str& txt, Thing* thing2 = nullptr, const Str& extxt = nullptr,
                           const Dict<Str, Str>& extxts = nullptr);
  // Words given here outlast a single story, because they go to the shared TempFixedDec. Clear
  // them once the story is done, or they are still there for the next one.
  static void AddFixedStoryTempDic(const Str& name, const Str& v);
  // Empties the dictionary for the whole program, including words that another caller has put in
  // for a story not yet told.
  static void ClearFixedStoryTempDic() { TempFixedDec.Clear(); }
  // One of several paths separated by ";", by its index; -1 draws one.
  static Str GetFixedPath(const Str& path, int index = -1);
  // Hands back the index of its pick, with which GetFixedPath can be asked for the same variant
  // again.
  static Str RandomFixedPath(const Str& path, Out<int> index);

  // -- Rules about people

  static NpcDamagePackUnit* RandomDamagePackFromList(const List<Ref<NpcDamagePackUnit>>& damages);
  static void RandomDamage(OrNull<Npc> npc, const List<Ref<NpcDamagePackUnit>>& damages, float basep = 1,
                           const Str& from = nullptr, bool fight = false, float happenoffset = 1,
                           DamageInfo* info = nullptr);
  static void AddDamage2Npc(Npc* npc, NpcDamagePackUnit* damage, float basep = 1, const Str& from = nullptr,
                            bool fight = false, DamageInfo* info = nullptr);
  static bool CanSee(Npc* who, Npc* target);
  static bool CanSee(Vec3 fpos, Vec3 tpos);
  static bool CanSee(int fkey, int tkey);
  // 0: no, 1: nobody of the other sex owns it, 2: with a spouse, 3: with a lover
  static int CanShareThisBed(BuildingThing* bed, Npc* npc);
  static bool CanShareThisRoom(AreaRoom* room, Npc* npc, const Fn<void(int, Npc*)>& cannotShare = nullptr);
  static g_emGongStageLevel GetGongStageLevel(int level);
  // The power is the bare number of the stage, so levels within one stage are equally strong here.
  // Renumbering g_emGongStageLevel changes the power as well as the names.
  static int GetNpcGongPower(int glevel) { return int(GetGongStageLevel(glevel)); }
  // The way back from GetGongStageLevel: several levels can map to one stage, so a level has to be
  // drawn.
  static int RandomGLevelFromGongLevel(g_emGongStageLevel level, RandomType t = {});
  static g_emGongStageLevel PowerLevel2MaxGongLevel(int powerlevel);
  static float GetValueFromSting(const Str& txt, Npc* npc);
  static float GetScaledZhuJiCost();
  // Interface values are a tenth of the stored ones: 85 is shown as 8.5. The result is for display
  // and should not be written back as a potential.
  static float Potential2UiValue(float fPotential) { return fPotential / 10; }
  static int GetSchoolMaxNpc(g_emSchoolLevel level);
  static int GetSchoolMaxDNpc(g_emSchoolLevel level);
  static bool CheckLableHasQuality(g_emItemLable lable) { return sLableHasQ.Contains(lable); }
  static float GetNpcBiographyRate(NpcBiographyKind type);

  // -- Elements and fengshui

  // Turned round while the world's five elements are inverted.
  static Elements get_ElementBornMap();
  // Ask again each time instead of keeping the result: after the world's elements are inverted or
  // turned back, a kept map would tell the old relations.
  static Elements get_ReverseElementBornMap();
  static Elements get_ElementContraryMap();
  static Elements get_ReverseElementContraryMap();
  static g_emElementRelation CheckElementRelation(g_emElementKind f, g_emElementKind over);
  // Buildings, rooms and sects have a threshold table each, so a score must be ranked by the
  // function of its own kind. A score below all thresholds gets the rank in the table's last row.
  static g_emFengshuiRank GetBuildingFengshui(float l) { return GetValueByMap(BuildingFengShuiRankMap, l); }
  static g_emFengshuiRank GetRoomFengshui(float l) { return GetValueByMap(RoomFengShuiRankMap, l); }
  static g_emFengshuiRank GetSchoollFengshui(float l) { return GetValueByMap(SchoolShuiRankMap, l); }

  // -- Places, formations, items

  static List<g_emEquipType> get_AtkFabaoEquipTypes();
  static bool IsAtkFabaoType(g_emEquipType type);
  static float GetBuildingLODScale(int lod);
  static float GetPlantLODScale(int lod);
  static float GetItemLODScale(int lod);
  static eTileFlags Dir2TileFlag(g_emThingDir dir);
  // The next cell that way, or 0.
  static int GetNextKey(Map* map, int key, int x, int y, bool checkwalkable = true);
  static int GetNextKey(OrNull<Npc> npc, bool checkwalkable = true);
  static int RotateZhenSlotPos(int baseSlotPos, int rot);
  // Slots that face each other add up to 5: 0 meets 5, 1 meets 4, 2 meets 3. Applying it twice
  // leads back to the start. The position must lie in 0 to 5; a 6 would give -1.
  static int GetConnectZhenSlotPos(int slotPos) { return 5 - slotPos; }
  static int GetZhenSlotRot(int fromPos, int toPos);
  static Str GetCustItemParent(CustItemType type, g_emItemLable lable, g_emWeaponKind kind);
  static List<DLC> get_AllDlcs();

  // The language was set: tables speak it.
  HIDDEN static void translateTexts();

  // -- Time, world, files

  static constexpr int GAME_FPS = 15;
  // One fifteenth, written out by hand. It has to be changed together with GAME_FPS, as neither is
  // computed from the other.
  static constexpr float GAME_DT = 0.06666667f;
  // Follows DaySeconds, while HOUR_SECOND and MINUTE_SECOND are plain numbers. If the length of
  // the day changes, those two have to be adjusted by hand.
  static constexpr float DAY_SECOND = DaySeconds;
  static constexpr float HOUR_SECOND = 25;
  // HOUR_SECOND divided by 60: 25 / 60 = 0.41666...
  static constexpr float MINUTE_SECOND = 0.41666666f;
  static constexpr int AUTOSAVE_COUNT = 5;
  static constexpr float AUTOSAVE_TIME = 900;
  static constexpr float HARD_AUTOSAVE_TIME = 1200;
  static constexpr float SAVEFILE_VNEED = 0.95f;
  static constexpr float Mod_Valid = 0.95f;
  static constexpr int OLD_SCHOOLID = 1000000;
  static constexpr int MAX_WALKABLE_COST = 100;
  static constexpr float FOGBACK_SECOND = 1800;
  static constexpr float MAX_SONW_NEED = 1200;
  static constexpr float SNOW_TEMPLATE = 1.0f;
  static constexpr float SNOW_AUTO_TEMPLATE = -40;
  static constexpr float LINGDATA_UPDATE = 16;
  static constexpr float MSG_KEEP_TIME = 120;
  static constexpr float MAPEXPLORSSTAYTIME = 120;
  static constexpr int EVENTID_NEWMASTER = 10003;
  static constexpr int EVENTID_NOMASTER = 10004;
  static constexpr int EVENTID_JOINER = 10005;
  static constexpr int EVENTID_ENEMY = 10017;
  // From here on many members are only declared; their values are built in .cpp files at start-up.
  // C++ sets no order for that between files, so the initialiser of a global object in another
  // file can't count on these tables being filled. Inside functions called after start-up they are
  // ready.
  static const List<int> MAPSIZES;
  static const List<Str> sessontxt;
  static const List<Str> ChineseTimeTxt;
  static const Dict<g_emTimePlanning, Str> TimePlanTxt;

  // -- Skills and properties

  static constexpr int MAX_SKILLLEVEL = 20;
  static constexpr int LEAD_EXPERIENCEPOINT = 5;
  static constexpr int NPCHOTPOINT_CLICK = 5;
  static constexpr int NPCHOTPOINT_LOOK = 1;
  static constexpr float NORMALWORK_VALUE = 24;
  static constexpr float JOB_CARRYWATER_COUNT = 60;
  static constexpr float NPC_STOPCHECK_TIME = 3;
  // Names, icons and descriptions are lists, where the position is the only key. A new skill has
  // to go in at the same place in each of them, or a skill shows the name of one and the icon of
  // another.
  static const List<Str> skilltxtBodyDisciple;
  static const List<Str> skilltxtDisciple;
  static const List<Str> skilltxt;
  static const List<Str> skilliconBodyDisciple;
  static const List<Str> skilliconDisciple;
  static const List<Str> skillicon;
  static const List<Str> skillDescBodyDisciple;
  static const List<Str> skillDescDisciple;
  static const List<Str> skillDesc;
  static const List<g_emNpcSkillType> noexp;
  static const List<g_emNpcSkillType> Dnoexp;
  static const List<Str> functiontxt;
  static const List<Str> BasePDesc;

  // -- Work

  static const Dict<g_emBehaviourWorkKind, Str> workBehaviourtxt;
  static const Dict<g_emBehaviourWorkKind, Str> workBehaviourDesc;
  static const Dict<g_emBehaviourWorkKind, g_emNpcSkillType> BehaviourLinkSkill;
  // Chains with BehaviourLinkSkill: a kind of produce leads to its work, and the work to the skill
  // behind it.
  static const Dict<g_emProduceKind, g_emBehaviourWorkKind> ProdeceLinkWork;

  // -- Items

  static const Dict<g_emItemLable, Str> ItemLabletxt;
  static const Dict<g_emItemKind, List<g_emItemLable>> ItemKindLinkLables;
  // Asked through CheckLableHasQuality. A label that is not listed counts as having no quality.
  static const Set<g_emItemLable> sLableHasQ;

  // -- Bodies and talk

  static constexpr const char* BODYPART_RIGHTHAND = "RightMetacarpal";
  // These constants are plain C strings: == between two of them compares addresses, not letters.
  // Make a Str of one side before comparing.
  static constexpr const char* BODYPART_LEFTTHAND = "LeftMetacarpal";
  static constexpr const char* BODYPART_RIGHTHANDARM = "RightRadiusAndUlna";
  static constexpr const char* BODYPART_LEFTTHANDARM = "LeftRadiusAndUlna";
  // The value is what counts in a look-up, not the constant's name: the feet stand under the
  // tibia, as the hands stand under the metacarpal.
  static constexpr const char* BODYPART_LEFTFOOT = "LeftTibia";
  static constexpr const char* BODYPART_RIGHTFOOT = "RightTibia";
  static constexpr const char* BODYPART_GENITALS = "Genitals";
  static constexpr const char* BODYPART_LEFTEYE = "LeftEye";
  static constexpr const char* BODYPART_RIGHTEYE = "RightEye";
  static constexpr const char* BODYPART_FACE = "Face";
  static constexpr const char* BODYPART_LEFTEAR = "LeftEar";
  static constexpr const char* BODYPART_RIGHTEAR = "RightEar";
  static constexpr const char* BODYPART_NOSE = "Nose";
  static constexpr const char* BODYPART_MOUTH = "Mouth";
  static const Dict<g_emBodyPartKind, Str> BodyPartTxt;
  static const List<Str> talktxts;

  // -- Practice

  static constexpr float PRACTICE_BASESPEED = 0.4f;
  static constexpr float PRACTICE_PRACTICECOST = 0.005f;
  static constexpr float PRACTICE_WORK_MINTIME = 60;
  static constexpr float PRACTICE_REFINING_BASEEXP = 1000;
  static constexpr float PRACTICE_SKILL_BASEEXP = 9600;
  static constexpr float PRACTICE_ZHUJI_COST = 25000;
  static constexpr float PRACTICE_ZHUJI_BASESPEED = 0.4f;
  static constexpr float PRACTICE_GOLD_ADDLINGMAX_F = 0.015f;
  static constexpr float PRACTICE_PRACTICEVALUE_ADDLINGMAX_F = 0.05f;
  static constexpr float PRACTICE_UNDERSTAND_COST = 500;
  static constexpr float PRACTICE_UNDERSTAND_BASERATE = 0.03f;
  static constexpr float PRACTICE_MASTER_SAMEGONGSPEED = 1.5f;
  static constexpr float PRACTICE_MASTER_SPEED = 1.2f;
  static constexpr int PRACTICE_ABSORLING_RADIOUS = 1;
  static constexpr float PRACTICE_ABSORLING_TIME = 50;
  static constexpr float ACCUMULATIVELING_BASE = 500;
  static constexpr float TREEEXP_BASEPRACTIVE = 1.0f;
  static constexpr float TREEEXP_GETFUN = 0.4f;
  static constexpr float TREEEXP_PRACTICESKILL = 3.0f;
  static constexpr float TREEEXP_DAN_N = 50;
  static constexpr float TREEEXP_FABAO_N = 10;
  static constexpr float TREEEXP_FU_N = 50;
  static constexpr float SOULCRYSTALYOU_BASE = 0.95f;
  static constexpr float SOULCRYSTALLING_BASE = 0.95f;
  // Three wordings for the same enum of stages. The stage alone can't tell which one applies,
  // hence the gkind parameter of GetGongStageLevelTxt.
  static const Dict<g_emGongStageLevel, Str> GongStageLevelTxt;
  static const Dict<g_emGongStageLevel, Str> GongStageLevelGodTxt;
  static const Dict<g_emGongStageLevel, Str> GongStageLevelBodyTxt;
  static const Dict<g_emEsotericaType, Str> EsotericaTypeStr;
  static const Dict<g_emEsotericaType, Str> EsotercaKindDesc;
  static const Dict<g_emPracticeResourceType, Str> PracticeResourcTxts;
  static const List<float> TREEEXP_KILL;
  static const List<List<int>> StageLevel2RandomSkillPoint;
  static const Steps<Str> PracticeLing2MoonNameMap;
  static const Steps<Str> PracticeElement2MoonNameMap;
  static const Steps<float> ElementPower2PracticeEfficiency;
  static const Steps<float> ElementPower2BrokenRate;
  static const Dict<int, float> PracticeBehaviour2UnderstandRate;
  static const List<List<float>> mapSeasonPractice;
  static const List<List<float>> mapSeasonBroken;
  // Gives an int level, which fits GoldDanValue as a position and GlodDanEffectBroken as a key. A
  // level added here needs its entry in both.
  static const Steps<int> GoldDanLevel;
  static const List<float> GoldDanValue;
  static const Dict<int, List<float>> GlodDanEffectBroken;
  // Again a level that leads on: DingLu2PracticeCost and DingLu2DescTxt have int keys, so they
  // must know each level this table can give.
  static const Steps<int> DingLuLevel;
  static const Dict<int, float> DingLu2PracticeCost;
  static const Dict<int, List<Str>> DingLu2DescTxt;
  static const Steps<int> mapYinyangLevel;
  static const List<Str> mapYinyangEffect;
  static const Steps<int> EsotericaRandomLevel;
  static const Steps<int> Ling2FabaoRate;
  static const List<int> FengShuiRefining;
  static const Dict<int, List<Str>> ApprenticeRelations;

  // -- Minds

  static const Dict<int, Str> MindState2Txt;
  static const Dict<int, Str> MindState2MoodName;
  static const Dict<int, float> MindState2TreeExp;
  static const Dict<int, float> MindState2PracticeSpeed;
  static const Dict<int, float> MindState2Refining;
  static const Dict<int, float> MindState2RefiningRate;
  static const Dict<int, float> MindState2UnderstandRate;
  static const Dict<int, float> MindState2BrokenNeck;
  static const Dict<int, float> MindState2GoldDan;
  static const Dict<int, float> MindState2Demon;
  static const Dict<int, List<float>> MindStateChangeSpeeds;
  static const Dict<g_emPracticeBehaviourKind, List<List<float>>> MindState2Job;
  static const List<Ref<ObsessionMindData>> sObsessionMindDatas;

  // -- Relations

  static constexpr float MOOD_RANDOM_INTERVAL = 60;
  static constexpr float NPC_FEELING_INTERVAL = 5;
  static constexpr float NPC_FEELING_RADIUS = 4;
  static constexpr int NPC_MEMERY_COUNT = 25;
  static constexpr int TongLing_MEMERY_COUNT = 20;
  static constexpr int DefectionDissatisfactionCount = 10;
  static constexpr float NPC_LAYBEAD_HEALTH = 0.6f;
  static constexpr float NPC_CORPSETIME = 300;
  static constexpr float NPC_BODYDESTROYTIME = 1800;
  static const Dict<int, List<float>> SocialContactRate;
  static const Dict<int, List<float>> LikeSocialContactRate;
  static const Dict<int, List<float>> LoverSocialContactRate;
  static const Steps<Str> Mood2VistorTxt;

  // -- Bodies

  static constexpr int BODYPRACTICE_BASELABELNUM = 6;
  static constexpr int BODYPRACTICE_MAXLABELNUM = 9;
  static constexpr int SUPERPART_EQUPTCELLMAX = 6;
  static constexpr float ATTACKSUPERPARTCD = 15;
  static constexpr float ATTACKSUPERPARTFIREKEEP = 3;
  static constexpr float ATTACKSUPERPARTFIREKEEP_ANGER = 5;
  static constexpr float ATTACKSUPERPARTFIRECD = 0.1f;
  static constexpr float ATTACKSUPERFIRE_DAMAGEFIX = 5;
  static constexpr float ATTACKSUPERFIRE_RATE = 10000;
  static constexpr float ATTACKSUPERPART_BASECOST = 500;
  static constexpr float BODYBROKEN_DAMAGE2ROOT = 0.5f;
  // BPPropertyName holds label and number in one text, BPPropertyValueFormat the number alone and
  // BPPropertyDesc the explanation. They share thirteen keys, and a new property needs a row in
  // each.
  static const Dict<g_emBodyPractice_Property, Str> BPPropertyName;
  static const Dict<g_emBodyPractice_Property, Str> BPPropertyValueFormat;
  static const Dict<g_emBodyPractice_Property, Str> BPPropertyDesc;
  static const Dict<g_emSuperPartEquptKind, Str> BPSuperPartEquptKindName;

  // -- Gods

  static constexpr float GOD_PRACTIVE_COUNTDONW = 0.9f;
  static constexpr float GODCITY_BUILDNEED = 1800;
  static constexpr float GODCITY_CORE_FAITHBASE = 10;
  // Near this size neighbouring floats are 4 apart, so adding 1 to a float of about fifty million
  // changes nothing. Sums that grow towards it in small amounts need an int or a double.
  static constexpr float GODCITY_CORE_FAITH2BELIEVE = 50000000;
  // Stage and SafePopulation are the only conditions kept as numbers. The others stand in the
  // prose of BrokenDesc, such as the state of mind to be held, which rises from 100 at Lv0 by 100
  // a level to 600 at Lv5. If the code that checks them changes, the texts must be changed too.
  static const Dict<g_emMindStateLevel, Ref<MindStateLevel2Logic>> sMindStateLevel2Logic;
  static const List<Str> GodPowerDescs;
  static const List<float> sGodPowerLevel2BuildCityEffect;
  static const Steps<Str> MoodComplexity2Desc;
  static const Steps<int> MoodComplexity2Rate;
  static const Steps<List<float>> MoodComplexity2PracticeEffect;
  static const Steps<float> MoodComplexity2BuildCity;
  static const List<int> WishTypeLevelScore;
  static const Steps<int> WishScoreFLevel;
  // The int keys are thresholds here, going down from 500. The type alone doesn't show that:
  // BuildingFengshui2BuildGodCity also has int keys, but they are the ranks 0 to 6, each meant
  // exactly. Look at a table's definition before choosing between GetValueByMap and a direct
  // look-up.
  static const Dict<int, int> WishScoreLevel;
  static const Dict<int, int> Population2NameLevel;
  static const Steps<float> GodCityArea;
  static const Dict<int, List<float>> BuildingFengshui2BuildGodCity;
  static const Steps<List<float>> Light2BuildGodCity;

  // -- Elements

  static const Dict<g_emElementKind, Str> Element2Txt;
  static const Dict<g_emElementKind, Str> FSItemElementDesc;
  // The _Real tables hold the normal order and know nothing of an inverted world. Rules of play
  // should go through get_ElementBornMap and its sisters, which take the inversion into account.
  static const Dict<g_emElementKind, g_emElementKind> ElementBornMap_Real;
  static const Dict<g_emElementKind, g_emElementKind> ReverseElementBornMap_Real;
  static const Dict<g_emElementKind, g_emElementKind> ElementContraryMap_Real;
  static const Dict<g_emElementKind, g_emElementKind> ReverseElementContraryMap_Real;
  static const Steps<Str> mapElementPowerDesc;
  static const List<List<float>> mapSeasonLingSha;

  // -- Colours

  static const List<Color> ElementColors;
  static const List<Color> FengshuiColors;
  static const List<Color> RateColors;
  static const Color FireColor;

  // -- What values are called

  static const Steps<Str> Quality2Txt;
  // Word and colour of one value are separate look-ups. A threshold moved in only one of the two
  // tables makes the colour change at another value than the word.
  static const Steps<Str> Quality2Color;
  static const Steps<Str> Beauty2Txt;
  static const Steps<Str> Beauty2Color;
  static const Steps<Str> Rate2Txt;
  static const Steps<Str> FertilityDesc;
  static const Steps<Str> BeautyDesc;
  static const Steps<Str> TemperatureDesc;
  static const Steps<Str> LightDesc;
  static const Steps<Str> LingShaTitle;
  static const Steps<Str> LingShaDesc;

  // -- Fengshui

  static const Dict<g_emFengshuiRank, Str> FengshuiTxts;
  static const Dict<g_emFengshuiRank, Str> SchoolFengshuiTxts;
  static const Steps<g_emFengshuiRank> BuildingFengShuiRankMap;
  static const Steps<g_emFengshuiRank> RoomFengShuiRankMap;
  static const Steps<g_emFengshuiRank> SchoolShuiRankMap;
  // Takes a rank, not a score: GetBuildingFengshui gives the rank first, and the rank is the exact
  // key here. The same holds for the other tables keyed by g_emFengshuiRank.
  static const Dict<g_emFengshuiRank, float> BuildingFengshui2Success;
  static const Dict<g_emFengshuiRank, float> BuildingFengshui2Q;
  static const Dict<g_emFengshuiRank, float> BuildingFengshui2Efficiency;
  static const Dict<g_emFengshuiRank, float> Building2RoomFengshui;
  static const Dict<g_emFengshuiRank, Str> RoomFengshui2Npc;
  static const Dict<g_emFengshuiRank, List<float>> RoomFengShuiEffect;
  static const Dict<g_emFengshuiRank, float> SchoolFengshuiConvert;
  static const Dict<g_emFengshuiRank, List<float>> SchoolFengShuiEffect;

  // -- Rooms

  static const Dict<g_emRoomKind, Ref<RoomKindData>> m_RoomKindData;
  static const Steps<float> LayoutValueLevel;
  static const Steps<Str> LayoutValueDesc;
  static const Steps<Str> ImpressionValueDesc;
  static const Steps<Str> BeautyValueDesc;
  static const Dict<int, int> FSItemRoomLevel;
  static const List<Str> RoomLevelDesc;
  // The int it gives fits FSItemPowerDesc as a position, so that list needs a text for the highest
  // level in this table.
  static const Steps<int> FengshuiItemPowerLevel;
  static const List<Str> FSItemPowerDesc;
  static const List<Str> FSItemRoomLevelDesc;
  static const Dict<g_emFengshuiItemLocal, Str> mapFSItemLocalDesc;

  // -- Sects

  static const List<int> SchoolMaxNpc;
  static const List<int> SchoolMaxDNpc;
  static const Dict<g_emPrestigeRank, Str> PrestigeTxts;
  static const Dict<g_emSchoolLevel, Str> SchoolLevelTxts;
  static const Steps<g_emSchoolLevel> SchoolScore2Level;
  static const Dict<int, Str> SchoolScoreLevelTxts;
  static const Steps<int> UnLockScore2Level;
  // End of a chain: a score reaches a level in UnLockScore2Level, and the level is the key to an
  // event here.
  static const Dict<int, int> UnLockLevel2Event;
  static const Steps<Str> TangMasterPowerDesc;
  static const Steps<Str> TangMasterPressureDesc;
  static const Steps<g_emSchoolRelationRank> SchoolRelationValue2Rank;
  // A relation value becomes a rank through SchoolRelationValue2Rank, and the rank then finds its
  // word here and its factor in SchoolRelationSaleSale.
  static const Dict<g_emSchoolRelationRank, Str> SchoolRelationRankTxt;
  static const Dict<g_emSchoolRelationRank, float> SchoolRelationSaleSale;
  static const List<int> SchoolJianghuNpcCount;
  static const List<int> RobSchoolNpcRenqing;
  static const List<int> RobSchoolNpcFavour;
  static const List<List<int>> RobSchoolNpcEnemeyPower;

  // -- Enemies and strangers

  static constexpr int MaxEnemyLevel = 20;
  static constexpr float SPRINT_CD = 1.0f;
  static constexpr float FIGHTSKILL_HITCLOUD = 1.0f;
  static constexpr float CONCEALMENT_MONSTERFIND = 10;
  static constexpr float CONCEALMENT_BASE = 30;
  static constexpr float CONCEALMENT_DIS_K = 3;
  static constexpr float NEEDFLY_DISTANCE = 15;
  static constexpr float JUMPFLY_DISTANCEMAX = 25;
  static constexpr float JUMPFLY_DISTANCEMIN = 5;
  static constexpr float BigFishScale = 2.3f;
  static constexpr float BestBigScale = 3.3f;
  static const Steps<int> SchoolScore2EnemeyLevel;
  static const List<List<int>> mapPowerLevel2Data;
  static const List<float> YaoShouPowerLevel2ModifyScale;
  static const List<float> NpcLevel2TitleRate;
  // Goes with NpcLevel2TitleRate: both are lists read by position, so entries have to be added or
  // removed in both at the same place.
  static const List<Str> NpcLevel2TitleName;
  static const List<Str> FightNpcAddModifiers;
  static const List<Str> FightBodyNpcAddModifiers;
  static const Dict<g_emNpcRichLable, List<float>> mapNpcMakeRichData;
  static const Steps<Str> FightPlacePowerDesc;
  static const Steps<Str> QuanhuaRate2Desc;

  // -- People of the outer world

  static const Dict<g_emJHNpcDataType, g_emJHNpcDataType> JHNpcDataMainType;
  static const Dict<g_emJHNpcDataType, Str> JHDataTxts;
  static const Dict<g_emJHNpc_Feature, Str> JHFeatureTxts;
  static const Dict<g_emJHNpcDataType, List<float>> JHNpcKnowOtherBaseP;
  static const List<float> sGongLevel2KnowP;
  static const List<Str> ClueType;

  // -- Regions

  static const Steps<int> OutsStabiltyLevel;
  // The key is a level as OutsStabiltyLevel gives it. Title and description both need an entry for
  // each of those levels.
  static const Dict<int, Str> OutsStabiltyTitle;
  static const Dict<int, Str> OutsStabiltyDesc;
  static const Dict<int, Str> SolveWayToStr;
  static const Dict<int, Str> SolveWayToDes;

  // -- Formations

  static constexpr int ZHEN_SLOT_MAX_COUNT = 6;
  // The lowest six bits set, 2 to the power of 6 minus 1, one for each of ZHEN_SLOT_MAX_COUNT
  // slots. With another number of slots this mask and the 5 in GetConnectZhenSlotPos have to
  // change too: seven would need 127 and 6.
  static constexpr int ZHEN_SLOT_AND_VALUE = 63;
  static constexpr int ZHEN_CIRCLE_R = 3;
  static constexpr float ZHEN_POS_CHECK_VALUE = 1.6875f;
  static constexpr int MAX_ZHEN_RPOINT = 5;
  static constexpr int ZHEN_MIN_NODE = 2;
  static constexpr int ZHEN_MAX_MISS_THING_COUNT = 2;
  static constexpr int PRACTICE_ZHENFA_MAXCAST = 15;
  static const List<int> ZHEN_SLOT_VALUE_TO_IDX;
  // The reverse of ZHEN_SLOT_VALUE_TO_IDX: going from an index to its value and back must end at
  // the same index, so the two lists are edited as a pair.
  static const List<int> ZHEN_SLOT_IDX_TO_VALUE;
  static const List<List<int>> ZHEN_AROUND_KEY;

  // -- Display and new games

  static constexpr float rolepaintScale = 0.5f;
  static constexpr float CAMERA_SPEED = 20;
  static constexpr float CAMERA_UPSPEED = 0.05f;
  static const List<float> BuildingLODScale;
  static const List<float> PlantLODScale;
  static const List<float> ItemLODScale;
  static const Vec2 CAMERA_DISTANCE;
  static const List<List<Str>> CameraEffect;
  static const List<Str> BGBGM;
  static const List<List<Str>> NewbeeNpcs;

  // Scratch texts of the helpers above
  static Str TempDesc;
  static bool TempDescOpen;
  // Not const, like the two members above it: whoever fills them shares them with all other users.
  // A story told while another is being prepared would see the other's words.
  static Dict<Str, Str> TempFixedDec;

 private:
  static List<Str> variantsOf(const Str& path);
  // RandomByMap is a template in this header and calls it from there, so the declaration has to
  // stay visible here although the body is not.
  static float drawUpTo(float end, RandomType randomType);
};

}  // namespace Tolvaran
