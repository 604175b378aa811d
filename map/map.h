#pragma once
// The map of the running world: its layers, ways, places, and what comes onto it from outside.
#include "core/json/live_object.h"
#include "core/object/in_out.h"
#include "core/tasks/task.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/fight_camp.h"
#include "map/enums/path_end_mode.h"
#include "save/records/sl_map.h"

namespace Tolvaran {

class AStarUtils;
class AreaBase;
class BiomeDef;
class DropItemData;
class EffectMapData;
class EventData;
class FogOfWar;
class ItemGroup;
class ItemThing;
class LingMapData;
class MapTouchCache;
class Npc;
class RemoteStorage;
class SnowData;
class SpreadMapData;
class TerrainData;
class Thing;
class ThingDef;
class ThingsData;
class World;
enum class g_emElementKind;
enum class g_emMapProperty;
enum class g_emNpcRichLable;
enum class g_emThingDir;

// A wild animal that left the map and may come back.
class MapAnimalHideData : public Object {
  GAME_CLASS(MapAnimalHideData, RECORD)
 public:
  float time = 0;
  Str name;  // race
  int key = 0;
};

class Map : public SLClassDataAddion<SL_Map> {
  GAME_CLASS(Map)
 public:
  // People on their way here
  class AddJoinerData : public Object {
    GAME_CLASS(AddJoinerData, RECORD)
   public:
    float Trigger = 0;  // second of the world
    Str Race;
    int Count = 0;
    int Level = 0;
    bool Enemy = false;
    g_emNpcRichLable Rich = {};
    float AtkTime = 0;
    List<float> FB;  // added to the base properties
    int School = 0;
  };
  using KeyTest = Fn<bool(int)>;
  using PathStop = Fn<bool(int, int)>;

  bool NoFog = false;
  Ref<Tolvaran::World> World;
  SAVED List<Ref<MapAnimalHideData>> AnimalData = List<Ref<MapAnimalHideData>>::make();
  SAVED Ref<TerrainData> Terrain;
  Ref<ThingsData> Things;
  SAVED Ref<LingMapData> Ling;
  SAVED Str Seed;
  Ref<SpreadMapData> Spread;
  Ref<EffectMapData> Effect;
  SAVED Ref<SnowData> Snow;
  SAVED Dict<int, float> MapProperty = Dict<int, float>::make();
  SAVED List<int> HotFreePoints = List<int>::make();
  SAVED List<Ref<AddJoinerData>> DelayJoiners = List<Ref<AddJoinerData>>::make();
  SAVED List<int> WalkAbleCache = List<int>::make();  // where the sect's people walked last
  SAVED Dict<int, float> FertilityAddtion = Dict<int, float>::make();
  List<int> LifeAreaGrids = List<int>::make();
  SAVED bool ArdSaveLifeArea = false;
  Ref<AreaBase> LifeArea;
  Ref<AStarUtils> Astar;
  Ref<AStarUtils> FogAstar;  // cells that nobody has seen are blocked
  SAVED Dict<int, int> m_mapLifeAreaCount = Dict<int, int>::make();
  SAVED List<int> BornSpace = List<int>::make();
  SAVED_P int Size = 0;
  SAVED Str BiomeName;
  SAVED int BornCenter = -1;
  SAVED int WuLongDay = 0;
  SAVED Dict<Str, int> GlobleModofier = Dict<Str, int>::make();
  Ref<MapTouchCache> pathTouchFog;
  Ref<MapTouchCache> pathTouch;
  bool CantFly = false;
  int FirecrackerCount = 0;
  Ref<Npc> RNpc;
  float FogVisibilityValue = 1;  // share of cells that nobody has seen
  Ref<FogOfWar> Fog;
  SAVED Ref<RemoteStorage> SpaceRing;

