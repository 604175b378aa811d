// The menu's windows: what they keep, and what they refuse.
#include "game/difficulty_pack.h"
#include "save/globle_data_mgr.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_NickNameInputTextField.h"
#include "ui/bindings/UI_SureNickNameBtn.h"
#include "ui/bindings/UI_gameplaysetting.h"
#include "ui/bindings/ingame_binder.h"
#include "ui/windows/menu/wnd_game_diy.h"
#include "ui/windows/menu/wnd_new_game_name.h"
#include "ui/windows/menu/wnd_setting.h"
#include "uikit/root.h"

namespace Tolvaran {
namespace {

// The classes are bound before the layouts are loaded, so that the windows made from them have the
// typed members used below. Both managers are new for each test, so no setting survives from one
// to the next.
struct MenuWindows : testing::Test {
  MenuWindows() {
    UI::InGame::InGameBinder::BindAll();
    UI::Package::loadLayouts(TOLVARAN_SOURCE "/data/ui");
    UILogicMgr::Instance = make<UILogicMgr>();
    GlobleDataMgr::Instance = make<GlobleDataMgr>();
  }
  ~MenuWindows() override {
    Root::reset();
    UILogicMgr::Instance = nullptr;
    GlobleDataMgr::Instance = nullptr;
  }
};

TEST_F(MenuWindows, ANewGameGetsAName) {
  Str chosen;
  auto answer = Action<Str>([&](const Str& name) { chosen = name; });
  auto window = Wnd_NewGameName::get_Instance();
  auto enter = [&](std::string_view typed) {
    // Cleared on each call, so that an earlier answer cannot pass for this one.
    chosen = {};
    window->ShowOrUpdate({answer, Str("12261030")});
    // Goes in one char at a time, like typing; this splits anything beyond ASCII.
    for (char letter : typed) window->UIInfo->m_input->m_title->insert({&letter, 1});
    window->UIInfo->m_n27->click();
    return chosen.str();
  };
  EXPECT_EQ(enter(""), "12261030");
  // Blanks alone count as nothing typed and give the suggested name, while "../Sect" loses the
  // part that would lead to another folder.
  EXPECT_EQ(enter("  "), "12261030");
  EXPECT_EQ(enter("../Sect"), "Sect");
  EXPECT_FALSE(window->get_isShowing());
}

TEST_F(MenuWindows, SettingsKeepWhatWasChosen) {
  auto window = Wnd_Setting::get_Instance();
  window->ShowOrUpdate();
  // The reference holds across hiding and showing, as the window keeps its controls.
  auto& autoSave = *window->UIInfo->m_n169->m_save;
  EXPECT_EQ(autoSave.get_selectedIndex(), 1);
  autoSave.clickItem(2);
  // Hiding is what stores the choice: index 2 must be in the player's data before the window opens
  // again.
  window->HideImmediately();
  EXPECT_EQ(GlobleDataMgr::Instance->GetInt("AutoSave"), 2);
  window->ShowOrUpdate();
  EXPECT_EQ(autoSave.get_selectedIndex(), 2);
  window->RestoreDefaults();
  EXPECT_EQ(autoSave.get_selectedIndex(), 1);
}

TEST_F(MenuWindows, ANewGameIsAsHardAsChosen) {
  Ref<DifficultyPack> chosen;
  Ref<Wnd_GameDIY> window = Wnd_GameDIY::ShowWnd([&](DifficultyPack* pack, List<Str>) { chosen = pack; });
  window->UIInfo->m_n271->clickItem(2);
  window->UIInfo->m_n285->clickItem(0);
  window->UIInfo->m_n175->click();
  // Stays null if the button never called back, so the test ends here instead of reading through
  // it.
  ASSERT_TRUE(chosen);
  // The indices clicked come back in the pack: item 2 as the difficulty and its level, item 0 as
  // the map size.
  EXPECT_EQ(chosen->szSetLv, "Lv2");
  EXPECT_EQ(chosen->GetLabelSelect("MapSize"), 0);
  EXPECT_EQ(chosen->GetLabelSelect("LiveDifficulty"), 2);
}

}  // namespace
}  // namespace Tolvaran
