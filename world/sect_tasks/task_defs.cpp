#include "world/sect_tasks/task_defs.h"

#include "game/define/game_define.h"

namespace Tolvaran {

Color TradeTaskDef::get_LevelColor() const { return GameDefine::GetRateColor(Level * 3); }

}  // namespace Tolvaran

#include "world/sect_tasks/task_defs.inc"
