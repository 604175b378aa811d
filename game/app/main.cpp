#include <csignal>
#include <cstdio>
#include <filesystem>

#include "core/files/script_reach.h"
#include "core/files/write_fence.h"
#include "core/log/console.h"
#include "core/log/log.h"
#include "core/system/process_lock.h"
#include "core/system/process_setup.h"
#include "debug/inspector/remote_server.h"
#include "engine/app/desktop.h"
#include "engine/app/folders.h"
#include "engine/app/frame.h"
#include "engine/draw/pictures.h"
#include "engine/scene/scenes.h"
#include "game/app/boot.h"
#include "game/app/driver.h"
#include "game/app/options.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "mods/mods_mgr.h"
#include "ui/framework/fgui_package_mgr.h"
#include "ui/stage/window_script_stage.h"
#include "ui/stage/window_stage.h"
#include "ui/windows/mods/mod_reading.h"
#include "ui/windows/tools/wnd_console_window.h"

using namespace Tolvaran;
using Engine::App;

static volatile std::sig_atomic_t endAsked = 0;

// The desktop ends (by SIGTERM, or with its screen), or the terminal that the game was started in, or the time that the
// machine gives a program. A second signal ends it at once.
static void leaveWithDesktop() {
  Engine::Device::whenLost = [] {
    Engine::Frame::draws = false;
    endAsked = 1;
  };
  for (int signal : {SIGTERM, SIGHUP, SIGINT, SIGXCPU}) {
    const auto before = std::signal(signal, [](int received) {
      endAsked = 1;
      const bool comesAgain = received == SIGHUP || received == SIGXCPU;  // by itself
      if (!comesAgain) std::signal(received, SIG_DFL);
    });
    if (before == SIG_IGN) std::signal(signal, SIG_IGN);  // somebody has started the game so that it stays
  }
  Engine::Frame::at(Engine::Stage::Input, [] {
    if (std::exchange(endAsked, 0)) MainManager::saveAndLeave();
  });
}

int main(int count, char** words) {
  replaceClosedOutputs();
  Options options;
  try {
    options = readOptions({words + 1, words + count});
  } catch (const std::invalid_argument& e) {
    fprintf(stderr, "%s\n%s", e.what(), Usage);
    return 2;
  }
  if (options.help) {
    printf("%s", Usage);
    return 0;
  }
  std::signal(SIGPIPE, SIG_IGN);  // whoever reads the program's output may go, and a service may hang up
  std::signal(SIGXFSZ, SIG_IGN);  // a file that grows beyond what the system allows is told like a full disk
  useLargePages();
  allowManyFiles();
  if (options.test) GEnv::enableTest();
  int result = 0;
  try {
    App::start(options.app);
    // Each would write over what the other has kept. Several folders can have links to the same saves.
    const std::string saves = Engine::Folders::user() + "/saves";
    std::error_code missing;  // their disk may come later
    std::filesystem::create_directory(saves, missing);
    if (!claimFolder(Engine::Folders::user()) || !claimFolder(saves)) {
      // The desktop draws this box with fonts of its own. Where they lack Chinese, that line would be garbage.
      const bool chinese = Engine::Desktop::language().starts_with("zh");
      throw std::runtime_error(chinese ? "游戏已经在运行。\nThe game is already running."
                                       : "The game is already running.");
    }
    fenceWriting(Engine::Folders::user());
    setScriptReach(Engine::Folders::user(), {Engine::Folders::data(), Engine::Folders::art()});
    if (Engine::Device::drawing()) {
      Engine::Pictures::prepare({"icons"});  // the largest sheet of those that the menu shows
      Stage::Set(new WindowStage);
      openWindowsToScripts();
    }
    ModsMgr::Instance->Init(false);
    if (!options.language.empty()) chooseLanguage(options.language);
    startInterface(options.uiDev);
    Wnd_ConsoleWindow::listen();
    defineBootScene();
    defineGameScenes();
    GameWatch::Instance()->Awake();
    ModsMgr::Instance->Init(true);  // now also those in the player's folder
    useModResources();
    if (options.test) readModsBeforeEachGame();
    ModsMgr::InitErr();
    if (options.inspectorPort) RemoteDebugger::RemoteServer::start(*options.inspectorPort);
    Engine::Scenes::load("Boot");
    if (options.script.empty()) {
      if (App::inWindow()) {
        tellOfMissingFont();
        leaveWithDesktop();
      }
      App::run();
    } else
      result = Driver().run(options.script, options.arguments);
  } catch (const std::exception& e) {
    Console::write(ConsoleKind::Error, e.what());
    if (App::inWindow() && options.script.empty()) Engine::Desktop::tell(e.what());  // nobody may see the console
    result = 1;
  }
  FguiPackageMgr::RemovePackages();
  App::finish();
  KLog::UnInitialize();  // writes what is still waiting
  return result;
}
