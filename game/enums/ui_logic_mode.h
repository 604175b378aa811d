/*
 * Numbers the interface's modes from None, 0, to SingleNpc, 10.
 */
#pragma once

namespace Tolvaran {

enum class g_emUILogicMode {
  None,
  Select,
  Command,
  Build,
  Area,
  IndividualCommand,
  MagicCommand,
  Lua,
  Blueprint,
  RPG,
  SingleNpc
};

}  // namespace Tolvaran
