/*
 * Joins the script object of a fight map to the manager that holds the state behind it.
 * FightMapHelper keeps only the map's name and forwards its working calls to FightMapMgr::Instance
 * without a null check, so the manager's Init has to run before a script uses them. State lives
 * for different spans: MainMap and DynamicItems are static and are not reset by Destroy, MapDatas
 * goes through the save, and the other members last as long as the manager object.
 */
#pragma once
// People of the sect enter the map of a place, fight and rob there, and come back.
#include "core/tasks/task.h"
#include "game/i_manager_module.h"
#include "game/map_change_pack.h"
#include "lua/g_lua_table.h"
#include "world/outer/fight_map_data.h"

namespace Tolvaran {

class ItemThing;
class PlantThing;
class Thing;

// The script of such a map, and what it may do.
class FightMapHelper : public GLuaTable {
  GAME_CLASS(FightMapHelper)
 public:
  // Key under which this script's flags are stored. Init sets it only after the script table has
  // been made.
  Str MapName;

  // Makes the script object of class clasname and binds this helper to it, so that the script can
  // call back through its "helper" field.
  void Init(const Str& name, const Str& clasname);
  // Flags belong to the map's name and not to this object, so a later helper for the same map sees
  // the values an earlier one set.
  int GetFlag(int key) const;
  void SetFlag(int key, int value);
  ItemThing* AddItem(int /*key*/, ItemThing*, bool /*reborn*/) {
    return LATER("things in the map of a fight"), nullptr;
  }
  ItemThing* AddItem(int /*key*/, const Str& /*name*/, const Str& /*stuff*/, int /*count*/, float /*q*/,
                     bool /*reborn*/, bool /*needclick*/) {
    return LATER("things in the map of a fight"), nullptr;
  }
  PlantThing* AddPlant(int /*key*/, const Str& /*name*/, float /*grow*/, bool /*reborn*/) {
    return LATER("plants in the map of a fight"), nullptr;
  }
  Npc* AddMonster(const Str& /*race*/, int /*key*/, bool /*reborn*/, bool /*jy*/, int /*powerlevel*/, float /*scale*/) {
    return LATER("monsters in the map of a fight"), nullptr;
  }
  bool IsSubmission() const;
  void BeginSchoolAttack(Npc* npc, bool warning);
  void SetWonderItem(ItemThing* item);
};

class FightMapMgr : public IManagerModule {
  GAME_CLASS(FightMapMgr)
 public:
  static constexpr int MAX_SCHOOL_ID = 500;
  static constexpr int OutRegionSize = 15;
  // Set by Init and cleared by Destroy.
  static inline Ref<FightMapMgr> Instance;
  static inline Ref<MainMapData> MainMap;  // null: nobody is on such a journey
  // Keyed by place. AddDynamicItem is static, so items can be laid down before any manager exists.
  static inline Dict<Str, List<Ref<FightMapDynamicItem>>> DynamicItems;
  static inline const List<Str> AnimalNames{"Rabbit", "Chicken", "Wolf", "Snake", "Boar", "Bear", "Turtle", "Frog"};
  // Not parallel to AnimalNames: Chicken has no counterpart here, so Wolf has index 2 there while
  // JYWolf has index 1. An index into one list must not be used on the other.
  static inline const List<Str> JYAnimalNames{"JYRabbit", "JYWolf",   "JYSnake", "JYBoar",
                                              "JYBear",   "JYTurtle", "JYFrog"};

