#pragma once
#include <map>

#include "debug/inspector/cmd.h"

namespace Tolvaran::RemoteDebugger {

enum class CmdExecResult;

using CmdHandler = std::function<bool(NetCmd, Cmd&)>;  // false: it failed

// Hands each message to the one who answers for its number.
class CmdParsing {
 public:
  void RegisterHandler(NetCmd cmd, CmdHandler handler) { m_handlers[cmd] = std::move(handler); }
  CmdExecResult Execute(Cmd& c) const;

 private:
  std::map<NetCmd, CmdHandler> m_handlers;
};

}  // namespace Tolvaran::RemoteDebugger
