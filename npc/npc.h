/*
 * Holds the state and the interface of one class that plays many parts, where the data decides
 * which: a record such as LsInfo or EliteEnemyData, an id such as ParentID, a flag or the race
 * type, with small inline getters to test for them. The saved fields come first, then what InitNpc
 * rebuilds or stepping gathers, and last private caches that start out unknown. Saved fields name
 * other NPCs by id, while the passing ones hold them by Ref. The overrides of Thing near the end
 * are where the game enters: stepping, placing, damage, drawing and saving.
 */
#pragma once
// Everyone who lives: disciples, workers, visitors, animals, spirit beasts, monsters, bosses, puppets, and the parts of
// bodies that fight on their own. What an NPC is and can do is read from its properties; see NpcPropertyMgr.
// The operations stand by subject, each subject in a file of its own: npc_death.cpp.
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/stage/effect_picture.h"
#include "game/stage/npc_picture.h"
#include "npc/enums/npc_body_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/known_properties.h"
#include "npc/ls_data.h"
#include "npc/npc_records.h"
#include "things/thing.h"

namespace Tolvaran {

// Names are enough for the pointers and Refs below. Code that uses these objects has to include
// their headers itself.
class AToHFrom;
class BuildingThing;
class CommandCanSeeBase;
class FavourLable;
class ItemThing;
class JobBase;
class JobNpcEngine;
class ModifierBase;
class NpcBodyData;
class NpcDamage;
class NpcEquipData;
class NpcFeeling;
class NpcFightDriver;
class NpcFun;
class NpcLuaHelper;
class NpcMood;
class NpcMoodMgr;
class NpcNeeds;
class NpcPractice;
class NpcPropertyMgr;
class NpcRelation;
class RaceDef;
class RacePart;
class ThingToHumanData;
class ThinkData;
class ThinkFrag;
class Tree;
class WalkerExtraItem;
enum class g_emEnemyType;
enum class g_emEvent;
enum class g_emNpcHealthState;
enum class g_emNpcSex;
enum class g_emRPGNpcAIMoveType;
namespace ThingStep {
class DayCheck;
}  // namespace ThingStep
class AnimalToHuman;
class AuctionItem;
class CatchAnimalInfo;
class LsFoodNutrition;

// Most roles are not subclasses but data on this one class, so an NPC can change role while it
// lives, and several roles can hold at once. Before relying on one role alone, check how the
// getters combine them.
class Npc : public Thing {
  GAME_CLASS(Npc)
 public:
  static constexpr float JUMP_HALF_T = 0.3f;  // seconds
  static constexpr const char* AtkByLcModifier = "AtkByLc";
  // The property whose change makes OnStep look over the equipment; see checkFabaoCount.
  static constexpr const char* NpcFightFabaoNum = "NpcFight_FabaoNum";

