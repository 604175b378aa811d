#include "game/app/boot.h"

#include "engine/app/app.h"
#include "engine/app/folders.h"
#include "engine/scene/scenes.h"
#include "ui/bindings/ingame_binder.h"
#include "uikit/dev_tools.h"
#include "uikit/interface.h"
#include "uikit/root.h"
#include "uikit/toolkit.h"

namespace Tolvaran {

void startInterface(bool forDevelopers) {
  std::string layouts = Engine::Folders::data() + "/ui";
  UI::Root::reset();
  UI::Interface::start();
  UI::InGame::InGameBinder::BindAll();
  UI::Package::loadLayouts(layouts);
  if (forDevelopers) UI::DevTools::start(layouts);
}

void defineBootScene() {
  Engine::Scenes::define("Boot", [] {
    auto menu = UI::Package::create("GameMenu");
    UI::Root::instance()->showWindow(menu);
    menu->fill();
    menu->getChild("Desc")->set_visible(false);
    if (auto leave = menu->getChild("n92")) leave->onClick().add([](UI::Event*) { Engine::App::quit(); });
  });
}

}  // namespace Tolvaran
