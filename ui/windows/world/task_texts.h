#pragma once
// What the player reads of a task of another sect.
#include "world/sect_tasks/school_task_data.h"

namespace Tolvaran {

Str listGoods(const Dict<Str, int>& needs);
bool isInStock(const Dict<Str, int>& needs);      // all of it, and there are any
bool isReadyToGive(const Dict<Str, int>& needs);  // it lies in a trade area
Str goodsInShort(const Dict<Str, int>& needs);    // the first that is lacking, with how many there are
Str stockOf(const Dict<Str, int>& needs);         // how much of it the sect has; empty if no goods are asked for
Str describeOffer(const SchoolTaskData::TaskData4Accept& offer, const TradeTaskDef& def);
Str describeGoodsTask(const SchoolTaskData::TaskData& task, const TradeTaskDef& def, int school);
Str describeKillTask(const SecretData& secret, const TradeTaskDef& def);

}  // namespace Tolvaran
