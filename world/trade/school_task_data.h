/*
 * Holds the state of the tasks that sects set the player. An offer waits in SchoolWaitAccept as a
 * TaskData4Accept; accepted ones are kept as TaskData in SchoolTask, under the id of the sect. The
 * classes here are plain records.
 */
#pragma once
#include "things/steps/day_check.h"

namespace Tolvaran {

// Enough for the member lv: an enum class is an int unless told otherwise, so its size is known
// without its values.
enum class g_emGongStageLevel;

class TradeTaskSecret : public Object {
  GAME_CLASS(TradeTaskSecret, RECORD)
 public:
  XML("@Id") int Id = 0;
  XML("@Weight") int Weight = 0;
  XML("@Place") Str Place;
};

// What other sects ask of the player.
class SchoolTaskData : public Object {
  GAME_CLASS(SchoolTaskData, RECORD)
 public:
  // One that was accepted
  class TaskData : public Object {
    GAME_CLASS(TaskData, RECORD)
   public:
    // From 1 on the task is a killing, below that one for goods.
    int Secret = 0;
    // Together with DaySec the moment at which the task runs out.
    int ExpireDay = 0;
    float DaySec = 0;
    Str TaskName;
    Dict<Str, int> ItemNeed;  // what is still missing
    int V = 0;
  };

  class SchoolData : public Object {
    GAME_CLASS(SchoolData, RECORD)
   public:
    int NextTaskAvaliableDay = 0;
    List<Ref<TaskData>> taskDatas;
  };

  // One that is offered
  class TaskData4Accept : public Object {
    GAME_CLASS(TaskData4Accept, RECORD)
   public:
    int FromSchool = 0;
    Ref<TradeTaskSecret> Secret;
    g_emGongStageLevel lv = {};
    int TSchool = 0;
    int ExpireDay = 0;
    float DaySec = 0;
    Str TaskName;
    Dict<Str, int> ItemNeed;
  };

  bool TASK_OPEN = false;
  Dict<int, Ref<SchoolData>> SchoolTask;
  List<Ref<TaskData4Accept>> SchoolWaitAccept;
  Ref<DayCheck> RandomDayC;
};

class SchoolTendency : public Object {
  GAME_CLASS(SchoolTendency, RECORD)
 public:
  Dict<Str, int> Tendency = Dict<Str, int>::make();

  int GetTendency(const Str& key) const { return Tendency.get(key); }
};

}  // namespace Tolvaran
