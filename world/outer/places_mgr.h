#pragma once
// The places of the outer world, and the people who explore them.
#include "game/i_manager_module.h"
#include "world/outer/place_def.h"

namespace Tolvaran {

class Npc;
class Thing;

class PlaceData : public Object {
  GAME_CLASS(PlaceData, RECORD)
 public:
  int School = 0;  // that owns it
  bool UnLock = false;
  g_emExploreKind Forecast = {};  // announced
  bool Arrived = false;
  int ArrivedCount = 0;
  List<int> Stay;  // NPCs who are there
};

// One journey; times in game seconds.
class MapExploreData : public Object {
  GAME_CLASS(MapExploreData, RECORD)
 public:
  enum Leg { Outward, There, Homeward };

  int NpcID = 0;
  Str Place;
  int Stage = Outward;
  float NeedTime = 0;
  float StageP = 0;
  float Story = 0;  // until the next one
  bool IsStay = false;
  float PunishTimeLeft = 0;
  float PunishTime = 0;
  Str PunishAuctionName;
  float FightMapStayTime = 0;
  float FightMapLeftTime = 0;
};

class PlacesMgr : public IManagerModule {
  GAME_CLASS(PlacesMgr)
 public:
  static inline Ref<PlacesMgr> Instance;
  static inline Dict<Str, Ref<PlaceDef>> m_mapPlaces;
  static inline List<Str> m_PlaceRPGFightMaps;  // pairs: a map, the mod it comes from

  Dict<Str, Ref<PlaceData>> Places = Dict<Str, Ref<PlaceData>>::make();
  List<Ref<MapExploreData>> MapExplors = List<Ref<MapExploreData>>::make();
  List<int> SchoolCache = List<int>::make();  // sects that own a place
  bool isFirstRun = true;
  List<Str> _NewPlaces = List<Str>::make();

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override;
  void Destroy() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  // --- Places ---
  PlaceDef* GetPlaceDef(const Str& name);  // a stand-in for an unknown one
  PlaceData* GetPlaceData(const Str& name) const { return Places.get(name); }
  bool IsLocked(const Str& name) const;
  PlaceData* UnLockPlace(const Str& name, int school = 0, bool msg = false);  // null if nothing was to be done
  PlaceData* AddPlaceData(OrNull<PlaceDef> def);
  void MakeRandomPlaces();
  void UnlockAll();
  bool CheckChildAllUnlock(const Str& name);
  Str GetSchoolPlace(int school) const;
  bool IsNewPlaces(const Str& name) const { return _NewPlaces.Contains(name); }
  void RemoveNewPlaceFlag(const Str& name) { _NewPlaces.Remove(name); }
  Str RandomPlaceNpcOut(const Str& exclude);
  Str RandomPlaceUnOrLock(int t);  // 0 any, 1 found, 2 locked
  Str RandomPlace(int level);      // below 0: of any
  g_emExploreKind RandomPlaceForecast(const Str& place);
  int RandomPlaceSchool(int rankmin, int rankmax) const;
  Str GetRandomUnLockPlace(const Str& name);  // a child that is still locked
  float GetDistance(const Str& place);        // from the player's sect
  float GetDistance(const Str& placeA, const Str& placeB);
  void RecalcPlaceSchool(OrNull<Thing>, const List<Value>&);

  // --- Journeys (places_journeys.cpp) ---
  float GetCost(Npc* npc, const Str& place);  // seconds of one way
  float GetLingCost(const Str&) const { return 0; }
  void AddNpcMapExplore(Npc* npc, const Str& place, bool isstay);
  HIDDEN MapExploreData* journeyOf(int npcid) const;
  bool IsInExplore(int npcid) const { return journeyOf(npcid); }
  bool CheckNpcExplore(Npc* npc) const;
  bool CallBackNpc(OrNull<Npc> npc);
  bool CallBackNpc(MapExploreData* data);
  void Punish(int npcId, float sec, const Str& aname);
  void StopPunish(int npcId);
  bool AddNpcStayTime(Npc* npc, float time);
  void AddNpcStay(const Str& place, OrNull<Npc> npc);
  void RemoveNpcStay(const Str& place, OrNull<Npc> npc);
  g_emExploreKind TriggerStory(const Str& placename, int npcid);
  // One story, without a choice: the first secret, and after it what the place itself has in store.
  void TriggerStory2(const Str& placename, int npcid, bool nosecret = false);
  g_emExploreKind RandomPlaceEvent(OrNull<PlaceDef> def) const;

 private:
  void own(int school);
  Str drawPlace(const std::function<bool(const Str&, PlaceData*)>& fits) const;
  g_emExploreKind kindOfStory(const Str& placename);  // the one that was announced, or any
  Str drawStory(const Str& placename, g_emExploreKind kind);
  bool held(MapExploreData* trip, Npc* npc, float dt);
  bool travel(MapExploreData* trip, Npc* npc, float dt);  // true: it is home
  void arrive(MapExploreData* trip, Npc* npc);
  void stay(MapExploreData* trip, Npc* npc, float dt);
  void storiesOnTheWay(MapExploreData* trip, Npc* npc, float dt);
  void breakNeck(Npc* npc, float dt);
  void findChildren(PlaceData* place, PlaceDef* def, Npc* npc);

  List<Str> removed_ = List<Str>::make();  // by scripts: they stay so
};

}  // namespace Tolvaran