  bool NoEnemy = false;
  // make() gives an empty list, whereas a plain declaration, as with freeKeys below, starts out
  // null.
  List<int> PlayerAttackNpcs = List<int>::make();
  List<int> PlayerAttackEqupt = List<int>::make();
  Dict<int, List<int>> NoRebornItem = Dict<int, List<int>>::make();  // by id: cell and flag
  Dict<int, List<int>> NoRebornPlant = Dict<int, List<int>>::make();
  // The id of the item, not the item itself; 0 until SetWonderItem is called.
  int WonderItem = 0;
  // May be null, in which case Step does nothing.
  Ref<FightMapHelper> Helper;
  // Scripts read this through FightMapHelper::IsSubmission.
  bool IsSubmission = false;
  int MapSchool = 0;
  bool IsSchoolCore = false;
  int ZhenID = 0;
  bool EnemySchool = false;
  bool Warning = false;
  Str SchoolPName;
  Str SchoolSName;
  List<Ref<BeginRunEvent>> beginRunEvents = List<Ref<BeginRunEvent>>::make();  // held back until the world runs
  List<Ref<MainMapData::FightRemoveAnimal>> waitAddAnimal = List<Ref<MainMapData::FightRemoveAnimal>>::make();
  List<int> AllSchoolNpcInMap = List<int>::make();
  int CenterKey = 0;
  // By map name. This is the only member that Save writes, so anything that must outlast a reload
  // has to be kept in here.
  Dict<Str, Ref<FightMapData>> MapDatas = Dict<Str, Ref<FightMapData>>::make();
  double FightMapEnterTime = 0;
  bool attackhappen = false;
  bool alreadymakedn = false;
  Set<int> kill2submissionNpc;
  float autocheck = 0;
  List<int> freeKeys;

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void OnBeginRun() override;
  // Passes dt on to the script's own Step, and only while the game is in Fight mode.
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;

  // --- Memory of the maps ---
  FightMapData* GetFightMapData(const Str& name, bool create);
  void ClearFightMapData(const Str& name);  // null: of all
  int GetMapFlag(const Str& name, int k) const;
  // Creates the map's record if there is none yet, even when the value is 0.
  void SetMapFlag(const Str& name, int k, int value) { GetFightMapData(name, true)->Flags[k] = value; }
  // Ignores an empty place, an empty def or a key below 1. Repeated calls for a place add to its
  // list and replace nothing.
  static void AddDynamicItem(const Str& place, const Str& def, int key);
  // Forgets the items of all places at once.
  static void ClearDynamicItem() { DynamicItems = nullptr; }
  // Notes the thing's cell together with param under its ID; a second call for the same thing
  // overwrites the first.
  void AddNorebornItem(ItemThing* item, int param);
  void AddNorebornPlant(PlantThing* plant, int param);
  void SetWonderItem(ItemThing* item);

  // --- What happens there for the sect ---
  void AddSecret(SecretData* data) { MainMap->Secrets.Add(data); }
  // Needs a journey under way, since MainMap is used unchecked here, as it is in AddSecret and
  // AddElderFail.
  void AddEvent(int id, float time, EventSaveData* data);
  // Outside a journey the place is silently dropped.
  void AddUnlockPlace(const Str& place);
  void AddElderFail(int school, int seed);
  bool CanCallLc() const;

  // --- The journey ---
  void Change2FightMap(const List<Ref<Npc>>&, const Str& /*placename*/) { LATER("journeys into the map of a fight"); }
  Task<> _SetupMap(bool outpath);
  void FightMapLoadFinish() { LATER("journeys into the map of a fight"); }
  Str CheckCanBack2School() { return LATER("journeys into the map of a fight"), Str(); }
  void Back2School() { LATER("journeys into the map of a fight"); }
  void OnBack2School() { LATER("journeys into the map of a fight"); }
  void LoadMainMapFinish() { LATER("journeys into the map of a fight"); }
  void MakeMap(const Str& /*name*/) { LATER("maps of fights from a map"); }
  void NpcPickItem(Npc*, ItemThing*, int /*key*/) { LATER("robbers who are seen"); }
  void SetupMap() { LATER("maps of fights"); }
  void Submission() { LATER("sects that surrender"); }
  void CheckPlayerNpcActive() { LATER("parties that are beaten"); }
  void BeginSchoolAttack(Npc* /*t*/, bool /*warning*/) { LATER("sects that defend themselves"); }
  void NoOpenBorderAttack() { LATER("sects that defend themselves"); }
  // A killed animal takes the same path as a caught one. The null catcher becomes NpcId 0 in the
  // record, which is what tells the two apart.
  void KillSecretAnimal(Npc* animal) { CatchAnimal(animal, nullptr); }
  // Ignores animals that cannot think or come from no secret, and does nothing outside a journey.
  // Otherwise it records the animal's seed, sex, race, thoughts and five base values in MainMap
  // and then picks it up.
  void CatchAnimal(Npc* animal, Npc* catcher);
  void CallLc(int /*key*/) { LATER("spirit beasts on a journey"); }

 private:
  // Shared by the item and the plant notes; it writes straight into the dictionary passed in.
  void noteOnce(Dict<int, List<int>>& notes, Thing* thing, int flag);
};

}  // namespace Tolvaran
