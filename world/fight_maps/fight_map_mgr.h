#pragma once
// A party leaves the mountain for the hand-made map of a place, fights and robs there, and comes home.
//
// That map is a world of its own. The sect's game is saved, also to disk, and put aside; the party travels as text; and
// afterwards the sect's game is loaded again and what happened is laid over it. MainMap outlives both worlds.
// Each section below has its file.
#include "core/tasks/task.h"
#include "game/i_manager_module.h"
#include "world/fight_maps/fight_map_data.h"

namespace Tolvaran {

class BuildingThing;
class FightMapHelper;
class ItemThing;
class Npc;
class PlaceDef;
class PlantThing;
class SL_MapData;
class SL_NpcPack;
class SchoolData;
class Thing;
enum class g_emEquipType;

class FightMapMgr : public IManagerModule {
  GAME_CLASS(FightMapMgr)
 public:
  static constexpr int MAX_SCHOOL_ID = 500;  // from here on villages
  static constexpr int OutRegionSize = 15;
  static constexpr float GuardianWarningRange = 10;
  static constexpr float HostileRelation = -300;
  static constexpr float TrespassRelation = -50;  // what it costs to enter without a right of passage
  static inline Ref<FightMapMgr> Instance;
  static inline Ref<MainMapData> MainMap;  // null: nobody is on such a journey
  static inline Dict<Str, List<Ref<FightMapDynamicItem>>> DynamicItems;
  static inline const List<Str> AnimalNames{"Rabbit", "Chicken", "Wolf", "Snake", "Boar", "Bear", "Turtle", "Frog"};
  static inline const List<Str> JYAnimalNames{"JYRabbit", "JYWolf",   "JYSnake", "JYBoar",
                                              "JYBear",   "JYTurtle", "JYFrog"};

  bool NoEnemy = false;                                                          // the next journey meets nobody
  Dict<Str, Ref<FightMapData>> MapDatas = Dict<Str, Ref<FightMapData>>::make();  // by place; saved

  // Held back until the sect's world runs again
  List<Ref<BeginRunEvent>> beginRunEvents = List<Ref<BeginRunEvent>>::make();
  List<Ref<MainMapData::FightRemoveAnimal>> waitAddAnimal = List<Ref<MainMapData::FightRemoveAnimal>>::make();

  // Of one visit
  List<int> PlayerAttackNpcs = List<int>::make();
  List<int> PlayerAttackEqupt = List<int>::make();                   // what they brought along
  Dict<int, List<int>> NoRebornItem = Dict<int, List<int>>::make();  // by id: cell and flag
  Dict<int, List<int>> NoRebornPlant = Dict<int, List<int>>::make();
  int WonderItem = 0;
  Ref<FightMapHelper> Helper;
  int CenterKey = 0;  // where the party arrives
  double FightMapEnterTime = 0;
  float autocheck = 0;

  // Of the sect that owns the place
  int MapSchool = 0;
  bool IsSchoolCore = false;  // its seat
  bool IsSubmission = false;
  bool EnemySchool = false;
  bool Warning = false;  // it is alarmed
  int ZhenID = 0;        // the building that defends it
  List<int> AllSchoolNpcInMap = List<int>::make();
  bool attackhappen = false;
  bool alreadymakedn = false;   // its elders have come out
  Set<int> kill2submissionNpc;  // when these have fallen it surrenders; null: its formation decides
  Str SchoolPName;              // of the player's sect, which bears the other's name meanwhile
  Str SchoolSName;

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override;
  void OnBeginRun() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  static List<Ref<IManagerModule>> get_Normal2FightMapLoadDataModules();  // their whole saved state goes along
  HIDDEN static bool isVisiting();
  HIDDEN static PlaceDef* visitedPlace();

  // --- Memory of the maps, and what happens there for the sect (fight_map_mgr.cpp) ---
  FightMapData* GetFightMapData(const Str& name, bool create);
  void ClearFightMapData(const Str& name);  // null: of all
  int GetMapFlag(const Str& name, int k) const;
  void SetMapFlag(const Str& name, int k, int value) { GetFightMapData(name, true)->Flags[k] = value; }
  static void AddDynamicItem(const Str& place, const Str& def, int key);
  static void ClearDynamicItem() { DynamicItems = nullptr; }
  void AddNorebornItem(ItemThing* item, int param);
  void AddNorebornPlant(PlantThing* plant, int param);
  void SetWonderItem(ItemThing* item);
  void AddSecret(SecretData* data);
  void AddEvent(int id, float time, OrNull<EventSaveData> data);  // in so many seconds
  HIDDEN void AddJoiners(const Str& race, int count, int level, float time, const List<float>& gifts);
  void AddUnlockPlace(const Str& place);
  void AddElderFail(int school, int seed);

  // --- People and items as text (packs.cpp). back: on the way home ---
  static Ref<SL_NpcPack> GetNpcPack(Npc* npc, bool back);  // ends the modifiers that don't travel
  static Str GetNpcPackString(Npc* npc, bool back);
  static void MakeNpcPack(Npc* npc);  // into a file, to be looked at
  static Npc* MakeNpc(const Str& txt, int key);
  static Ref<ItemThing> MakeItem(ItemPack* pack, bool add, int addid);
  // Lays it over the NPC with the same id; null if there is none.
  static Npc* DeserializeAndOverrideNpcByPackString(const Str& packdata, const Action<Npc*>& callback = {});