  Map();  // for loading
  explicit Map(int s);
  ~Map() override;
  void Init(BiomeDef* biomedef);
  void AfterInit() {}
  void Step(float dt);
  void Draw();
  GAMES_OWN void Destroy();
  Ref<SL_Map> GetSaveData() override;
  void LoadSaveData(SL_Map* data) override;
  GAMES_OWN void AfterLoad();
  BiomeDef* get_Biomedef();
  void set_Biomedef(BiomeDef* def);
  void SetNoFog();

  float GetMapProperty(g_emMapProperty name) const { return MapProperty.get(int(name)); }
  void SetMapProperty(g_emMapProperty name, float v);
  void AddMapProperty(g_emMapProperty name, float v) {
    if (std::isfinite(v)) MapProperty[int(name)] += v;  // an endless effect could never be taken back from the sum
  }

  // --- Cells (map.cpp). Operations that give one cell answer 0 if there is none. ---
  bool KeyVaild(int key) const;
  bool CheckKeyVaild(int key) const { return KeyVaild(key); }
  List<int> GetAroundKey(int key, int r);
  void AddLifeArea(int key, bool room = false);
  void RemoveLifeArea(int key, bool room = false);
  Set<int> GetHsLifeAreaGrid() const;
  List<int> GetActivityScope() const;  // the life area, or where newcomers appear
  bool IsInActivityScope(int key) const;
  int RandomBronGrid();
  int GetRandomInLifeArea();
  int RandomLifeArea() { return GetRandomInLifeArea(); }
  int GetRandomWalkAbleKeyinLifeArea();
  int GetRandomInLifeAreaSafe(int border);
  int GetRandomWalkableInMap();
  int GetRandomSideKey(g_emThingDir dir);  // None: any side
  int GetRandomCenterKey();

  // --- Ways (map_path.cpp). Fog: as far as the player has seen. ---
  void AddNodeWalkCost(int key, int value);
  int GetNodeWalkCost(int key, bool isfog = false) const;
  bool CheckGridWalkAble(int key, bool fogpath = false) const;
  bool CheckDatakeyWalkAble(int key) const;
  bool CheckDatakeyWalkAbleFog(int key) const;
  int CheckKeyLinkCount(int key) const;
  void RefushAStar() {}  // links are always up to date
  void AddWalkAbleCache(int key);
  // The cells to walk over, without the first; null if there is no way. justtouch: only whether there is one.
  List<int> PathFind(int okey, int tkey, bool justtouch = false, bool fogpath = false, const PathStop& StopFun = {},
                     bool floyd = false, bool free = false);
  List<int> PathFind(Npc* npc, int tkey, bool justtouch = false, bool fogpath = false, const PathStop& StopFun = {},
                     bool floyd = false, bool Opposite = false);
  // Which ways and cells are looked for: CheckPath(npc, key, mode, {.any = true, .seen = false})
  struct Way {
    bool any = false;   // the first cell that will do, not the best
    bool seen = true;   // only over what the player has seen
    bool walk = false;  // also those who can fly
  };
  // The cell to walk to, so as to be at, or next to, the target.
  int CheckPath(int okey, int tkey, g_emPathEndMode mode = g_emPathEndMode::OnPos, bool nearest = true,
                bool fogpath = true);
  int CheckPath(Npc* npc, int tkey, g_emPathEndMode mode = g_emPathEndMode::OnPos, bool nearest = true,
                bool fogpath = true, bool flycross = true);
  int CheckPath(Thing* t, int tkey, g_emPathEndMode mode = g_emPathEndMode::OnPos, bool nearest = true,
                bool fogpath = true);
  HIDDEN int CheckPath(int from, int to, g_emPathEndMode mode, Way way) {
    return CheckPath(from, to, mode, !way.any, way.seen);
  }
  HIDDEN int CheckPath(Npc* npc, int to, g_emPathEndMode mode, Way way) {
    return CheckPath(npc, to, mode, !way.any, way.seen, !way.walk);
  }
  int GetWalkAbleTouchGrid(int okey, int tkey, bool fogfind = true);
  int GetWalkableAround(int okey, int r = 3, bool noself = false, int br = 0, const KeyTest& Con = {});
  int GetRandomGrid(int okey, int r, int br = 0, bool walkable = false, int def = 0, const KeyTest& Con = {});
  int GetFreeKey(int key, int r, bool noself = false);  // -1: none
  bool CheckDropWater(int key) const;
  bool GirdCanDrop(int node, int count, ThingDef* t, bool dispersed = false, Thing* curthing = nullptr);

