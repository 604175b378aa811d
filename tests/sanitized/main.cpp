// The simulation alone, played by a script: it has the options of the game, but neither pictures nor windows.
#include <cstdio>

#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/files/write_fence.h"
#include "engine/app/folders.h"
#include "engine/scene/scenes.h"
#include "game/app/driver.h"
#include "game/app/options.h"
#include "game/game_watch.h"
#include "game/scenes.h"

using namespace Tolvaran;
using Engine::App;

void Driver::offerInput() {}  // there is nothing to click on

int main(int count, char** words) {
  int result = 1;
  try {
    Options options = readOptions({words + 1, words + count});
    App::start(options.app);
    fenceWriting(Engine::Folders::user());
    setScriptReach(Engine::Folders::user(), {Engine::Folders::data(), Engine::Folders::art()});
    TFMgr::Instance->Init();
    Engine::Scenes::define(SceneNameDef::MainMenu, [] {});
    defineGameScenes();
    GameWatch::Instance()->Awake();
    result = Driver().run(options.script, options.arguments);
  } catch (const std::exception& e) { fprintf(stderr, "%s\n", e.what()); }
  App::finish();
  return result;
}