  // --- Beasts (beasts.cpp) ---
  static Ref<MapChangePack::LcLsP> GetLcPackData(OrNull<Npc> lc, bool force);
  static void OverrideLcLsP(Npc* lc, MapChangePack::LcLsP* lcdata, bool onlySub);
  bool CanCallLc() const;
  void CallLc(int key);
  void KillSecretAnimal(Npc* animal) { CatchAnimal(animal, nullptr); }
  void CatchAnimal(Npc* animal, OrNull<Npc> catcher);
  void Back2School_CatchAnimal(List<Ref<MainMapData::FightRemoveAnimal>> catchAnimals);
  void Back2School_Lc(MapChangePack::LcLsP* BackLc);

  // --- Maps as files (map_export.cpp) ---
  // Writes the map that is being played, and says where. `amend` may add what no thing on a map stands for.
  Str MakeMap(const Str& name, const Action<SL_MapData*>& amend = {});
  static Str Building2NameK(BuildingThing* building);
  static Str Plant2NameK(PlantThing* plant);
  static void PlantK2Info(const Str& txt, Out<Str> plantname, Out<bool> grow);
  static Str GetRegionBuildStr(BuildingThing* building);  // the square right of and below it; null: empty

  // --- Setting out (departure.cpp) ---
  void Change2FightMap(const List<Ref<Npc>>& npcs, const Str& placename);
  static List<Str> MakePackNpcs(const List<Ref<Npc>>& npcs);

  // --- Arriving (arrival.cpp) ---
  void SetupMap();
  GAMES_OWN Task<> _SetupMap(bool outpath);  // outpath: from a folder of its name in the player's folder
  GAMES_OWN void FightMapLoadFinish();
  bool FunCheckFogOpenAble(int key, int npcid);

  // --- The sect defends itself (school_attack.cpp) ---
  void BeginSchoolAttack(OrNull<Npc> t, bool warning);  // without a warning only if it is alarmed or hostile
  void NoOpenBorderAttack();
  void AutoAttackCheck();
  void Submission();
  HIDDEN static List<Ref<Npc>> whoStandsBy(Npc* victim);  // of the sect whose seat this is
  static void SetNpcEyeLevel(Npc* npc, int level);
  static void GetEyeLevel(Npc* npc, Npc* tnpc, Out<float> rate, Out<int> eyelevel);  // how likely tnpc notices npc
  static Npc* GetNearest(int key, const List<Ref<Npc>>& npcs);
  static Npc* CreateElderNpcBySeed(int seed);

  // --- What happens during a visit (visit.cpp) ---
  void NpcPickItem(Npc* npc, ItemThing* item, int key);
  void NpcPickItemResult(bool schoolResult, bool submission, ItemThing* item, Npc* npc);
  void FightBodyBeHit(Thing* t, const List<Value>& objs);
  void NpcEnterArea(Thing* t, const List<Value>& objs) { tellOfArea("NpcEnterArea", t, objs); }
  void NpcLeaveArea(Thing* t, const List<Value>& objs) { tellOfArea("NpcLeaveArea", t, objs); }
  void NpcBeKill(Thing* t, const List<Value>& objs);
  void NpcDown(Thing* t, const List<Value>& objs);
  void CheckPlayerNpcActive();

  // --- Going home (leaving.cpp, and homecoming.cpp in the sect's world) ---
  Str CheckCanBack2School();  // why not; null: they may
  enum class Tie { None, Fight, Hiding, GuardedGround };
  HIDDEN Tie whatKeepsTheParty() const;
  HIDDEN List<Ref<Npc>> whoKeepsTheParty(Tie tie) const;
  HIDDEN static Str textOf(Tie tie);
  void Back2School();  // with the next frame
  GAMES_OWN void OnBack2School();
  HIDDEN static void standDown(Npc* npc);
  HIDDEN static void acceptSurrender(int school);

 private:
  friend class FightMapBuilder;

  static List<Ref<Npc>> npcsOf(const List<int>& ids);  // those that still exist
  static bool isOnGuardedGround(Npc* npc);
  FightMapData* memory() { return GetFightMapData(MainMap->FromMap, true); }
  bool hasRetreated() const;
  Tie tieOf(Npc* npc) const;
  bool isDefendedSeat() const { return MapSchool >= 1 && IsSchoolCore && !IsSubmission; }
  void holdBack(g_emEvent event, const List<Value>& objs);
  void listen();
  void warnOfTrespass();
  void raiseElders(List<Ref<Npc>> elders, int count, SchoolData* school, Npc* target);
  void tellOfArea(const char* hook, Thing* t, const List<Value>& objs);
  void stirWitnesses(Npc* victim, Npc* killer);
  void recordDeath(Npc* npc);
  void rememberWhatIsGone();
  void packUp(Npc* npc);
  Task<> leave();

  std::unordered_map<int, std::pair<int, g_emEquipType>> wornOnArrival_;  // by item: who, and where
  Set<int> fallen_ = Set<int>::make();                                    // whose death has been heard of
  bool beaten_ = false, leaving_ = false;
};

}  // namespace Tolvaran
