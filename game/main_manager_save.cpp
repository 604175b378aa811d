// Saving: every manager writes its own part of the record.
#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/script/limits.h"
#include "core/state/puts_back.h"
#include "core/state/raised.h"
#include "core/system/memory_shortage.h"
#include "engine/app/guarded.h"
#include "game/enums/game_mode.h"
#include "game/g_env.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/replay/replay_mgr.h"
#include "game/stage/script_stage.h"
#include "game/stage/stage.h"
#include "game/stepping.h"
#include "game/world.h"
#include "game/world_debug_value.h"
#include "map/grid_mgr.h"
#include "online/account/db_mgr.h"
#include "online/user_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/my_player_prefs.h"
#include "save/records/sl_game.h"
#include "save/records/sl_world.h"
#include "save/save_losses.h"
#include "save/save_mgr.h"
#include "save/serialize_object.h"
#include "story/biographies/npc_biography_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

void say(const char* text) { GameWatch::Instance()->set_CoroutineTip(TFMgr::Get(text)); }

void tellOfRunningSave() {
  ScriptStage::Instance->ShowMessage(TFMgr::Get("上个存档正在写入，目前还不能再次存档。"), {});
}

void notSaved(const Action<bool>& told) {
  if (told) told(false);
}

// The furthest day of any game on this device: the first exactly, then in tens. The statistics hear of each.
void reportDay() {
  constexpr const char* Reached = "SaveMaxDay";
  int reached = MyPlayerPrefs::GetInt(Reached), day = int(std::min<double>(World::now() / DaySeconds, 1e9)) + 1;
  if (reached > 0) day = day / 10 * 10;
  if (day <= reached) return;
  MyPlayerPrefs::SetInt(Reached, day);
  if (GEnv::AccountAddress.empty()) return;
  DBMgr::Track("#SaveGame", {{"#Evn", TFMgr::Get("游戏存档").str()},
                             {"#UserID", UserMgr::Instance()->get_UserID().str()},
                             {"#GameDays", std::to_string(day)}});
}

}  // namespace

// While one of these lives, no other save begins and the game stands still.
class MainManager::SavingTime {
 public:
  explicit SavingTime(MainManager* game) : game_(game), outer_(std::exchange(GameWatch::Instance()->Saving, true)) {
    game_->Pause(true);
  }
  bool gameGoesOn() const { return Instance == game_; }

 private:
  Ref<MainManager> game_;
  bool outer_;
  AtEnd<> end_{[this] {
    GameWatch::Instance()->Saving = outer_;
    if (!gameGoesOn()) return;
    if (!outer_) GameWatch::Instance()->set_CoroutineTip({});
    game_->Play(0, true);
  }};
};

static bool wasMemoryShort = false;  // while the last save was written

// The player can throw away what only he knows to be needless.
static Str whereRoomIs() {
  if (wasMemoryShort) return "\n" + SaveLosses::adviceOnMemory();
  if (leavesRoom(GFileUtil::GetSaveFolder(), 0)) return {};
  return TFMgr::Get(
      "\n磁盘快满了。在这个文件夹里，saves下的"
      "BeforeMods有前些天的和删除了的存档，FromScripts和replay有脚本写下的文件，不需要的可以删除：\n{0}",
      {Str(GFileUtil::DataFolder())});
}

void MainManager::tellOfFailure() {
  Str text = TFMgr::Get(
      "非常抱歉！存档失败。\n愤怒的您可能会责怪开发团队，您的确有理由这样做，这本不应该发生。\n我们非常抱歉！请尝"
      "试读取旧的存档。");
  if (!GEnv::SupportAddress.empty())
    text = text + formatText(TFMgr::Get("\n如果需要支持或者报告问题，请发送邮件至:\n{0}。"), GEnv::SupportAddress);
  Stage::Get().ShowMessage(text + whereRoomIs());
}

void MainManager::DoAutoSave(int q, bool must, const Str& name, Action<bool> cb) {
  if (inLesson() || !isSavedKind()) return notSaved(cb);
  if (GameWatch::Instance()->Saving && !must) {
    tellOfRunningSave();
    return notSaved(cb);
  }
  savetime = 0;
  fastSaveCount = 0;
  if (WorldDebugValue::ForbidAutoSave && name.empty() && q == 0) return notSaved(cb);
  GameWatch::Instance()->StartMonoCoroutine(SaveWithWindow({.automatic = true, .name = name, .then = q, .done = cb}));
}

