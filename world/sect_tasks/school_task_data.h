#pragma once
#include "things/steps/day_check.h"
#include "world/sect_tasks/task_defs.h"
#include "world/sect_tasks/trade_rule_def.h"

namespace Tolvaran {

class SecretData;
enum class g_emGongStageLevel;

// What other sects ask of the player: goods, or somebody's death. An offer may lapse; a promise that does is resented.
class SchoolTaskData : public Object {
  GAME_CLASS(SchoolTaskData, RECORD)
 public:
  // One that was accepted
  class TaskData : public Object {
    GAME_CLASS(TaskData, RECORD)
   public:
    int Secret = 0;  // 1: somebody is to be killed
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
    g_emGongStageLevel lv = {};  // of the person to be killed,
    int TSchool = 0;             // and his sect
    int ExpireDay = 0;
    float DaySec = 0;
    Str TaskName;
    Dict<Str, int> ItemNeed;
  };

  static constexpr const char* SECRET_SPARAM_2 = "_St_sp2";  // the flag of a task's live secret

  UNSAVED int TaskSchoolCount_Min = 6, TaskSchoolCount_Max = 12;  // so many sects offer one at a time

  bool TASK_OPEN = false;  // set by a script
  Dict<int, Ref<SchoolData>> SchoolTask = Dict<int, Ref<SchoolData>>::make();
  List<Ref<TaskData4Accept>> SchoolWaitAccept = List<Ref<TaskData4Accept>>::make();
  Ref<ThingStep::DayCheck> RandomDayC;

  bool get_TaskOn() const { return TASK_OPEN; }
  TradeTaskRule* get_rule() const;  // null if the settings have none
  int get_TaskExpireDay() const { return get_rule() ? get_rule()->TaskExpireDay : 0; }
  int get_TaskIntervalDay() const { return get_rule() ? get_rule()->TaskIntervalDay : 0; }
  int get_RandomTaskIntervalDay() const { return get_rule() ? get_rule()->RandomTaskIntervalDay : 0; }
  static float secondsUntil(int day, float second);
  static float get_SuccessResultRate();
  SchoolData* GetSchoolData(int school, bool createIfNotExist);
  HIDDEN List<Ref<TaskData>> tasksOf(int school) const;
  void Update();
  void AfterLoad();

  // --- Offering and accepting ---
  bool CheckCanTask(int school) const;
  void StartTask(const Str& task, int school, int eventother);
  bool AcceptTask(OrNull<TaskData4Accept> data2accept);                  // an offer that can't be taken up now stays
  void _StartTask(TradeTaskDef* taskdef, int school, int targetSchool);  // accepted at once
  void StartTask4Teach(const Str& task, int school, const Str& itemNeed);

  // --- Doing them (task_results.cpp) ---
  bool GiveGiftTask(int school, const Str& item, int count);  // true: a task needed it
  int CheckTaskFinish(int school);
  void FinishTask(TaskData* data, int school);
  void FinishTask(const Str& taskName, int school);
  static void DoTaskRes(OrNull<TradeTaskResult> res, int school, bool isSuccess);
  void SecretStayNpcBeKill(SecretData* sData);
  void JiangHuNpcDie(int lseed);
  static bool IsSchoolTaskSecret(SecretData* sv);
  static bool IsSpecifySchoolTaskSecret(SecretData* sv, const Str& taskName, int school);
  // Null: it has ended. Several promises of one name have as many secrets, in the same order.
  static SecretData* secretOf(const Str& taskName, int school, int before = 0);
  bool RandomExistNeedItemTrak(Out<int> school, Out<Ref<TaskData>> task) const;

 private:
  void RandomStartTask();
  Ref<TaskData4Accept> makeOffer(TradeTaskDef& def, int school, int target);
  bool takeUp(const TaskData4Accept& offer);
  void expireTasksOf(int school);
};

}  // namespace Tolvaran
