/*
 * Reads the command number of a message, calls the handler registered for it, and turns the
 * outcome into a CmdExecResult. Exceptions from reading or from the handler are written to the
 * console and count as Failed.
 */
#include "debug/inspector/cmd_parsing.h"

#include "core/log/console.h"
#include "debug/inspector/enums/cmd_exec_result.h"

namespace Tolvaran::RemoteDebugger {

CmdExecResult CmdParsing::Execute(Cmd& c) const {
  try {
    NetCmd cmd = c.ReadNetCmd();
    auto found = m_handlers.find(cmd);
    if (found == m_handlers.end()) return CmdExecResult::HandlerNotFound;
    return found->second(cmd, c) ? CmdExecResult::Succ : CmdExecResult::Failed;
  } catch (const std::exception& e) {
    Console::write(ConsoleKind::Message, formatText("[cmd] Execution failed. ({0})", e.what()));
    return CmdExecResult::Failed;
  }
}

}  // namespace Tolvaran::RemoteDebugger