void MainManager::DoSave(bool auto_, bool isNew, const Str& name, Action<bool> backaction) {
  if (ScriptActs::now()) throw std::runtime_error("a script can't write the player's saves");
  if (GameWatch::Instance()->Saving) {
    tellOfRunningSave();
    return notSaved(backaction);
  }
  savetime = 0;
  GameWatch::Instance()->StartMonoCoroutine(SaveWithWindow(auto_, isNew, 0, name, backaction));
}

Task<> MainManager::SaveAndWait(bool auto_, bool isNew, Str name) {
  if (GameWatch::Instance()->Saving) {
    tellOfRunningSave();
    co_return;
  }
  savetime = 0;
  co_await SaveWithWindow(auto_, isNew, 0, name, {});
}

// The hardest mode saves before it ends. On a full disk nobody would get out.
static void offerToLeave() {
  Stage::Get().Ask(ownText("存档失败。仍要退出游戏吗？上次存档以后的进度会丢失。") + whereRoomIs(), {}, [](bool yes) {
    GameWatch::Instance()->TrueQuit = yes;
    if (yes) GameWatch::QuitApplication();
  });
}

// After a successful save, `quit` = 1 returns to the menu and 2 ends the program.
Task<> MainManager::SaveWithWindow(bool auto_, bool isNew, int quit, Str name, Action<bool> backaction) {
  Ref<MainManager> keep = this;
  Ref<GameWatch> watch = GameWatch::Instance();
  while (watch->Saving) co_await NextFrame();
  if (Instance != this) co_return notSaved(backaction);
  bool saved = false;
  if (quit) Stage::Get().Changed("last save");
  {
    std::optional<SavingTime> saving;
    std::string game = co_await write(saving);
    watch->set_TipTitle(TFMgr::Get("存档"));
    say(name.empty() ? "自动存档.." : "存档中...");
    co_await RealSeconds(0.5f);  // long enough to be read
    written_ = std::move(game);
    saved = co_await Save(auto_, isNew, name);
  }
  // Whoever waits for the save hears of it, whatever becomes of the note.
  Engine::guarded("what follows a save", [&] {
    if (saved && quit == 2) {
      GameActs nothingIsLost;  // also if a script has asked for it
      watch->TrueQuit = true;
      GameWatch::QuitApplication();
    } else if (saved && quit == 1) {
      GameActs nothingIsLost;
      watch->Back2Menu({.savesChecked = true});
    } else if (saved && !name.empty()) {
      ScriptStage::Instance->ShowMessage(TFMgr::Get("存档完毕！"), {});
    } else if (!saved) {
      watch->TrueQuit = watch->NoConfirmQuit = false;
      quit == 2 ? offerToLeave() : tellOfFailure();
    }
  });
  if (backaction) backaction(saved);
}

bool MainManager::isSavedOnLeaving() {
  return Instance && GameWatch::Instance()->Mode <= g_emGameMode::Challenge && GameMain::Instance && !inLesson() &&
         World::Instance;
}

bool MainManager::isPlayersGame() {
  return Instance && isSavedKind() && !inLesson() && !ReplayMgr::plays() && !GameWatch::Instance()->TrueQuit;
}

Task<> MainManager::SaveIfNeed() {
  if (!isSavedOnLeaving()) co_return;
  savetime = 0;
  co_await SaveWithWindow({.automatic = true});
}

Task<> MainManager::SaveAndQuit() {
  constexpr int QuitWhenSaved = 2;
  if (!isSavedOnLeaving()) co_return GameWatch::QuitApplication();
  savetime = 0;
  co_await SaveWithWindow({.automatic = true, .then = QuitWhenSaved});
}

void MainManager::keepWhatIsEdited() {
  RPGMapMgr::KeepUnsaved();
  if (GameWatch::Instance()->Mode == g_emGameMode::Create) Stage::Get().Changed("leaving");  // the editors save then
}

// Nobody can be asked whether the game is to be saved, nor what to do when that fails.
void MainManager::saveAndLeave() {
  static bool saves = false;  // a signal and the end of the screen may both ask for it
  auto leave = [](bool) {
    GameWatch::Instance()->TrueQuit = true;
    GameWatch::QuitApplication();
  };
  const bool isKept = isPlayersGame() && !GameWatch::Instance()->LoadFile.empty();
  if (isKept && std::exchange(saves, true)) return;
  keepWhatIsEdited();
  constexpr int QuitWhenSaved = 2;
  isKept ? Instance->DoAutoSave(QuitWhenSaved, /*must=*/true, {}, leave) : leave(false);
}