  // --- Dropping and collecting (map_drop.cpp) ---
  // How an item is put down: DropItem(item, key, {.beside = true, .wait = 30})
  struct Drop {
    bool found = true;    // the player knows of it
    bool carry = true;    // to be brought into a store
    bool beside = false;  // on another cell than the one that is given
    bool click = false;   // marked until somebody clicks it
    float wait = 0;       // seconds before it is fetched
    bool apart = false;   // not onto a stack
    bool stack = false;   // onto a stack, if one is near
    List<int> avoid = {};
  };
  struct Drops {
    float share = 1;  // of the counts in a drop list
    bool found = true;
    bool carry = true;
    float ling = 0;      // for all together
    float quality = -1;  // of what is made
    int mode = 0;        // 0: each entry of a drop list has its own chance, else one is chosen
    bool click = false;
    bool apart = false;
  };
  // What holds the item now: itself, or the stack that it joined.
  ItemThing* DropItem(OrNull<ItemThing> item, int key, bool beFound = true, bool needcarry = true, bool noself = false,
                      bool needclick = false, float carrywait = 0, bool dispersed = false, bool trycombie = false,
                      const List<int>& nokey = {});
  List<Ref<ItemThing>> DropItems(const Str& itemname, const Str& stuff, int count, int key, bool beFound = true,
                                 bool needcarry = true, float ling = 0, float addq = -1, bool needclick = false,
                                 bool dispersed = false);
  List<Ref<ItemThing>> DropOriginalItems(const Str& itemname, int count, int key, bool beFound = true,
                                         bool needcarry = true, float ling = 0, bool needclick = false,
                                         bool dispersed = false);
  List<Ref<ItemThing>> DropItems(const List<Ref<DropItemData>>& dropdatas, OrNull<Thing> thing, int key,
                                 float countfix = 1, bool befound = true, bool needcarry = true, float ling = 0,
                                 int mode = 0, bool needclick = false, bool dispersed = false);
  List<Ref<ItemThing>> DropItemsEx(const List<Ref<DropItemData>>& dropdatas, OrNull<Thing> thing, int key,
                                   float countfix = 1, bool befound = true, bool needcarry = true, float ling = 0,
                                   int mode = 0, bool needclick = false, bool dispersed = false,
                                   const Action<DropItemData*>& onDrop = {},
                                   const Fn<bool(DropItemData*)>& checkDrop = {});
  HIDDEN ItemThing* DropItem(ItemThing* item, int key, const Drop& how) {
    return DropItem(item, key, how.found, how.carry, how.beside, how.click, how.wait, how.apart, how.stack, how.avoid);
  }
  HIDDEN List<Ref<ItemThing>> DropItems(const Str& name, const Str& stuff, int count, int key, const Drops& how) {
    return DropItems(name, stuff, count, key, how.found, how.carry, how.ling, how.quality, how.click, how.apart);
  }
  HIDDEN List<Ref<ItemThing>> DropOriginalItems(const Str& name, int count, int key, const Drops& how) {
    return DropOriginalItems(name, count, key, how.found, how.carry, how.ling, how.click, how.apart);
  }
  HIDDEN List<Ref<ItemThing>> DropItems(const List<Ref<DropItemData>>& list, Thing* thing, int key, const Drops& how) {
    return DropItems(list, thing, key, how.share, how.found, how.carry, how.ling, how.mode, how.click, how.apart);
  }
  Ref<ItemGroup> ItemGroupFromDropdata(DropItemData* dropdata, OrNull<Thing> thing, float countfix = 1);
  bool IsSpaceRingOpen() const;
  bool AddToSpaceRing(const Str& item, int count);
  int GetSpaceRingItemCount(const Str& itemName) const;
  bool CostItemInMap(const Str& itemName, int itemcount);
  void CollectToRemoteStorage(int tokey = 0);

