/*
 * Describes an item by parts: ItemData points to one record for each role that the item can play,
 * and a part is null where it has no such role. ItemDataBeMaterial works the other way round, as
 * it tells what this item lends to things made of it. The functions at the end reach it through
 * the stuff's ThingDef and cope with a stuff that lacks it. Thoughts and fishing times keep
 * derived data beside their lists, filled at first use.
 */
#pragma once
// What makes a thing an item: as material, food, medicine, elixir, equipment, treasure, fish.
#include "defs/equip_data.h"
#include "defs/making_data.h"

namespace Tolvaran {

class ThingDef;
class TradeItemPrice_Item;
enum class g_emBodyPartKind;
enum class g_emDamageLable;
enum class g_emItemKind;
enum class g_emSeason;

// Names with WhenBeMain, WhenBeFloor or WhenBeRoof apply to what is made of the material, not to
// the item itself.
class ItemDataBeMaterial : public Object {
  GAME_CLASS(ItemDataBeMaterial)
 public:
  // Above 1, more pieces are needed than the recipe says; below 1, fewer. See GetCostCount.
  DEFAULT(1) float CostMultiplier = UNSET;
  DEFAULT(0) float AttackSpeedWhenBeMain = UNSET;
  DEFAULT(0) float LingShieldWhenBeMain = UNSET;
  DEFAULT(0) float BurningPointWhenBeMain = UNSET;
  DEFAULT(1) int ClothesColorID = UNSET;
  DEFAULT(0) float TemperatureMaxAddWhenBeMain = UNSET;
  DEFAULT(0) float TemperatureMinAddWhenBeMain = UNSET;
  DEFAULT(1) float WorkSpeedCoefficientWhenBeMain = UNSET;
  // Counted by the number of pieces that the caller of maxHitPointsOf passes; CostMultiplier plays
  // no part there.
  DEFAULT(1) float MaxHitPointsPerNum = UNSET;
  float LingNumberRate = UNSET;
  DEFAULT(1) float FlammabilityWhenBeMain = UNSET;
  DEFAULT(0) int BeautyWhenBeMain = UNSET;
  DEFAULT(1) float WorktoMakeRate = UNSET;
  DEFAULT(1) float WorktoBuildRate = UNSET;
  // Kept as text under the plain name in the XML; get_ColorWhenBeMain makes a Color of it. The
  // next two work alike.
  XML("ColorWhenBeMain") DEFAULT("FFFFFFFF") Str ColorWhenBeMainTxt;
  XML("ColorWhenBeFloor") Str ColorWhenBeFloorTxt;
  XML("ColorWhenBeRoof") Str ColorWhenBeRoofTxt;
  Str ColorWhenBeCape;
  DEFAULT(0) int RateWhenBeMain = UNSET;
  Str NamePrefix;
  int BuildingTileIDWhenBeMain = UNSET;
  Str StuffTexPath;
  DEFAULT(0) float StuffColorWeight = UNSET;
  DEFAULT(0) float PracticeEffectivenessWhenBeMain = UNSET;
  DEFAULT(0) float RestEffectivenessWhenBeMain = UNSET;
  DEFAULT(0) float ElementPowerWhenBeMain = UNSET;

  Color get_ColorWhenBeMain() const;
  Color get_ColorWhenBeFloor() const;
  Color get_ColorWhenBeRoof() const;
  // Rounds up, so a fraction costs a whole piece: 1.5 * 3 is 4.5 and takes 5. With a multiplier of
  // 0.5, a single piece still costs 1.
  int GetCostCount(int bcost) const { return int(std::ceil(CostMultiplier * bcost)); }
  // Items use WorktoMakeRate, everything else WorktoBuildRate: a base time of 10 at a rate of 1.5
  // gives 15.
  float GetMakeTime(float btime, bool isitem) const { return btime * (isitem ? WorktoMakeRate : WorktoBuildRate); }
};

class RotData : public Object {
  GAME_CLASS(RotData)
 public:
  DEFAULT(0) float RotSpeed = UNSET;
  float DaysToRotStart = UNSET;
  Str DestroyThing;
  DEFAULT(10) float TempMin = UNSET;
  DEFAULT(0) float LingMax = UNSET;
};

class FoodData : public Object {
  GAME_CLASS(FoodData)
 public:
  DEFAULT(1) int EatDirectable = UNSET;
  DEFAULT(0) int Nutrition = UNSET;
  DEFAULT(0) int Water = UNSET;
  DEFAULT(0) int PracticeNutrition = UNSET;
  DEFAULT(0) int FunAddion = UNSET;
  Str Modifier;
  List<Str> Moods;
  List<Ref<NpcDamagePackUnit>> Damages;
  Str FoodTag;

  // Returns Nutrition unchanged; Water and PracticeNutrition aren't counted in.
  int get_RealNutrition() const { return Nutrition; }
};

class DrugData : public Object {
  GAME_CLASS(DrugData)
 public:
  float Value = UNSET;
  float Duration = UNSET;
  List<g_emBodyPartKind> Parts;
};

class ThinkFragInfo : public Object {
  GAME_CLASS(ThinkFragInfo, RECORD)
 public:
  XML("@Type") Str Type;
  XML("@Frag") Str Frag;
  XML("@Level") int Level = 0;
  XML("@Levelp") int Levelp = 0;

