/*
 * Names three outcomes of a command, numbered from Succ at 0.
 */
#pragma once

namespace Tolvaran {

enum class CmdExecResult { Succ, Failed, HandlerNotFound };

}  // namespace Tolvaran