  // --- Saved, in the order of the save ---
  SAVED Ref<ThingStep::DayCheck> DayC;
  // Being set is what makes an elite enemy: ling then comes from another property, and he rises
  // when flying.
  SAVED Ref<EliteEnemy> EliteEnemyData;
  SAVED int GuardAreaId = 0;
  SAVED int FollowID = 0;
  SAVED List<int> Follower;   // set to follow this one
  SAVED List<int> Following;  // doing so now, each behind the one before
  // Set to 1 by ClearFollowNextStep, to ask for the following to end later and not in the middle
  // of the caller's work.
  SAVED int StopFollowNextStop = 0;
  SAVED List<Str> OneOffDrops;
  // Also keeps InitNpcReal from rolling a random title for him.
  SAVED bool bDaNeng = false;  // a great power
  SAVED List<Str> DNModifiers;
  SAVED List<float> DNModifierScales;
  SAVED int nListenLing = 0;
  SAVED Ref<NextSkillModifyInfo> nextSkillModifyInfo;
  SAVED List<Ref<AuctionItem>> BuyAuctionItems;
  SAVED int BornNpc = 0;  // 1: chosen for the new game
  SAVED Str EnemyTarget;
  // Kept even when the race's definition is lost, so that it can be found again. The size of a
  // spirit beast also depends on this name.
  SAVED Str RaceDefName;
  SAVED int m_nWorkSpaceIndex = -1;  // cell of the work space it sits in
  SAVED bool m_bLockMove = false;
  SAVED List<Str> MemeryList;
  SAVED List<Ref<NpcMemery>> MemeriesList = List<Ref<NpcMemery>>::make();
  // Made by InitNpc for a new NPC. A loaded one brings its own, which is then given the NPC's ID
  // again.
  SAVED Ref<JobNpcEngine> JobEngine;
  SAVED Dict<Str, float> ElixirFesistance = Dict<Str, float>::make();  // what an elixir still does, by elixir
  // A request: the NPC stays on the map until its next unlocked OnStep, which removes it.
  // Meanwhile it is given no new work.
  SAVED bool SelfDestroyFlag = false;
  SAVED int HairID = 1;
  SAVED int HairWay = -1;  // how it is dyed and adorned; -1: as the seed has it
  SAVED int HuziID = 0;
  SAVED int EyebrowsID = 0;
  SAVED int NoseID = 0;
  SAVED int MouthID = 0;
  SAVED int EarID = 0;
  SAVED int REyesID = 0;
  SAVED int LEyesID = 0;
  SAVED int YinjiID = 0;
  SAVED int BahenID = 0;
  SAVED int ShipinID = 0;
  SAVED int HeadID = 0;
  SAVED Str Rolepaint;
  SAVED int LastAgeLevel = -1;
  SAVED int ZhuYan = 0;  // 1: never looks older
  SAVED int ForceNewPaint = 0;
  SAVED int BodyColor = 0;
  // Added to 1 to give the scale: 0.1 means 1.1. Outside the spirit beasts get_AgeScale then
  // limits the result to between 0.8 and 1.2.
  SAVED float ScaleAdd = 0;
  // Added after that limit, so it can push the size past 1.2. Spirit beasts ignore it.
  SAVED float ScaleAddIM = 0;
  SAVED g_emNpcBodyType BodyType = g_emNpcBodyType::Normal;
  SAVED List<int> AwardItems;  // carried home from a trip
  SAVED List<Ref<GrabJoiner>> GrabJoiners;
  SAVED List<Ref<CatchAnimalInfo>> CatchAnimals;
  SAVED int Dust = 0;
  SAVED float LastBeHit = 0;
  SAVED Str DieCause;
  SAVED bool ComeNpc = false;
  SAVED int Reaincarnate = 0;
  SAVED bool IsPrefabNpc = false;
  // Stops both OnStep and JobStep, so time, needs and death stand still too, not just movement.
  SAVED bool LockStep = false;
  SAVED bool IsLead = false;
  SAVED int Seed = 0;
  SAVED int WearCMD = 0;
  SAVED bool AutoWear = false;
  // Makes a puppet of one whose race is not a puppet race.
  SAVED bool BodyPuppet = false;
  // Also fixes the warning range at 8 in InitNpc, in place of the race's.
  SAVED bool BodyZombie = false;
  SAVED int PuppetCoreDamage = 0;
  SAVED bool CloseEatP = false;
  SAVED bool CloseDanFrist = false;
  SAVED bool HardZJ = false;
  SAVED float DOutFire = 0;
  SAVED int AtkMode = 0;     // 1: downed enemies are killed
  SAVED int DefMode = 0;     // 1: strikes back
  SAVED int TargetMode = 0;  // 0 who is no disciple, 1 disciples, 2 all
  SAVED int KillNpc = 0;     // downed, but to be killed
  SAVED bool IsGod = false;
  SAVED List<int> TangMaster = List<int>::make();
  SAVED int TangJoined = 0;
  SAVED List<int> TangMasterData{0, 0};  // day of the first mastership, highest pressure
  SAVED List<int> MasterData{0, 0};
  // Counts just for those outside the player's sect; read it through GetSchoolID.
  SAVED int SchoolID = 0;
  SAVED int TitleMID = 0;
  SAVED int CurTitlte = 0;
  SAVED Ref<BrAnimal> BrAnimalData;
  // The record may outlast a pregnancy, so its presence proves nothing; get_IsBrPregnant also asks
  // the flag inside.
  SAVED Ref<Pregnant> npcPregnant;
  SAVED List<Ref<AnimalProduct>> npcProducts;
  SAVED Dict<int, int> dicRebornCount;
  // 0 for none. The next command given finishes this one.
  SAVED int LastRPGCommand = 0;
  SAVED float SprintCD = 0;
  SAVED bool FishOn = false;
  SAVED Str ShareCode;
  SAVED bool BodyFightNeedBack = false;
  SAVED bool NoRideHorse = false;
  // 1 or more on a split-off copy: the NPC whose ling it shares.
  SAVED int SplitFromID = 0;
  // 1 or more on the origin: the other end of SplitFromID.
  SAVED int SplitChildID = 0;
  // By part name, and empty for races that have no parts. The parts are NPCs with ids of their own
  // and may be gone, so look each one up and test the result.
  SAVED Dict<Str, Ref<FightPartData>> FightParts;
  // Above 0 it turns this NPC into a part: its own step ends early, it seeks no work, and wholeOf
  // leads back to the owner.
  SAVED int ParentID = 0;  // of a fight part
  SAVED bool IsRootPart = false;
  SAVED int BodyBuildingID = 0;
  SAVED float Ang = 0;  // degrees
  SAVED Str SpecailDesc;
  SAVED List<Str> NoDropParts;
  SAVED List<Str> NpcMods;  // models over the race's own, the last is seen
  SAVED int GodSoulCost = 0;
  SAVED int TongLingCount = 0;
  SAVED float BecomePlayerDiscipleTime = 0;
  SAVED float BecomePlayerTime = 0;
  SAVED Str WalkTraderName;
  SAVED int WalkTraderType = 0;
  SAVED List<Ref<WalkerExtraItem>> WalkerExtraItems;
  SAVED int Leave = 0;  // 1 expelled, 2 sold, 3 visit over
  SAVED int OutsType = 0;
  SAVED Ref<ThingToHumanData> ThingToHuman;
  // Changed by differences through SetAddActiveFuCount, so whoever adds 2 has to take 2 away
  // again.
  SAVED int AddActiveFuCount = 0;
  // While set, JobStep finds no work for him and commands drive him instead.
  SAVED bool RPGMode = false;
  SAVED Ref<MutationNpcGlobalModifierData> m_GlobalModifierData;
  // Being set makes a spirit beast: its health stops at 1, its size follows GrowPercent and it has
  // needs of its own.
  SAVED Ref<LsData> LsInfo;
  SAVED int sqrLastCarryToDest = 0;
  // Counts just while the race type is still Animal; see get_ThinkableAnimal.
  SAVED Ref<AnimalToHuman> A2H;
  // What a humanized animal was before: source of the former race, and of the hair and colour it
  // may still show.
  SAVED Ref<AToHFrom> AnimalHumanFrom;

  SAVED_P bool IsSleeping = false;
  SAVED_P bool IsBrokenNeck = false;
  SAVED_P bool IsMoving = false;
  SAVED_P g_emNpcHealthState HealthState = {};  // bits
  SAVED_P Ref<NpcPropertyMgr> PropertyMgr;
  SAVED_P Str CurAni;
  // The place in the sect, which is not the same as the level of cultivation: get_IsDisciple looks
  // at the latter. Change it through ChangeRank, which keeps the counts and features in line.
  SAVED_P g_emNpcRank Rank = {};
  // The later stage of death. One who is dead but has no corpse yet is lingering.
  SAVED_P bool IsCorpse = false;
  SAVED_P float CorpseTime = 0;
  SAVED_P bool IsFlying = false;  // body cultivators: leaping
  SAVED_P bool IsJumping = false;
  SAVED_P g_emEnemyType EnemyType = {};
  // The cell where he was last put down. An animal that hides for winter is called back by it.
  SAVED_P int BornGrid = 0;
  SAVED_P bool InTomb = false;
  SAVED_P List<Ref<NpcTitle>> Titles;
  SAVED_P g_emFightCamp OCamp = {};  // before it was first made to change sides
  SAVED_P bool bOSet = false;

