/*
 * Holds the state of one running game and the calls that change it. Step adds each dt to the
 * clock, and at the end of a day moves the calendar on and runs ChangeDay; map, weather and
 * warehouse step after that. Code elsewhere reaches the current world through the static Instance,
 * and tasks that wait compare against it to notice that another world has taken over. Fields
 * marked SAVED or SAVED_P belong to the save; the others are set again when a world is made or
 * started.
 */
#pragma once
#include "core/random/math_util.h"
#include "core/tasks/task.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"

namespace Tolvaran {

class ActionCondition;
class ChallengeHelper;
class Map;
class Npc;
class NpcFightOnline;
class Thing;
class WeatherMapData;
class WorldWarehouse;
enum class g_emBehaviourWorkKind;
enum class g_emMapProperty;
enum class g_emPrestigeRank;
enum class g_emWorldFlag;

// The running world: clock, calendar, flags, random numbers, and what belongs to no manager.
// Time moves only through Step.
class World : public Object {
  GAME_CLASS(World)
 public:
  using RandomType = GMathUtl::RandomType;

  static Ref<World> Instance;
  static int Seed;  // of the usual random stream; a load starts the stream with it again
  static bool m_bRandomInited;

  World();
  explicit World(World* loaded);  // takes over what was saved
  void LoadInit();
  GAMES_OWN void MakeMap(Map* m);
  GAMES_OWN Task<> MakeMap(int size);
  GAMES_OWN void Destroy();

  // Clock
  void Start(int daycount, float h);
  // The day is wrapped into the year: with a YearLength of 48, a daycount of 50 becomes day 2. A
  // negative curday leaves DayCount alone. ChangeDay runs in either case.
  void SetDay(int daycount, float h, int curday = -1);
  void Step(float dt);
  void Render(float dt);
  void ChangeDay();
  void ChangeYear();
  // The total is kept as a double; this float loses fractions once the number is large.
  float get_TolSecond() const { return float(TolSecondD); }
  HIDDEN static float now() { return Instance->get_TolSecond(); }
  float get_YearSecond() const { return YearDayCount * DaySeconds + DaySecond; }
  float get_DayHour() const { return DaySecond / DaySeconds * 24; }
  // Both limits belong to the night: 5.0 and 19.0 are night, 5.1 is day.
  bool IsNight() const { return get_DayHour() <= 5 || get_DayHour() >= 19; }

  // Random numbers: the only source for everything that happens in the game
  static bool get_GetbRandomInited() { return m_bRandomInited; }
  static void SetRandomSeed(int seed);  // 0: a seed drawn from the world's second source
  static void SetRander(RandomType t, OrNull<Dwy::GRandom> r) { GMathUtl::SetRander(t, r); }
  static void SetDefRt(std::optional<RandomType> t) { GMathUtl::SetDefRt(t); }
  static int RandomRange(int a, int b, RandomType t = {});  // a to b - 1
  static float RandomRange(float a, float b, RandomType t = {});
  // A rate of 0.25 succeeds on draws up to and including 0.25.
  static bool RandomRate(float a, RandomType t = {}) { return a >= RandomRange(0.f, 1.f, t); }
  static float RandomNumberInNormalDistribution(float a, float b, RandomType t = {});
  static int RandomNumberInNormalDistributionInt(float a, float b, int min, int max, RandomType t = {});

  // Flags: switches and counters of events, stories and scripts
  int GetFlag(int key);
  int GetFlag(g_emWorldFlag key) { return GetFlag(int(key)); }
  void SetFlag(int key, int v);
  void SetFlag(g_emWorldFlag key, int v) { SetFlag(int(key), v); }
  void AddFlag(int key, int v) { SetFlag(key, GetFlag(key) + v); }
  void AddFlag(g_emWorldFlag key, int v) { AddFlag(int(key), v); }

