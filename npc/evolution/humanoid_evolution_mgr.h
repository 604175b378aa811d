#pragma once
// Animals that have gained reason: they think on their own, and become human when they have understood enough.
// Thoughts hold fragments. Three thoughts that share one make an aggregate; a scene, a target and an emotion aggregate
// make a final node; and the final nodes shape the half-demon that the animal becomes.
#include "core/random/math_util.h"
#include "defs/defs_loader.h"
#include "game/loop_manager.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/evolution/evolution_defs.h"

namespace Tolvaran {

class DefTable;
class Map;
class Thing;
class ThinkData;
class ThinkFragInfo;
enum class g_emHEEnvirLight;

enum class ToHumanState {
  Ready,
  DoesNotThink,
  UnknownRace,
  NoRule,
  TooLittleEssence,
  TooFewFinals,
  CannotAct,
  SectIsFull
};

// A node of a tree that finds a combination by the kinds of its parts.
class CombineMatchInfo : public Object {
  GAME_CLASS(CombineMatchInfo)
 public:
  Str Result;  // the combination that is complete here
  Dict<Str, Ref<CombineMatchInfo>> Next;
};
class RuleCombineInfo : public Object {
  GAME_CLASS(RuleCombineInfo)
 public:
  Ref<CombineMatchInfo> frag2agg;
  Ref<CombineMatchInfo> agg2final;
};
class FragWeight : public Object {
  GAME_CLASS(FragWeight)
 public:
  Str frag;
  int Weight = 0;
  int level = 0;
  Str Type;

  int get_Weight() const { return Weight; }
};

class HumanoidEvolutionMgr : public LoopManager<HumanoidEvolutionMgr> {
  GAME_CLASS(HumanoidEvolutionMgr)
 public:
  using RandomType = GMathUtl::RandomType;
  using Finals = List<Ref<ThinkFinal>>;
  using Aggregates = List<Ref<ThinkAggregate>>;

  enum Liking { LikesCompany = 1, LikesPlants = 2, LikesLight = 4 };
  static constexpr const char* FRAG_SCENE = "Scene";
  static constexpr const char* FRAG_TARGET = "Target";
  static constexpr const char* FRAG_EMOTION = "Emotion";
  static constexpr const char* AGG_SCENE = "AScene";
  static constexpr const char* AGG_TARGET = "ATarget";
  static constexpr const char* AGG_EMOTION = "AEmotion";
  static constexpr const char* FirstFragment = "InitalFrag";

  static inline Ref<HumanoidEvolutionMgr> Instance;
  HIDDEN static inline auto Fragments = DefLoaderT<HEFragmentDefs, HEFragmentDef>(FirstFragment);
  HIDDEN static inline auto RaceInfos = DefLoaderT<HERaceInfoDefs, HERaceInfoDef>("All");
  HIDDEN static inline DefLoaderT<HumanoidEvoFeatureDefs, HumanoidEvoFeatureDef> Features;
  HIDDEN static inline DefLoaderT<HumanoidEvoRuleDefs, HumanoidEvoRuleDef> Rules;
  HIDDEN static inline DefLoaderT<HECombineDefs, HECombineDef> Combines;
  static Ref<DefTable> get_Fragments();
  static Ref<DefTable> get_RaceInfos();
  static Ref<DefTable> get_Features();
  static Ref<DefTable> get_Rules();
  static Ref<DefTable> get_Combines();
  static inline Dict<Str, Dict<Str, List<Str>>> TypeRandomTagFrag;         // by kind and tag
  static inline Dict<Str, Dict<Str, List<Ref<FragWeight>>>> RaceTypeFrag;  // by race and kind
  static inline Dict<Str, Ref<RuleCombineInfo>> ruleCombine;
  HIDDEN static inline Set<Str> fragmentsOfGame;  // also if a mod changes them

  List<Ref<Npc>> thinkableAnimals = List<Ref<Npc>>::make();

  float get_LoopInterval() const override { return 10; }
  void LoadSetting() override;
  void CheckSetting() override;
  void OnStep(float dt) override;
  void Init() override;
  void Destroy() override;
  void AfterLoad(SL_GAME* data) override;

  void AddThinkableAnimal(OrNull<Npc> npc);
  void RemoveNpc(Npc* npc) { thinkableAnimals.Remove(npc); }

  // --- Definitions (evolution_settings.cpp) ---
  static HumanoidEvoRuleDef* ruleOf(const Str& race);
  static Str GetColor(OrNull<HumanoidEvoRuleDef> rule, const Str& frag);
  static Ref<RuleCombineInfo> GetRuleCombine(HumanoidEvoRuleDef* rule);
  static Ref<CombineMatchInfo> BuildCombine(const List<Ref<HEMergeInfo>>& infos);

