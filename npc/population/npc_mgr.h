#pragma once
// Everybody who lives in the world as a crowd: their definitions, names and titles, who is popular, who does which
// work. Definitions outlive a game. Files: npc_mgr.cpp, npc_mgr_defs.cpp, npc_mgr_stories.cpp, npc_mgr_names.cpp,
// npc_mgr_works.cpp, npc_mgr_elites.cpp.
#include "core/random/math_util.h"
#include "game/i_manager_module.h"
#include "npc/npc_animations.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "npc/population/race_def.h"
#include "npc/population/reincarnate_data.h"

namespace Tolvaran {

class Map;
class NpcBiographyMgr;
class NpcEvent;
class NpcExperienceMgr;
class NpcFeatureMgr;
class NpcRolepaintMgr;
class TerrainDef;
class ThingMgr;
// A scoped enum declared without its values can already be passed by value, as its underlying type
// is int unless stated otherwise.
enum class g_emBehaviourWorkKind;
enum class g_emFightCamp;
// The name is enough for the shared_ptr below; whoever opens a table needs the whole class.
class KTabObject;

// What goes with an NPC into its next life.
class NpcRebornSaveData : public Object {
  GAME_CLASS(NpcRebornSaveData)
 public:
  int nRebornV = 0;
  float fAddTreeExp = 0;
  Str addModifier;
};

class NpcMgr : public IManagerModule {
  GAME_CLASS(NpcMgr)
 public:
  using RandomType = GMathUtl::RandomType;
  using WorkKinds = List<g_emBehaviourWorkKind>;
  // In seconds of the world's clock, and it has to be exceeded: after a round at 100, 103 is too
  // early and 103.5 is due.
  static constexpr float AutoJobInterval = 3;

  // Set by Init and null again after Destroy. Reading wounds, moods and favours from JSON goes
  // through it, so it has to be set by then.
  static inline Ref<NpcMgr> Instance;

  // --- Definitions ---
  static inline Dict<Str, Ref<RaceDef>> m_mapRaceDefs;
  HIDDEN static inline Set<Str> racesOfGame;  // also if a mod changes them
  // Races whose GentrateNpc is at least 1, noted while they are read. GetRandomRace draws from
  // here for AnyRace.
  static inline List<Str> GentrateNpcRaces;
  // The same without "Human", for AnyBeast. If it is empty, GetRandomRace still answers "Human".
  static inline List<Str> GentrateNpcRaceWithOutHuman;
  // Has to be filled before the races are read, since they are checked against its keys.
  static inline Dict<Str, Ref<BodyDef>> m_mapBodyDefs;
  // The keys join race and sex with an underscore; the entry for the sex None serves where a sex
  // has none of its own.
  static inline Dict<Str, Ref<RaceSpecialModDef>> m_mapRaceSpecialModDefs;
  static inline Dict<Str, Ref<NpcDamageDef>> m_mapDamageDefs;
  static inline Dict<Str, Ref<NpcMoodDef>> m_mapMoodDefs;
  // Those with a HappenChance above 0. Their order counts, because GetRandomMood tries them from
  // the front.
  static inline List<Ref<NpcMoodDef>> m_lisRandomMoods;
  static inline Dict<Str, Ref<NpcRelationDef>> s_mapRelationDefs;
  static inline Dict<Str, Ref<NpcFavourDef>> s_mapFavourDefs;
  static inline Dict<Str, Ref<NpcStoryDef>> m_mapNpcStoryDefs;
  static inline Dict<Str, Ref<NpcThinkComplete>> ReThinkCompletes;
  static inline Dict<int, Ref<ReincarnateData>> Reincarnates;
  static inline Dict<int, Ref<ReincarnateData>> PrefabNpc;
  static inline Dict<int, Ref<NpcBackstoryData>> m_mapID2Story;
  static inline Dict<Str, Dict<int, List<Ref<NpcBackstoryData>>>> m_mapBackstories;  // race, grade: drawn from
  static inline Dict<Str, Dict<int, Dict<int, Ref<NpcBackstoryData>>>> m_mapAllBackstories;

