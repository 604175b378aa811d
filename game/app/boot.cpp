#include "game/app/boot.h"

#include <random>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "engine/app/app.h"
#include "engine/app/folders.h"
#include "engine/assets/assets.h"
#include "engine/scene/scenes.h"
#include "engine/visual/camera.h"
#include "engine/visual/sprite_renderer.h"
#include "game/enter_game.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/scenes.h"
#include "ui/bindings/UI_GameMenu.h"
#include "ui/bindings/UI_NewMainMenuBnt.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/ingame_binder.h"
#include "uikit/dev_tools.h"
#include "uikit/interface.h"
#include "uikit/root.h"
#include "uikit/settings.h"
#include "uikit/toolkit.h"

namespace Tolvaran {

void startInterface(bool forDevelopers) {
  std::string layouts = Engine::Folders::data() + "/ui";
  UI::Root::reset();
  UI::Interface::start();
  UI::InGame::InGameBinder::BindAll();
  TFMgr& language = *TFMgr::Instance;
  language.Init();
  UI::Settings::simplifiedChinese = language.get_IsSimpleChinese();
  if (auto captions = GFileUtil::ReadTXT(language.UIFilePath)) UI::Settings::readTexts(*captions);
  UI::Package::loadLayouts(layouts);
  if (forDevelopers) UI::DevTools::start(layouts);
}

// Fills the screen, however wide it is.
static void showLandscape() {
  auto camera = Engine::SceneObject::create("camera")->add<Engine::Camera>();
  auto picture = Engine::SceneObject::create("landscape")->add<Engine::SpriteRenderer>();
  picture->sprite = Engine::Assets::sprite("icon/menu/2");
  if (!picture->sprite) return;
  Vec2 size = picture->sprite->size();
  camera->size = std::min(size.y, size.x * camera->pixelHeight() / camera->pixelWidth()) / 2;
}

// The player chooses nothing yet: a valley of middle size, another one each time.
static Task<> playNewGame() {
  auto watch = GameWatch::Instance();
  watch->Seed = std::to_string(std::random_device()());
  watch->SizeLevel = 1;
  watch->Mode = g_emGameMode::Normal;
  watch->LoadFile = "";
  watch->LoadFileID = 0;
  watch->NormalBegin = true;
  Ref<GameMain> old = GameMain::Instance;
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
  co_await Until([&] { return GameMain::Instance && GameMain::Instance != old && GameMain::Instance->get_Running(); });
  EnterGame();
}

static void showMenu() {
  showLandscape();
  auto menu = UI::InGame::UI_GameMenu::CreateInstance();
  UI::Root::instance()->showWindow(menu);
  menu->fill();
  menu->m_Desc->set_visible(false);
  menu->m_n92->onClick().add([](UI::Event*) { Engine::App::quit(); });
  menu->m_n6->onClick().add([](UI::Event*) { GameWatch::Instance()->StartMonoCoroutine(playNewGame()); });
}

void defineBootScene() {
  Engine::Scenes::define("Boot", showMenu);
  Engine::Scenes::define(SceneNameDef::MainMenu, showMenu);
}

}  // namespace Tolvaran
