#pragma once
// How somebody cultivates as a god, by the faith of others. Files: god_practice.cpp (step, faith, people, name),
// _cells, _buildings, _defs, _demands, _guardians, _wishes, _trials.
#include "core/object/in_out.h"
#include "core/random/math_util.h"
#include "practice/enums/mind_state_level.h"
#include "practice/gods/god_city_building_def.h"
#include "practice/gods/god_city_records.h"

namespace Tolvaran {

class AreaRoom;
class BuildingThing;
class GodGuardDef;
class ItemThing;
class ModifierDef;
class Npc;
enum class g_emEvent;
namespace SaveLoad {
class SL_GodCityDefs;
}  // namespace SaveLoad

enum class g_emGodPractice_GodNamePart { None, Chengdu, Weizhi, Xuanxue, Yuanwang, Lingyu, Guimo, Houzui, _Count };

class GodPractice : public Object {
  GAME_CLASS(GodPractice)
 public:
  static constexpr int MostCells = 48;  // that a founding gives
  static constexpr int LastCell = 80;
  static constexpr int LastRing = 4;
  static constexpr int PeopleWithoutCity = 1000;
  static constexpr int WishesOfBeliever = 5;

  SAVED Dict<int, Ref<GCityCell>> CityCells = Dict<int, Ref<GCityCell>>::make();
  SAVED Dict<int, Ref<GCityBuilding>> Buildings = Dict<int, Ref<GCityBuilding>>::make();
  SAVED int MID = 0;  // of the last building
  SAVED_P float Faith = 0;
  SAVED_P int Population = 0;
  SAVED_P int CostPopulation = 0;  // occupied by the open buildings
  SAVED g_emMindStateLevel MindStateMaxLevel = {};
  SAVED_P float MindLevelUpValue = 0;  // seconds for which the conditions of the next level have held
  SAVED_P float Obsession = 0;         // the people's resentment; 100 calls a tribulation
  SAVED_P float FaithJieColdDown = 0;
  SAVED_P int FaithJieCount = 0;
  SAVED_P float FeishengJieColdDown = 0;
  SAVED_P int GodFabaoRateAdd = 0;
  SAVED List<Str> GodFabaoLables = List<Str>::make();
  SAVED int GuardMID = 0;
  SAVED Dict<int, Ref<GCityGuardData>> GodGuards = Dict<int, Ref<GCityGuardData>>::make();
  SAVED_P float GodCityScore = 0;
  SAVED_P int GodCityArea = 0;  // the last cell; 0 before the founding
  SAVED bool NeedFeisheng = false;
  SAVED_P int WillAddCount = 0;  // cells that the player has not seen yet
  SAVED List<Ref<GCityCoreBeliever>> lisCoreBelievers = List<Ref<GCityCoreBeliever>>::make();
  // Each: its id, its definition and, for the wish of a core believer, his index
  SAVED List<List<int>> mapGodWishes = List<List<int>>::make();
  SAVED int WishMID = 0;
  SAVED_P float ListenKeep = 0;
  SAVED List<Str> GodName;
  SAVED List<int> WishRecord;   // renown, the score of kind wishes, that of the others
  SAVED_P int StatueCount = 0;  // regions that may worship this god
  SAVED_P float AddPopulationCache = 0;
  SAVED List<Str> UnLockBuildings;
  SAVED float GuardEffectAddV = 0;      // the bonus with which the guardians now serve
  SAVED float NextGuardEffectAddV = 0;  // the one that the buildings grant
  SAVED_P HIDDEN Ref<SL_GodCityDefs> get_Defs() const;
  HIDDEN void set_Defs(SL_GodCityDefs* defs) { former_ = defs; }
  bool NeedUpdateFabao = false;
  Ref<Npc> me;

  GodPractice();
  static GodPractice* of(OrNull<Npc> npc);  // null unless he follows a god's gong
  void Init(Npc* n);
  void AfterLoad();
  void Step(float dt);

  // --- Faith, people and the name ---
  int get_MaxCoreBelieverCount() const;
  int get_MaxPopulation() const;
  float get_SafePopulation() const;
  void FaithAutoAdd(float dt);
  float AddFaith(float v);  // gives v back
  float GetMindStateEffect() const { return float(get_MindStateLevel()) + 1; }
  float GetGodPowerEffect() const { return 4 * (1 - divinity() / 100); }
  float GetMoodComplexityEffect() const;
  float GetGodFabaoEffect() const { return 1 + 0.25f * float(GetGodFabaoRate()); }
  float GetCoreBelieverFaith(float believe) const;  // in a second
  int AddPopulation(int v);
  void AddLittlePopulation(float add);
  void AddCoreBeliever(Npc* npc, float belive);
  void AddCoreBelieverBelive(int index, float v);
  Str GetGodName(bool rebuild = false);
  void UpdateGodName(g_emGodPractice_GodNamePart part, int level = 0);

  // --- Cells: 0 is the centre, ring r has 8r of them ---
  static int GetRing(int id);  // -1 beyond the last
  static int GetRingAndIndex(int id, Out<int> index);
  static int GetID(int ring, int index);
  static List<int> GetRingIDs(int ring);
  static List<int> GetNearlyCellIDs(int id, int count);
  GCityCell* GetCell(int id, bool create = false);
  GCityCell* GetCell(int ring, int index, bool create) { return GetCell(GetID(ring, index), create); }
  void AddCell();
  void AddCellWill();  // one that is shown as new
  void TestCreateCell();

