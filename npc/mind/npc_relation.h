#pragma once
// What an NPC thinks of others, what they are to each other, and how they get on. Files: npc_relation.cpp,
// npc_relation_ships.cpp, npc_relation_family.cpp, npc_social.cpp.

namespace Tolvaran {

class ExParam;
class Npc;
class NpcFavourDef;
class NpcPropertyMgr;
class NpcRelationDef;
enum class g_emNpcInteractiveKind;
enum class g_emNpcSex;
enum class g_emRelationLevel;
namespace SaveLoad {
class SL_NpcPropertyMgr;
}  // namespace SaveLoad

// One reason to like or dislike somebody.
class FavourLable : public Object {
  GAME_CLASS(FavourLable, RECORD)
 public:
  Ref<ExParam> npc;
  Ref<NpcFavourDef> def;
  float KeepTime = 0;
  Str ExTxt;
};

class NpcRelationData : public Object {
  GAME_CLASS(NpcRelationData, RECORD)
 public:
  Ref<ExParam> npc;
  float BaseValue = 0;  // moves with passing reasons
  float CurValue = 0;   // of passing reasons
  float AddValue = 0;   // of lasting ones
  Dict<Str, List<Ref<FavourLable>>> FavourLables = Dict<Str, List<Ref<FavourLable>>>::make();
  UNSAVED bool AtRest = false;  // no reasons are left: nothing moves until AddFavour

  UNSAVED float get_Value() const { return std::clamp(BaseValue + AddValue, -100.f, 100.f); }
  HIDDEN void tellAges();  // brings the KeepTime of all reasons up to date

 private:
  friend class NpcRelation;
  // The reasons in the order in which NpcRelation::Step goes through them. They lie scattered in memory, so their ages
  // are counted side by side here. Scripts may change a reason itself: both are compared from time to time.
  struct Age {
    Ref<NpcFavourDef> def;
    float time, told;
  };
  void listReasons();
  List<Ref<FavourLable>> reasons_;
  std::vector<Age> ages_;
  int stepsUntilListed_ = 0;
};

// A relative who is known by name only, until somebody takes the place.
class NpcRelationCache : public Object {
  GAME_CLASS(NpcRelationCache, RECORD)
 public:
  Str R;  // relation
  Str PName;
  Str SName;
  g_emNpcSex Sex = {};
  int Y = 0;  // 1: younger
  int Seed = 0;
  int ID = 0;
};

class NpcInteractiveData : public Object {
  GAME_CLASS(NpcInteractiveData, RECORD)
 public:
  float K = 0;  // how well they fit, 0 to 1
  float nexttime = 0;
};

class NpcRelation : public Object {
  GAME_CLASS(NpcRelation)
 public:
  Ref<NpcPropertyMgr> Mgr;
  Dict<Str, List<Ref<Npc>>> m_mapRelationShips = Dict<Str, List<Ref<Npc>>>::make();
  Dict<int, List<Str>> m_mapRelationShipByNpc = Dict<int, List<Str>>::make();
  Dict<Str, List<Ref<Npc>>> m_mapBeFavour = Dict<Str, List<Ref<Npc>>>::make();  // who likes me, and for what
  Dict<int, Ref<NpcInteractiveData>> NpcInteractiveList = Dict<int, Ref<NpcInteractiveData>>::make();
  Dict<int, Ref<NpcRelationData>> m_mapRelations = Dict<int, Ref<NpcRelationData>>::make();
  List<Ref<NpcRelationCache>> m_mapNameCache = List<Ref<NpcRelationCache>>::make();
  float lastupdate = 0;

  NpcRelation() = default;
  explicit NpcRelation(NpcPropertyMgr* mgr) : Mgr(mgr) {}
  void Step(float dt);
  HIDDEN static void somebodyWent() { ++departures_; }  // who doesn't exist any more is forgotten

  // --- Favour ---
  NpcRelationData* GetRelationData(OrNull<Npc> npc) const;
  void InitRelationData(Npc* npc);
  float GetCurFavour(OrNull<Npc> npc) const;
  FavourLable* AddFavour(OrNull<Npc> him, const Str& name, const Str& text = {});
  void RemoveFavour(Npc* him, const Str& name);
  void RemoveFavour(Npc* him, OrNull<FavourLable> label);
  void AddBeFavour(Npc* npc, const Str& name);
  void RemoveBeFavour(Npc* npc, const Str& name);
  void RemoveAllFavour();
  void RemoveNpcFavour(Npc* npc);

