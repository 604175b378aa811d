// The menu's page that starts a map to build on: no people, no events, and everything is done at once.
#include "ui/windows/menu/wnd_main_menu.h"

#include "assets/tf_mgr.h"
#include "game/difficulty_pack.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/new_game.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_GameMenu.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/menu/env_seed.h"
#include "ui/windows/menu/wnd_set_constraints.h"

namespace Tolvaran {

constexpr int MainPage = 0, SandboxPage = 3;

void Wnd_MainMenu::initSandbox() {
  auto& info = *UIInfo;
  initEntry(info.m_n67, [this] {
    GameWatch::Instance()->Seed = EnvSeed::defaultSeed();
    GameWatch::Instance()->DifPack = nullptr;
    UIInfo->m_Mode->set_selectedIndex(SandboxPage);
  });
  info.m_n15->set_selectedIndex(0);
  info.m_n53->set_text(
      TFMgr::Get("太虚幻境\n无事件发生\n无角色存在\n瞬间完成建造\n随意调整时间\n随意召唤天气\n适合大部分玩家"));
  info.m_bbg2->m_n5->onClick().add([this] { UIInfo->m_Mode->set_selectedIndex(MainPage); });
  info.m_n59->onClick().add([] {
    auto watch = GameWatch::Instance();
    auto take = [watch](DifficultyPack* pack) {
      watch->DifPack = pack;
      watch->Seed = pack->Seed;
    };
    Wnd_SetConstraints::DoShow(take, watch->Seed, watch->DifPack);
  });
  info.m_n17->onClick().add([this] { startSandbox(UIInfo->m_n15->get_selectedIndex()); });
}

}  // namespace Tolvaran