  Str ToString() const;
};

// Look up thoughts through get_TypeFrag, not in _typeFrag, which is filled only by that call.
class ThinkData : public Object {
  GAME_CLASS(ThinkData)
 public:
  int OpenMind = 0;
  // Types should differ, since the lookup keeps just one entry for each.
  List<Ref<ThinkFragInfo>> Frags;
  XML("") Dict<Str, Ref<ThinkFragInfo>> _typeFrag;

  Dict<Str, Ref<ThinkFragInfo>> get_TypeFrag();
};

// ToString depends on the order of Frags: the same entries in another order give another text.
class ThinkFNodeInfo : public Object {
  GAME_CLASS(ThinkFNodeInfo, RECORD)
 public:
  List<Ref<ThinkFragInfo>> Frags;

  Str ToString() const;
};

class ElixirData : public Object {
  GAME_CLASS(ElixirData)
 public:
  DEFAULT(0) float Ling = UNSET;
  Str Modifier;
  DEFAULT(0) float ZhuJi = UNSET;
  DEFAULT(1) float Fesistance = UNSET;
  DEFAULT(0) int BodyType = UNSET;
  DEFAULT(0) int TreeExp = UNSET;
  DEFAULT(0) int DiscipleOnly = UNSET;
  DEFAULT(0) int Lingering = UNSET;
  DEFAULT(0) int Reborn = UNSET;
  Str Script;
  DEFAULT(0) int GodSoulCount = UNSET;
  DEFAULT(0) int ZhuYan = UNSET;
  List<g_emDamageLable> RecoveryLable;
  float RecoveryValue = UNSET;
  float RecoveryDuration = UNSET;
  List<Str> UnLockGodGuards;
  List<Str> UnLockGodBuildings;
  List<Ref<ThinkData>> UnLockThink;
};

class DevourData : public Object {
  GAME_CLASS(DevourData)
 public:
  XML("@Name") Str Name;
  XML("@Count") int Count = 0;
  XML("@Rate") float Rate = 0;
};

class FishData : public Object {
  GAME_CLASS(FishData)
 public:
  float BaseWeight = 0;
  // Growth of the rate per level of the rod, as a share of Weight.
  float LevelAmp = 0;
  float Weight = 0;
  g_emSeason Season = {};
  g_emElementKind RodElement = {};
  Str NeedWeather;
  int Precious = 0;
  List<Str> MapName;
  List<Str> WaterName;
  List<Str> FishTimes;  // "6-9": hours of the day

  // Weight 10 and LevelAmp 0.5 give 20 at level 2; at level 0 it is just the Weight.
  float GetRate(float rotlevel) const { return Weight * (LevelAmp * rotlevel + 1); }
  // True at any time if FishTimes is empty.
  bool IsInTheFishTime(float nowtime);

 private:
  // The spans of FishTimes, start and end, already multiplied by HOUR_SECOND; unset until
  // IsInTheFishTime first needs them.
  std::optional<std::vector<std::pair<float, float>>> times_;
};

class TradeItemPrices : public Object {
  GAME_CLASS(TradeItemPrices)
 public:
  DEFAULT(6) int TalkType = UNSET;  // what the trader says to it
  DEFAULT(1) int BaseCount = UNSET;
  int Fixed = UNSET;
  XML_FLAT List<Ref<TradeItemPrice_Item>> Prices;
};

// Test a part for null before use: few items are food, fish and treasure at once.
class ItemData : public Object {
  GAME_CLASS(ItemData)
 public:
  XML("@Kind") g_emItemKind Kind = {};
  XML("@Lable") g_emItemLable Lable = {};
  Str CustomKind;
  // What the item gives as a material, whereas BeMade tells what it takes to make the item itself.
  // Where this is null, materialOf gives null as well, and neither costs nor hit points change.
  Ref<ItemDataBeMaterial> BeMaterial;
  Ref<ThingBeMadeData> BeMade;
  DEFAULT(0) int NotRandom = UNSET;
  Ref<RotData> Rot;
  Ref<FoodData> Food;
  Ref<DrugData> Drug;
  Ref<ElixirData> Elixir;
  Ref<EquipData> Equip;
  int NoHelian = UNSET;
  // Holds the demands on room and cell; its CheckActive tells whether they are met where the item
  // lies.
  Ref<FengshuiItemData> Fengshui;
  Ref<FabaoItemData> Fabao;
  Ref<FishData> Fish;
  DEFAULT(1) float FuelMultiplier = UNSET;
  DEFAULT(0) int IsWater = UNSET;
  List<Str> PhysicalLables;
  List<Ref<DevourData>> DevourDatas;
  DEFAULT("法宝") Str FabaoSuffix;
  DEFAULT(0) int NotFengshuiItem = UNSET;
  Str LingPlantName;
  Str UseLua;
  Ref<TradeItemPrices> Prices;
};

// What a stuff lends to the things made of it; null if there is no stuff, or if it is no material.
ItemDataBeMaterial* materialOf(const ThingDef* stuff);
// The most hit points of something that is made of so many pieces of this stuff.
float maxHitPointsOf(const ThingDef& made, const ThingDef* stuff, int count);
// How many pieces of this stuff it takes where a recipe asks for `count`.
int piecesOf(const ThingDef* stuff, int count);

}  // namespace Tolvaran
