#include "game/app/driver.h"

#include <filesystem>

#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/json/json.h"
#include "core/text/convert.h"
#include "engine/app/app.h"
#include "engine/app/frame.h"
#include "engine/scene/scenes.h"
#include "game/enter_game.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "save/records/sl_game.h"

namespace Tolvaran {

using Engine::App;

namespace {

constexpr int MostFramesToStart = 15 * 600;  // without progress a start has failed
constexpr int MostIdleFrames = 150;

void runUntil(const char* what, const std::function<bool()>& done) {
  for (int frame = 0; !done(); ++frame) {
    if (frame == MostFramesToStart || !App::running()) throw std::runtime_error(std::string(what) + " doesn't end");
    App::frame();
  }
}

GameMain& running() {
  if (!GameMain::Instance || !GameMain::Instance->get_Running()) throw std::runtime_error("no game is running");
  return *GameMain::Instance;
}

// Opens the game's scene and waits until the game runs.
void open() {
  auto watch = GameWatch::Instance();
  watch->Error = g_emGameError::None;
  watch->NormalBegin = true;
  Ref<GameMain> old = GameMain::Instance;
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
  runUntil("the start of the game", [&] {
    if (watch->Error != g_emGameError::None) throw std::runtime_error("the game can't be loaded");
    return GameMain::Instance && GameMain::Instance != old && GameMain::Instance->get_Running();
  });
  GameMain::Instance->CloseAutoSave = true;
}

int sizeLevel(int size) {
  for (int level = 0; int known : {96, 128, 192}) {
    if (size == known) return level;
    ++level;
  }
  throw std::runtime_error("maps have a size of 96, 128 or 192");
}

g_emGameMode modeOf(const Value& value) {
  if (value.isNull()) return g_emGameMode::Normal;
  auto mode = findEnum("g_emGameMode")->find(value.toText());
  if (!mode) throw std::runtime_error("there is no mode " + value.toText().str());
  return g_emGameMode(*mode);
}

Value newGame(const Value& wish) {
  auto table = as<LuaTable>(wish.toObject());
  auto get = [&](const char* name) { return table ? table->Get(name) : Value(); };
  auto watch = GameWatch::Instance();
  watch->Seed = get("seed").isNull() ? Str("1") : get("seed").toText();
  watch->SizeLevel = sizeLevel(get("size").isNull() ? 96 : int(get("size").toWhole()));
  watch->Mode = modeOf(get("mode"));
  watch->LoadFile = "";
  watch->LoadFileID = 0;
  watch->LoadVersion = 0;
  open();
  int count = get("people").isNull() ? 3 : int(get("people").toWhole());
  EnterGame(make<NpcRandomMechine>(count));
  if (watch->Mode <= g_emGameMode::Challenge)
    runUntil("the first save", [&] { return !watch->LoadFile.empty() && !watch->Saving; });
  return {};
}

Value runGame(const Value& seconds) {
  double end = running().MainManager->PassedSeconds + seconds.toDouble();
  double last = -1;
  struct Unseen {  // only a picture that is asked for is drawn
    Unseen() { Engine::Frame::draws = false; }
    ~Unseen() { Engine::Frame::draws = true; }
  } unseen;
  for (int idle = 0; running().MainManager->PassedSeconds < end - 1e-3; ++idle) {
    if (idle == MostIdleFrames) throw std::runtime_error("the game is paused");
    if (idle == MostIdleFrames / 2) running().MainManager->Play(1, false);  // bad news stopped it
    if (std::exchange(last, running().MainManager->PassedSeconds) != running().MainManager->PassedSeconds) idle = 0;
    App::frame();
  }
  return {};
}

Value saveGame(const Value& name) {
  running();
  auto ended = std::make_shared<std::optional<bool>>();
  GameWatch::Instance()->StartMonoCoroutine([](Str name, std::shared_ptr<std::optional<bool>> ended) -> Task<> {
    *ended = co_await MainManager::Instance->Save(false, true, name);
  }(name.toText(), ended));
  runUntil("saving", [&] { return ended->has_value(); });
  if (!**ended) throw std::runtime_error("the game couldn't be saved");
  return GameWatch::Instance()->LoadFile;
}

// "ID/NAME", or the newest save of this name.
Str findSave(const Str& name) {
  namespace fs = std::filesystem;
  if (name.sv().find('/') != std::string_view::npos) return name;
  int64_t newest = -1;
  std::error_code missing;
  for (auto& slot : fs::directory_iterator(GFileUtil::GetSaveFolder(), missing))
    if (fs::exists(slot.path() / (name.str() + ".save")))
      newest = std::max(newest, toValue<int64_t>(slot.path().filename().string()));
  if (newest < 0) throw std::runtime_error("there is no save " + name.str());
  return std::to_string(newest) + "/" + name;
}

Value loadGame(const Value& name) {
  auto watch = GameWatch::Instance();
  watch->LoadFile = findSave(name.toText());
  open();
  return {};
}

// A digest of all that a save of this moment would hold, without what depends on the hour of saving.
Value hashGame(const Value& file) {
  auto& world = *World::Instance;
  running();
  int id = std::exchange(world.SaveID, 0);
  std::string state = toJson(MainManager::Instance->GetSLGame());
  world.SaveID = id;
  if (!file.isNull()) writeFile(file.toText().str(), state);
  return hexText(md5(state));
}

Value shoot(const Value& file) {
  auto shot = std::make_shared<std::optional<bool>>();
  Engine::tasks().start([](std::string file, std::shared_ptr<std::optional<bool>> shot) -> Task<> {
    co_await EndOfFrame();
    *shot = Engine::savePng(file, Engine::Device::capture());
  }(file.toText().str(), shot));
  runUntil("the picture", [&] { return shot->has_value(); });
  if (!**shot) throw std::runtime_error("the picture can't be written; start the program with --pictures");
  return {};
}

// Plain output, and results as they are.
const char* const Prelude = R"(
function print(...)
  local parts = table.pack(...)
  for i = 1, parts.n do parts[i] = tostring(parts[i]) end
  io.write(table.concat(parts, "\t"), "\n")
  io.flush()
end
)";

}  // namespace

void Driver::offer(const char* name, Fn<Value(Value)> operation) { game_->Set(name, operation); }

Driver::Driver() {
  game_ = lua_->NewTable();
  lua_->SetGlobal("game", game_);
  offer("new", newGame);
  offer("run", runGame);
  offer("save", saveGame);
  offer("load", loadGame);
  offer("hash", hashGame);
  offer("shot", shoot);
  offerInput();
  offer("lua", [](const Value& text) -> Value {
    running();
    auto results = LuaMgr::Instance->Run(text.toText());
    return results.empty() ? Value() : results[0];
  });
  lua_->DoString(Prelude, "=prelude");
}

int Driver::run(const std::string& file, const std::vector<std::string>& arguments) {
  auto text = readFile(file);
  if (!text) throw std::runtime_error("can't read " + file);
  auto list = List<Str>::make();
  for (auto& argument : arguments) list.Add(argument);
  lua_->SetGlobal("arg", list);
  std::optional<int> code;
  offer("quit", [&](const Value& v) -> Value {
    code = int(v.toWhole());
    throw std::runtime_error("quit");
  });
  try {
    lua_->DoString(*text, "@" + file);
  } catch (const LuaError&) {
    if (!code) throw;
  }
  return code.value_or(0);
}

}  // namespace Tolvaran