  // --- Built anew or passing ---
  Ref<NpcNeeds> Needs;
  // Null for an NPC made with justfight.
  Ref<NpcFun> Fun;
  Ref<NpcFeeling> m_cFeeling;
  Ref<NpcEquipData> Equip;
  Ref<NpcPicture> view;
  Ref<NpcLuaHelper> _LuaHelper;
  Ref<NpcFightDriver> pFightDriver;
  Ref<RacePart> FightPartDef;
  Ref<ItemThing> m_cItemInHand;
  Ref<Npc> followNpc;
  Ref<BuildingThing> InBuilding;
  // May point to a bed that is no longer valid; get_MyRoom then reports no room.
  Ref<BuildingThing> MyBed;
  Ref<BuildingThing> MyPractice;
  Ref<CommandCanSeeBase> WantSee;
  Action<int> EventOnChangeKey;
  Action<Object*, bool> MessageRemoveEven;
  HIDDEN KnownProperties TempPropertySecond;
  // Seconds since TempPropertySecond was last emptied. It does not advance while the NPC is
  // locked.
  float psecond = 0;
  // Ling gathered but not yet added, up to about 1. It is not saved, so loading starts again from
  // 0.
  float addling = 0;
  float stayt = 0;
  int staykey = 0;  // the cell it has been standing on for a second; others avoid it
  bool addcost = false;
  float m_fStopTime = 0;
  float m_fStopTime2 = 0;
  float LeaveFlyTime = 0;
  // Set it to have the equipment checked at the next OnStep; several changes within one step then
  // cost one check.
  bool checkFabaoCount = false;
  // Carrying time not yet reported. Also unsaved, so up to five seconds are dropped on loading.
  float CheckFabaoTime = 0;
  // Remembers that the loss of action was handled once. As it is not saved, it can be handled once
  // more after loading.
  bool NoFristLostActionForce = false;
  Vec3 viewModelOffset;
  Str TalkStory;
  Str CannotChangeCampReason;
  Str LastRandomFreeAni;
  int tempLastYinyangui = 0;
  int EnemyEyeLevel = 0;
  int ExperiencePoint = 0;
  int PerferLevel = 0;
  int PerferEnviroment = 0;
  int back2lifec = 0;
  List<Str> tonglingmodify = List<Str>::make();
  bool RealClone = false;
  bool OnRealClone = false;
  bool PickUpFish = false;
  bool waitRebuidLsTree = false;
  // Adventures
  g_emRPGNpcAIMoveType RPGAiMoveType = {};
  List<int> RoutePath;
  int CenterKey = 0;
  float RPGGuardRange = 0;
  int LastMovedGridK = 0;
  List<Vec3> MovedGrid;
  List<float> MovedDistance;
  int RPGIdx = 0;
  int RPGIdxC = 0;
  float RPGAttackWait = 0;
  float RPGLeaveFightRange = 0;
  int RPGNoFightBack = 0;
  float RPGSprint = 0;
  int RPGFightType = 0;
  float infightt = 0;
  float waitgs = 0;
  float atkwait = -1000;
  float jumpwaitt = 0.1f;
  float injumpt = 0;
  float nojumpt = 0;
  int NoSwitchFlyS = 0;

  Npc();  // for loading
  explicit Npc(Map* map);
  ~Npc() override;

  // --- Beginning and stepping (npc.cpp) ---
  void InitNpc(RaceDef* racedef, bool oncreate = false, bool justfight = false, bool random = false,
               g_emNpcSex sex = {});
  // Needed after an InitNpc with oncreate set. For a new NPC it fills health and adds modifiers,
  // so a second call would add them again.
  void InitNpcReal();
  void InitNeeds();
  void InitFun();
  // Gives the beast a new set of needs as well, so call it when the tree changes and not as a
  // harmless refresh.
  void SetupJobSearchTree(OrNull<Tree> tree);
  // The argument changerank is accepted but has no effect. With the defaults, a call for the rank
  // already held does nothing.
  void ChangeRank(g_emNpcRank rank, bool changerank = true, bool vistor = false, bool checksame = true);
  // Names the two switches at the call, where a row of bare bools would be easy to mix up.
  struct NewRank {
    bool visitor = false;  // never counted among the sect's people
    bool again = false;    // also if the rank is the same
  };
  // Note the turned sense: again = true becomes checksame = false.
  HIDDEN void ChangeRank(g_emNpcRank rank, NewRank how) { ChangeRank(rank, true, how.visitor, !how.again); }
  bool JobStep(float dt);  // whether it used up its turn to look for work

  // --- Who it is ---
  RaceDef* get_Race() const;
  g_emNpcSex get_Sex() const;
  float get_Age() const;
  float get_MaxAge() { return GetProperty("MaxAge"); }
  void AddMaxAge(float v);
  // The full name with the mark of a split; get_Nick gives just the name set by hand, which may be
  // empty.
  Str get_Name() { return GetName(); }
  Str get_Nick() const { return m_szName; }
  void set_Nick(const Str& name) { SetName(name); }
  NpcPractice* get_Practice() const;
  NpcBodyData* get_BodyData() const;
  NpcMoodMgr* get_MoodData() const;
  NpcRelation* get_RelationData() const;
  NpcLuaHelper* get_LuaHelper();
  int get_LogicStage() const;       // of its cultivation
  float get_RealMoodValue() const;  // 0 to 200
  g_emNpcRaceType get_RaceType() const;
  g_emGongKind get_GongKind();
  // Call it when the gong changes, or get_GongKind goes on giving the old kind.
  void resetGongKind() { gongKind_ = -1; }
  Str get_FromRace();
  g_emNpcRaceType get_FromRaceType();
  g_emNpcRaceType get_ViewRaceType();
  int get_ViewHairID() const;
  int get_ViewBodyColor() const;
  // The flag carries a number as its value; 0 may also mean that it is not set.
  int get_JiangHuSeed() const { return CheckSpecialFlag(g_emNpcSpecailFlag::JianghuLocaltionSeed); }
  float get_HealthValue() const;
  float get_Scale() const { return 1 + ScaleAdd; }
  float get_AgeScale();
  AreaRoom* get_MyRoom() const;
  g_emNpcSex GetLogicSex() const;

