#include "ui/windows/prompt.h"

#include "game/stage/stage.h"
#include "ui/windows/wnd_message.h"
#include "uikit/root.h"

namespace Tolvaran {

void Prompt::tell(const Str& text, const Str& title) { Wnd_Message::Show(text, Wnd_Message::Ok, {}, true, title); }

static Action<Str> onYes(const Action<>& act) {
  return [act](const Str& answer) {
    if (answer == "1") act();
  };
}

void Prompt::confirm(const Str& question, const Action<>& yes, const Str& title) {
  Wnd_Message::Show(question, Wnd_Message::OkCancel, onYes(yes), true, title);
}

// The main screen holds the game behind windows that aren't modal. Over a modal one it would be out of reach.
void Prompt::confirmOnHold(const Str& question, const Action<>& yes) {
  Wnd_Message::Show(question, Wnd_Message::OkCancel, onYes(yes), UI::Root::instance()->get_hasModalWindow());
}

Wnd_Message* Prompt::askText(const Str& title, const Str& hint, const Action<Str>& use, const Str& proposal) {
  auto hear = [use](const Str& answer) {
    if (!answer.empty()) use(answer);
  };
  auto dialog = Wnd_Message::Show(hint, Wnd_Message::OkCancel, hear, true, title, Wnd_Message::Input, 0, proposal);
  dialog->SetInputLength(0);
  return dialog;
}

void Prompt::tip(const Str& text) { Stage::Get().ShowTip(text); }

}  // namespace Tolvaran
