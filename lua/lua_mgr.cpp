#include "lua/lua_mgr.h"

#include <set>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/json/players_record.h"
#include "core/log/log.h"
#include "core/log/repeated_errors.h"
#include "core/script/asked_last.h"
#include "core/script/before_call.h"
#include "core/script/faults.h"
#include "core/script/given_names.h"
#include "core/script/limits.h"
#include "core/script/sandbox.h"
#include "core/state/puts_back.h"
#include "core/tables/members.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "defs/defs_loader.h"
#include "defs/dl_control.h"
#include "game/enums/dlc.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/script_bearer.h"
#include "game/stage/script_stage.h"
#include "game/stage/stage.h"
#include "lua/closed_members.h"
#include "lua/npc_lua_helper.h"
#include "lua/repair_mgr.h"
#include "lua/world_lua_helper.h"
#include "map/generation/lair_script.h"
#include "mods/known_scripts.h"
#include "mods/mod_faults.h"
#include "mods/mod_files.h"
#include "mods/mods_in_saves.h"
#include "mods/mods_mgr.h"
#include "mods/script_texts.h"
#include "npc/npc.h"
#include "save/day_copies.h"
#include "save/records/sl_game.h"
#include "world/fight_maps/travellers.h"

namespace Tolvaran {

Ref<LuaMgr> LuaMgr::Instance;

namespace {

constexpr float TickSeconds = 1, RestSeconds = 5;
constexpr const char* Hooks[] = {"Init",     "BeforeInit", "Step",     "Render",    "Destroy", "Save",
                                 "Load",     "SyncSave",   "SyncLoad", "AfterLoad", "HotKey",  "CalledModule",
                                 "FileRead", "ReadAgain",  "LoadMap",  "BearerEnd"};
// These only tell. By the others a mod could end the game for all modules, or empty what waits for others.
constexpr std::string_view HooksForAll[] = {"Save", "SyncSave", "CalledModule"};

// On a journey and back home definitions stay as they were read. So do scripts, or those of a mod that has changed
// meanwhile would bring things that nobody knows.
struct ScriptsRead {
  std::vector<std::pair<std::string, Str>> ofAllPlaces;  // file and mod
  std::map<std::string, std::string> texts;
  std::map<std::string, Str> stuck;  // files that nothing could end, and their mods
};
ScriptsRead& scriptsRead() {
  static auto& scripts = *new ScriptsRead;
  return scripts;
}

const auto& scriptsOfAllPlaces() {
  auto& files = scriptsRead().ofAllPlaces;
  const auto note = [&](const std::string& file, const Str& mod) {
    if (file.ends_with(".lua")) files.emplace_back(file, mod);  // not LUA: so some put one aside
  };
  if (files.empty()) ModFiles::GetFiles("Scripts", note, ".lua");
  return files;
}

const std::string* textOf(const std::string& file) {
  auto& texts = scriptsRead().texts;
  auto known = texts.find(file);
  if (known != texts.end()) return &known->second;
  auto text = GFileUtil::ReadTXT(readableForMods(file), true);
  return text ? &texts.emplace(file, std::move(*text)).first->second : nullptr;
}

std::string fileOfModule(const Str& name) {
  std::filesystem::path path = GFileUtil::Join(name.sv());
  if (path.is_absolute() || std::count(path.begin(), path.end(), "..") > 0 ||
      name.sv().find('\0') != std::string_view::npos)
    throw std::runtime_error("the script " + name.str() + " is outside the game's folders");
  // A script of the player's doesn't stand for one of the game's, which all others rely on.
  const std::string ofGame = GFileUtil::FindFile(path.parent_path().string()) + "/" + path.filename().string();
  if (!mayBeModule(path)) throw std::runtime_error(name.str() + " is no script");
  return isFile(ofGame) ? ofGame : GFileUtil::FindFile(name.sv());
}

// "./Scripts//time.lua" is Scripts/time.lua.
std::string plainPath(const std::string& file) { return std::filesystem::path(file).lexically_normal(); }

// While scripts are read: has that of this path run now, and not when its turn comes.
std::function<void(const std::string& path)> readNow;

std::string readModule(const Str& name) {
  auto text = textOf(fileOfModule(name));
  if (!text) throw std::runtime_error("there is no script " + name.str());
  return *text;
}

// Modules whose scripts failed: those whose former data stays in the save, and those whose data is lost
void tellOfFailed(const Str& kept, const Str& lost, const char* ofLost) {
  std::string text;
  if (!kept.empty())
    text = formatText(TFMgr::Get("以下模组的脚本出错，存档中保留它们原有的数据，直到脚本修好：\n{0}"), kept);
  if (!lost.empty()) text += (text.empty() ? "" : "\n\n") + formatText(TFMgr::Get(ofLost), lost);
  if (!text.empty()) Stage::Get().ShowMessage(text);
}

// Scripts may add to the menu. Once the player has broken out to it, it is his alone, which they can't know.
std::string noteFault(const std::string& error, const std::string& calls) {
  const bool isForPlayer = error.find("SystemPanel is for the player") != error.npos;
  return isForPlayer ? std::string() : ModFaults::noteOfScript(error, calls);
}

// A text that may only call one of the game's modules hands on what stands in it, and that isn't put together by a mod.
bool isHandedOn() {
  const ModFaults::Snippet& text = ModFaults::running;
  return !text.text.empty() && text.name != "chunk" && !KnownScripts::contain(text.text.sv());
}

// "Bell/Scripts/bell.lua:12: ", where an operation is written that no mod uses; null if one does
Str placeIfUnused(LuaTable* owner, const Str& operation) {
  const Ref function = owner->GetFunction(operation.sv());
  const std::string place = function ? placeOf(*function) : "";
  return place.empty() || ModFaults::isUsed(operation.sv(), place) ? Str() : Str(place + ": ");
}

// What only the game's own scripts have, which take it while they are read
void offerToGame(LuaMgr& lua, bool offered) {
  offerApart(*lua.get_Env(), offered);
  const auto runFor = [&lua](const Value& script, const Str& mod, bool isOfGame, const Str& file) {
    auto function = script.kind() == Kind::Func ? dynamic_cast<LuaFunction*>(script.toCallable()) : nullptr;
    ModFaults::planned = {function, mod, isOfGame};
    const bool isOfMod = function && !isOfGame;  // also where an older save doesn't tell the file
    ScriptLimits::payForTexts(lua.get_Env()->state(), isOfMod ? file.str() + ":" : "");
  };
  // The text that is to wait counts as what a script has handed to the game, also where "return" stands before the
  // call: then the script can't be seen any more.
  const auto modAtWork = [](const Str& text) {
    if (!isHandedOn()) KnownScripts::noteGiven(text.sv());
    return ModFaults::modAtWork();
  };
  lua.SetGlobal("MOD_AT_WORK", offered ? Value(Fn<Str(const Str&)>(modAtWork)) : Value());
  lua.SetGlobal("IS_MOD_AT_WORK", offered ? Value(Fn<bool()>(&ModFaults::isModAtWork)) : Value());
  const auto isKnown = [](const Str& text) { return KnownScripts::contain(text.sv()); };
  lua.SetGlobal("IS_KNOWN", offered ? Value(Fn<bool(const Str&)>(isKnown)) : Value());
  lua.SetGlobal("PLACE_IF_UNUSED", offered ? Value(Fn<Str(LuaTable*, const Str&)>(placeIfUnused)) : Value());
  const auto mayBeOf = [](const Str& mod, const Str& text) { return KnownScripts::mayBeOf(mod, text.sv()); };
  lua.SetGlobal("MAY_BE_OF", offered ? Value(Fn<bool(const Str&, const Str&)>(mayBeOf)) : Value());
  const auto hasLeft = [](const Str& mod) { return !mod.empty() && goneMods.haveLeft(mod); };
  lua.SetGlobal("HAS_LEFT", offered ? Value(Fn<bool(const Str&)>(hasLeft)) : Value());
  const auto keptBearer = [] {
    const Str name = bearerAtWork();
    return name.empty() && scriptBearer.newThing ? Value(scriptBearer.newThing) : Value(name);
  };
  lua.SetGlobal("BEARER_AT_WORK", offered ? Value(Fn<Value()>(keptBearer)) : Value());
  const auto runAsBearer = [](const Value& whose) {
    scriptBearer = whose.kind() == Kind::Object ? ScriptBearer({}, whose.toObject()) : ScriptBearer(whose.toText());
  };
  lua.SetGlobal("RUN_AS_BEARER", offered ? Value(Fn<void(const Value&)>(runAsBearer)) : Value());
  lua.SetGlobal("RUN_FOR", offered ? Value(Fn<void(const Value&, const Str&, bool, const Str&)>(runFor)) : Value());
}

bool isTyped = false;  // what runs, by whoever tries the game out

}  // namespace

LuaMgr::LuaMgr() {
  makeEnvironment();
  PlayersRecord::beginGame();
  isClosedByGame = isOutsideOfGame;
  isRegistry = holdsAllThereIs;
  isLasting = outlivesGame;
  isFoundBy = findsDefinition;
  isIncomplete = DefsLoader::isIncomplete;
  completeWithin = DefsLoader::completeWithin;
  LuaError::heard = noteFault;
  beforeTextIsGiven = [](std::string_view text, bool isInSandbox) {
    if (!isInSandbox || isTyped || (ModFaults::isModAtWork() && !isHandedOn())) KnownScripts::noteGiven(text);
  };
  beforeTextIsTaken = KnownScripts::noteTaken;
  nameOfRequired = [](const Str& name) {
    const std::string file = fileOfModule(name), ofMod = ModFaults::shortName(file);
    return ofMod == file ? name.str() : ofMod;
  };
  givenByRequired = [](const Str& name) -> const Value* {
    if (!Instance) return nullptr;
    const std::string path = plainPath(fileOfModule(name));
    if (readNow) readNow(path);
    const auto known = Instance->given_.find(path);
    if (known == Instance->given_.end()) return nullptr;
    if (!known->second.isNull()) return &known->second;
    if (readNow) throw std::runtime_error(name.str() + " never ends, or requires this script itself");
    return nullptr;
  };
}

void LuaMgr::makeEnvironment() {
  ModFaults::forgetRuns();
  hooks_.clear();
  given_.clear();
  env_ = new LuaEnv;
  makeSandbox(*env_);
  env_->SetLoader(readModule);
}

void LuaMgr::Init() {
  Instance = this;
  LoadAll();
}

void LuaMgr::LoadAll() {
  if (isLost()) throw std::runtime_error(env_->whyLost().str());  // the game would miss all that was made for it
  const bool again = !hooks_.empty();
  if (again && (isBusy_ || RuntimeVar::get_Var()->SetsAnew))
    throw std::runtime_error("scripts can't be read again while they are being read, begin, save or end");
  const bool travels = isPartyAway();  // the game goes on, with the scripts that it had
  const bool readsAnew = !travels || GameWatch::Instance()->ReloadSettings;
  if (again || readsAnew) {
    scriptsRead() = {};
    again ? KnownScripts::forgetFiles() : KnownScripts::forget();
  }
  if (again) return readAgain();
  readScripts();
  while (isLost()) {  // the next time without the file that was stuck
    env_->Dispose();
    makeEnvironment();
    readScripts();
  }
}

// The modules get back what they would have kept in a save, and on a journey. Then they begin, as in each game: what
// they did at the start, such as listening to events, was done by scripts that are no more.
void LuaMgr::readAgain() {
  const Str kept = call("Save", {}, 1)[0].toText(), onWay = GetModSyncSaveData();
  if (isLost()) throw std::runtime_error(env_->whyLost().str());
  if (!kept.isNull()) kept_ = kept;  // a script can be stuck before it gets that back
  call("ReadAgain");
  RuntimeVar::get_Var()->beginAnew();
  auto begin = [&] {
    readScripts();
    BeforeInitGloble();
    giveBack();
    ModSyncLoad(onWay);
    AfterLoad(nullptr);
    if (!isLost()) InitGloble();
  };
  std::exception_ptr fault;
  try {
    Faults::contain(begin);
  } catch (const std::exception&) { fault = std::current_exception(); }
  RuntimeVar::get_Var()->endStart();
  if (fault) std::rethrow_exception(fault);
}

// Once for each environment: later a mod could have put its own in their place.
void LuaMgr::takeHooks() {
  offerToGame(*this, true);
  env_->DoString("require('Scripts/main.lua')");
  main_ = as<LuaTable>(env_->GetGlobal("GameMain").toObject());
  if (!main_) throw std::runtime_error("Scripts/main.lua makes no table GameMain");
  for (auto name : Hooks) {
    if (Ref function = main_->GetFunction(name)) hooks_[name] = function;
    if (std::ranges::count(HooksForAll, name) == 0) main_->Set(name, nullptr);
  }
  ownGlobals_ = as<LuaTable>(main_->Get("OwnGlobals").toObject());
  main_->Set("OwnGlobals", nullptr);
}

static std::string nameInErrors(const std::string& file, const Str& mod) {
  return mod.isNull() ? file.substr(file.rfind("/Scripts/") + 1) : ModFaults::shortName(file);
}

// Runs the scripts of the game and its mods: each in its turn, or earlier for the first that requires it. One that has
// failed is no module yet: it runs once more for whoever else requires it, who may have made what it needs.
class LuaMgr::Reading {
 public:
  explicit Reading(LuaMgr& lua) : lua_(lua) {}

