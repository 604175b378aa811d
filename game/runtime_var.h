#pragma once
#include "game/i_rv_effect.h"

namespace Tolvaran {

class BiomeAnimalData;
class Effect_AnimalToMonster;
class Effect_BanFightmapItem;
class Effect_EatFoodDrop;
class Effect_EventTrigger;
class Effect_NpcBanJob;
class Effect_SchoolNpcModifier;
class Effect_SpecialAbility;
class Effect_ThunderComingIncrease;
class EffectOfMod;
class NpcDamagePackUnit;
class RuleOfMod;
enum class g_emBehaviourWorkKind;

// Tuning values of the running game: difficulty rules set them, mutations raise and lower them. Counters are on above
// 0.
class RuntimeVar : public Object {
  GAME_CLASS(RuntimeVar, RECORD)
 public:
  static RuntimeVar* get_Var();  // never null
  static void set_Var(RuntimeVar* v);

  void Load();  // builds what is not saved
  bool IsWorkKindBan(g_emBehaviourWorkKind kind) const { return dicBanWorkKind.get(kind) > 0; }
  Ref<RuntimeVar> CopyToRPG() const;
  // What a mod's script sets while the game begins belongs to that start: the mod does so again at the next one. Other
  // rules that it sets later are saved as its own, and laid over the game's once the game has begun again.
  HIDDEN void noteScript(std::string_view member, const Value& written);
  HIDDEN void noteScript(const char* collection, int id, IRvEffect* added);
  HIDDEN void settleMods();  // after the game's own change of a rule: theirs lie over it
  // And with it what its script can't take back; all that is left if nothing has told it of the end
  HIDDEN void endBearer(const Str& bearer, bool isUntold = false);
  HIDDEN void takeOverStart(RuntimeVar* former);  // set before the save was read
  HIDDEN void beginAnew();                        // in a running game, whose scripts do what they do at the start
  HIDDEN void endStart();
  HIDDEN Ref<RuntimeVar> forSave();
  // What mods set later than their start, as it was saved there. Of what things of that map have set, it waits for
  // those that the party has found: they get other numbers at home.
  HIDDEN void takeOverLater(RuntimeVar* former, int firstNewThing);
  HIDDEN void followFound(int formerNumber, int number);
  float get_RealSchoolAddRelationScale() const { return SchoolAddRelationScale * 2; }
  Ref<EffectCollection> get_EventIds();
  Ref<EffectCollection> get_SpecialAbilities();
  Ref<EffectCollection> get_EatFoodDrops();
  Ref<EffectCollection> get_SchoolNpcModifier();
  Ref<EffectCollection> get_BanNpcJob();
  Ref<EffectCollection> get_BanFightmapItem();
  Ref<EffectCollection> get_AnimalToMonster();
  Ref<EffectCollection> get_ThunderComingIncrease();
  bool get_IsVainWork() const { return WorkInVain > 0; }
  float get_ThunderComingScale() const { return std::max(1 + ThunderComingIncreaseAddp, 0.1f); }

