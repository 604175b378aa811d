#pragma once
// The rows of the tables in Settings/Jianghu.
#include "defs/def_base.h"

namespace Tolvaran {

class JianghuNpcDef;

// What somebody's heart is set on.
class HobbyData : public DefBase {
  GAME_CLASS(HobbyData)
 public:
  Str Title;
  Str Hobby;
  HIDDEN bool isOfGame = false;  // also if a mod changes it

  Str GetHobbyTxt(JianghuNpcDef* def) const;
};

// One exchange of a talk: what is said, and the answers to it.
class JianghuTalkData : public DefBase {
  GAME_CLASS(JianghuTalkData)
 public:
  enum Answer { Neutral, Success, Failure };
  enum Listener { Anybody, Mortal, Cultivator, Junior, Senior, Equal };

  Str Tag;
  int Type = Anybody;
  Str BanNpc;     // a named person who never hears it
  Str UnlockNpc;  // named people whom it makes known, with bars between them
  Str Q;
  Str SA;
  Str FA;
  Str MA;
  float fP = 0;
  Str sP;

  Str GetA(int t) const;
};

class JianghuClueData : public DefBase {
  GAME_CLASS(JianghuClueData)
 public:
  enum Kind { Motive, Participant, Evidence };

  int Id = 0;
  int Secret = 0;
  Str Title;
  Str Txt;
  int Type = Motive;
  Str Source;
  List<int> RelationEvidence;  // clues that it calls for
  List<int> RelationMotivation;

  Str GetTxt() const;
  Str inSpeech() const;  // its title and kind
};

class JianghuSecretData : public DefBase {
  GAME_CLASS(JianghuSecretData)
 public:
  // Written "1,2|3|4". In a condition: motives, participants, evidence. In an unlock: secrets, named people, clues.
  class BranchUnit : public Object {
    GAME_CLASS(BranchUnit)
   public:
    List<int> IntList1;  // the first part
    List<int> IntList2;  // the third
    List<int> IntList3;  // the second of a condition
    List<Str> StrList;   // the second of an unlock

    List<int> cluesOfKind(int kind) const;
  };
  class Branch : public Object {
    GAME_CLASS(Branch)
   public:
    Ref<BranchUnit> Condition;
    int Point = 0;  // the secret that tells this outcome
    Ref<BranchUnit> UnLock;
  };

  int Id = 0;
  Str Name;
  Str Desc;
  Str MapStory;
  Str DoLua;
  Ref<BranchUnit> Default;  // clues that take part in every deduction
  List<Ref<Branch>> Branchs;
};

}  // namespace Tolvaran