  void runAll() {
    auto& scripts = scriptsOfAllPlaces();
    const Meanwhile required(readNow, [&](const std::string& path) {
      for (auto& [file, mod] : scripts)
        if (plainPath(file) == path)
          if (auto fault = run(file, mod)) std::rethrow_exception(fault);
    });
    for (auto& [file, mod] : scripts) run(file, mod);
  }

 private:
  std::exception_ptr run(const std::string& file, const Str& mod) {
    const std::string path = plainPath(file);
    if (lua_.isLost() || begun_.contains(path) || !lua_.given_.try_emplace(path).second) return nullptr;
    begun_.insert(path);
    const bool isOfGame = ModFiles::isOfGame({file, mod}), isStuck = scriptsRead().stuck.contains(file);
    const bool isLeftOut = isOfGame ? file.ends_with("/main.lua") : isForGameAlone();
    if (isLeftOut && !isStuck) return nullptr;
    const std::exception_ptr fault = isStuck ? nullptr : runText(file, mod, isOfGame);
    const Value maker = mod.isNull() && isOfGame ? Value() : Value(mod.isNull() ? "" : mod);
    lua_.call("FileRead", {maker, isStuck || fault});
    if (lua_.isLost()) scriptsRead().stuck.emplace(file, mod);
    return fault;
  }

