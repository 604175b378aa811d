/*
 * Puts the title, description and entry text of a map on the main screen and, in the editor, lets
 * them be written. A setter keeps its text, displays it and calls refresh(), which in an adventure
 * unfolds the panel and starts a countdown. step() runs that down and folds the panel again.
 * Init() has to come before the rest, since it sets screen_.
 */
#include "ui/windows/hud/map_info_panel.h"

#include "assets/tf_mgr.h"
#include "core/containers/list_util.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_RPGMapInfo.h"
#include "ui/bindings/UI_RPGRichTextChainEnven.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/windows/wnd_message.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

namespace {

// The values are passed on as page indices of m_rpgmapinfo, so their order has to match its pages.
enum Page { Open, Folded };

// Creates the texts on first need and keeps them in the map's info, so what is written through the
// reference stays there.
SL_RPGMapInfo& editedTexts() {
  Ref<SL_RPGMapInfo>& texts = RPGMapMgr::Instance->info().MapInfo;
  if (!texts) texts = new SL_RPGMapInfo;
  return *texts;
}

}  // namespace

void MapInfoPanel::Init(UI::InGame::UI_WindowGameMain* screen) {
  screen_ = screen;
  bool editing = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  screen->mapInfoPanel()->set_visible(editing);
  screen->m_mapinfo->editButtons()->set_visible(editing);
  screen->mapInfoButton()->onClick().set([this] {
    // A click ends the countdown, or step() would soon fold what the player has just opened.
    foldsIn_ = 0;
    screen_->m_rpgmapinfo->set_selectedIndex(screen_->m_rpgmapinfo->get_selectedIndex() == Open ? Folded : Open);
  });
  if (!editing) return;
  initEditor();
  screen->m_rpgmapinfo->set_selectedIndex(Folded);
}

void MapInfoPanel::initEditor() {
  constexpr int LongestTitle = 8;
  // Ties one button to one text: the member pointer picks the field, the other the setter that
  // displays it.
  auto edit = [this](UI::Element* button, const Str& caption, Str SL_RPGMapInfo::*text,
                     void (MapInfoPanel::*show)(const Str&), int longest = 0) {
    // Missing texts become an empty string, not a null one, which the setters would ignore.
    SL_RPGInfo* info = RPGMapMgr::Instance->RPGInfo;
    (this->*show)(info && info->MapInfo ? Str(((*info->MapInfo).*text).str()) : Str(""));
    button->onClick().set([=, this] {
      // The answer is stored in the map's texts first, then handed to the setter.
      auto written = [=, this](const Str& answer) { (this->*show)(editedTexts().*text = answer.str()); };
      auto question =
          Wnd_Message::Show("", Wnd_Message::Ok, written, true, caption, Wnd_Message::Input, 0, editedTexts().*text);
      if (longest > 0) question->SetMaxLenght(longest);
    });
  };
  auto& panel = *screen_->m_mapinfo;
  edit(panel.nameButton(), TFMgr::Get("地图名称"), &SL_RPGMapInfo::Title, &MapInfoPanel::setTitle, LongestTitle);
  edit(panel.descriptionButton(), TFMgr::Get("地图描述"), &SL_RPGMapInfo::Desc, &MapInfoPanel::setDescription);
  edit(panel.contentButton(), TFMgr::Get("地图内容"), &SL_RPGMapInfo::EnterContent, &MapInfoPanel::setContent);
}

void MapInfoPanel::step(float realSeconds) {
  // Zero means that no countdown runs. The step that reaches zero or passes it folds the panel
  // once; after that the first test fails.
  if (foldsIn_ > 0 && (foldsIn_ -= realSeconds) <= 0) screen_->m_rpgmapinfo->set_selectedIndex(Folded);
}

void MapInfoPanel::setTitle(const Str& title) {
  if (title.isNull()) return;
  screen_->m_mapinfo->m_mapinfo->set_title(title_ = title);
  refresh();
}

void MapInfoPanel::setDescription(const Str& description) {
  constexpr int Shown = 20;
  if (description.isNull()) return;
  screen_->m_mapinfo->description()->set_text(DataTools_l::GetMaxDes(description, Shown));
  screen_->m_mapinfo->description()->set_tooltip(description_ = description);
  screen_->m_mapinfo->description()->set_visible(!description_.empty());  // the text has its room then
  refresh();
}

void MapInfoPanel::setContent(const Str& content) {
  if (content.isNull()) return;
  screen_->m_mapinfo->content()->set_text(content_ = content);
  refresh();
}

void MapInfoPanel::addContent(const Str& line) { setContent(content_.empty() ? line : content_ + "\n" + line); }

void MapInfoPanel::refresh() {
  constexpr float ShownSeconds = 5;
  if (!inAdventure()) return;
  bool hasText = !title_.empty() || !description_.empty() || !content_.empty();
  screen_->mapInfoPanel()->set_visible(hasText);
  if (!hasText) return;
  // A further change starts the five seconds anew.
  screen_->m_rpgmapinfo->set_selectedIndex(Open);
  foldsIn_ = ShownSeconds;
}

}  // namespace Tolvaran
