/*
 * Asks for a number in a message box and passes the typed text on unparsed, unless it is empty.
 */
#include "ui/windows/making/items/number_input.h"

#include "assets/tf_mgr.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

void askNumber(const Str& now, const Action<Str>& use) {
  auto hear = [use](const Str& typed) {
    if (!typed.empty()) use(typed);
  };
  Wnd_Message::Show("", 2, hear, true, TFMgr::Get("输入数值"), Wnd_Message::Input, 0, now);
}

}  // namespace Tolvaran