  // --- Rooms (map_rooms.cpp) ---
  bool CantMakeRoom(int key);
  List<int> FindRoom(int gridkey);
  void CheckRoom(int key, bool check, const List<int>& arounds = {});

  // --- What a cell is like (map_environment.cpp) ---
  float GetGlobleTemperature();
  float GetTemperature(int key);
  float GetLight(int key);
  float GetSunLight(int key);
  float GetBeauty(int key, bool checkroom = true);
  void AddBeauty(int key, float value);
  float GetBaseBeauty(int key) const;
  List<float> GetElement(int key);
  void GetElement(int key, InOut<List<float>> rs);
  List<float> GetElementProportion(int key);
  void GetElementProportion(int key, InOut<List<float>> rs);
  float GetElementPower(int key, g_emElementKind kind);
  float GetAvgElementPower(int key, g_emElementKind element, int r, float startv = 0);
  float GetFertility(int key);
  void AddFertilityAddtion(int key, float f);
  float GetLing(int key);
  void AddHotFreePoint(int key) { HotFreePoints.Add(key); }
  void RemoveHotFreePoint(int key);
  bool IsHotPoint(int key) const { return HotFreePoints.Contains(key); }
  int GetRandomHotPoint();
  void AddAnimalCall(const Str& name, int key);

  // --- Fog (map_fog.cpp) ---
  bool IsInLight(int key) const;
  bool IsInDark(int key, bool checkvaild = false) const;
  void OpenFog(int key, int outsize = 0);
  void OpenFogPathNode(int key);
  void StepFog(float dt);

  // --- Happenings (map_happenings.cpp) ---
  void AddGlobleModifier(const Str& name);
  void RemoveGlobleModifier(const Str& name);
  void ApplyGlobleModifier(Npc* npc);
  void StrikePoint(int key, float damage, float complex = 0.2f, std::optional<Vec3> begin = {});
  void StrikePoint(OrNull<Npc> npc, float damage, float complex = 0.2f, std::optional<Vec3> begin = {});
  void AddFirecrackerCount(int c);
  Task<> BeginWulong();
  void RandomKillSchool();
  bool AddTongLingItem(const Str& thingtype, const Str& items, EventData* data, g_emThingDir dir = {});
  void SetSnow(float v);
  bool ClearPlantArea(const Str& name, int key, bool check, bool dropBuildingHarvest = false);
  bool ClearBuildingArea(const Str& name, int key, g_emThingDir dir, bool check, bool dropBuildingHarvest = false);
  struct Clearing {
    bool check = false;    // only whether it can be done
    bool harvest = false;  // what buildings bear is left there
  };
  HIDDEN bool ClearPlantArea(const Str& name, int key, Clearing how) {
    return ClearPlantArea(name, key, how.check, how.harvest);
  }
  HIDDEN bool ClearBuildingArea(const Str& name, int key, g_emThingDir dir, Clearing how) {
    return ClearBuildingArea(name, key, dir, how.check, how.harvest);
  }

