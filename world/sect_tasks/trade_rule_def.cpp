/*
 * Finds an event's tasks by id; the last entry with that id wins, null without one.
 */
#include "world/sect_tasks/trade_rule_def.h"

namespace Tolvaran {

TradeEventTask* TradeTaskRule::GetEventTask(int nEventId) const {
  TradeEventTask* last = nullptr;
  for (auto& task : EventTasks)
    if (task->Id == nEventId) last = task;
  return last;
}

}  // namespace Tolvaran

#include "world/sect_tasks/trade_rule_def.inc"