  // The same test by which InitNeeds chooses the larger set of needs.
  bool get_IsSmartRace() const { return get_RaceType() == g_emNpcRaceType::Wisdom; }
  bool get_IsBoss() const { return get_RaceType() == g_emNpcRaceType::Boss; }
  bool get_IsPuppet() const { return BodyPuppet || get_RaceType() == g_emNpcRaceType::Puppet; }
  bool get_IsZombie() const { return BodyZombie; }
  // Asks what sort of being it is, not whether it has died: one who is dead but not yet a corpse
  // still passes. Use get_IsDeath for that.
  bool get_IsAlive() const { return !get_IsZombie() && !get_IsPuppet() && !IsCorpse; }
  // The time between death and the corpse.
  bool get_IsLingering() const { return get_IsDeath() && !IsCorpse; }
  bool get_IsPart() const { return ParentID > 0; }
  bool get_IsLingShou() const { return LsInfo; }
  bool get_IsEliteEnemy() const { return EliteEnemyData; }
  bool get_IsThingToHuman() const { return ThingToHuman; }
  // Once the race type is no longer Animal this turns false, even though A2H may still be set.
  bool get_ThinkableAnimal() const { return A2H && get_RaceType() == g_emNpcRaceType::Animal; }
  bool get_HumanFromAnimal() const { return AnimalHumanFrom && get_IsSmartRace(); }
  bool get_CanDoDiscipleWork() const { return !get_IsLingShou() && !get_ThinkableAnimal(); }
  // Spirit beasts are ranked with the disciples here, whatever Rank says.
  bool get_IsMagicRank() const { return Rank == g_emNpcRank::Disciple || get_IsLingShou(); }

  // --- Properties: by name, or by the name's hash (see nameHash) ---
  float GetProperty(const Str& name);
  float GetProperty(int hash);
  float GetPropertyReal(const Str& name);
  float GetPropertySecond(const Str& name);  // up to a second old
  float GetPropertySecond(int hash);
  float GetWorkEfficiency(JobBase* job = nullptr);
  // A yes or no given as 1 or 0, not a measure of the room.
  float GetMyRoomSatisfiedValue() const { return get_MyRoom() ? 1 : 0; }
  // A duration of 0 leaves the definition's.
  ModifierBase* AddModifier(const Str& name, float scale = 1, bool makedesc = false, int stack = 1, float duration = 0,
                            bool once = false, int version = -1);
  // Harmless if there is no PropertyMgr, whereas AddModifier needs one.
  void RemoveModifier(const Str& name);
  void RemoveModifier(int id);
  // For a visitor who joins: the visit is marked as joined before it is taken away.
  void ClearJobAndVisterModifier();

  // --- Shown (npc_view.cpp) ---
  void PlayAnimation(const Str& name, bool checkact = true, float nt = 0);
  void PlayAnimationView(const Str& name);
  void ResetAni4Loading();
  void PlayAudio(const Str& path);
  Vec3 GetModelOffset() const { return viewModelOffset; }
  void SetModelOffset(Vec3 offset);
  void AddNpcModPath(const Str& path, int idx = -1);
  void RemoveNpcModPath(const Str& path);
  Str GetNpcModPath();
  bool get_ViewRealdy() const { return view && view->get_Ready(); }
  void SetVisable(bool b);
  void SetFixedRolepaint(const Str& Fixed);
  Vec3 GetBipPosition(const Str& name) const;
  Ref<EffectPicture> BindEffect(const Str& path, const Str& bip, float autodestory = 0);
  Ref<EffectPicture> BindEffect(int id, const Str& bip, float autodestory = 0);

  HIDDEN void raise(g_emEvent event, const List<Value>& objs = {});  // tells who listens
  // Uses the maximum of the moment, so call it after the properties that shape MaxHp are in place.
  // For a corpse that is 100.
  void RestHp() { Hp = get_MaxHp(); }
  void SetAddActiveFuCount(int addcount);
  void OnAddLing(float change);
  void OnAddRPGCommand(OrNull<Command> cmd);
  ItemThing* CreateThing(OrNull<AuctionItem> data);

  // --- What it does by itself (npc_behaviours.cpp) ---
  void InitBehaviour();
  void InitDiscipleBehaviour();
  void InitDiscipleVistorBehaviour();
  void InitWorkerBehaviour();
  void InitVistorWorkerBehaviour();
  void InitRPGBehaviour();
  void InitWalkTraderBehaviour();
  void InitRentBehaviour();
  void InitPlayerAttackerBehaviour();
  void InitNpcDefenderBehaviour();
  void InitZombieBehaviour();
  void InitAnimalBehaviour();
  void InitPuppetBehaviour();
  void InitSpecialBehaviour();
  void InitBossBehaviour();

  // --- Able to act (npc_health.cpp) ---
  bool CheckHealthState(g_emNpcHealthState state) const { return int(HealthState) & int(state); }
  void AddHealthState(g_emNpcHealthState state);
  void RemoveHealthState(g_emNpcHealthState state);
  void OnLostAct();
  bool get_CanDoActionNoMagic() const;
  bool get_CanDoAction() const;
  bool get_CanDoAni() const;
  bool get_CanDoMagic() const;

