#include "game/app/driver.h"

#include "core/files/file_io.h"
#include "core/log/console.h"
#include "core/script/binding.h"
#include "core/script/faults.h"
#include "core/time/async_operation.h"
#include "engine/app/app.h"
#include "engine/app/folders.h"
#include "engine/app/frame.h"
#include "engine/scene/scenes.h"
#include "game/app/driving.h"
#include "game/difficulty_mgr.h"
#include "game/difficulty_pack.h"
#include "game/enter_game.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/new_game.h"
#include "lua/lua_mgr.h"
#include "mods/mods_mgr.h"
#include "npc/population/npc_random_mechine.h"

namespace Tolvaran {

using Engine::App;

namespace {

constexpr int MostIdleFrames = 150;

int sizeLevel(int size) {
  for (int level = 0; int known : {96, 128, 192}) {
    if (size == known) return level;
    ++level;
  }
  throw std::runtime_error("maps have a size of 96, 128 or 192");
}

g_emGameMode modeOf(const Value& value) {
  auto mode = findEnum("g_emGameMode")->find(value.toText());
  if (!mode) throw std::runtime_error("there is no mode " + value.toText().str());
  return g_emGameMode(*mode);
}

// The same pack as from the window of a new game, when the player changes only the difficulty and the map's size.
Ref<DifficultyPack> packOf(const Value& difficulty, const Value& size) {
  int level = difficulty.isNull() ? UsualDifficulty : int(difficulty.toWhole());
  if (level < 0 || level >= std::ssize(DifficultySets)) throw std::runtime_error("the difficulty is 0, 1 or 2");
  make<DifficultyMgr>()->InitConfig();
  auto pack = make<DifficultyPack>();
  chooseDifficulty(*pack, level);
  if (!size.isNull()) pack->SetLabelSelect("MapSize", sizeLevel(int(size.toWhole())));
  return pack;
}

// The game that a player gets from the menu: game.new{seed = "valley", size = 96}. Further wishes: people, difficulty
// (0 to 2), mode, replay, rules (a function that may change the DifficultyPack), and quiet = true: no random events,
// also in the saves that are loaded until the next new game.
Value newGame(const Value& wish) {
  auto table = as<LuaTable>(wish.toObject());
  auto get = [&](const char* name) { return table ? table->Get(name) : Value(); };
  if (Engine::Scenes::active().empty()) App::frame();  // the menu opens first, and forgets what was chosen before
  auto watch = GameWatch::Instance();
  watch->Seed = get("seed").isNull() ? Str("1") : get("seed").toText();
  Ref<DifficultyPack> pack = packOf(get("difficulty"), get("size"));
  if (auto change = get("rules").to<Action<DifficultyPack*>>()) change(pack);
  keepQuiet(get("quiet").toBool());
  openGame([&] {
    startNewGame(pack, {});
    if (!get("mode").isNull()) watch->Mode = modeOf(get("mode"));
    if (!get("replay").isNull()) watch->ReplayFile = get("replay").toText();
  });
  int count = get("people").isNull() ? 3 : int(get("people").toWhole());
  EnterGame(make<NpcRandomMechine>(count));
  if (watch->Mode <= g_emGameMode::Challenge)
    runUntil("the first save", [&] { return !watch->LoadFile.empty() && !watch->Saving; });
  return {};
}

Value runGame(const Value& seconds) {
  double end = runningGame().MainManager->PassedSeconds + seconds.toDouble();
  double last = -1;
  Unseen unseen;
  for (int idle = 0; runningGame().MainManager->PassedSeconds < end - 1e-3; ++idle) {
    if (idle == MostIdleFrames) throw std::runtime_error("the game is paused");
    if (idle == MostIdleFrames / 2) runningGame().MainManager->Play(1, false);  // bad news stopped it
    if (std::exchange(last, runningGame().MainManager->PassedSeconds) != runningGame().MainManager->PassedSeconds)
      idle = 0;
    App::frame();
  }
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

local packed = game.lua
function game.lua(text)
  local results = packed(text)
  return table.unpack(results, 1, results.n)
end
)";

}  // namespace

void Driver::offer(const char* name, Fn<Value(Value)> operation) { game_->Set(name, operation); }

Driver::Driver() {
  asyncInLockstep = true;
  game_ = lua_->NewTable();
  lua_->SetGlobal("game", game_);
  offer("new", newGame);
  offer("run", runGame);
  offerSaves();
  offerProbes();
  offerSurface();
  offerPictures();
  offerInput();
  offer("lua", [this](const Value& text) -> Value {
    runningGame();
    if (!LuaMgr::Instance) throw std::runtime_error("the game is ending");
    Faults::afterMods = true;
    Ref<LuaTable> results = lua_->NewTable();
    int count = 0;
    for (auto& result : LuaMgr::Instance->Run(text.toText())) results->Set(++count, result);
    results->Set("n", count);
    return results;
  });
  lua_->DoString(Prelude, "=prelude");
  const std::string play = Engine::Folders::data() + "/../tests/play/";
  as<LuaTable>(lua_->GetGlobal("package").toObject())->Set("path", Str(play + "lib/?.lua;" + play + "support/?.lua"));
}

Driver::~Driver() {
  Console::unlisten(logListener_);
  lua_->Dispose();
}

// Their author would look in vain for what they define.
static void tellOfModsLeftOut() {
  for (auto& [key, mod] : ModsMgr::Instance->AllMods)
    if (!mod->Enable && mod->isListed() && mod->Path.str().starts_with(Engine::Folders::user()))
      Console::write(ConsoleKind::Warning, mod->Name.str() + " is left out: it isn't ticked in the list of mods");
}

int Driver::run(const std::string& file, const std::vector<std::string>& arguments) {
  auto text = readFile(file);
  if (!text) throw std::runtime_error("can't read " + file);
  tellOfModsLeftOut();
  auto list = List<Str>::make();
  for (auto& argument : arguments) list.Add(argument);
  lua_->SetGlobal("arg", list);
  std::optional<int> code;
  offer("quit", [&](const Value& v) -> Value {
    code = int(v.toWhole());
    // Fails again after each instruction, so that no pcall holds the script.
    lua_sethook(
        lua_->state(), [](lua_State* L, lua_Debug*) { luaL_error(L, "quit"); }, LUA_MASKCOUNT, 1);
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
