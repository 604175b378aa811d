#include "ui/framework/players_windows.h"

#include "ui/bindings/UI_Bnt_Saving.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/wnd_message.h"
#include "uikit/component.h"
#include "uikit/controller.h"
#include "uikit/root.h"

namespace Tolvaran {

constexpr std::string_view PlayersWindows[] = {
    // Saves and settings
    "Wnd_MainMenu", "Wnd_NewSave", "Wnd_SelectSave", "Wnd_FixSave", "Wnd_Setting", "Wnd_InputPanel",
    "Wnd_DefaultSettingShow", "Wnd_Wallpaper", "Wnd_Cosmetics",
    // Mods, account, comments, and the arena, where he shares his people
    "Wnd_WorkShopUIManager", "Wnd_WorkShopEdit", "Wnd_DownMod", "Wnd_CreatUpdate", "Wnd_SetPreviewWindow",
    "Wnd_OnlineContentUI", "Wnd_ChangeNickName", "Wnd_CommentModify", "Wnd_Comment", "Wnd_Grade", "Wnd_Update",
    "Wnd_YinTianTai",
    // What he makes
    "Wnd_SettingModify", "Wnd_CustomEditorMgr", "Wnd_CustomBackStorySelect", "Wnd_LZCombinationSelect",
    "Wnd_BlueprintCreat", "Wnd_BlueprintLabel", "Wnd_BlueprintWindow", "Wnd_RPGSave", "Wnd_RPGMapSize", "Wnd_DlgMaker",
    "Wnd_RPGPPWindow", "Wnd_RPGPathSet", "Wnd_RPGSetting", "Wnd_TrapSet", "Wnd_OptSet", "Wnd_EventSet", "Wnd_DlgSet",
    "Wnd_NodeEdit", "Wnd_CustomNpcRelo"};

// Scripts may add to the menu, but not once the player had to break out to it.
static bool isMenuBrokenOutTo(std::string_view className) {
  return UI::Root::instance()->brokenOut && className == "Wnd_SystemPanel";
}

bool isPlayersWindow(std::string_view className) { return std::ranges::count(PlayersWindows, className) > 0; }

// Scripts may lead to the comments on something, and adventures to the arena.
bool isOpenedByPlayerAlone(std::string_view className) {
  const bool isLedTo = className == "Wnd_Comment" || className == "Wnd_YinTianTai";
  return isMenuBrokenOutTo(className) || (!isLedTo && isPlayersWindow(className));
}

bool isOfPlayersWindow(const Object* object) {
  const UI::Element* window = nullptr;
  if (object->getClass()->isA(UI::Element::classInfo()))
    window = static_cast<const UI::Element*>(object);
  else if (object->getClass()->isA(UI::Controller::classInfo()))
    window = static_cast<const UI::Controller*>(object)->get_parent();
  if (!window || window == UI::Root::instance()) return false;
  // Laid over the screen, the button that saves would take any click of his.
  const auto saves = [&] { return window->getClass() == UI::InGame::UI_Bnt_Saving::classInfo(); };
  for (; window->get_parent() && window->get_parent() != UI::Root::instance(); window = window->get_parent())
    if (saves()) return true;
  if (saves()) return true;
  if (isMenuBrokenOutTo(window->getClass()->shortName())) return true;
  if (auto message = dynamic_cast<const Wnd_Message*>(window)) return message->asksPlayer();
  if (auto choice = dynamic_cast<const Wnd_SelectCommon*>(window)) return choice->showsFiles();
  static auto& known = *new std::unordered_map<const Class*, bool>;
  auto [entry, isNew] = known.try_emplace(window->getClass());
  if (isNew) entry->second = isPlayersWindow(window->getClass()->shortName());
  return entry->second;
}

}  // namespace Tolvaran