  // --- Hands, equipment, food (npc_hands.cpp, npc_eating.cpp) ---
  ItemThing* get_ItemInHand() const { return m_cItemInHand; }
  void set_ItemInHand(OrNull<ItemThing> item);
  void PickItem(OrNull<ItemThing> item, bool dropold = true);
  ItemThing* PutDownItem(int count = 0);  // taken from the hand, not yet placed; 0: all that is free
  void ClearHand();
  void MoveItemInHand2Bag();
  void ItemInHandDestroy(Thing* t);
  Npc* get_NpcInHand() const { return carried_; }
  void set_NpcInHand(OrNull<Npc> him);
  void PickNpc(OrNull<Npc> him);
  void PutDownNpc();
  // The same for every kind of thing; the definition is not looked at.
  int GetCarryCount(ThingDef*) const { return 500; }
  // Equipment slots; 0: none is free.
  int CheckEquipCell(OrNull<ItemThing> item, bool bagcell = false);
  int GetToolEquipCell(ItemThing* item) const;
  int GetToolCell() const;
  int GetFuEquipCell(ItemThing* item = nullptr) const;
  int GetBagCell() const;
  int GetBagCellFree() const;
  bool EquipItem(OrNull<ItemThing> item, g_emEquipType type = {});
  bool EquipItemMaybeJingguai(OrNull<ItemThing> item, g_emEquipType type = {}, float rate = 0);
  ItemThing* GetEquip(g_emEquipType type) const;
  ItemThing* GetHorseItem() const { return GetEquip(g_emEquipType::Horse); }
  ItemThing* GetFirstAtkFabao() const;
  bool HasAtkFabao() const;
  static List<g_emEquipType> get_AtkFabaoEquipTypes();
  void DropBagCell();
  bool EatItem(ItemThing* item, Npc* feedNpc = nullptr, bool Devour = false);  // whether one was eaten
  void NormalEatItem(ItemThing* item);
  void NormalInedible(ItemThing* item);
  int GetFoodEquilibrium();
  // Body cultivators go on eating by themselves even with CloseEatP set.
  bool get_NoAutoEat() { return CloseEatP && get_GongKind() != g_emGongKind::Body; }
  void AddFoodNutir(const Str& item, float hasneedv);
  void AddFoodShitP(float foodNutir);

  // --- Moving (npc_moving.cpp) ---
  float GetSpeed(bool skipLockMove = false);  // cells a second
  float GetFlySpeed();
  // A lock on the one carried holds the carrier too. set_LockMove changes just his own lock, so he
  // may stay locked after set_LockMove(false).
  bool get_LockMove() const { return m_bLockMove || (carried_ && carried_->get_LockMove()); }
  void set_LockMove(bool lock) { m_bLockMove = lock; }
  bool get_CanFly();
  bool get_CanJump();
  // The same kind that has no ling store; such cultivators leap where others fly.
  bool get_JumpMove() { return get_GongKind() == g_emGongKind::Body; }
  // Is seen in the air while he flies: body cultivators leap, and great beasts need no help.
  HIDDEN bool rises() { return get_IsEliteEnemy() || !(get_IsBoss() || get_IsPart() || get_JumpMove()); }
  bool CheckFightFly(Npc* target);
  void EnterFlying();
  void LeaveFlying();
  void EnterJumping();
  void LeaveJumping();
  // Takes a cell; the overload below takes a point. An int and a Vec3 look alike at the call, so
  // watch which one is passed.
  void Face2Pos(int key, bool im = false);
  void Face2Pos(Vec3 pos, bool im = false);
  void Face2Dir(g_emThingDir dir, bool im = false);
  HIDDEN void Face2Ang(float angle, bool im = false);
  Vec3 get_Forword() const;
  void FixCanNotStayKey(float dt);
  bool CheckKeyStayOK(int key, bool checkg = false);
  void JumpInBuilding(BuildingThing* b, int index, bool setpos = true);
  void JumpOutFromBuilding(bool movepos = true);
  void BindBodyBuilding(BuildingThing* building);
  void OpenFog(int key);
  void CutRemovePlantInCollider();
  void EnterMapExplore();
  void LeaveMapExplore();
  void EnterFightMapRealExplore();
  void LeaveFightMapRealExplore();

  // --- Skills and formations (npc_skills.cpp) ---
  float GetSkillBaseCostLing(FightSkillDef* skilldef);
  float GetSkillCostLing(FightSkillDef* skilldef, Out<bool> costByZhen);
  float GetSkillCostLing(FightSkillDef* skilldef);
  bool CheckSkillCostLing(FightSkillDef* skilldef);
  float GetSkillCD(FightSkillDef* def);
  float EstimateSkillDamage(FightSkillDef* skilldef);
  float GetMagicValueZhenScale();
  float GetMagicValueFix(float v);
  float GetMagicValueFix(float v, FightSkillDef* skilldef);
  bool CanModifyByNextSkillModifyInfo(OrNull<FightSkillDef> skilldef);
  // The bool becomes 0 or 1, so there are two levels: 1 for disciples, elite enemies and spirit
  // beasts past their young stage.
  int get_DamageLevel() { return get_IsDisciple() || get_IsEliteEnemy() || get_IsGrowthLingShou(); }
  bool get_CanSelect4Zhen();
  bool get_InZhen() const { return HasSpecialFlag(g_emNpcSpecailFlag::In_ZhenId); }
  bool HasZhenCoreNpcIsSelf();
  float get_ZhenKeyPointNum() { return GetProperty("NpcFight_ZhenKeyPointNum"); }
  float get_ZhenEnginePower() { return GetProperty("NpcFight_ZhenEnginePower"); }
  float GetStabilityNpcAddv(int nodeCount, float zhenAddPower = 0);
  float GetZhenPowerCostCoe(float fPressure, float zhenAddPower = 0);
  void EnterZhen();
  void PickUpFightBody();
  void PutDownFightBody();
  void LeaveZhen(bool nopos = false);
  void FixLeaveZhenNpcPos();
  float get_ZhenQi();
  float get_MaxZhenQi();
  void DoConcealment();
  bool IsInConcealment() const { return HasSpecialFlag(g_emNpcSpecailFlag::FLAG_CONCEALMENT); }
  void UpdateThunderComingScale(float prevScale, float nowScale);
  // Does nothing here; it just keeps the name available to callers.
  void DebugFightBodyState() {}