  DEFAULT(1) float WalkerIntervalScale = 0;
  DEFAULT(1) float PriceGlobalScale = 0;
  DEFAULT(1) float FriendPointGlobalScale = 0;
  DEFAULT(1) float PolicyCostScale = 0;
  DEFAULT(1) float OutsBuildMatNeedScale = 0;
  DEFAULT(1) float OutsPolicyIntervalScale = 0;
  float LingShouRebornNeedTAdd = 0;
  float RefineDanFailRate = 0;
  DEFAULT(1) float RefineDanCostScale = 0;
  DEFAULT(1) float RefineDanProduceScale = 0;
  DEFAULT(1) float BuildMatCostScale = 0;
  DEFAULT(1) float BuildSpeedScale = 0;
  DEFAULT(1) float BuildHpScale = 0;
  float LingShouMaxLingSpecial = 0;
  float LingShouFabaoSpecial = 0;
  float OpenupRegionSubSchoolRelation = 0;
  int NoTeacher = 0;
  int StrictWalker = 0;
  DEFAULT(1) float WalkerLingStoneScale = 0;
  DEFAULT(1) float RotSpeedScale = 0;
  DEFAULT(1) float SchoolNpcScale = 0;
  DEFAULT(1) float FiveBaseScale = 0;
  DEFAULT(1) float ThunderStrikeScale = 0;
  float SchoolBaseRelation = 0;
  DEFAULT(1) float SchoolAddRelationScale = 0;
  DEFAULT(1) float ZhaoLanCountScale = 0;
  DEFAULT(1) float BestNpcScale = 0;
  int InferiorFengShui = 0;
  float SeasonTempAdd_Spring = 0;
  float SeasonTempAdd_Summer = 0;
  float SeasonTempAdd_Autumn = 0;
  float SeasonTempAdd_Winter = 0;
  int NoLimitEnemy = 0;
  int DragonHoleDay = 0;
  int DragonHoleMustSacrifice = 0;
  int StrictDragonHole = 0;
  int BornYaoShouN = 0;
  int MoreApathy = 0;
  int BrownStoneRandomCount = 0;
  int GrayStoneRandomCount = 0;
  int MarbleStoneRandomCount = 0;
  int IronRandomCount = 0;
  int CoppernRandomCount = 0;
  int SilverRandomCount = 0;
  int LingStoneRandomCount = 0;
  int BloodWater = 0;
  float Snow = 0;
  float MinZombieRate = 0;
  DEFAULT(1) float SchoolPowerScale = 0;
  DEFAULT(1) float DragonPowerScale = 0;
  DEFAULT(1) float FengPowerScale = 0;
  DEFAULT(1) float ZhulongPowerScale = 0;
  DEFAULT(1) float FightMapItemCountScale = 0;
  Str BiomeLevel0;
  Str BiomeLevel1;
  Str BiomeLevel2;
  Str MapMakerReplace;
  Dict<Str, int> RuntimeFlag;
  List<Ref<NpcDamagePackUnit>> EnvDamage;
  UNSAVED Set<Str> AddBuildings;
  UNSAVED Set<Str> AddPlants;
  UNSAVED List<Ref<BiomeAnimalData>> Animals;
  int OpenElixirGas = 0;
  int OpenSacrific = 0;
  int OpenLingQiSurge = 0;
  int KillIfChangeWeather = 0;
  float Trader_BuyAddp = 0;
  float Trader_SellAddp = 0;
  float Trader_BuyScaleUp = 0;
  float Trader_SellScaleUp = 0;
  int OpenInverseFiveElement = 0;
  float DrugFesistanceAddp = 0;
  int NoInviteNpc = 0;
  int FreeJG = 0;
  int FreeWorker = 0;
  int FreePet = 0;
  int ForceBadZhenWu = 0;
  float PersuasionAddv = 0;
  int WorkerDiscipleRoomNeed = 0;
  int WorkerFlyable = 0;
  int GodPuppet = 0;
  int OpenRealFightMapTime = 0;
  int RefineCostAddv = 0;
  float RefineSuccessRateAdd = 0;
  float WorkEfficiencyAddP = 0;
  int KillWhenGetAncientStoneChest = 0;
  float GetAncientStoneChestRate = 0;
  int WorkTimeLimit = 0;
  float PlantGrowthAddP = 0;
  int PlantIgnoreTemp = 0;
  int DisableBuildingFunction = 0;
  int OpenNpcLeaveDanger = 0;
  int CantDrawFuAndRandomFu = 0;
  int WorkInVain = 0;
  float ToHumanThunderDelay = 0;
  int ExtraFuActive = 0;
  SAVED HIDDEN RuntimeVarMultiEffectCollect<Effect_EventTrigger> EventIds;
  SAVED HIDDEN RuntimeVarMultiEffectCollect<Effect_SpecialAbility> SpecialAbilities;
  SAVED HIDDEN RuntimeVarMultiEffectCollect<Effect_EatFoodDrop> EatFoodDrops;
  SAVED HIDDEN RuntimeVarMultiEffectCollect<Effect_SchoolNpcModifier> SchoolNpcModifier;
  SAVED HIDDEN RuntimeVarMultiEffectCollect<Effect_NpcBanJob> BanNpcJob;
  SAVED HIDDEN RuntimeVarMultiEffectCollect<Effect_BanFightmapItem> BanFightmapItem;
  SAVED HIDDEN RuntimeVarMultiEffectCollect<Effect_AnimalToMonster> AnimalToMonster;
  SAVED HIDDEN RuntimeVarMultiEffectCollect<Effect_ThunderComingIncrease> ThunderComingIncrease;
  float MapSecretTriggerTimeFactorAddp = 0;
  float NpcFavourAddp = 0;
  int OpenGetGoodBadScoreRandom = 0;
  float GoodBadScoreScaleMin = 0;
  float GoodBadScoreScaleMax = 0;
  float ZhuJiValueAddP = 0;
  float StageValueAddP = 0;
  int OpenSchoolFengShuiChange = 0;
  int EasyHeartLock = 0;
  SAVED HIDDEN Dict<Str, Ref<RuleOfMod>> OfMods;  // of older saves, by the names of the rules
  SAVED HIDDEN List<Ref<RuleOfMod>> RulesOfMods;
  SAVED HIDDEN List<Ref<EffectOfMod>> EffectsOfMods;
  SAVED HIDDEN List<Str> GivenByMods;        // to everybody in the sect, when it was saved: by SchoolNpcModifier
  SAVED HIDDEN bool IsWithoutStart = false;  // what mods set at the start is known, and left out of saves
  UNSAVED HIDDEN List<Ref<NpcDamagePackUnit>> waitingHarms;  // mods' own among EnvDamage, until these are there
  UNSAVED HIDDEN Dict<Str, Str> heirs;                       // who a bearer is now, see passToBearer
  UNSAVED bool SetsAnew = true;  // the script that runs does with each start of the game what it does
  UNSAVED float ThunderComingIncreaseAddp = 0;
  UNSAVED Dict<g_emBehaviourWorkKind, int> dicBanWorkKind;
};

}  // namespace Tolvaran