  Str GetNoteBook(int index);
  void SetNoteBook(int index, const Str& txt);
  void OpenIllustratedHandbook(const Str& name, int progress);
  int GetIllustratedHandbookNum(const Str& name);
  void AddReincarnateSee(int id);
  bool CheckReincarnateSee(int id);
  float GetFuValue(const Str& name);
  void SaveFuValue(const Str& name, float v);
  void SaveNpcUploadKey(Npc* npc, int dataid, const Str& updatekey);
  Str GetNpcUploadKey(int id);
  float GetNpcFightPower(OrNull<Npc> npc);
  bool get_Fengshui() const;
  // A counter, not a switch: after two openings, one closing leaves it at 1.
  void OpenFengshui() { ++FengshuiEnable; }
  void CloseFengshui() { --FengshuiEnable; }
  void OpenLingView();
  bool get_IsRealMode() const { return false; }
  bool CheckActionCondition(ActionCondition*, Thing*) { return true; }
  void AddMood2AllPlayerNpc(const Str& name, const Str& ex = {});
  void AddFavour2AllPlayerNpc(const Str& name, Npc* him, bool remove = false);
  static float SafeGetWeatherProperty(g_emMapProperty p);
  int Position2GridKey(Vec3 pos, bool fix = false);
  Vec3 Key2Position(int key);
  // Gives the middle of a cell, with cells counted from 1: (1, 3) becomes (0.5, 2.5, 0).
  Vec3 Key2Position(int x, int y) { return {x - 0.5f, y - 0.5f, 0}; }

  // Beginnings and ends
  void PlayerReady();  // the first disciples stand on the map
  Task<> BeginEvent();
  Task<> ShowTeacher();
  Task<> CallDog(float time);
  Task<> Long();
  Task<> NewBorn();
  Npc* GetTeacher();
  void LoadStart();
  void GameFix();
  void InitOldSchool(const Str& schoolname, g_emPrestigeRank rank, const Str& master);
  void CheckFinaleAll(int test);
  int GetFinaleSucOK();

  SAVED_P int get_Seed() const { return Seed; }
  // Only stores the number; the stream starts again with LoadInit or SetRandomSeed.
  void set_Seed(int v) { Seed = v; }
  SAVED bool HasTeacher = false;
  SAVED int SaveID = 0;
  SAVED Str UserID;
  SAVED bool CallAffixDog = false;
  SAVED Ref<WorldWarehouse> Warehouse;
  SAVED_P Ref<WeatherMapData> Weather;
  SAVED Ref<Map> map;
  SAVED Vec2 OurPlace{1263, 792};
  SAVED g_emGameMode GameMode = g_emGameMode::Normal;
  SAVED int ChallengeIndex = 0;
  SAVED List<int> ReincarnateSee;
  SAVED bool NewBee = false;
  SAVED bool RealMode = false;
  SAVED Dict<Str, float> FuSaves;
  int FengshuiEnable = 0;
  SAVED bool LingView = false;
  SAVED List<Str> NoteBooks;
  int GlobleSeed = 0;
  Str GameEventDriver = "NormalFate";
  SAVED_P int FrameCount = 0;
  double BeginSecond = 0;
  SAVED_P int DayCount = 0;
  SAVED_P int YearDayCount = 0;
  SAVED NAME("TolSecond") double TolSecondD = 0;
  // Step gathers dt here and moves it to TolSecondD once it reaches 0.1, so the total grows in
  // small jumps.
  SAVED float TolSecondTemp = 0;
  SAVED_P float DaySecond = 0;
  // ChangeDay clears it, so LoadStart has to put it back after calling that.
  SAVED_P bool KongMing = false;
  SAVED_P int YearCount = 0;
  SAVED_P Dict<int, int> WorldFlags = Dict<int, int>::make();
  // Above 0, the seconds until NewBorn; at 0 nobody is due; at -1 the wait is over but the
  // newcomer isn't on the map yet, and a load resumes from there.
  SAVED float Newborn = 0;
  bool IsStart = false;
  SAVED_P Dict<Str, int> IllustratedHandbook;
  SAVED Dict<int, Str> NpcUploadKey;
  Ref<NpcFightOnline> FightOnline;
  // The last day on which cranes were considered. It isn't saved, so they may come again on the
  // same day after a load.
  int XianHe = 0;
  Ref<ChallengeHelper> CHelper;
  List<g_emBehaviourWorkKind> DisbaleFix;
  // The time on the world's clock that passes() is waiting for.
  float saves = 0;
  List<Str> Biomes;
  Vec3 P05{0.5f, 0.5f, 0};

 private:
  void setDefaults();
  void beginDay();
  void considerCranes();
  void stepChallenge(float dt);
  Str chooseBiome() const;
};

}  // namespace Tolvaran
