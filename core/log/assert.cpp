#include "core/log/assert.h"

#include "core/log/call_stack.h"
#include "core/log/log.h"

namespace Tolvaran {

void GException::ErrorMsg(std::string_view message) { KLog::LogMsgBox("Error", message); }

void GException::fail(std::string_view message) {
  std::string text = "Assert Failed:\n" + callStack(1);
  if (!message.empty()) text = formatText("{0}\nMsg:{1}", text, message);
  KLog::Err2("Assert", "{0}", text);
  throw AssertError("Assert: " + text);
}

}  // namespace Tolvaran