  // --- Friendly arrivals (map_joiners.cpp) ---
  void AddJoiner(const Str& race, int count, int level = 1, int eventid = 0, const List<float>& fb = {});
  void _AddJoiner(const Str& race, int count, int level, const Str& desc, int eventid, const List<float>& fb,
                  const Fn<int()>& getKey, const Action<Npc*, Str, int>& afterCreate);
  void _NormalJoinerAfter(Npc* npc, const Str& desc, int eventid);
  void _GrabJoinerAfter(Npc* npc, const Str& desc, int eventid);
  void GrabJoiner(Npc* from, const Str& race, int count, int level, const List<float>& fb = {});
  Npc* AddWalker(int lseed, const Str& bnt, int helptype, int eventid, const Str& addparam = {});
  void AddWalker(Npc* npc, const Str& bnt, int helptype, int eventid, const Str& addparam = {});
  void AddWalker(const Str& race, int count, const Str& bnt, int helptype, int eventid, const Str& addparam = {},
                 int glevel = 0, int school = 0);
  void AddWalkerAnimal(const Str& race, int count, int eventid);
  void AddDelayJoiner(const Str& race, int count, int level, float delay, const List<float>& fb = {});
  void AddDelayEnemy(const Str& race, int count, int level, float delay, g_emNpcRichLable rich, float atktime,
                     int school = 0);
  void EnterRPGMode(OrNull<Npc> npc);  // null ends it

  // --- Enemies (map_enemies.cpp) ---
  List<Ref<Npc>> CallEnemies(const Str& race, int powerlevel, g_emNpcRichLable lable, bool makerelation = true,
                             int pp = 0, bool onlyone = false, int school = 0);
  bool AddEnemyAtSide(const Str& race, g_emThingDir dir, int powerlevel, g_emNpcRichLable lable, float atkwait = 0,
                      float atktime = 0, int pp = 0, int school = 0, const Str& sign = "E");
  bool AddEnemyAtSide(InOut<List<Ref<Npc>>> enemies, const Str& race, g_emThingDir dir, int powerlevel,
                      g_emNpcRichLable lable, float atkwait = 0, float atktime = 0, int pp = 0, int school = 0,
                      const Str& sign = "E");
  bool AddEnemyAtKey(InOut<List<Ref<Npc>>> enemies, const Str& race, const Str& sign, int bkey, int powerlevel,
                     g_emNpcRichLable lable, float atkwait, float atktime, int pp = 0, int staykey = 0,
                     float staytime = 0, int msgid = 41, int school = 0,
                     g_emEnemyType enemttype = g_emEnemyType::Attacker, bool onlyone = false,
                     const Action<Npc*>& cb = {}, g_emFightCamp camp = g_emFightCamp::Enemy, bool checkpath = true);
  bool AddEnemyAtKey(const Str& race, const Str& sign, int bkey, int powerlevel, g_emNpcRichLable lable, float atkwait,
                     float atktime, int pp = 0, int staykey = 0, float staytime = 0, int msgid = 41, int school = 0,
                     g_emEnemyType enemttype = g_emEnemyType::Attacker, bool onlyone = false,
                     const Action<Npc*>& cb = {}, g_emFightCamp camp = g_emFightCamp::Enemy, bool checkpath = true);
  bool AddEnemyAtKey(Npc* npc, const Str& sign, int bkey, float atkwait, float atktime, int staykey = 0,
                     float staytime = 0, int msgid = 41, int school = 0,
                     g_emEnemyType enemttype = g_emEnemyType::Attacker, const Action<Npc*>& cb = {},
                     g_emFightCamp camp = g_emFightCamp::Enemy, bool checkpath = true, int npckey = 0);
  bool AddGodAnimal(const Str& race, float staytime);
  Npc* CallBoss(const Str& name, int key, bool NoEnter = false);
  void BossFightEnd();

 private:
  void _Init();
  void startLayers(BiomeDef* biomedef);
  void OnSpreadChange(Thing*, const List<Value>& objs);
  void OnOpenFog(const List<Value>& objs);
  void listen(bool on);
  void bringBackAnimal();
  void letArrive();
  AStarUtils& grid(bool fog) const;
  MapTouchCache& touch(bool fog) const;

  Ref<BiomeDef> _Biomedef;
  float fogTimer_ = 0;
  bool manbuild = false;
  bool listening_ = false;
};

}  // namespace Tolvaran
