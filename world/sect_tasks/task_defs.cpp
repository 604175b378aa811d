#include "world/sect_tasks/task_defs.h"

#include "game/define/game_define.h"

namespace Tolvaran {

// Mods can set any level.
Color TradeTaskDef::get_LevelColor() const { return GameDefine::GetRateColor(std::clamp(Level, 0, 8) * 3); }

}  // namespace Tolvaran

#include "world/sect_tasks/task_defs.inc"
