#include "game/app/boot.h"

#include "core/files/file_io.h"
#include "engine/app/app.h"
#include "engine/app/folders.h"
#include "engine/assets/assets.h"
#include "engine/scene/scenes.h"
#include "engine/visual/camera.h"
#include "engine/visual/sprite_renderer.h"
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
  // English, as long as no setting tells another language.
  auto captions = readFile(Engine::Folders::data() + "/Settings/Language/OfficialEnglish/UIText.xml");
  if (captions) UI::Settings::readTexts(*captions);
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

void defineBootScene() {
  Engine::Scenes::define("Boot", [] {
    showLandscape();
    auto menu = UI::Package::create("GameMenu");
    UI::Root::instance()->showWindow(menu);
    menu->fill();
    menu->getChild("Desc")->set_visible(false);
    if (auto leave = menu->getChild("n92")) leave->onClick().add([](UI::Event*) { Engine::App::quit(); });
  });
}

}  // namespace Tolvaran
