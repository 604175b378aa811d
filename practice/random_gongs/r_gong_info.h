#pragma once

namespace Tolvaran {

// What is asked of a gong that is made up.
class RandomRuleInfo : public Object {
  GAME_CLASS(RandomRuleInfo, RECORD)
 public:
  int school = 0;
  int lv = 0;      // 0: any
  int daneng = 0;  // 1: named like that of a great power
  int minlv = 0;
};

// All it takes to make a gong once more.
class RGongInfo : public Object {
  GAME_CLASS(RGongInfo, RECORD)
 public:
  int Seed = 0;
  Str rule;
  bool Stay = false;  // saved even if nobody uses it
  Ref<RandomRuleInfo> extra;
  // The names of its arts are a run of numbers; saves keep the ends, and the fight skills by their place in it.
  UNSAVED List<Str> esonames;
  UNSAVED List<Str> skillnames;
  int en1 = 0;
  int en2 = 0;
  Dict<int, Str> sns;
  List<Str> ItemCosts;  // as drawn when it was first built, whatever items there are later; empty for none

  void CopyFrom(RGongInfo* from);
  void BeforeSave();
  void AfterLoad();
};

}  // namespace Tolvaran
