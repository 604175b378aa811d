#pragma once
// When offers of mutations come, and how deep they go. The player chooses among these for a new game.
#include "defs/def_base.h"

namespace Tolvaran {

enum class g_emGongStageLevel;
enum class g_emMutationExtent;
enum class g_emMutationTriggerType;

// How many offers of which extent.
class MutationExtentRandom : public Object {
  GAME_CLASS(MutationExtentRandom)
 public:
  class WRandom : public Object {
    GAME_CLASS(WRandom)
   public:
    Str type;
    int w = 1;
  };

  Str TypeDef;  // an extent that all offers have
  Str Weight;   // else each is drawn: "Shallow,3; Middle,1"
  int Count = 0;
  Str Desc;  // may hold [SCHOOL] and [NPC]
  XML("") List<Ref<WRandom>> lstWTypes;

  void Parse();
};

// The most offers of each extent that a trigger makes in a game: "Middle,6; Deep,2". An empty text forbids all.
class MutationExtentLimit : public Object {
  GAME_CLASS(MutationExtentLimit)
 public:
  XML("#text") Str Limit;

  void Parse();
  bool IsLimit(g_emMutationExtent extent, Out<int> limit) const;

 private:
  Dict<g_emMutationExtent, int> most_;
};

class MutationNormalTrigger : public Object {
  GAME_CLASS(MutationNormalTrigger)
 public:
  Ref<MutationExtentRandom> Extent;
  Ref<MutationExtentLimit> Limit;

  void Parse();
};

class MutationDayTrigger : public Object {
  GAME_CLASS(MutationDayTrigger)
 public:
  class DayInfo : public Object {
    GAME_CLASS(DayInfo)
   public:
    XML("@PerDay") int PerDay = 0;
    Ref<MutationExtentRandom> Extent;
  };

  List<Ref<DayInfo>> Days;  // the rarest first
  Ref<MutationExtentLimit> Limit;

  void Parse();
};

class MutationSchoolScoreTrigger : public Object {
  GAME_CLASS(MutationSchoolScoreTrigger)
 public:
  class ScoreInfo : public Object {
    GAME_CLASS(ScoreInfo)
   public:
    XML("@PerLevel") int PerLevel = 0;
    Ref<MutationExtentRandom> Extent;
  };

  List<Ref<ScoreInfo>> Score;  // the rarest first
  Ref<MutationExtentLimit> Limit;

  void Parse();
};

class MutationStageLevelChangeTrigger : public Object {
  GAME_CLASS(MutationStageLevelChangeTrigger)
 public:
  class LevelChangeInfo : public Object {
    GAME_CLASS(LevelChangeInfo)
   public:
    g_emGongStageLevel StageLevel = {};  // the realm reached
    float Rate = 0;
    Ref<MutationExtentRandom> Extent;
  };

  List<Ref<LevelChangeInfo>> LevelChangeInfos;
  Ref<MutationExtentLimit> Limit;

  void Parse();
};

// The chance that an unstable card changes its effect after it has acted, for the levels 1, 2 and 3: "0.5,0.3,0.2".
class MutationRerandomEffect : public Object {
  GAME_CLASS(MutationRerandomEffect)
 public:
  XML("#text") Str Weight;

  float GetRate(int level) const;
};

class TriggerRule : public Object {
  GAME_CLASS(TriggerRule)
 public:
  Ref<MutationDayTrigger> Time;
  Ref<MutationSchoolScoreTrigger> School;
  Ref<MutationNormalTrigger> NpcFly;  // never fires: an ascension counts as a new realm
  Ref<MutationStageLevelChangeTrigger> StageLevelChange;
  Ref<MutationNormalTrigger> StartGame;
  int NoSelect = 0;           // chance chooses instead of the player
  int ExpandRandomRange = 0;  // offers reach so many levels further up and down
  Ref<MutationRerandomEffect> RerandomEffect;

  void Parse();
  HIDDEN bool has(g_emMutationTriggerType type) const;
  HIDDEN void takeOver(const TriggerRule& other);  // its parts replace those that this one has
};

class MutationTriggerDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(MutationTriggerDef)
 public:
  Str DisplayName;
  g_emMutationTriggerType Type = {};
  Str Desc;
  Str Icon;
  Ref<TriggerRule> Trigger;

  void Parse() override;
};

// The triggers that the set-up of a game offers. The advanced ones only shape what the basic ones bring.
class MutationUISelectorDef : public InheritDefBase {
  GAME_CLASS(MutationUISelectorDef)
 public:
  List<Str> Basic;
  List<Str> Advance;
};

}  // namespace Tolvaran
