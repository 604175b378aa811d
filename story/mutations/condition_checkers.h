/*
 * Holds the limits as plain fields next to the check that applies them. A MutationConditionDef
 * refers to these objects, and the caller hands the facts of a deed to the check, which answers
 * whether it counts. The rank checker needs Parse before its first check, whereas the item and
 * kill checkers split their texts while checking, which is why those two checks aren't const.
 */
#pragma once
// Parts of a condition that narrow down which deeds count. What a file leaves out lets everything pass.
#include "story/enums/kill_kind.h"
#include "work/enums/sleep_place.h"
#include "work/enums/sleep_quality.h"

namespace Tolvaran {

class ItemThing;
class Npc;
class NpcDamage;
enum class g_emBodyPartKind;
enum class g_emDamageLable;
enum class g_emElementKind;
enum class g_emGongStageLevel;
enum class g_emItemLable;
enum class g_emNpcRaceType;
enum class g_emNpcRank;

// Until Parse has run the set is empty, and then everybody passes, whatever Rank says.
class ConditionChecker_NpcRank : public Object {
  GAME_CLASS(ConditionChecker_NpcRank)
 public:
  Str Rank;  // "Worker,Disciple"

  void Parse();
  bool CheckRank(OrNull<Npc> npc) const;

 private:
  Set<g_emNpcRank> ranks;
};

class ConditionChecker_Item : public Object {
  GAME_CLASS(ConditionChecker_Item)
 public:
  // Compared with the whole name of the def; empty lets each name pass.
  Str DefName;
  Str Tag;
  g_emItemLable Label = {};
  Str ElementKind;  // "Huo,Shui"
  int MinRate = 0;

  bool CheckItem(OrNull<ItemThing> thing);

 private:
  // Filled from ElementKind by the first CheckItem that gets as far as the elements.
  Set<g_emElementKind> hsElementKind;
};

class ConditionChecker_BrokenNeck : public Object {
  GAME_CLASS(ConditionChecker_BrokenNeck)
 public:
  g_emGongStageLevel StageLevel = {};  // the realm that has to be entered

  bool CheckLevel(int oldLevel, int newLevel) const;
};

class ConditionChecker_Love : public Object {
  GAME_CLASS(ConditionChecker_Love)
 public:
  // 0 takes both sides, and likewise 0 in Result takes both outcomes.
  DEFAULT(0) int Declaration = UNSET;  // 1 who declares, -1 who is declared to
  DEFAULT(0) int Result = UNSET;       // 1 accepted, -1 refused

  bool CheckLove(bool declaration, bool success) const;
};

class ConditionChecker_Kill : public Object {
  GAME_CLASS(ConditionChecker_Kill)
 public:
  DEFAULT(g_emKillKind::Skip) g_emKillKind Kind = {};
  DEFAULT(0) int CheckRace = UNSET;
  Str RaceDef;                         // "Wolf,Bear"
  Str RaceType;                        // "Animal,Monster"
  g_emGongStageLevel StageLevel = {};  // at least

  bool CheckKill(g_emKillKind killKind, OrNull<Npc> npc);

 private:
  // Filled from RaceType by the first CheckKill that needs it.
  Set<g_emNpcRaceType> hsRaceType;
};

class ConditionChecker_DaZuo : public Object {
  GAME_CLASS(ConditionChecker_DaZuo)
 public:
  // The limit itself is enough: 4 hours pass a MinTime of 4.
  DEFAULT(0) int MinTime = UNSET;  // hours

  bool CheckDazuo(float time) const { return time >= float(MinTime); }
};

class ConditionChecker_Sleep : public Object {
  GAME_CLASS(ConditionChecker_Sleep)
 public:
  DEFAULT(g_emSleepPlace::Skip) g_emSleepPlace Place = {};
  DEFAULT(g_emSleepQuality::Skip) g_emSleepQuality Quality = {};
  DEFAULT(0) int MinTime = UNSET;  // hours

  bool CheckSleep(g_emSleepPlace place, g_emSleepQuality quality, float time) const;
};

class ConditionChecker_Talk : public Object {
  GAME_CLASS(ConditionChecker_Talk)
 public:
  g_emGongStageLevel StageLevel = {};  // of the other, at least

  // A missing target is compared as realm None rather than refused outright.
  bool Check(OrNull<Npc> talkTarget) const;
};

class ConditionChecker_School : public Object {
  GAME_CLASS(ConditionChecker_School)
 public:
  // MinLevel and MinScore look at the state after the change, MinLevelUp and MinScoreUp at how
  // much it rose.
  DEFAULT(0) int MinLevel = UNSET;
  DEFAULT(0) int MinLevelUp = UNSET;
  DEFAULT(0) float MinScore = UNSET;
  DEFAULT(0) float MinScoreUp = UNSET;

  bool Check(int prevlevel, int nowlevel, float preScore, float nowScore) const;
};

class ConditionChecker_Damage : public Object {
  GAME_CLASS(ConditionChecker_Damage)
 public:
  // Virtual and Any both stand for no particular part.
  g_emBodyPartKind PartKind = {};
  g_emDamageLable DamageLable = {};
  // 0 or less switches this limit off.
  float Integrity = 0;  // what the wound takes from the part, at least

  bool CheckDamage(OrNull<NpcDamage> npcDamage) const;
};

}  // namespace Tolvaran