  // --- Thoughts ---
  Ref<ThinkFrag> CreateThink(const Str& race, const Dict<Str, Ref<ThinkFragInfo>>& fragRs = {});
  Str RandomRaceFrag(const Str& fragtype, OrNull<HERaceInfoDef> raceinfo, ThinkFragInfo* fragR = nullptr,
                     RandomType rtype = {});
  Ref<ThinkFrag> CreateSingleFragThink(const Str& race, ThinkFragInfo* frag);
  Ref<ThinkFrag> CreateSingleFragThink(const Str& frag);
  void AddThink(Npc* npc, ThinkData* thinkData, bool conflict);
  ThinkFrag* AddThink(Npc* npc, const Str& frag, int conflict, bool needCheck);
  void _NpcAddThink(Npc* npc);  // a random one
  // Null: there is none, the head is full, or it holds the same.
  ThinkFrag* _NpcAddThink(Npc* npc, OrNull<ThinkFrag> newThink, bool needCheck);
  Str GetThinkTalk(Npc* npc, ThinkFrag* newThink) const;
  static void say(Npc* npc, const Str& text);
  g_emHEEnvirLight GetThingEnvirLight(Npc* npc) const;
  int GetPerferEnviroment(Npc* npc) const;  // bits of Liking
  int GetPerferLevel(Npc* npc) const { return GetPerferLevel(GetPerferEnviroment(npc)); }
  int GetPerferLevel(int envior) const { return (envior & 1) + (envior >> 1 & 1) + (envior >> 2 & 1); }
  float GetThinkInterval(Npc* npc) const;
  Npc* CreateThinkAnimal(CatchAnimalInfo* catchAnimal);
  Npc* AddCatchThinkAnimal(CatchAnimalInfo* catchAnimal, int key, OrNull<Map> map);
  bool CanStudy(Npc* from, OrNull<Thing> toStudy) const;
  void ClearAllThink(Npc* npc) const;

  // For scripts of developers; nothing is left to be done here.
  void DebugAgg(const Str&) {}
  void AddFinal(OrNull<Npc>) {}
  void DoState(OrNull<Npc>, int) {}
  void DebugCreateAnimal(OrNull<Npc>) {}
  void AddSecretAnimal() {}

  // --- Combining them (combining_thoughts.cpp) ---
  static Str F2A(const Str& fragmentKind);  // the combination that joins three of this kind; null: none
  static bool CheckMergeFrag(const Str& fragA, const Str& fragB);
  Ref<ThinkAggregate> GetAggregate(const List<Ref<ThinkFrag>>& thinkFrags, const Str& CombineName);
  Aggregates GetAggregate(const List<Ref<ThinkFrag>>& thinkFrags,
                          OrNull<HERaceInfoDef> raceinfo);  // all that could be made
  Ref<ThinkFinal> GetThinkFinal(const Aggregates& aggregates, OrNull<HERaceInfoDef> raceinfo);
  Ref<ThinkFinal> Frag2FinalNode(const Str& emotion, const Str& target, const Str& scene);

  // --- Becoming human (becoming_human.cpp) ---
  ToHumanState GetToHumanState(Npc* from) const;
  bool ToHuman(Npc* from, const Str& pname, const Str& sname);
  Npc* CreateA2HNpc(Npc* from, const Str& pname, const Str& sname);
  List<Ref<HumanoidEvoFeatureDef>> FindFeature(const Finals& thinkFinals) const;
  void ModifyNpcPropertyByThinkFinals(Npc* npc, const Finals& thinkFinals, bool toremove);
  void ModifyNpcByFrag(OrNull<Npc> npc, const Str& frag, bool toremove);
  void MakeYsAnimalFrom(Npc* npc, const Finals& thinkFinals, const Str& fnodeThinkInfo, bool showTimeStamp,
                        RandomType rtype);
  void MakeYsAnimalFrom(Npc* npc, int thinkfinalCount, RandomType rtype);
  void RerandomThinkFinalsCreateT(Npc* npc, const Finals& thinkFinals, RandomType rtype);
  int RandomYsHair(g_emNpcSex sex, RandomType rtype);
  void FixYsHair(Npc* npc);

  // --- Texts (thought_texts.cpp) ---
  Str GetFragDesc(Npc* npc, const Str& frag, bool nocolor = false);
  Str GetAggListDesc(Npc* npc, const Aggregates& aggregates, const Str& title, const Set<Str>& noeffect = {});
  Str GetAggThinkInfo(Npc* npc, const Aggregates& aggregates);
  Str GetFinalNodeThinkInfo(const Str& npcRaceDefName, const Str& format, ThinkFinal* fr, OrNull<HumanoidEvoRuleDef> r,
                            bool hasColor);
  Str GetFinalNodeThinkInfo(const Str& npcRaceDefName, const Finals& finals, bool showTimeStamp);

 private:
  void enlist(Npc* npc);
  void _NpcMayThink(Npc* npc, float dt);
  bool _CheckThinkConflict(Npc* npc, ThinkFrag* newThink) const;
  void SecretAnimalBeenCatch(Thing* sender, const List<Value>& obs);
};

}  // namespace Tolvaran
