/*
 * Declares the manager that keeps each thing of a world under several views at once: by id, by
 * kind and by the list it is stepped from. The definitions are static and shared by all managers,
 * while the things, counters and number keys belong to one manager and begin anew with the next.
 * Whatever registers or takes out a thing has to keep the views in agreement, which is the work of
 * AddThing, file, takeOut and forget. Numbers matter as much as pointers here, since number keys
 * and the records of plants and beasts hold ids, which don't keep a thing alive.
 */
#pragma once
// Makes, finds, steps and removes all things of a world, and knows the definitions they are made from.
// A removed thing is invalid at once and leaves the lists with the next step.
#include "core/object/in_out.h"
#include "core/random/grandom.h"
#include "core/random/math_util.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/thing_dir.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class ArtItemDatas;
class BuildingThing;
class DLCThing;
class EsotericaData;
class FengshuiItemSpecial;
class ItemThing;
class Map;
class Npc;
class PhysicalLableDef;
class PlantThing;
class RewardInfo;
class SpaceThing;
class SpecialNamesDatas;
class TextName;
class Thing;
class ThingDef;
class ThingDefBuildScale;
class XmlTexts;
// A scoped enum that is declared without its list has int beneath it. That is enough to pass it by
// value and to use {} as a default, which means the value 0.
enum class g_emElementKind;
enum class g_emEsotericaType;
enum class g_emItemLable;
enum class g_emNpcRichLable;
enum class g_emNpcSex;
enum class g_emPrestigeRank;
enum class g_emRoomKind;
enum class g_emSeason;
enum class g_emThingType;
namespace SaveLoad {
class SL_CompressSpaceThings;
class SL_CompressWallGroup;
class SL_CompressWallKey;
class SL_CompressWalls;
class SL_Things;
}  // namespace SaveLoad

class ThingMgr : public IManagerModule {
  GAME_CLASS(ThingMgr)
 public:
  using RandomType = GMathUtl::RandomType;
  // UpdateMidInRunningRPG passes over ids from here up, so that they don't drag rpgsourcemid
  // along: from 1, with ids 40 and 10000005 and a minmid of 30, it becomes 41.
  static constexpr int RPGMapThingEditStartId = 10000000;
  // UpdateMid leaves these out, so ordinary numbering goes on below them: with mid at 1 and ids 12
  // and 100000003, the next id is 13.
  static constexpr int FirstPlainId = 100000000;  // of plants that saves know only by their kinds and cells

  // Holds a reference of its own, so the manager lives at least until Destroy or a successor
  // replaces it here.
  static inline Ref<ThingMgr> Instance;

  // --- Definitions and what belongs to them; kept from one game to the next ---
  static inline Dict<int, Dict<Str, Ref<ThingDef>>> s_mapThingDefs;  // by kind and name
  static inline Dict<int, Dict<Str, Ref<ThingDef>>> m_mapThingDefs;  // the same
  static inline Ref<ThingDef> WoodDef;
  // What stands for missing definitions.
  static inline Ref<ThingDef> LostItemDef;
  static inline Ref<ThingDef> LostBuilingdingDef;
  static inline Ref<ThingDef> LostPlantDef;
  static inline Dict<Str, List<Str>> s_Tag2BuildNames;
  static inline List<Str> s_AllItemNames;
  static inline List<Str> s_AllFixItemNames;
  static inline List<Str> NeedConfigureItems;
  static inline Dict<Str, List<Str>> FishMaps;  // by water
  static inline Dict<int, List<Str>> illhanditem;
  static inline int HighPlantDefCount = 0;
  static inline Ref<SpecialNamesDatas> m_cSpecialNames;
  static inline Ref<ArtItemDatas> m_cArtItems;
  static inline Dict<Str, Ref<PhysicalLableDef>> mapPhysicalLables;
  static inline Dict<g_emItemLable, List<Str>> mapLable2ItemName;
  static inline Dict<g_emItemLable, List<Str>> mapLable2StuffItemName;
  static inline Dict<Str, List<Color>> mapClothesColors;
  static inline Dict<int, List<int>> mapClothesMod;
  static inline Dict<g_emItemLable, List<Str>> ProduceFrom;
  static inline List<Str> ProduceBuilings;
  static inline Dict<int, Ref<FengshuiItemSpecial>> FengshuiSpecials;
  static inline List<Str> FengshuiSpecialTypes;
  static inline Dict<Str, Str> RemoteItemType;
  static inline Dict<Str, Ref<DLCThing>> m_DLCThings;
  static inline Set<Str> buildrotfix;
  static inline Dict<Str, int> reincarnationSetting;
  static inline int LastReLoadMode = 0;
  static inline bool EditRPGMap = false;