  // --- Fighting (npc_fighting.cpp) ---
  void FightWith(OrNull<Thing> from, bool kill = false, bool checkold = false);
  void FightWithOnly(OrNull<Thing> from, bool kill = false, bool checkold = false);
  void _FightWith(OrNull<Thing> from, bool kill, bool checkold);
  void CastSkill(const Str& skill, Thing* who = nullptr, int key = 0, const Str& sparam = {});
  void DoCastSkill(const Str& skill, int targetkey = 0, int thingid = 0,
                   const List<Ref<Tolvaran::FightBody>>& targets = {}, Vec3 missilebegin = {});
  void DoCastSkillLua(const Str& skill, int targetkey = 0, int thingid = 0, const List<int>& targets = {},
                      Vec3 missilebegin = {});
  void BeHit();
  bool CheckEnemyVaild(OrNull<Npc> npc);
  bool CostLingFromDamage(float v, OrNull<DamageInfo> damageinfo, Out<float> damge);  // whether the ling is used up
  float get_ShieldConversion();                                                       // damage for one ling
  bool ReduceLingDamage(float v, g_emElementKind element = {}, bool bodydamage = false, const Str& desc = {},
                        Npc* from = nullptr);
  NpcDamage* AddDamage(const Str& partname, const Str& name, float p = 1, bool makemood = true);
  // May return none; InitNpc then keeps the part's record without a body.
  Ref<Npc> CreateFightPart(RacePart* data);
  void InitFightPart(Npc* parent, const Str& name);
  bool CheckFightPart(const Str& name) const;
  Npc* GetFightPartNpc(const Str& partname) const;
  void SetFightPartsFightState(bool b);
  void AddModifier2FightPart(const Str& name, float scale = 1, bool makedesc = false, int stack = 1,
                             float duration = 0);
  void RmoveModifier2FightPart(const Str& name);
  Str GetFightPartBorkenTxt();
  Thing* ToRealTarget(OrNull<Thing> t);
  NpcFightDriver* GetParentFightDriver();
  void ChangeFightDriverState(int index);
  void SetFightDriverTempData(const Str& name, float v);
  float GetFightDriverTempData(const Str& name);
  // Cuts the fraction off toward zero: 2.9 becomes 2 and -0.5 becomes 0.
  int GetFightDriverTempDataInt(const Str& name) { return int(GetFightDriverTempData(name)); }
  float GetFightDriverStageTime(const Str& name = {});
  bool get_IsPassiveAttacker() const;
  bool get_IsWarningAttacker();
  bool get_IsSeen() const;  // in the light, in a fight, or shown above the fog
  bool get_AttackWhenInCastFabao() const { return get_IsEliteEnemy() || get_IsLingShou(); }
  // The player's own NPCs and elite enemies draw ling; other strangers do not.
  bool get_IsAbsorbLing() const { return get_IsPlayerThing() || get_IsEliteEnemy(); }
  void AddNoLimitEnemyModifier();

  // --- Death (npc_death.cpp) ---
  void DoDeath(bool god = false);
  void ChangeToCorpse(bool isgod = false, bool nojiehui = false);
  bool DeathStep(float dt);
  bool CorpseStep(float dt);
  void DestroySelf();
  void ImmortalNpcDeath(bool destroy);
  void DoDeath_Follow();
  // Removal without death has to break up the following just as death does, hence the same work.
  void OnDestory_Follow() { DoDeath_Follow(); }
  void DoDeath_RPG();
  void BodyPartBroken(Npc* part);
  void AddSchoolDeathData(int count, bool isgod);
  void AddAwardItem(ItemThing* item);
  bool DropAllAwardItem();
  void AddGrabJoiner(GrabJoiner* joiner) { GrabJoiners.Add(joiner); }
  void DropGrabJoiner();
  void AddCatchAnimal(CatchAnimalInfo* info) { CatchAnimals.Add(info); }
  void DropCatchAnimal();
  void DropOneOffDrop();
  void DropSoulCrystal();
  void DropAuctionItems();
  void SetNoDropPart(const Str& names);
  bool PartHasDrop(int id) const;
  bool get_CanBeSlaughter() const;
  void DoSlaughter(Npc* worker);

  // --- Back to life, other bodies (npc_revival.cpp) ---
  bool get_CanResurrection() const { return !HasSpecialFlag(g_emNpcSpecailFlag::FLAG_NOSOUL); }
  void Resurrection();
  void PayResurrention();
  // OnAddHp comes here as soon as health is at 0 or less, spirit beasts excepted.
  bool TryBack2Life(bool force = false);
  int GetMaxBack2LifeC();
  void BossBack2Life();
  void _Back2Life();
  bool get_CanReborn() const { return !get_IsLingShou(); }
  void Reborn(Npc* from, bool memery = false);
  void TongLingNpcReborn();
  void TongLingNpcReborn_ResetRate();
  void Change2Puppet();
  void Change2Zombie();
  // Takes a difference. OnStep passes a negative dt, so the loss is 1 a second whatever the step
  // length.
  void AddPuppetHP(float v);
  void BeRobBody(Npc* from, int level, int type = 0);
  void BeOverride(Npc* from, const List<Ref<ModifierBase>>& modifiers = {});
  void RPGOverride(Npc* from);
  Ref<Npc> GetRealClone();
  void AfterSplitNpc(Npc* from);
  Npc* get_SplitFrom() const;
  Npc* get_SplitChild() const;

  // --- Sides and standing (npc_standing.cpp) ---
  using Thing::SetCamp;
  void SetCamp(g_emFightCamp camp, bool bSaveNow4Store);
  void SetCamp_WithSaveOriCamp(g_emFightCamp nCamp);
  void RestoreCamp();
  bool CanChangeCamp();
  void UpdateCampAndVistor_Camp(g_emFightCamp prevCamp, g_emFightCamp Camp);
  void OnChangeRealPlayer(bool playerAndNotVistor);
  void TryRecordBecomePlayerTime();
  void TryRecordBecomePlayerDiscipleTime();
  void UpdateSchoolGlobalModifier(bool hasSchoolGlobalModifier);
  void DoModifierEffect(const Str& modifierName);
  void UndoModifierEffect(const Str& modifierName);
  void AddDissatisfaction(int count);
  void GoingDefection();
  void NpcDefection();
  // -1 stands for the player's own sect. Visitors are not part of it and give their stored
  // SchoolID.
  int GetSchoolID() const { return get_IsRealPlayerThing() ? -1 : SchoolID; }
  void RemoveWalkTraderCommand();
  void AddAuctionItems(const List<Ref<AuctionItem>>& items);
  void OnAfterLoad_TradeAuction();
  void MakeTianqian(int seed = 0, bool isguxiu = false);
  bool get_IsVistor() const { return HasSpecialFlag(g_emNpcSpecailFlag::FLAG_ISVISTOR); }
  // A visitor stands on the player's side but is not one of the sect, so use this and not
  // get_IsPlayerThing for counts and membership.
  bool get_IsRealPlayerThing() const { return get_IsPlayerThing() && !get_IsVistor(); }
  // Goes by logic stage 1 or more, or by being a boss, and needs a practice and a race. Rank plays
  // no part.
  bool get_IsDisciple() const;
  // Members who do not cultivate. One with the Disciple rank but still at stage 0 is included.
  bool get_IsWaiMen() const { return get_IsRealPlayerThing() && !IsGod && !get_IsDisciple(); }
  // Stricter than not being a disciple: both the rank and the stage must be lacking, so a Worker
  // at stage 1 is no mortal.
  bool get_IsMortal() const { return Rank != g_emNpcRank::Disciple && get_LogicStage() == 0; }
  bool get_IsOutsTypeNpc() const { return OutsType > 0; }
  bool get_IsMiniFollower() const;
  bool get_IsWalkTrader() const { return !WalkTraderName.empty(); }
  bool get_CanSearch() const;
  bool get_CanBeHunting() const;
  bool get_CanExpel() const;