  Ref<NpcAnimations> AniData = new NpcAnimations;
  // This and the next are made by InitConfig. Their constructors read files only if the static
  // tables still need it.
  Ref<Tolvaran::NpcFeatureMgr> FeatureMgr;
  Ref<NpcExperienceMgr> ExperienceMgr;
  Ref<NpcRolepaintMgr> RolepaintMgr;
  // Init and Destroy both allow for it being null.
  Ref<NpcBiographyMgr> BiographyMgr;
  // AddNpc appends to it, and those who have gone stay in it, so whoever walks through it has to
  // reckon with them.
  List<Ref<Npc>> m_lisNpc = List<Ref<Npc>>::make();
  // Fetched in Init; AddNpc and AddNpcTest can't work before that.
  Ref<ThingMgr> thingmgr;
  Ref<NpcEvent> npcEvent;
  bool NeedUpdateWorkFree = false;
  // Only the points are saved. The rank follows from them and is worked out again after loading.
  Dict<int, List<int>> HotNpc = Dict<int, List<int>>::make();  // points and rank
  int lastrank = 0;
  Dict<Str, int> reincarnatecheck = Dict<Str, int>::make();
  Str worktip;
  List<Ref<Npc>> WorkNpcList = List<Ref<Npc>>::make();
  WorkKinds NeedFix;   // for the one who does it best
  WorkKinds NeedFix2;  // for everybody
  // Both lists above together, and Carry, which is in neither of them.
  WorkKinds AllNeed;
  // Step hands out works only while this is exactly 1. Saved with the game, as is the next.
  int AutoUpdateJob = 0;
  int AutoJobType = 0;  // 1 dedicated, 2 saturation
  // Makes the next Step hand out works without waiting for the interval, provided that
  // AutoUpdateJob is 1.
  bool NpcJobDirty = false;
  float LastAutoJobTime = 0;

  NpcMgr();
  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void Destroy() override;

  // Without a map: the world's.
  Npc* AddNpc(Npc* npc, int key, Map* map = nullptr, g_emFightCamp camp = {});
  // Unlike AddNpc, it makes the person itself, a human, and then passes it on to AddNpc.
  Npc* AddNpcTest(int key, OrNull<Map> map);
  Npc* SplitNpc(Npc* npc);

  // --- Races and bodies ---
  RaceDef* GetRaceDef(const Str& name);
  BodyDef* GetBodyDef(const Str& name);
  Str GetPartNameByBody(const Str& body, const Str& part);
  RaceSpecialModDef* GetRaceSpecialModDef(const Str& race, g_emNpcSex sex);
  // AnyRace and AnyBeast are drawn for, an empty name gives "Human", and any other name comes back
  // as it is, without a look at whether there is such a race.
  Str GetRandomRace(const Str& name, RandomType randomType = {});
  // Asks about everybody there has been, as long as they aren't enemies.
  bool HasRacePlayerNpc(const Str& name) const;

  // --- Other definitions; unknown names give a stand-in ---
  NpcDamageDef* GetDamageDef(const Str& name);
  NpcMoodDef* GetMoodDef(const Str& name);
  NpcRelationDef* GetRelationDef(const Str& name);
  NpcFavourDef* GetFavourDef(const Str& name);
  NpcStoryDef* GetNpcStoryDef(const Str& name);
  bool HasNpcStoryDef(const Str& name) const { return m_mapNpcStoryDefs.ContainsKey(name); }
  NpcThinkComplete* GetNpcThinkComplete(const Str& name) const { return ReThinkCompletes.get(name); }
  NpcMoodDef* GetRandomMood();
  Dict<Str, Ref<NpcRelationDef>> get_m_mapRelationDefs() const { return s_mapRelationDefs; }
  Dict<Str, Ref<NpcFavourDef>> get_m_mapFavourDefs() const { return s_mapFavourDefs; }

  // --- Persons and back stories (npc_mgr_stories.cpp) ---
  void InitReincarnateData();
  List<int> GetReincarnateIDs(bool nosee = false);
  Dict<int, Ref<ReincarnateData>> GetCreatReincarnatesValues();
  ReincarnateData* GetReincarnateDataByName(const Str& name, g_emNpcSex sex, const Str& race);
  ReincarnateData* GetReincarnateDataByID(int id, bool isPrefabNpc = false);
  ReincarnateData* GetPrefabNpc(int id) const { return PrefabNpc.get(id); }
  // A hundred records give b itself; 250 with a b of 0.2 give 0.5. The result isn't held below 1.
  float ThinkReincarnateRate(float b) const { return Reincarnates.Count() / 100.f * b; }
  ReincarnateData* RandomReincarnateData(bool nosee = false);
  bool AddReincarnateData(ReincarnateData* record);
  // Takes it out of Reincarnates alone; PrefabNpc is a table of its own and keeps its entry.
  void RemoveReincarnateData(int id) { Reincarnates.Remove(id); }
  NpcBackstoryData* GetStory(int id);
  NpcBackstoryData* GetRandomStory(g_emBackstoryGrades grades, g_emNpcSex sex, const Str& race, bool gamestart = false);
  List<Ref<NpcBackstoryData>> GetNpcBackstoryDatas(g_emBackstoryGrades grades, g_emNpcSex sex, const Str& race,
                                                   bool gamestart = false);
  List<Ref<NpcBackstoryData>> GetAllkNpcBackstoryDatas(g_emBackstoryGrades grades, g_emNpcSex sex, const Str& race);
  Dict<int, Ref<NpcBackstoryData>> GetCreatNpcBackStorys();
  void AddAllNpcBackStoryData(NpcBackstoryData* story);
  void RemoveBackStoryData(int id);