  std::exception_ptr runText(const std::string& file, const Str& mod, bool isOfGame) {
    const Value requiredBy = lua_.env_->GetGlobal("LOAD_FILE_MOD");
    lua_.SetGlobal("LOAD_FILE_MOD", mod.isNull() ? Value() : Value(mod));
    Faults::afterMods |= !isOfGame;
    offerToGame(lua_, isOfGame);
    ModFaults::forget(file);
    std::exception_ptr fault;
    const std::string path = plainPath(file);
    try {
      const std::string* text = textOf(file);
      const auto results =
          lua_.env_->DoString(text ? *text : "", "@" + nameInErrors(file, mod), isOfGame ? lua_.ownGlobals_ : nullptr);
      lua_.given_[path] = results.empty() || results[0].isNull() ? Value(true) : results[0];
    } catch (const std::exception& e) {
      KLog::Err("{0}\n{1}", e.what(), file);
      fault = std::current_exception();
      lua_.given_.erase(path);
    }
    offerToGame(lua_, false);  // still in its turn: it may have filled the table of all globals
    lua_.SetGlobal("LOAD_FILE_MOD", requiredBy);
    return fault;
  }

  // What the player makes in the editors stays in his own files, with whatever a script has put into the game's
  // records, and he gives it to others. A map's trial has all scripts.
  static bool isForGameAlone() {
    const g_emGameMode mode = GameWatch::Instance()->Mode;
    return mode == g_emGameMode::Create || mode == g_emGameMode::EditorRPG;
  }

