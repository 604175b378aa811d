#pragma once
// What an animal that thinks has in its head, and what a human remembers of having been one.
#include "core/json/live_object.h"
#include "save/records/sl_pack_animal.h"

namespace Tolvaran {

class HumanoidEvoRuleDef;
class Npc;
enum class g_emNpcSex;
class AnimalToHuman;

namespace MessageId {
constexpr int WaitsToThink = 34001;
}

// A thought: a text with places for its fragments.
class ThinkFrag : public Object {
  GAME_CLASS(ThinkFrag, RECORD)
 public:
  Str DescFormat;
  List<Str> frags;
  bool Lock = false;
  int RemoveCountDown = 0;
  int TState = 0;    // 1: chosen to be thought over
  int Conflict = 0;  // above 0: not twice at a time

  bool IsSelected() const { return TState == 1; }
  Str mainFragment() const { return frags.empty() ? Str() : frags[0]; }
  Str GetDesc(int colorIdx, const Str& race) const;
  Str GetNormalDesc(HumanoidEvoRuleDef* herule = nullptr, bool nocolor = false) const;
  Str ToString() const;
};

// Three thoughts that have something in common.
class ThinkAggregate : public Object {
  GAME_CLASS(ThinkAggregate, RECORD)
 public:
  Str Combine;
  List<Str> frags;
  Str frag;
  int RemoveCountDown = 0;

  Str ToString() const;
};

// An insight that stays.
class ThinkFinal : public Object {
  GAME_CLASS(ThinkFinal, RECORD)
 public:
  int CreateYear = 0;
  int CreateYearDay = 0;
  Str Combine;
  List<Ref<ThinkAggregate>> aggregates;

  Set<Str> mainFragments() const;
  float GetFragTypeLv(const Str& fragTag) const;  // how much it adds towards traits that ask for this tag
  Str ToString() const;
};

// Which fragments have had their effect already.
class NoEffectFragT : public Object {
  GAME_CLASS(NoEffectFragT)
 public:
  static constexpr int FLAG_AGG = -1, FLAG_FNODE = 1;

  void Clear();
  void AddNoEffectFrag(int key, const Set<Str>& nef);
  Set<Str> GetNoEffectFrag(int key, int idx) const;  // null: none
  void RemoveNoEffectFrag(int key, int idx);
  bool IsNoEffectFrag(const Str& frag) const;  // true while no final node holds it

 private:
  struct Entry {
    Set<Str> own, before;
  };
  std::vector<Entry>& entries(int key) { return key == FLAG_AGG ? aggregates_ : finals_; }
  std::vector<Entry> aggregates_, finals_;
  Set<Str> all_;
};

class AnimalToHuman : public Object {
  GAME_CLASS(AnimalToHuman, RECORD)
 public:
  enum Thinking { Gathering, Waiting, Considering };  // ConsiderS
  static constexpr int ThreeToOne = 3;                // thoughts in an aggregate

  int BeRobLevel = 0;  // above 0: somebody else lives in this body
  float thinkInterval = 0;
  float QiZhiPassTime = 0;
  List<Ref<ThinkFrag>> thinkFrags;
  List<Ref<ThinkFrag>> thinkFragCaches;  // remembered
  List<Ref<ThinkAggregate>> thinkAggregates;
  List<Ref<ThinkFinal>> thinkFinals;
  int ConsiderS = 0;
  int CanThinkCount = 0;    // thoughts still to come before it waits
  bool AwaitsName = false;  // it has awakened, and becomes human with its name
  UNSAVED Ref<NoEffectFragT> NoEffectFrag = new NoEffectFragT;

  UNSAVED bool get_BeRob() const { return BeRobLevel > 0; }
  void SetConsiderS(int n, Npc* npc);
  List<Ref<ThinkFrag>> allThoughts() const;  // the remembered ones last
  List<Ref<ThinkFrag>> selectedThoughts() const;
  static List<Str> sharedFragments(const List<Ref<ThinkFrag>>& thoughts);  // often enough for an aggregate
  bool HasAgg(const Str& aggCombine) const { return FindAgg(aggCombine); }
  ThinkAggregate* FindAgg(const Str& aggCombine) const;
  ThinkAggregate* FindAgg(const Str& aggCombine, Out<int> index) const;
  void AddThinkAgg(ThinkAggregate* agg);
  void AddThinkFinal(ThinkFinal* final);
  void RemoveThinkAgg(ThinkAggregate* agg) { thinkAggregates.Remove(agg); }
  void RemoveThink(ThinkFrag* frag);
  void MoveThink_Think2Cache(ThinkFrag* frag);
  void MoveThink_Cache2Think(ThinkFrag* frag);
  void RemoveThinkInCache(int idx);
  void ClearThink() { thinkFrags.Clear(); }
  void DeleteCountDown();
  void RemoveAllTState();
  void FinishThink(Npc* npc);
  void AfterLoad();

 private:
  void recordAggregate(ThinkAggregate* agg);
  void recordFinal(ThinkFinal* final);
};

class AToHFrom : public Object {
  GAME_CLASS(AToHFrom, RECORD)
 public:
  enum Trial { AwaitsThunder, InThunder, HasPassed };  // state
  enum Form { AnimalForm, HalfHuman, Human };          // bodyType

  int state = 0;
  int bodyType = 0;
  Str FromRace;
  double ThunderComing = 0;  // seconds
  float ThunderValue = 0;
  int AnimalHairID = 0;
  int AnimalBodyColor = 0;
  List<Ref<ThinkFinal>> thinkFinals;
  // What leaves it with its animal shape; null before it took that, and in older saves
  List<Str> shapeSkills;
  List<Str> shapeMagics;
  List<Str> shapeModifiers;
  UNSAVED Ref<NoEffectFragT> NoEffectFrag = new NoEffectFragT;

  UNSAVED bool get_ShowAnimal() const { return bodyType == AnimalForm; }
  HIDDEN void takeShape(const AToHFrom& from);  // without its powers
  void AfterLoad() { BuildNoEffectFrag(); }
  void BuildNoEffectFrag();
};

class CatchAnimalInfo : public Object {
  GAME_CLASS(CatchAnimalInfo, RECORD)
 public:
  Str race;
  g_emNpcSex sex = {};
  int seed = 0;
  List<float> fiveBase;
  List<Ref<ThinkFrag>> thinks;
  List<Ref<ThinkFrag>> thinkPools;
  List<Ref<ThinkFinal>> finals;
};

// An animal that was packed into an item. The item doesn't know its class, so it is saved with its name.
class PackAnimal : public SLClassDataAddion<SaveLoad::SL_PackAnimal> {
  GAME_CLASS(PackAnimal)
 public:
  SAVED Ref<AnimalToHuman> a2h;
  SAVED Str race;
  SAVED List<float> fivebase;
  SAVED Str desc;

  Ref<SaveLoad::SL_PackAnimal> GetSaveData() override { return new SaveLoad::SL_PackAnimal; }
  void LoadSaveData(SaveLoad::SL_PackAnimal*) override {}
};

}  // namespace Tolvaran
