#pragma once
// When sects offer tasks, and which ones suit their tendencies (Settings/Trade/Rule).
#include "defs/def_base.h"

namespace Tolvaran {

class TradeSchoolTendencyItem : public Object {
  GAME_CLASS(TradeSchoolTendencyItem)
 public:
  XML("@Min") int Min = 0;
  XML("@Max") int Max = 0;
  Str T;
  List<int> BanSchool;  // these have none of it
};
class TradeSchoolTendency : public Object {
  GAME_CLASS(TradeSchoolTendency)
 public:
  XML_FLAT XML_ITEM("li") List<Ref<TradeSchoolTendencyItem>> Tendencys;
};

// What was drawn for one sect.
class SchoolTendency : public Object {
  GAME_CLASS(SchoolTendency, RECORD)
 public:
  Dict<Str, int> Tendency = Dict<Str, int>::make();

  int GetTendency(const Str& key) const { return Tendency.get(key); }
};

// One task among several to draw from.
class TradeTask2Random : public Object {
  GAME_CLASS(TradeTask2Random)
 public:
  XML("@TaskName") Str TaskName;
  XML("@Weight") int Weight = 0;
  XML("@TWeight") int TWeight = 0;  // more for each point of the tendency
  XML("@TNeedV") int TNeedV = 0;
  XML("@Tendency") Str Tendency;
};
class TradeTimeRandomTask : public Object {
  GAME_CLASS(TradeTimeRandomTask)
 public:
  XML_FLAT XML_ITEM("li") List<Ref<TradeTask2Random>> Tasks;
};

class TradeEventTaskPack : public Object {
  GAME_CLASS(TradeEventTaskPack)
 public:
  XML("@Both") int Both = 0;  // 0: only one of the event's two sects asks
  XML("@Weight") int Weight = 0;
  List<Ref<TradeTask2Random>> From;
  List<Ref<TradeTask2Random>> To;

  int get_Weight() const { return std::max(Weight, 1); }
};
class TradeEventTask : public Object {
  GAME_CLASS(TradeEventTask)
 public:
  XML("@Id") int Id = 0;
  XML_FLAT XML_ITEM("Pack") List<Ref<TradeEventTaskPack>> Packs;
};

class TradeTaskRule : public Object {
  GAME_CLASS(TradeTaskRule)
 public:
  int TaskExpireDay = 0;
  int TaskIntervalDay = 0;  // between two offers of one sect
  int RandomTaskIntervalDay = 0;
  XML_FLAT XML_ITEM("Event") List<Ref<TradeEventTask>> EventTasks;
  Ref<TradeTimeRandomTask> TimeRandomTask;

  TradeEventTask* GetEventTask(int nEventId) const;
};

class TradeRuleDef : public InheritDefBase {
  GAME_CLASS(TradeRuleDef)
 public:
  Ref<TradeSchoolTendency> Tendency;
  Ref<TradeTaskRule> Task;
  Str NormalAuction;  // this and the next four name auctions, for scripts
  Str Second;
  Str Fifth;
  Str Eighth;
  Str Eleventh;
};
class TradeRuleDefs : public Object {
  GAME_CLASS(TradeRuleDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<TradeRuleDef>> Defs;
};

}  // namespace Tolvaran
