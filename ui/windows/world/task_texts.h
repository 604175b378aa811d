#pragma once
// What the player reads of a task of another sect.
#include "world/sect_tasks/school_task_data.h"

namespace Tolvaran {

Str listGoods(const Dict<Str, int>& needs);
Str describeOffer(const SchoolTaskData::TaskData4Accept& offer, const TradeTaskDef& def);
Str describeGoodsTask(const SchoolTaskData::TaskData& task, const TradeTaskDef& def, int school);
Str describeKillTask(const SecretData& secret, const TradeTaskDef& def);

}  // namespace Tolvaran