  // --- Titles, memories, followers, places (npc_social.cpp) ---
  int AddTitle(const Str& name, int p = 0, g_emNpcTitleType tp = {}, int l = 4, const Str& desc = {},
               bool removetype = false);
  int RemoveTitleByType(g_emNpcTitleType type, std::optional<int> param = {});
  void RemoveTitleByName(const Str& name);
  void RemoveTitleByID(int id);
  NpcTitle* GetCurTitle();
  void SetTitle(int id);
  Str GetTitleName(g_emNpcTitleType tp) const;
  void AddTangMaster(int id);
  void RemoveTangMaster(int id);
  void SetMaxTangPressure(int v);
  void SetJoinedTang(int id);
  void LevelTang();
  void AddMemery(const Str& txt, int about = 0);
  NpcMemery* GetRandomMemery() const;
  void SetFollow(OrNull<Npc> npcToFollow);
  void StartFollowing();
  Npc* FindFollowTarget(int followerID);
  void StopFollowing(bool noStopMyJob = false);
  void ClearFollow(bool keepSelfJob = false);
  // For callers that are still walking the follow lists and must not change them at once.
  void ClearFollowNextStep() { StopFollowNextStop = 1; }
  void FollowStep(float dt);
  void OnAfterLoad_Follow();
  void SetBed(OrNull<BuildingThing> bed);
  void SetPracticePlace(OrNull<BuildingThing> bed);
  bool get_InBed() const;
  NpcMood* AddMood(const Str& name, const Str& ex = {});
  FavourLable* AddFavour(OrNull<Npc> him, const Str& name, const Str& extxt = {});
  void CallWeakUp();
  void SetTalkStory(const Str& name) { TalkStory = name; }
  void InvokeMessageRemoveEven();

  // --- Elite enemies (npc_elite.cpp) ---
  int get_EliteEnemyFabaoCount() const { return EliteEnemyData ? EliteEnemyData->nFabaoCount : 0; }
  // True for one who is no elite enemy, so callers can ask without testing for the record first.
  bool get_EliteEnemyStayInMap() const { return !EliteEnemyData || EliteEnemyData->stayInMap; }
  void set_EliteEnemyStayInMap(bool stay);
  void MakeSelfToEliteEnemy(int nPowerLevel, float scale = -1, bool isInvade = false);
  void MakeEliteEnemyFromSelf(int powerLevel);
  Npc* AddEliteEnemy(const Str& jyRace, int powerLevel);
  void CheckIfMakeSelfToEliteEnemey();
  // Shifts by one and keeps the result from 1 to 12: power 0 gives 1, 3 gives 4, 15 gives 12 and
  // -5 gives 1.
  static int ElitePowerLevel2GLevel(int nPowerLevel) { return std::clamp(nPowerLevel + 1, 1, 12); }
  static int GLevel2ElitePower(int nGLevel) { return nGLevel; }
  void AddEliteModifier(int nPowerLevel, float scale = -1, bool isInvade = false);
  void RemoveEliteModifier(int nPowerLevel);
  void IncreaseEliteLevel(int nAdd);
  void UpdateEliteFabao(bool removeNowFabao = false);
  Ref<ItemThing> CreateNewFabaoItem(int rate, ItemThing* fromItem);
  void CreateGuardArea(int radius);
  void RemoveGuardArea();
  void SetEliteExtraDrop(const Str& extraDrop);
  void DropEliteAward();

  // --- Spirit beasts (npc_spirit_beast.cpp) ---
  bool get_IsGrowthLingShou() const { return GetLsGrowLevel() > 1; }
  int GetLsGrowLevel() const;  // 1 young, 2 growing, 3 adult
  Str GetLsGrowLevelDesc() const;
  // A constant 1, so multiplying by it leaves the growth as it is.
  float get_LsGrowthFactor() const { return 1; }
  void MakeSelfToLingShou(OrNull<Tree> tree, bool toStone = false);
  void MakeSelfToLingShou_ForEditor(Tree*) {}
  void MakeLsNeeds();
  void RebuildLsTree(bool force = false);
  void OnAfterLoad_Ls();
  void LsStep_FromNpcStep(float dt);
  void LsStep_FromMgrStep(float dt);
  void LsIncreaseGrowth(float dt);
  void RefreshLsPExtra(const Str& k, int v, bool force = false);
  HIDDEN void RenewLsPExtra();
  void ActiveLsPExtra(LsPropertyExtraLv* extraInfo, const Str& extraflag, const Str& notalk = {});
  void DeactiveLsPExtra(LsPropertyExtraLv* extraInfo, const Str& extraflag);
  LsPropertyExtraLv* FindLsPExtra(const Str& k);
  static float GetNpcLspPercent(const Str& k, float v);
  static void NpcLsPValue2ViewPropertyValue(const Str& k, float v, Out<Str> modifyk, Out<float> modifyv);
  static int GetNeedV(const Str& item, LsFoodNutrition* foodnu = nullptr);
  void LingShouShit();
  // Reached at 100, not above it. False for those without LsInfo.
  bool IsNeedShit_LingShou() const { return LsInfo && LsInfo->ShitP >= 100; }
  void LsEatItem(ItemThing* item);
  void LsInedible(ItemThing*) {}
  void ListenLing(bool listen);
  void OnListenLsLing(float change);
  void LsNoLingToStone();
  void CopyLsInfo(Npc* from, const List<Str>& ks);

