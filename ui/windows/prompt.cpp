#include "ui/windows/prompt.h"

#include "game/stage/stage.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

void Prompt::tell(const Str& text, const Str& title) { Wnd_Message::Show(text, Wnd_Message::Ok, {}, true, title); }

void Prompt::confirm(const Str& question, const Action<>& yes, const Str& title) {
  auto hear = [yes](const Str& answer) {
    if (answer == "1") yes();
  };
  Wnd_Message::Show(question, Wnd_Message::OkCancel, hear, true, title);
}

Wnd_Message* Prompt::askText(const Str& title, const Str& hint, const Action<Str>& use, const Str& proposal) {
  auto hear = [use](const Str& answer) {
    if (!answer.empty()) use(answer);
  };
  auto dialog = Wnd_Message::Show(hint, Wnd_Message::OkCancel, hear, true, title, Wnd_Message::Input, 0, proposal);
  dialog->SetInputLength(0);
  dialog->UIInfo->m_input->m_title->requestFocus();
  return dialog;
}

void Prompt::tip(const Str& text) { Stage::Get().ShowTip(text); }

}  // namespace Tolvaran
