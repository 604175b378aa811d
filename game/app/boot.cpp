#include "game/app/boot.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/script/before_call.h"
#include "engine/app/desktop.h"
#include "engine/app/folders.h"
#include "engine/app/preferences.h"
#include "engine/scene/scenes.h"
#include "engine/text/font.h"
#include "game/game_ult.h"
#include "game/scenes.h"
#include "mods/mod_files.h"
#include "save/player_file.h"
#include "ui/bindings/ingame_binder.h"
#include "ui/framework/fgui_package_mgr.h"
#include "ui/framework/g_my_loader.h"
#include "ui/framework/html_npc_info.h"
#include "ui/framework/line_and_word_wrapper.h"
#include "ui/framework/players_windows.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/panels/texts.h"
#include "uikit/dev_tools.h"
#include "uikit/fonts.h"
#include "uikit/interface.h"
#include "uikit/root.h"
#include "uikit/settings.h"
#include "uikit/toolkit.h"
#include "world/rpg/rpg_elements.h"

namespace Tolvaran {

void chooseLanguage(const Str& name) {
  TFMgr& texts = *TFMgr::Instance;
  texts.InitLanguages();
  if (name != "cn" && !texts.LagDefs.get(name)) {
    std::string known = "cn";
    for (auto& [other, _] : texts.LagDefs) known += ", " + other.str();
    throw std::runtime_error("there is no language " + name.str() + ", only " + known);
  }
  texts.SetLanguage(name);
}

// Names of font families with commas between them; a language may bring its own. Other mods have no say: with a font of
// signs nobody could read the list in which they are switched off.
static void UpdateFont() {
  std::string names = ModFiles::textWithoutMods("Settings/font.txt").str();
  names.erase(names.find_last_not_of(" \r\n") + 1);
  constexpr size_t Longest = 2000;  // each is looked for in the whole system
  names.resize(std::min(names.size(), Longest));
  UI::FontLook::set("default", {{names}});
}

// In a language that a mod brings the answers to the game's questions are in English, and so is which of two saves is
// where: "Cancel" means what it says.
static void keepOwnCaptions() {
  if (!isInModsLanguage()) return;
  std::unordered_map<std::string, Str> own;
  for (const char* text : {"确定", "取消", "本地", "云端"}) own[text] = ownCaption(text);
  UI::Settings::translate = [own, translate = UI::Settings::translate](const Str& text) {
    const auto found = own.find(text.str());
    return found != own.end() ? found->second : translate ? translate(text) : text;
  };
}

void startInterface(bool forDevelopers) {
  std::string layouts = Engine::Folders::data() + "/ui";
  UI::Root::reset();
  UI::Interface::start();
  GMyLoader::install();
  isPlayersAlone = [](const Object* object) { return isOfDrawnMap(object) || isOfPlayersWindow(object); };
  Engine::Preferences::onUnwritten = [](auto& file, auto& why) { PlayerFile::tellUnwritten(file, why); };
  UI::InGame::InGameBinder::BindAll();
  TFMgr& language = *TFMgr::Instance;
  language.Init();
  UI::Settings::simplifiedChinese = language.UIMode != 1;  // each language says which layouts suit it
  try {
    const bool ofMod = language.UIFilePath.sv().starts_with('/');
    Allowance::use(language.UIFilePath.str(), [&] {
      if (auto captions = GFileUtil::ReadTXT(language.UIFilePath, /*fullPath=*/ofMod))
        UI::Settings::readTexts(*captions);
    });
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }  // the menu still offers other languages
  keepOwnCaptions();
  UI::Settings::filterInput = [](Str typed) { return GameUlt::GetNewWord(typed); };
  UI::Settings::tipColours = [](Str tip) { return onDark(tip); };
  try {
    UILineAndWordWrapper::Init();
  } catch (const std::exception& e) { KLog::Err("LineAndWordWrapper:{0}", e.what()); }
  HtmlNpcInfo::install();
  UpdateFont();
  FguiPackageMgr::AddPackageAsync(FguiPackageMgr::InGame);
  if (forDevelopers) UI::DevTools::start(layouts);
}

// The text is English, as the desktop's own fonts may lack Chinese, too.
void tellOfMissingFont() {
  const char32_t usual = TFMgr::Instance->lan == "cn" ? U'中' : U'A';
  if (Engine::FontList::of(UI::FontLook::find("default").style.font)->faceFor(usual)) return;
  constexpr const char* Text =
      "The game's texts can't be shown: there is no font for them.\n"
      "Please install \"Noto Sans CJK SC\" or \"LXGW WenKai\".";
  KLog::Err("{0}", Text);
  Engine::Desktop::tell(Text);
}

void defineBootScene() {
  Engine::Scenes::define("Boot", Wnd_MainMenu::Open);
  Engine::Scenes::define(SceneNameDef::MainMenu, Wnd_MainMenu::Open);
}

}  // namespace Tolvaran