  // --- Animals that think and become human (npc_evolution.cpp) ---
  bool get_CanChangeBodyType() const;
  bool get_LikeHuman() const;
  void QiZhi(const List<Ref<ThinkFrag>>& withThink = {});
  void DoThinkData(const List<Ref<ThinkData>>& thinkDatas);
  void DoThinkData(ThinkData* thinkData);
  void RefreshPerferLevel();
  void HEStep(float dt);
  void ToHumanThunderSuccess();
  void ToHumanThunderFail();
  void SetAnimalHumanBodyType(int bodyType);  // 0 animal, 1 and 2 human
  void HERebornBeforeSetProperty();
  void HERebornAfterSetProperty();
  void OnAfterLoad_A2H();

  // --- Breeding (npc_breeding.cpp) ---
  bool get_IsBrPregnant() const { return npcPregnant && npcPregnant->IsPregnant; }
  bool IsBreeding(ItemThing* item, Npc* feedNpc);
  void Breeding(ItemThing* item, OrNull<Npc> feedNpc);
  // Thousandths to a rate: 250 gives 0.25. Dividing by a float keeps the fraction, which whole
  // numbers would drop. The result is not clamped.
  static float GetTameLevelRate(int nTameLevel) { return nTameLevel / 1000.f; }
  void ChangeToBreedingAnimal(g_emFightCamp Camp);

  // --- Adventures (npc_adventure.cpp) ---
  void RPGStep(float dt);
  void OnMoved_RPG();
  void OnChangeKey_RPG(int /*old*/) {}
  void GetMoveDistancePosition(float distance, Out<Vec3> pos, Out<Vec3> face);
  void GetMoveDistancePosition(Npc* worker, Out<Vec3> pos, Out<Vec3> face);
  float GetRPGMoveDistance(Npc* worker);
  float GetMaxMoveDistancePosition();
  bool get_MayMoveInRPG();
  // Drops the order itself, by name, so he does not set out again at the next step.
  void ResetMove() { RemoveCommand("MoveTo"); }
  bool get_IsSelectInRPG();
  bool get_CustomFly();
  void SetAIMoveType(g_emRPGNpcAIMoveType type);
  // Just stores the cells and does not start a move.
  void SetRoutePath(const List<int>& keys) { RoutePath = keys; }
  void SetMovePath(const List<int>& keys);
  void SetAIPathMove(const List<int>& keys);
  void GuardStep(OrNull<Npc> curNpc, float dt);
  void AutoAttackStep(float dt);
  void LeaveRangeFightStep(float dt);
  void RPGJumpStep(float dt, bool fly);

  // --- As a thing ---
  bool get_IsDeath() const override;
  bool get_NeedRender() const override;
  bool get_CanZhen() const override;
  Vec3 get_ViewPos() const override;
  Vec3 get_ViewHitPos() const override;
  bool get_IsSelectAble() const override;
  bool get_ForbidLing() const override;
  // One inside a formation is hidden on the map, yet his panel still works; isAway builds on this.
  bool get_ShowInfoInHide() const override { return get_InZhen(); }
  float get_MaxHp() const override;
  float get_MaxLing() const override;
  using Thing::ReduceDamage;
  // Not an overload of ReduceDamage but a separate virtual with its own spelling, so keep both
  // names as they are or the override is lost.
  bool RedeceDamage(float damage, DamageInfo* info, Out<float> value) override;
  // Whether the hit gets through to the body.
  bool ReduceDamage(float v, OrNull<Npc> from, g_emElementKind element = {}, g_emDamageSource source = {},
                    Vec3 hitpos = {}, float penetration = 0, const Str& desc = {}, FabaoBase* fabao = nullptr) override;
  void OnChangeCamp() override;
  void OnDeath(g_emDamageSource source) override;
  // A split-off copy hands this to its origin, and AddLing does the same, so do not add to a
  // copy's store directly.
  void DynamicAddLing(float v) override;
  void AddLing(float v, int type = 0) override;
  Str GetName() override;
  Str GetNameSuffix() override;
  HIDDEN Str usualName() const override;
  void OnAfterLoad0(SL_Thing* data) override;
  void OnAfterLoad(SL_Thing* data) override;
  void OnAfterLoad2() override;
  void OnChangePos() override;
  void OnChangeKey(int old) override;
  void OnPutToGround() override;
  void OnPickUp() override;
  void OnMoved() override;
  void OnDestroy() override;
  void OnStep(float dt) override;
  void OnDraw(bool first) override;
  void OnClearDraw() override;
  void Render(float dt) override;
  // Runs after a change in health and is the place where falling to 0 takes effect.
  void OnAddHp(float change) override;
  void OnGetSaveData(SL_Thing* rs) override;
  void OnLoadSaveData(SL_Thing* rs) override;
  Str GetDebugLog() override;
  HIDDEN ThingPicture* picture() const override { return view; }

  HIDDEN static Npc* byId(int id);  // also one that is no longer valid; null if the id is none or of something else
  HIDDEN bool isFighting() const;
  HIDDEN bool isAway() const { return get_IsHide() && !get_ShowInfoInHide(); }  // the panel tells nothing of him

 private:
  // An int and not the enum, so that -1 can say it is not known yet.
  int gongKind_ = -1;
  // As above. Nothing in the class resets it, so the former race type stays as it was first worked
  // out.
  int fromRaceType_ = -1;
  // Empty until first asked for; then it keeps its answer like the field above, which is worked
  // out from it.
  Str fromRace_;
  // Mutable, as the const getter has to remember whom it found for SplitFromID.
  mutable Ref<Npc> splitFrom_;
  mutable Ref<Npc> splitChild_;
  // Reached from outside through get_NpcInHand. While set, OnStep moves him along with the
  // carrier, and a lock on him stops both.
  Ref<Npc> carried_;
};

Npc* wholeOf(Npc* npc);  // whom a fight part belongs to; anybody else is whole

}  // namespace Tolvaran
