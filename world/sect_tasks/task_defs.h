#pragma once
// What other sects may ask of the player (Settings/Trade/SchoolTask).
#include "core/math/color.h"
#include "defs/def_base.h"
#include "world/enums/school_task_target_type.h"

namespace Tolvaran {

class TradeTaskItem : public Object {
  GAME_CLASS(TradeTaskItem)
 public:
  XML("@Name") Str Name;
  XML("@MinCount") int MinCount = 0;
  XML("@MaxCount") int MaxCount = 0;
};

// The secret that keeps somebody at a place until he is killed.
class TradeTaskSecret : public Object {
  GAME_CLASS(TradeTaskSecret, RECORD)
 public:
  XML("@Id") int Id = 0;
  XML("@Weight") int Weight = 0;
  XML("@Place") Str Place;

  int get_Weight() const { return Weight == 0 ? 1 : Weight; }
};

class TradeTaskResult : public Object {
  GAME_CLASS(TradeTaskResult)
 public:
  XML("@FriendPoint") int FriendPoint = 0;
  XML("@Event") int Event = 0;  // between the sect and another one,
  XML("@Relation") int Relation = 0;
  XML("@Friendly") int Friendly = 0;  // likelier a friend of it than a foe
};

class TradeTaskDef : public InheritDefBase {
  GAME_CLASS(TradeTaskDef)
 public:
  DEFAULT(0) int Force = UNSET;  // offered however lately the sect has asked for something
  Str DisplayName;
  Str Desc;  // {0}: the sect
  DEFAULT(0) int Level = UNSET;
  DEFAULT(0) int AddWaitNotify = UNSET;
  XML_ITEM("Item") List<Ref<TradeTaskItem>> ItemNeed;
  XML("Secret") List<Ref<TradeTaskSecret>> Secrets;
  SchoolTaskTargetType TargetType = {};
  Ref<TradeTaskResult> Success;
  Ref<TradeTaskResult> Fail;

  Color get_LevelColor() const;
};
class TradeTaskDefs : public Object {
  GAME_CLASS(TradeTaskDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<TradeTaskDef>> Defs;
};

}  // namespace Tolvaran