  // --- Names, titles, popularity, small stories (npc_mgr_names.cpp) ---
  Str GetRandomPrefixName(const Str& race, g_emNpcSex sex = {}, RandomType randomType = {});
  Str GetRandomSuffixName(const Str& race, g_emNpcSex sex = {}, RandomType randomType = {});
  Str GetRandomFullName(const Str& race, g_emNpcSex sex = {}, RandomType randomType = {});
  HIDDEN Str nameFile(const Str& race, g_emNpcSex sex, bool prefix);  // where they are drawn from
  HIDDEN List<Str> allNames(const Str& race, g_emNpcSex sex, bool prefix, bool withoutMods = false);
  Str RandomTitle(Npc* npc, int tp = -1, RandomType randomType = {});
  Str RandomTitle(const Str& prefixFile, const Str& suffixFile, int prefixline, int suffixline);
  void AddNpcHotPoint(int id, int v);
  int GetNpcHotRank(int id);  // 0: the most popular
  bool IsHotNpc(int id);
  void TriggerNpcStory(const Str& name, Npc* me, Npc* other = nullptr, const Str& obj = {}, bool noeffect = false,
                       bool test = false);
  void TestNpcStory(Npc* me, OrNull<Npc> other);
  NpcRelationDef* RandomRelation(Npc* npc, Npc* npc2, float rate);

  // --- Next lives, elite beasts (npc_mgr_elites.cpp) ---
  Ref<NpcRebornSaveData> GetRebornSaveData(Npc* npc, int nRebornV);
  void AfterRebornNpc(Npc* npc, OrNull<NpcRebornSaveData> data);
  void RebornNpc(Npc* npc, bool memery = false, int rebornV = 0);
  Str RandomJYRace(OrNull<TerrainDef> terrain, Map* map);
  Npc* CreateEliteEnemy(const Str& race, int key, Map* map = nullptr, int powerLevelDiff = 0, int powerLevel = -1,
                        float scale = -1, bool isInvade = false);
  List<Ref<Npc>> CreateEliteEnemysAtKey(const Str& race, int bkey, Map* map, int followerCount, int powerLevel = -1,
                                        int powerdiff = 0, float scale = -1, const Str& extraDrop = {},
                                        bool showmsg = false);
  List<Ref<Npc>> CreateEliteEnemysAtSide(const Str& race, g_emThingDir dir, Map* map, int followerCount,
                                         int powerLevel = -1, int powerdiff = 0, float scale = -1,
                                         const Str& extraDrop = {});

  // --- Who does which work (npc_mgr_works.cpp) ---
  void CheckWorkFree() { NeedUpdateWorkFree = true; }
  // Does the check at once. CheckWorkFree only asks for it, and Step then calls this.
  void DoCheckWorkFree();
  Str GetWorkTip() const { return worktip; }
  void UpdateWorkNpcList();
  void AutoDistributionWorks();
  void AutoDistributionWorksDedicated(const List<Ref<Npc>>& npcs);
  void AutoDistributionWorksSaturation(const List<Ref<Npc>>& npcs);

 private:
  using Table = std::shared_ptr<const KTabObject>;

  void loadRaces();
  void loadBodies();
  void loadSmallDefinitions();
  void loadBackstories();
  void fillHandbook();
  Table nameTable(const Str& race, g_emNpcSex sex, bool prefix);
  Table titleTable(const Str& name);
  // Has to run after Load has put the points back, as the ranks aren't saved.
  void rankHotNpcs();

  // They belong to the manager, not to the class, so a new manager begins with none. Whoever holds
  // a table shares it and can only read it.
  std::unordered_map<std::string, Table> tables_;  // names and titles, opened once
};

}  // namespace Tolvaran