  // --- Founding the city, and the factors of how fast that goes ---
  static int cityCells(float score);
  float AddGodCityScore(float v) { return GodCityScore += v; }
  float GetBuildCitySpeed(OrNull<AreaRoom> room, int key);
  float GetMindStateLevel2BuildCity() const { return std::min(mindState() / 100, 3.f); }
  float GetGodPower2BuildCity() const { return std::min(divinity() / 15, 3.3333333f); }
  float GetMoodComplexity2BuildCity() const;
  float GetRoom2BuildCity(OrNull<AreaRoom> room, int key, int t);  // t: one of six aspects, 0 for all
  void BuildGodCity();

  // --- Buildings ---
  bool IsBuildingUnLock(const Str& name) const;
  bool UnLockBuilding(const Str& name, bool msg = false);
  // Whether the level can be had; msg gets a line for each demand. Ring 0: anywhere.
  bool CheckLevelData(const Str& name, int level, InOut<Str> msg, int ring = 0);
  // With a list, it gets {cell, mark} for each cell: 0 free, 1 not to be had, 2 in the wrong ring.
  bool CheckBuildAble(const Str& name, int id, InOut<List<List<int>>> obs, int level = 0);
  GCityBuilding* GetBuilding(int id) const { return Buildings.get(id); }
  Ref<GCityBuilding> CreateBuilding(const Str& name);
  GCityBuilding* AddBuilding(const Str& name, int id);
  void DoCost(const Str& name, int level);
  void RemoveBuilding(int id);  // by its first cell
  void RemoveAllBuilding();
  void BuildingLevelUp(GCityBuilding* b);
  void CloseOrOpenBuilding(GCityBuilding* b, int closeflag = 1);
  void EffectBuilding(GCityBuilding* b, int level, bool cleanPre);
  void UnEffectBuilding(GCityBuilding* b, int level) { applyLevel(*b, level, true); }
  void ApplyLevelEffect(GCityBuilding* bd, GodCityBuildingDef::EffectData* effect, const Str& flag, bool unapply,
                        int level = -1);
  void AddStatueCount(int v);
  HIDDEN GodCityBuildingDef& defOf(const GCityBuilding& building) const;

  // --- The relic ---
  ItemThing* GetGodFabao() const;
  int GetGodFabaoRate() const;
  void UpdateGodFabaoData();
  void CloseOrOpenFaBaoBuilding(bool close);
  void ClearGodFabaoData(bool close) { CloseOrOpenFaBaoBuilding(close); }  // they rest while the god is dead

  // --- Guardians ---
  // The new guardian's name; null if `only` is set and there is one of that kind.
  Str UnLockGodGuard(const Str& n, bool msg = false, const Str& nn = {}, bool only = false);
  void UpgradGuard(GCityCoreBeliever* believer, const Str& name);
  GCityGuardData* GetGuardData(int id) const { return GodGuards.get(id); }
  bool IsGodGuardUsed(int id) const;
  void SetGodGuard(GCityBuilding* building, int id);  // below 1: none
  void EffectGodGuard(int id, float scale, bool unapply);
  void AddGuardEffectAddV(float v) { NextGuardEffectAddV += v; }
  void DoGuardEffect();

  // --- Wishes ---
  void ListenGodWish(float dt);
  int RandomCoreBelieverWish();  // who wishes now; -1 for nobody
  void AddListenKeep(float v) { ListenKeep += v; }
  void StopListen() { ListenKeep = 0; }
  List<int> GetWishData(int id) const;
  void RemoveGodWishByID(int id);
  void RemoveGodWishByIndex(int index);
  void ClearAllWish() { mapGodWishes.Clear(); }
  int RandomCellIDHasBuilding(GMathUtl::RandomType t = {}) const;
  int cellOfWish(int id) const;  // whence it is heard; always the same, and no random stream is touched
  void FinishWish(int id);

  // --- The mind and the tribulations ---
  g_emMindStateLevel get_MindStateLevel() const;
  float GetMindLevelUpDays(g_emMindStateLevel level) const;
  void MindStateLevelLevelUp();
  void AddObsession(float v);
  void HaveToFeisheng();
  void FaithJieBegin(int key, OrNull<BuildingThing> bdd, int type);
  void FaithFeisheng(int key, OrNull<BuildingThing> bdd);
  void FaithJieSuc();
  void FaithJieFailed();
  float GetPopulationThunderAddion() const;

 private:
  float divinity() const;
  float mindState() const;
  float moodComplexity() const;
  void told(g_emEvent event, const List<Value>& objs = {}) const;
  void lend(const Str& modifier, float scale) const;
  GodGuardDef& defOf(const GCityGuardData& guardian) const;
  ModifierDef* modifierOf(const Str& name) const;
  void giveAll(bool unapply);
  void lendMagic(const Str& magic, bool unapply) const;
  void lendArts(const GodGuardDef& def, bool unapply) const;
  void growResentment(float dt);
  void countDown(float dt);
  void turnFaithIntoLing(float dt);
  void deepenMind(float dt);
  bool mindMayDeepen() const;
  void beginTrial(int key, BuildingThing* building, int type, const List<Value>& params);
  void reachRing(int ring);
  void applyOwnModifier(const GodCityBuildingDef& def, float scale) const;
  void applyLevel(GCityBuilding& b, int level, bool unapply);
  void lendGuardian(const GCityBuilding& shrine, int level, bool unapply);
  void hearWish();

  Ref<SL_GodCityDefs> former_;  // those of the save that nobody has any more
  Str tempGodName;
  SAVED bool needUpdateTitle = false;
  float getwish = 0;
  float lastdt = 0.3f;
  float runwait = 5;
};

}  // namespace Tolvaran
