#include "ui/framework/players_windows.h"

#include "ui/windows/wnd_message.h"
#include "uikit/component.h"
#include "uikit/controller.h"
#include "uikit/root.h"

namespace Tolvaran {

constexpr std::string_view PlayersWindows[] = {
    "Wnd_NewSave",           "Wnd_SelectSave",    "Wnd_FixSave", "Wnd_Setting",     "Wnd_SettingModify",
    "Wnd_WorkShopUIManager", "Wnd_WorkShopEdit",  "Wnd_DownMod", "Wnd_CreatUpdate", "Wnd_OnlineContentUI",
    "Wnd_ChangeNickName",    "Wnd_CommentModify", "Wnd_Comment"};

bool isOfPlayersWindow(const Object* object) {
  const UI::Element* window = nullptr;
  if (object->getClass()->isA(UI::Element::classInfo()))
    window = static_cast<const UI::Element*>(object);
  else if (object->getClass()->isA(UI::Controller::classInfo()))
    window = static_cast<const UI::Controller*>(object)->get_parent();
  if (!window || window == UI::Root::instance()) return false;
  while (window->get_parent() && window->get_parent() != UI::Root::instance()) window = window->get_parent();
  if (auto message = dynamic_cast<const Wnd_Message*>(window)) return message->asksPlayer();
  static auto& known = *new std::unordered_map<const Class*, bool>;
  auto [entry, isNew] = known.try_emplace(window->getClass());
  if (isNew) entry->second = std::ranges::count(PlayersWindows, window->getClass()->shortName()) > 0;
  return entry->second;
}

}  // namespace Tolvaran
