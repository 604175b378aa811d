#include "debug/commands/command_menu.h"

#include "ui/bindings/UI_InputTextField.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

// Most dialogs aren't modal, so that the tester can look things up in other windows.
void CommandMenu::askText(const Str& title, const Action<Str>& use, const Str& proposal, bool modal) {
  auto hear = [use](const Str& answer) {
    if (!answer.empty()) use(answer);
  };
  auto dialog = Wnd_Message::Show({}, Wnd_Message::OkCancel, hear, modal, title, Wnd_Message::Input, 0, proposal);
  dialog->SetInputLength(0);
  dialog->UIInfo->m_input->m_title->requestFocus();
}

}  // namespace Tolvaran