  Dict<Str, Ref<ItemThing>> SpecialItems;
  Dict<int, Dict<Str, Ref<ThingDefBuildScale>>> mapBuildCostScale;
  List<Color> defcolor{{1, 1, 1, 1}, {1, 1, 1, 1}};
  int ThingCount = 0;
  int ProduckNum = 0;  // buildings that produce

  // --- The things of this world ---
  int mid = 1;  // the next id
  // Counts apart from mid. GetNextRPGSourceID hands it out and UpdateMidInRunningRPG moves it past
  // the ids in use.
  int rpgsourcemid = 1;
  // Owns its things: an entry keeps a thing alive, even an invalid one, until forget removes it or
  // another thing takes over the id.
  Dict<int, Ref<Thing>> m_mapThingbyID = Dict<int, Ref<Thing>>::make();
  // The NPCs of m_mapThings once more, with their own type. Both lists have to change together, as
  // they do in file and takeOut.
  List<Ref<Npc>> NpcList = List<Ref<Npc>>::make();
  Dict<Str, List<int>> m_mapLingPlant = Dict<Str, List<int>>::make();
  Set<int> m_hsYaoShou = Set<int>::make();
  Set<Str> m_hsUnlockMade = Set<Str>::make();
  Dict<Str, int> mapNormalWeapon = Dict<Str, int>::make();
  int itemid = 0;  // what may come alive with the next weather
  int buildid = 0;
  int plantid = 0;
  // Ids by key. A thing that is gone is just not found any more, and its id stays here until the
  // key is set again.
  Dict<int, List<int>> HotKeyEx = Dict<int, List<int>>::make();
  Ref<SL_Things> loaddata;
  // The last number given. AddThing raises it before use, so the first thing gets 1 and 0 can mean
  // that a thing has none.
  int thingsort = 0;
  List<Ref<Thing>> sortthings = List<Ref<Thing>>::make();  // NPCs and items, oldest first

  // Constructor and destructor have their bodies in thing_mgr.cpp: releasing members such as the
  // Refs to NPCs may need the complete class, and here it is only named.
  ThingMgr();
  ~ThingMgr() override;

  // --- Manager ---
  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override;
  void Destroy() override;
  void Step(float dt) override;
  void Render(float dt) override;
  void CheckRenderLod(float dt);
  // The world manager saves and loads the things between other parts of the world.
  Ref<SL_Things> GetSaveData();
  void LoadSaveData(SL_Things* data);
  Ref<SL_CompressSpaceThings> GetSLSpaceThings(const List<Ref<Thing>>& list);
  void LoadSLSpaceThings(SL_CompressSpaceThings* store);
  bool QuickSaveWall(SL_CompressWalls* store, BuildingThing* wall);  // false: it has to be saved whole
  void LoadQuickSaveWall(SL_CompressWalls* store);
  using IManagerModule::AfterLoad;
  using IManagerModule::AfterLoad2;
  // Declaring this name here would hide the base's functions of the same name; the using lines
  // above keep them callable. The same goes for AfterLoad2.
  void AfterLoad();
  void AfterLoad2();

  // --- Look-ups of definitions ---
  ThingDef* GetDef(g_emThingType type, const Str& name, bool lost = true);
  HIDDEN Ref<ThingDef> savedDef(g_emThingType type,
                                const Str& name);  // while a save is loaded, a stand-in keeps the name
  DLCThing* GetDLCThing(const Str& tname);
  FengshuiItemSpecial* GetFengshuiItemSpecial(int id);
  List<Color> GetClothesColor(int id, g_emNpcSex sex, int mod);
  HIDDEN static List<Color> colorsOfClothes(int id, g_emNpcSex sex, int mod);  // also without a game; null: unknown
  int GetClothesModIndex(int id, g_emNpcSex sex);
  List<Str> GetItemFrom(g_emItemLable lable);
  PhysicalLableDef* GetPhysicalLable(const Str& name);
  List<Ref<ThingDef>> GetBuildingAllStuff(const Str& defname);
  bool hasnoscale(OrNull<ThingDef> t);
  List<Str> GetBuildNamesByTag(const Str& tag) { return s_Tag2BuildNames.get(tag); }
  Str GetSpecialRandomName(ThingDef* item, OrNull<ThingDef> stuff);
  Str GetSpecialNameDesc(const Str& name);
  Ref<Object> RandomArtData(const Str& name);
  Ref<Object> GetArtData(const Str& name, int index);