void MainManager::FastSave(float step) {
  if (step <= 0 || fastSaveCount >= 5) return;
  ++fastSaveCount;
  savetime += step;
}

Ref<SL_GAME> MainManager::GetSLGame() {
  Ref record = new SL_GAME;
  record->MapSize = GridMgr::Inst->Size;
  record->Seed = GameWatch::Instance()->Seed;
  record->Version = GameWatch::get_VersionText();
  const Raised saves(ScriptLimits::isSaving);
  for (auto& manager : m_lisManagers) {
    try {
      Faults::contain([&] { manager->Save(record); });
    } catch (const std::exception& e) { SaveLosses::noteUnsaved(manager->getClass()->shortName(), e.what()); }
  }
  if (auto world = record->World.get(); !world || !world->world || !world->thing || !world->areas || !world->cmds)
    throw std::runtime_error("the world can't be saved");
  return record;
}

// The game as it is now; empty if that fails. Scripts could show the player another one than they leave in his save: so
// none hears of it before it is written. Only amid a step, or what a script has begun, that has to end first.
Task<std::string> MainManager::write(std::optional<SavingTime>& saving) {
  if (Stepping::now() || ScriptActs::now()) {
    saving.emplace(this);
    const Raised standstill(isAboutToSave_);
    co_await NextFrame();
  }
  std::string game;
  const MemoryShortage shortage;
  Engine::guarded("the text of a save", [&] {
    if (Instance != this) throw std::runtime_error("the game ended before it was saved");
    Stage::Get().Changed("saving");
    const Raised begun(GameWatch::Instance()->Saving);  // a script that is asked can't send anybody on a journey
    SaveMgr::Instance->describeNow();
    game = SerializeObject([this] { return GetSLGame(); });
  });
  wasMemoryShort = shortage.hasCome();
  if (!saving) saving.emplace(this);
  co_return game;
}

Task<bool> MainManager::Save(bool auto_, bool isNew, Str filename, bool, bool, int, bool keepSavedata,
                             int64_t newSaveId, bool isBeginSave) {
  std::optional<std::string> game = std::exchange(written_, {});
  if (doing || Instance != this || !SaveMgr::Instance) co_return false;
  if (!isSavedKind()) co_return false;
  const Raised doingIt(doing);
  std::optional<SavingTime> saving;
  if (game)
    saving.emplace(this);
  else
    game = co_await write(saving);
  auto began = std::chrono::steady_clock::now();
  bool saved = false;
  auto proceed = [&] {
    if (!saving->gameGoesOn()) throw std::runtime_error("the game ended before it was saved");
  };
  try {
    GameWatch::Instance()->set_TipTitle(TFMgr::Get("记录世界"));
    say("准备数据");
    co_await NextFrame();
    proceed();
    if (game->empty()) throw std::runtime_error("the game can't be written");
    if (keepSavedata) LastSaveData = *game;

    say("写入数据");
    co_await NextFrame();
    proceed();
    if (!auto_ && !GameWatch::Instance()->NormalBegin) filename = "TestSaveLoad";
    int index = auto_ ? GlobleDataMgr::Instance->GetAutoSaveIndex() : 0;
    const Str before = SaveMgr::mainSave(GameWatch::Instance()->LoadFileID);
    Ref head = co_await SaveMgr::Instance->SaveOnThread(std::move(*game), isNew, filename, index,
                                                        World::Instance->GameMode, newSaveId, isBeginSave);
    proceed();
    saved = head;
    say("破碎时空，话外别传");
    co_await NextFrame();
    proceed();
    // The saves of a slot share the biographies of its main one.
    if (Str now = SaveMgr::mainSave(GameWatch::Instance()->LoadFileID);
        saved && !now.empty() && NpcBiographyMgr::Instance)
      Engine::guarded("the lives of the people", [&] {
        GameActs itself;  // also if a script has sent people on a journey
        NpcBiographyMgr::Instance->Save(now, isBeginSave ? Str() : before, auto_);
      });

    say("即将完成");
    co_await NextFrame();
    GlobleDataMgr::SaveData();
    if (saved) reportDay();
    SaveLosses::tellOfUnsaved();
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  KLog::Dbg("SaveGameCost:{0}", (std::chrono::steady_clock::now() - began) / std::chrono::milliseconds(1));
  if (!saved) GameWatch::Instance()->TrueQuit = false;
  co_return saved;
}

}  // namespace Tolvaran
