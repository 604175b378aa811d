#include "debug/commands/command_menu.h"

#include "ui/bindings/UI_InputTextField.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

// Most dialogs aren't modal, so that the tester can look things up in other windows.
void CommandMenu::askText(const char* title, const Action<Str>& use, const Asked& more) {
  auto hear = [use](const Str& answer) {
    if (!answer.isNull()) use(answer);
  };
  auto dialog = Wnd_Message::Show(more.prompt, Wnd_Message::OkCancel, hear, more.modal, TFMgr::Get(title),
                                  Wnd_Message::Input, 0, more.proposal);
  dialog->SetInputLength(0);
  UI::TextInput& input = *dialog->UIInfo->m_input->m_title;
  input.SkipCustomValidInput = true;
  input.requestFocus();
}

}  // namespace Tolvaran