  Str RandomItemDefname(g_emItemLable lable, int minr, int maxr, RandomType t = {});
  Str RandomItemDefname();
  Str RandomClothDefname(g_emItemLable lable, g_emSeason sesson);
  Str RandomStuffItemDefname(g_emItemLable lable, int minrate = 0, int maxrate = 12, RandomType rt = {});
  List<Str> RandomFesnghuiItemSpecialType(Dwy::GRandom* random, int count);
  int RandomFengshuiItemSpecialByType(Dwy::GRandom* random, const Str& type, g_emRoomKind kind);
  List<int> RandomFengshuiItemSpecial(Dwy::GRandom* random, int count, g_emRoomKind kind);
  // Being optional, the rank can be left out, which is told apart from every real rank, also from
  // the one with the value 0.
  Str RandomFabaoName(ItemThing* item, std::optional<g_emPrestigeRank> rank = {});
  Str RandomBuildingDefname(bool needtongling = true, RandomType t = {});
  Str RandomPlantDefname(bool needtongling = true, RandomType t = {});

  // --- Registry ---
  void AddThing(Thing* thing, ThingDef* def = nullptr);
  // Only makes room for so many more things of this kind, to save regrowing the list. Nothing is
  // added, and the count may turn out wrong without harm.
  void AddThingIncreasement(g_emThingType thingType, int addCount);
  // For use after things have come in with ids of their own. Each call moves mid on by at least
  // one, so calling it again only skips numbers.
  void UpdateMid();
  // Doesn't check whether the number is taken, as AddThing does for its own ids, so rpgsourcemid
  // has to be beyond the used ones beforehand.
  int GetNextRPGSourceID() { return rpgsourcemid++; }
  void UpdateMidInRunningRPG(int minmid);
  Thing* FindThingByID(int id) const;                       // also one that is no longer valid
  List<Ref<Thing>> GetThingList(g_emThingType type) const;  // the registry's own, or null
  // Unlike the one above, this builds a new list on each call, so changing it leaves the registry
  // alone. An empty name finds nothing.
  List<Ref<Thing>> GetThingList(g_emThingType type, const Str& thingdefname) const;
  // For a thing whose FrameStep has changed: it is taken out of all lists and registered again,
  // with its id and its sort number kept. During a step it then waits in late_ like a new one.
  void RefushThingFrameStep(Thing* thing);
  // Null and things that are already invalid are ignored. What the thing bears is destroyed first,
  // while the thing itself is still in place.
  void RemoveThing(OrNull<Thing> t, bool removecmd = false, bool npcdestroy = false);
  // Takes the thing out of the registry without destroying it; it stays valid for whoever still
  // holds it.
  void RemoveThingInList(Thing* t);
  // What scripts have had made only to look at it, if there is so much more than the last time
  HIDDEN void dropForgotten(size_t least = 0);
  // Drops the ids that aren't registered from the caller's own list. An invalid thing that still
  // has its entry is kept, so its validity has to be checked separately.
  void CheckRemove(InOut<List<int>> ids) const;
  void CheckRemove(InOut<Set<int>> ids) const;
  void DestoryIllegalNpc();

  // --- Making things. Key 0: not on the map. Map null: the world's. ---
  ItemThing* AddItemThing(int key, const Str& name, Map* map = nullptr, int count = 1, bool needclick = false);
  PlantThing* AddPlantThing(int key, const Str& name, Map* map = nullptr);
  BuildingThing* AddBuildingThing(int key, const Str& name, Map* map = nullptr, const Str& stuff = {},
                                  g_emThingDir dir = g_emThingDir::Down, g_emFightCamp camp = g_emFightCamp::Player,
                                  BuildingThing* move = nullptr, bool ruins = false);
  SpaceThing* AddSpaceThing(int key, const Str& name, Map* map = nullptr);
  SpaceThing* AddCMDThing(int key, Map* map = nullptr);
  Npc* AddEmptyNpcThing(const Str& name);
  // Without a camp the NPC gets the enum's value 0, while AddBuildingThing above defaults to the
  // player's camp.
  Npc* AddNpc(const Str& race, int key, Map* map = nullptr, g_emFightCamp camp = {});
  Npc* AddLingChong(const Str& race, int key, Map* map = nullptr, g_emFightCamp camp = {});
  Npc* AddNpcThing(Npc* npc, int key, Map* map = nullptr);
  Npc* AddPuppet(int rate, int key, ItemThing* oitem = nullptr);

