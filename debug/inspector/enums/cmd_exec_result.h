/*
 * Names the outcomes that CmdParsing::Execute returns for a message.
 */
#pragma once

namespace Tolvaran::RemoteDebugger {

enum class CmdExecResult { Succ, Failed, HandlerNotFound };

}  // namespace Tolvaran::RemoteDebugger
