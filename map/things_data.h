#pragma once
// Which things stand where. A thing is entered when it is put on the ground and leaves when it is picked up; NPCs are
// followed from cell to cell. Searches for items and buildings start here.
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "map/grid_manager.h"

namespace Tolvaran {

class BuildingThing;
class ItemThing;
class Npc;
class Thing;
enum class g_emItemLable;
enum class g_emThingType;
class LuaFunction;

class ThingsData : public Object {
  GAME_CLASS(ThingsData)
 public:
  using NpcTest = Fn<bool(Npc*)>;
  using ItemTest = Fn<bool(ItemThing*)>;
  using BuildingTest = Fn<bool(BuildingThing*)>;

  class SearchBuildingInfo : public Object {
    GAME_CLASS(SearchBuildingInfo)
   public:
    int okey = 0;                // measured from here; 0: from the NPC
    bool needworkspace = false;  // somebody must still find a place at it
    bool issort = false;         // the best, not just any
    int tagmin = 0;
    int tagmax = 9999;
    BuildingTest con;
    Str thingname;
    bool checkowner = true;
    bool nopath = false;  // it need not be reachable
    bool binsearch = true;
  };

  // By kind, sorted by the hash of the definition's name. NPCs are only in m_lisNpcs.
  Dict<g_emThingType, List<Ref<Thing>>> m_TypeThings = Dict<g_emThingType, List<Ref<Thing>>>::make();
  Dict<int, List<Ref<BuildingThing>>> m_VirtualBuildings = Dict<int, List<Ref<BuildingThing>>>::make();
  List<Ref<Npc>> m_lisNpcs = List<Ref<Npc>>::make();
  Dict<Str, List<int>> Name2Items = Dict<Str, List<int>>::make();  // ids
  Dict<Str, List<int>> TagsItems = Dict<Str, List<int>>::make();
  int StoneBoxID = 0;
  List<int> BossList = List<int>::make();

  void Init(int x, int y);
  void visitReferences(ReferenceVisitor& visitor) const override;
  void dropReferences() override;

  // Entering and leaving
  bool AddThing(Thing* t);
  void RemoveThing(Thing* t);
  void UpdateThingKey(Thing* t, int oldkey);
  void AddNpc2Key(Npc* npc, bool checkareaupdate);
  void RemoveNpc2Key(Npc* npc, int key, bool checkareaupdate);
  void RemoveNpc(Npc* t);

  // On a cell; lists are the index's own.
  Thing* GetThingAtGrid(int grid, g_emThingType type) const;
  List<Ref<Thing>> GetThingsAtGrid(int grid) const;
  ItemThing* GetItemAtGrid(int key) const;
  List<Ref<Npc>> GetNpcByKey(int key) const;  // null: nobody
  List<Ref<BuildingThing>> GetVirtualBuildings(int key) const { return m_VirtualBuildings.get(key); }
  Npc* GetAttackTargetByKey(int key, OrNull<Npc> caster) const;
  int GetFreeGird(int key, int r, bool noself = false) const;  // -1: none

  // NPCs. The filters fill one list, which holds until the next such call.
  List<Ref<Npc>> GetANpcs(g_emNpcRaceType raceType, g_emFightCamp camp, int npcStateFlag, const NpcTest& Func = {});
  List<Ref<Npc>> GetActiveNpcs(g_emNpcRaceType raceType, g_emFightCamp camp, const NpcTest& Func = {}) {
    return GetANpcs(raceType, camp, 1, Func);
  }
  List<Ref<Npc>> GetCorpseNpcs(g_emNpcRaceType raceType, g_emFightCamp camp, const NpcTest& Func = {}) {
    return GetANpcs(raceType, camp, 2, Func);
  }
  List<Ref<Npc>> GetPlayerActiveNpcs(g_emNpcRaceType raceType = g_emNpcRaceType::Wisdom) {
    return GetActiveNpcs(raceType, g_emFightCamp::Player);
  }
  List<Ref<Npc>> GetActiveNpcs() const;
  List<Ref<Npc>> GetNpcsLua(const NpcTest& func) const;
  Npc* GetNpcByID(int id) const;
  Npc* GetNpcByIndex(int index) const;
  Npc* RandomNpc(const NpcTest& Con = {});
  Npc* RandomNpcEven(const NpcTest& Con = {});
  Str GetPlayerBestNpcGongName();
  bool OnlyBossExist() const;
  Npc* FindBoss(const Str& name) const;
  HIDDEN List<Ref<Npc>> bosses() const;  // great beasts that are here and haven't fallen