  // --- Special items ---
  ItemThing* CreateItemThingByRewardInfo(OrNull<RewardInfo> reward, int count = 1);
  ItemThing* AddItemThingByRewardInfo(OrNull<RewardInfo> reward, int key, int count = 1);
  ItemThing* RandomFishThing(int key, const Str& mapname, const Str& water, float rotrate = 0,
                             g_emElementKind element = {}, int nokey = 0, RandomType t = {});
  ItemThing* _DoAddFishThing(int key, ThingDef* def, int nokey = 0);
  ItemThing* AddFaBao(ItemThing* oitem, g_emItemLable kind, float lingfix, float Qualityadd, float godrate,
                      bool godfabao = false);
  ItemThing* RemakeFabao(ItemThing* item, ItemThing* oitem, g_emItemLable kind, float lingfix, float Qualityadd,
                         float godrate, bool godfabao = false);
  ItemThing* AddEsotericaItem(int key, int glevel, Map* map = nullptr);
  // Another name for AddEsotericaItem, with the same result.
  ItemThing* AddSuperPartItem(int key, int glevel, Map* map = nullptr) { return AddEsotericaItem(key, glevel, map); }
  ItemThing* AddGongItem(int key, const Str& gname, Map* map = nullptr);
  ItemThing* AddEsotericaItemCustomize(int key, OrNull<Map> map, const Str& namePrefix, g_emElementKind elementKind,
                                       g_emEsotericaType EsoericaType, float valueCoe, int difficulty, int gongLevel,
                                       const Str& valueDesc);
  ItemThing* AddEsotericaItemById(int key, const Str& id, Map* map = nullptr);
  ItemThing* AddSysEsotericaItem(int key, const Str& id, Map* map = nullptr);
  ItemThing* GetNormalWeapon(const Str& name);
  void AddDust(int key);

  // --- Outfits of NPCs ---
  void EquptNpc(Npc* npc, int glevel, g_emNpcRichLable lable, bool justneed = false, bool vip = false,
                int morelearn = 0, float goldadd = 0, bool noClothes = false, bool callenemy = false,
                g_emGongKind gongkind = g_emGongKind::Dao);
  // The optional arguments of EquptNpc by name, with the same defaults, so that a caller can set
  // one without listing those before it.
  struct Outfit {
    bool plain = false;  // only what everybody needs
    bool talisman = false;
    int arts = 0;  // learned beside the method
    float gold = 0;
    bool noClothes = false;
    bool enemy = false;
    g_emGongKind way = g_emGongKind::Dao;
  };
  // The order has to match the overload above, where swapped neighbours of type bool would still
  // compile. An Outfit with only gold = 5 becomes false, false, 0, 5, false, false, Dao.
  HIDDEN void EquptNpc(Npc* npc, int level, g_emNpcRichLable wealth, const Outfit& how) {
    EquptNpc(npc, level, wealth, how.plain, how.talisman, how.arts, how.gold, how.noClothes, how.enemy, how.way);
  }
  void EquptNpcBodyPracticeSuperPart(Npc* npc);
  Npc* CallNpc(const Str& race, g_emNpcRichLable lable, int glevel, int morelearn = 0, float goldadd = 0,
               int school = 0, bool callenemy = false);
  Npc* AddNormalNpc(const Str& race, g_emNpcSex sex, int key, const Str& type, const Str& levelstr = {},
                    const Str& gongkindstr = {});

  // --- Records and queries ---
  void RecordLingPlant(PlantThing* plant);
  void RemoveLingPlant(PlantThing* plant);
  // Asks with get, which leaves the table as it is; [] could add an entry for each name that is
  // asked for.
  int FindLingPlantCount(const Str& defName) const { return m_mapLingPlant.get(defName).Count(); }
  int RandomLingPlantLing() const;
  void RecordYaoShou(Npc* npc);
  void RemoveYaoShou(Npc* npc);
  int GetYaoShouCount() const { return m_hsYaoShou.Count(); }
  void UnlockMade(const Str& thingname, int msgid = 0);
  bool IsMadeUnlock(const Str& thingname) const { return m_hsUnlockMade.Contains(thingname); }
  bool IsMadeUnlock(OrNull<ThingDef> def) const;
  void CleanNpcMask(Npc* npc);
  void SearchAllNpc(InOut<Dict<g_emFightCamp, List<Ref<Npc>>>> npcList, g_emGongKind searchGongKind);
  void CheckNpc(InOut<Dict<g_emFightCamp, List<Ref<Npc>>>> npcList, Npc* item, g_emGongKind searchGongKind);
  bool GetItemNotChangeColorInfo(const Str& itemName) const;
  void ReloadEsotericalItemDisplay();
  void ReloadItemThingDisplay(const Dict<Str, Str>& replace);

