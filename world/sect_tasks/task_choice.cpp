// Which task a sect asks for follows from its tendencies.
#include "core/log/log.h"
#include "core/random/weight_random.h"
#include "game/world.h"
#include "world/sect_tasks/school_task_data.h"
#include "world/sect_tasks/trade_rule_def.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

// A sect's tendencies are drawn at the first request and kept, so later choices rest on the same
// values. A banned sect gets 0 for that kind, the others a number from Min to Max, both included.
SchoolTendency* TradeMgr::GetTendency(int school) {
  if (auto known = Tendency.get(school)) return known;
  Ref drawn = new SchoolTendency;
  if (TradeRuleDef* rule = GetTradeRule(); rule && rule->Tendency) {
    for (auto& kind : rule->Tendency->Tendencys) {
      int value = kind->BanSchool.Contains(school) ? 0 : World::RandomRange(kind->Min, kind->Max + 1);
      drawn->Tendency[kind->T] = value;
    }
  }
  return Tendency[school] = drawn;
}

bool TradeMgr::CheckTendency(TradeTask2Random* random, SchoolTendency* fromTendency) {
  // A task that names no tendency is open to every sect.
  return random->Tendency.empty() || fromTendency->GetTendency(random->Tendency) >= random->TNeedV;
}

int TradeMgr::GetTendencyWeight(TradeTask2Random* random, SchoolTendency* fromTendency) {
  // With Weight 10, TWeight 2 and a tendency of 30 the weight is 70.
  return random->Weight +
         (random->Tendency.empty() ? 0 : fromTendency->GetTendency(random->Tendency) * random->TWeight);
}

void TradeMgr::RandomStartTask(const List<Ref<TradeTask2Random>>& tasks, int school1, int eventOther) {
  if (tasks.empty() || school1 == 0) return;
  SchoolTendency* tendency = GetTendency(school1);
  // CheckTendency sorts out unfit tasks first; only the rest compete by weight.
  auto choice = WeightRander::Random(
      tasks, [&](auto& task) { return CheckTendency(task, tendency); }, 0,
      [&](auto& task) { return GetTendencyWeight(task, tendency); });
  if (!choice) return;
  // An unknown name is only logged here; StartTask finds no definition and returns.
  if (!GetTaskDef(choice->TaskName)) KLog::Err("Settings/Trade/Rule: there is no task {0}", choice->TaskName);
  SchoolTask->StartTask(choice->TaskName, school1, eventOther);
}

void TradeMgr::EventEnter(int EventID, int school1, int school2) {
  TradeTaskRule* rule = SchoolTask->get_TaskOn() ? SchoolTask->get_rule() : nullptr;
  TradeEventTask* event = rule ? rule->GetEventTask(EventID) : nullptr;
  auto pack = event ? WeightRander::Random(event->Packs) : nullptr;
  if (!pack) return;
  // Unless the pack asks for both, one coin toss picks the side, so exactly one sect draws a task.
  // On the To side the two sects change places, each being the other's eventOther.
  bool both = pack->Both >= 1, first = both || World::RandomRate(0.5f);
  if (first) RandomStartTask(pack->From, school1, school2);
  if (both || !first) RandomStartTask(pack->To, school2, school1);
}

}  // namespace Tolvaran