  // Items
  List<Ref<Thing>> GetTypeThing(g_emThingType thingType) const { return m_TypeThings.get(thingType); }
  bool Exists(int id, g_emThingType type) const;
  List<int> GetNameItemList(const Str& name) const { return Name2Items.get(name); }
  List<int> GetItems(const Str& name, const Str& tag) const;
  bool CheckItemCount(const Str& name, int count) const;
  ItemThing* RandomItemFromTag(const Str& tag) const;
  int GetSpecialItemFreeCount(const Str& costItemName);
  // Items that together give the count; null if there are none.
  List<Ref<ItemThing>> FindItems(OrNull<Npc> npc, int r, int count, const Str& name, int okey = 0, const Str& tag = {},
                                 int tagmin = 0, int tagmax = 9999, const ItemTest& con = {}, bool accurate = false,
                                 bool nocheckAct = false);
  ItemThing* FindItem(OrNull<Npc> npc, int r, const Str& name, int okey = 0, bool issort = false, const Str& tag = {},
                      int tagmin = 0, int tagmax = 9999, const ItemTest& con = {}, bool StrictSort = false);
  ItemThing* FindItemByLables(OrNull<Npc> npc, int r, const List<g_emItemLable>& lables, int okey = 0,
                              bool issort = false, const List<Str>& Restricts = {}, const Str& tag = {}, int tagmin = 0,
                              int tagmax = 9999, const ItemTest& con = {}, int need = 0);
  ItemThing* HighTag(OrNull<ItemThing> t1, OrNull<ItemThing> t2, const Str& tag, int tagmin, int tagmax) const;

  // Buildings
  BuildingThing* FindBuilding(const List<Ref<Thing>>& buildings, OrNull<Npc> npc, int r, const Str& tag,
                              SearchBuildingInfo* searchInfo = nullptr);
  BuildingThing* FindBuilding(OrNull<Npc> npc, int r, const Str& tag, SearchBuildingInfo* searchInfo = nullptr);
  BuildingThing* FindBuilding(OrNull<Npc> npc, int r, const Str& tag, int okey, bool needworkspace = false,
                              bool issort = false, int tagmin = 0, int tagmax = 9999, const BuildingTest& con = {},
                              const Str& thingname = {}, bool checkowner = true);
  BuildingThing* FindBuilding(const List<Ref<Thing>>& buildings, OrNull<Npc> npc, int r, const Str& tag, int okey,
                              bool needworkspace = false, bool issort = false, int tagmin = 0, int tagmax = 9999,
                              const BuildingTest& con = {}, const Str& thingname = {}, bool checkowner = true);
  // What the building must be: FindBuilding(npc, 20, "Water", {.free = true, .best = true})
  struct Wanted {
    int from = 0;       // the cell from which the distance counts, if not the NPC's
    bool free = false;  // with a place to work at
    bool best = false;  // the best, not the first
    BuildingTest test = {};
    Str name = {};
    bool anyOwner = false;
  };
  HIDDEN BuildingThing* FindBuilding(Npc* npc, int r, const Str& tag, const Wanted& wanted) {
    return FindBuilding(npc, r, tag, wanted.from, wanted.free, wanted.best, 0, 9999, wanted.test, wanted.name,
                        !wanted.anyOwner);
  }
  List<Ref<BuildingThing>> FindBuildingsNearly(int r, int okey, const BuildingTest& con = {},
                                               const Str& thingname = {});
  List<Ref<BuildingThing>> FindBuildingForTag(const Str& tag) const;
  List<Ref<BuildingThing>> FindBuildingForName(const Str& name) const;

  void RandomKillSchool();

 private:
  void AddItem(Thing* t);
  void RemoveItem(Thing* t);
  void leaveCells(Thing* t, const List<int>& cells);
  void enterNpc(Thing* npc);
  void leaveNpc(Thing* npc);
  void moveNpc(Thing* npc, int oldkey);
  Thing* firstNpc(int key) const;
  bool takes(ItemThing* item, bool nocheckAct) const;
  ItemThing* _FindItem(Npc* npc, int r, const Str& name, int okey, bool issort, const Str& tag, int tagmin, int tagmax,
                       const ItemTest& con, bool StrictSort);
  ItemThing* _FindItemByLables(Npc* npc, int r, const List<g_emItemLable>& lables, int okey, bool issort,
                               const List<Str>& Restricts, const Str& tag, int tagmin, int tagmax, const ItemTest& con,
                               int need);
  static bool permits(BuildingThing* building, Npc* npc, bool checkowner);

  GridManagerEx<List<Ref<Thing>>> atGrid_;
  GridManagerEx<List<Ref<Npc>>> npcs_;
  List<Ref<Npc>> playeractivenpc = List<Ref<Npc>>::make();
};

}  // namespace Tolvaran
