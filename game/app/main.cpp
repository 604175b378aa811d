#include <cstdio>
#include <fstream>
#include <sstream>

#include "core/script/lua_env.h"
#include "engine/scene/scenes.h"
#include "game/app/boot.h"
#include "game/app/options.h"

using namespace Tolvaran;
using Engine::App;

static void runScript(const Options& options) {
  std::ifstream file(options.script);
  if (!file) throw std::runtime_error("can't read " + options.script);
  std::string text = (std::ostringstream() << file.rdbuf()).str();
  auto lua = make<LuaEnv>();
  auto arguments = List<Str>::make();
  for (auto& argument : options.arguments) arguments.Add(argument);
  lua->SetGlobal("arg", arguments);
  lua->DoString(text, "@" + options.script);
  lua->Dispose();
}

int main(int count, char** words) {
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
  int result = 0;
  try {
    App::start(options.app);
    startInterface(options.uiDev);
    defineBootScene();
    Engine::Scenes::load("Boot");
    if (options.script.empty())
      App::run();
    else
      runScript(options);
  } catch (const std::exception& e) {
    fprintf(stderr, "%s\n", e.what());
    result = 1;
  }
  App::finish();
  return result;
}
