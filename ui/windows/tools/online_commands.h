#pragma once
#include "core/tasks/task.h"
#include "uikit/element.h"
#include "uikit/popup_menu.h"

namespace Tolvaran {

// A menu of the commands that the makers have published. A command is fetched when it is chosen, and runs only with
// their signature.
class OnlineCommands : public Object {
 public:
  // The button works once the list is there.
  OnlineCommands(UI::Element* button, Action<Str> run);

 private:
  Task<> fetchList();
  Task<> fetchCommand(std::string name);

  Ref<UI::Element> button_;
  Action<Str> run_;
  Ref<UI::PopupMenu> menu_;
};

}  // namespace Tolvaran