  LuaMgr& lua_;
  std::set<std::string> begun_;
};

void LuaMgr::readScripts() {
  const Meanwhile busy(isBusy_, true);
  DayCopies::keepRecords();
  areBearersNoted = ModFiles::othersTakePart();
  Faults::afterMods |= areBearersNoted;
  if (hooks_.empty()) takeHooks();
  given_ = {{plainPath(fileOfModule("Scripts/main.lua")), true}};
  GivenNames::tellAnew();
  RepeatedErrors::tellAnew();
  Reading(*this).runAll();
}

Ref<LuaTable> LuaMgr::GetModule(const Str& name) {
  if (isLost()) return main_;  // all its tables are alike now, and hold nothing
  return as<LuaTable>(NpcDoLuaWithResult(nullptr, "GameMain:GetMod(moduleName)", {{"moduleName", name}}).toObject());
}

bool LuaMgr::callsModule(const Str& script) { return !call("CalledModule", {script}, 2)[1].isNull(); }

std::vector<Value> LuaMgr::call(const char* hook, std::initializer_list<Value> arguments, int results) {
  if (isLost()) return std::vector<Value>(results);
  auto found = hooks_.find(hook);
  if (found == hooks_.end()) {
    constexpr std::string_view MayLack[] = {"Render", "Destroy", "HotKey", "FileRead"};
    if (std::ranges::count(MayLack, hook) == 0) throw std::runtime_error(formatText("GameMain has no {0}", hook));
    return std::vector<Value>(results);
  }
  constexpr std::string_view Running[] = {"Step", "Render", "HotKey"};
  const Meanwhile busy(isBusy_, isBusy_ || std::ranges::count(Running, hook) == 0);
  try {
    ScriptLimits::Stretch whole(env_->state());  // what is only a part isn't retired: one mod's fault would end all
    return found->second->call(arguments.begin(), int(arguments.size()), results);
  } catch (const std::exception& e) {
    if (!isLost()) throw;
    KLog::Err("{0}", e.what());
    return std::vector<Value>(results);
  }
}

// Null if no mod is known to have the script: saves bring some, too.
static Str nameOfModWith(const Str& fault) {
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    for (auto& known : ModFaults::of(*mod))
      if (known.find(fault.sv()) != known.npos) return mod->DisplayName;
  return nullptr;
}

void LuaMgr::tellIfLost() {
  if (!isLost() || std::exchange(isTold_, true)) return;
  const Str fault = env_->whyLost(), mod = nameOfModWith(fault);
  const char* ofMod = "模组“{0}”的脚本卡住了，所有脚本都已停止。请保存游戏，关闭此模组，再读取存档：\n{1}";
  const char* ofSave =
      "一段由存档或模组带来的脚本卡住了，所有脚本都已停止。请保存游戏，关闭可疑的模组，再读取存档：\n{1}";
  Stage::Get().ShowMessage(formatText(TFMgr::Get(mod.isNull() ? ofSave : ofMod), mod, fault));
}

void LuaMgr::BeforeInitGloble() { call("BeforeInit"); }

void LuaMgr::InitGloble() {
  auto world = make<WorldLuaHelper>();
  for (auto name : {"world", "WorldLua"}) SetGlobal(name, world);
  RefreshDLCLuaFlag();
  const auto failed = call("Init", {}, 2);
  std::string unread = failed[0].toText().str();
  std::set<Str> stuck;
  for (auto& [file, mod] : scriptsRead().stuck)
    if (stuck.insert(mod).second) unread += (unread.empty() ? "" : ", ") + mod.str();
  tellOfFailed(unread, failed[1].toText(),
               "以下模组的脚本出错，未能读取它们的数据。若覆盖此存档，这些数据将会丢失：\n{0}");
}

void LuaMgr::RefreshDLCLuaFlag() {
  for (int i = 0; i < int(DLC::_COUNT); ++i)
    if (Str flag = DLControl::GetDlcLuaFlag(DLC(i)); !flag.empty()) SetGlobal(flag, DLControl::IsDlcInstalled(DLC(i)));
}

void LuaMgr::Step(float dt) {
  if ((sinceTick_ += dt) < 0) return;
  try {
    call("Step", {dt});
  } catch (const std::exception&) {  // a limit ends them all, such as a full machine: the player needs the time
    sinceTick_ = -RestSeconds;
    throw;
  }
  if (sinceTick_ < TickSeconds) return;
  sinceTick_ = 0;
  env_->Tick();
}

void LuaMgr::RenderScripts(float dt) {
  call("Render", {dt});
  tellIfLost();
}
void LuaMgr::HotKey(const Str& key, const Str& state) { call("HotKey", {key, state}); }
void LuaMgr::endBearer(const Str& bearer) {
  try {
    call("BearerEnd", {bearer});
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

// The game is worth more than what a faulty script wanted to keep.
void LuaMgr::Save(SL_GAME* data) {
  constexpr size_t Longest = 64 << 20;  // the modules keep their own limit
  data->ModSave = AskedLast::text([self = Ref(this)] { return self->textOfModules(); }, Longest);
}

Str LuaMgr::textOfModules() {
  Str kept, lost;
  try {
    auto results = call("Save", {}, 3);
    if (isLost()) return kept_;
    if (results[0].isNull()) throw std::runtime_error("GameMain.Save has passed a limit, and isn't called again");
    kept_ = results[0].toText();
    kept = results[1].toText();
    lost = results[2].toText();
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    (kept_.empty() ? lost : kept) = "GameMain";
  }
  if (!ScriptLimits::modsRest)  // else those of mods weren't asked, and have no fault
    tellOfFailed(kept, lost, "以下模组的脚本出错，本次存档不含它们的数据：\n{0}");
  return kept_;
}

void LuaMgr::Load(SL_GAME* data) {
  Faults::afterMods = true;  // a save holds scripts, too
  SetGlobal("ARE_MODS_GONE", goneMods.hadScripts);
  kept_ = data->ModSave;
  giveBack();
  SetGlobal("ARE_MODS_GONE", nullptr);
}
// The player may have scripts of his own beside the mods.
static bool hasPlayerScripts() {
  return std::ranges::any_of(scriptsRead().ofAllPlaces, [](auto& script) {
    auto& [file, mod] = script;
    return mod.isNull() && !ModFiles::isOfGame({file, mod});
  });
}
void LuaMgr::giveBack() {
  SetGlobal("REPAIRS_FROM", RepairMgr::service());
  SetGlobal("ARE_AUTHORS_HERE", areAuthorsHere || hasPlayerScripts());
  call("Load", {kept_});
  SetGlobal("ARE_AUTHORS_HERE", nullptr);
  SetGlobal("REPAIRS_FROM", nullptr);
}
void LuaMgr::LoadMap(const Str& kept) { call("LoadMap", {kept}); }
void LuaMgr::AfterLoad(SL_GAME*) { call("AfterLoad"); }
Str LuaMgr::GetModSyncSaveData() {
  const Str text = call("SyncSave", {}, 1)[0].toText();
  return isLost() ? keptOnWay_ : text;
}
void LuaMgr::ModSyncLoad(const Str& txt) {
  keptOnWay_ = txt;
  call("SyncLoad", {txt});
}

void LuaMgr::Destroy() {
  try {
    call("Destroy");
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  ScriptStage::Instance->LockWindows(false);  // the menu has to work, whatever a script has left undone
  hooks_.clear();
  main_ = nullptr;
  Instance = nullptr;
  env_->Dispose();
}

// Errors in the script of a story or a thing quote its beginning.
static Str quoted(std::string_view script) {
  constexpr size_t Most = 45;
  script = trimmed(script);
  script = script.substr(0, script.find('\n'));
  const bool isWhole = script.size() <= Most;
  size_t end = std::min(script.size(), Most);
  while (!isWhole && end > 0 && (script[end] & 0xC0) == 0x80) --end;  // amid a character
  return "[" + std::string(script.substr(0, end)) + (isWhole ? "]" : "...]");
}

// One snippet, and globals for it. Those that stood there before come back, so that snippets may run snippets.
class LuaMgr::Globals {
 public:
  Globals(LuaMgr& lua, const ModFaults::Snippet& snippet, Npc* npc, const Dict<Str, Value>& further)
      : lua_(&lua), outer_(std::exchange(ModFaults::running, snippet)) {
    ModFaults::noteRun(ModFaults::running);
    if (npc) set("me", npc->get_LuaHelper());
    for (auto& [name, value] : further) set(name, value);
  }

 private:
  void set(const Str& name, const Value& value) {
    before_.emplace_back(name, lua_->env_->GetGlobal(name));
    lua_->SetGlobal(name, value);
  }
  Ref<LuaMgr> lua_;
  ModFaults::Snippet outer_;
  std::vector<std::pair<Str, Value>> before_;
  AtEnd<> end_{[this] {
    ModFaults::running = outer_;
    if (Instance != lua_) return;  // the snippet has ended the game
    try {
      for (auto& [name, value] : before_) lua_->SetGlobal(name, value);
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }  // it has filled the table of all globals
  }};
};

void LuaMgr::DoString(const Str& text) {
  Globals none(*this, {"chunk", text}, nullptr, {});
  env_->DoString(text);
}

// Calls of modules run only what these offer, and the beast of a lair has its script from the game.
bool LuaMgr::mayRun(const Str& script) {
  if (isLairScript(script.sv())) return true;
  if (ScriptLimits::areTextsFull(env_->state()) && !ModFaults::isOfGame(script)) {
    RepeatedErrors::tell(formatText("{0}: scripts like this one keep too much memory, and rest", quoted(script)));
    return false;
  }
  if (KnownScripts::contain(script.sv()) || callsModule(script)) return true;
  RepeatedErrors::tell(
      formatText("{0}: this script doesn't run, as no mod that is on has it in its files", quoted(script)));
  return false;
}

std::vector<Value> LuaMgr::Run(const Str& text) {
  const Meanwhile typed(isTyped, true);
  return env_->DoString(text);
}

void LuaMgr::NpcDoLua(Npc* npc, const Str& txt, const Dict<Str, Value>& Gs) {
  if (!mayRun(txt)) return;
  const Str name = quoted(txt);
  Globals globals(*this, {name, txt}, npc, Gs);
  env_->DoString(txt, name);
}
void LuaMgr::NpcDoLua(Npc* npc, const char* txt, const Dict<Str, Value>& Gs) {
  ModFaults::noteOfGame(txt);
  KnownScripts::add(txt);
  NpcDoLua(npc, Str(txt), Gs);
}

Value LuaMgr::NpcDoLuaWithResult(Npc* npc, const Str& txt, const Dict<Str, Value>& Gs) {
  if (!mayRun(txt)) return {};
  const Str name = quoted(txt);
  Globals globals(*this, {name, txt}, npc, Gs);
  auto results = env_->DoString(asValue(txt), name);
  return results.empty() ? Value() : results[0];
}
Value LuaMgr::NpcDoLuaWithResult(Npc* npc, const char* txt, const Dict<Str, Value>& Gs) {
  ModFaults::noteOfGame(txt);
  KnownScripts::add(txt);
  return NpcDoLuaWithResult(npc, Str(txt), Gs);
}

}  // namespace Tolvaran

#include "lua/lua_mgr.inc"