  // --- Number keys ---
  void SetHotKey(Thing* t, int key);
  // Replaces the whole group of the key. Its former things get -1 as their HotKey, and null
  // entries in ts are skipped.
  void SetHotKey(const List<Ref<Thing>>& ts, int key);
  // True as long as ids are stored, even if none of their things exists any more. Setting an empty
  // group makes it false again.
  bool CheckHotKey(int key) const { return !GetHotKey(key).empty(); }
  List<int> GetHotKey(int key) const { return HotKeyEx.get(key); }
  void Jump2HotKey(int key);

 private:
  void loadDefinitions();
  void loadSideTables();
  void loadSmallTables();
  static void loadClothes();
  void loadFengshuiSpecials();
  void loadSpecialItems();
  void fillHandbook();
  void DoLoadThing(ThingDef* def, const Str& flag);
  void DoLoadThingLang(XmlTexts* texts, const Str& flag);
  void keepUnscaled(ThingDef* def, ThingDefBuildScale* scale);
  void numberTrees();
  void eachDef(g_emThingType type, const std::function<void(ThingDef*)>& use);
  void ParseBuildTag2Name();
  void InitItemProduce();
  void InitItemLableMap();
  void ResetConfigure();
  void complete(ThingDef* def);
  ThingDef* lostDef(g_emThingType type, const Str& name);
  // Only declared here, so code that uses it has to see the body too, or link with an instance
  // made elsewhere.
  template <class T>
  T* setUp(T* thing, const Str& name, int key = 0);
  PlantThing* plant(PlantThing* plant, int key);
  PlantThing* restorePlant(int key, const Str& name);
  ItemThing* addBook(int key, EsotericaData* art, Map* map);
  void loadWall(BuildingThing* wall, SL_CompressWallKey* key, SL_CompressWallGroup* group, int i);

  enum StepList { Slowly, EachTick, Npcs };  // which list a thing is stepped from
  // A place in one of the step lists, with a Ref that keeps the thing alive while it waits. The
  // index holds only as long as nothing before it is removed from that list.
  struct Dropped {
    Ref<Thing> thing;
    int index;
    StepList list;
    // Orders by list first and then by index, following the order of StepList: index 5 of Slowly
    // comes before index 1 of EachTick. The thing itself isn't compared.
    auto operator<=>(const Dropped& o) const { return std::pair(list, index) <=> std::pair(o.list, o.index); }
  };

  // Puts a thing into the lists by kind and by stepping, but not under its id, which AddThing has
  // done by then. The given definition matters only for a thing that has none of its own.
  void file(Thing* thing, ThingDef* def);
  // Looks through both step lists and late_, so it doesn't matter where the thing is or whether it
  // has been filed at all. For an NPC, the crowd and the relations are told as well.
  void takeOut(Thing* thing);
  void forget(Thing* gone);
  void stepSlowly(float dt);
  void stepEachTick(float dt);
  void stepNpcs(float dt);
  void NpcJobStep(float dt);
  bool passedOver(Npc* npc, int share) const;
  bool canStep(Thing* thing, int index, StepList list);
  void dropGone();

  Dict<int, List<Ref<Thing>>> m_mapThings;  // by kind
  // A thing other than an NPC is in one of the two: in eachTick_ if it or its definition asks for
  // FrameStep, otherwise in slow_. NPCs are in neither, as they have NpcList.
  List<Ref<Thing>> slow_, eachTick_;
  List<Ref<Thing>> late_;  // registered during a step, filed at its end
  // While this is set, a new thing can already be found by its id but is missing from
  // GetThingList, and the lists being walked don't grow.
  bool stepping_ = false;
  size_t stillLookedAt_ = 0;
  int slowIndex_ = -1;
  float slowTime_ = 0, lastSlowTime_ = 0.2f;  // a slow thing is stepped with the time of a whole round
  bool firstRound_ = true;
  std::vector<Dropped> ended_, gone_;
  int jobIndex_ = -1;
  float jobTime_ = 0, lastJobTime_ = 0.2f;
  int jobRound_ = 0;
  Ref<TextName> fabaoPrefix_, fabaoMiddle_;
  int plainId_ = 0;  // of the last plain plant that came back
};

}  // namespace Tolvaran