  // --- Relationships (npc_relation_ships.cpp) ---
  void AddRelationShip(OrNull<Npc> npc, const Str& name);
  void RemoveRelationShip(OrNull<Npc> npc, const Str& name);
  void RemoveNpcRelationShip(Npc* npc);
  void RemoveAllRelationShip();
  List<Str> GetRelationShip(OrNull<Npc> npc) const;           // null: none
  List<Ref<Npc>> GetRelationShipNpcs(const Str& name) const;  // null: none
  bool IsRelationShipWith(const Str& name, Npc* npc) const { return GetRelationShipNpcs(name).Contains(npc); }
  g_emRelationLevel GetMaxRelationLevel(Npc* target, Out<Str> name) const;
  g_emRelationLevel GetMaxRelationLevel(Npc* target) const;
  bool IsFamily(Npc* npc) const;
  int GetSocialContactLevel(OrNull<Npc> him) const;  // -3 to 3
  float GetRelationK(Npc* him);
  NpcInteractiveData* GetInteractiveData(int id) const { return NpcInteractiveList.get(id); }
  void MakeRivalInLove(Npc* npc);
  // Love, marriage and children are for grown people only, whatever a definition, a script or a save says.
  static constexpr int GrownUp = 18;
  HIDDEN static bool isGrownUp(Npc& npc);
  HIDDEN static bool mayLove(Npc& one, Npc& other) { return isGrownUp(one) && isGrownUp(other); }
  HIDDEN bool mayBecome(Npc& other, const NpcRelationDef& bond) const;  // what the other would be to me
  HIDDEN void endLoveOfTheYoung();
  void BeRobBody(NpcRelation* from);
  void Reborn();
  void CleanNpcMask(Npc* npc);
  void GetSaveData(SL_NpcPropertyMgr* data);
  void AfterLoad(SL_NpcPropertyMgr* data);

  // --- Relatives known by name (npc_relation_family.cpp) ---
  void InitCache(bool clear = true);
  void AddOrEditorNameCacheData(g_emNpcSex sex, const Str& name, const Str& pname, const Str& sname, int seed = 0,
                                int id = 0, bool younger = false, bool free = false);
  NpcRelationCache* GetNameCacheData(g_emNpcSex sex, const Str& name, bool free = false) const;
  void RemoveNameCacheData(const Str& name, const Str& pname, const Str& sname);
  void ChangePName();
  Str GetRandomRelationName() const;

  // --- Meeting others (npc_social.cpp) ---
  // Happen level 0: they just met. True: no need to look for others.
  bool InteractiveToNpc(Npc* him, int happenLevel);
  void InteractiveToNpc_WisdomToWisdom(Npc* him, int happenLevel);
  void InteractiveToNpc_AnimalToWisdom(Npc* him, int happenLevel);
  bool InteractiveToNpc_AnimalToAnimal(Npc* him, int happenLevel);
  bool LikeInteractive(int level, Npc* him);
  bool LoverInteractive(int level, Npc* him);
  void InteractiveToNpc(Npc* him, g_emNpcInteractiveKind kind, const Str& reply, bool receiving);
  void FightToNpc(Npc* him, g_emNpcInteractiveKind kind);
  void FailinLove(OrNull<Npc> him) { AddRelationShip(him, "Fancy"); }
  bool CheckInteractiveCD(Npc* him) const;
  void AddInteractiveCD(Npc* him);

 private:
  Npc* me() const;
  NpcInteractiveData* interaction(Npc* him);
  float fit(Npc* him) const;
  void findMoving();
  void dropPassed(NpcRelationData* data);
  void labelsGone(Npc* him, NpcFavourDef* def);
  void tellFavour();
  void considerLove(Npc* him, int level, const List<Str>& names, bool open);
  void declareLove(Npc* him, int level);

  List<Ref<NpcRelationData>> moving_;  // those that Step has to update: most relations are at rest
  static inline int departures_ = 0;
  int foundAt_ = -1;   // the departures when `moving_` was found; -1: it has to be found anew
  int forgotAt_ = -1;  // the departures when those who had gone were forgotten
};

}  // namespace Tolvaran
