#include "game/stuck_frames.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/script/frame_watch.h"
#include "core/script/limits.h"
#include "core/state/raised.h"
#include "core/time/async_operation.h"
#include "engine/app/app.h"
#include "engine/app/desktop.h"
#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "mods/mods_at_work.h"

namespace Tolvaran {

namespace {

// Not while one is loaded or its map is made: that may take long, and there is nothing to lose yet.
bool hasGame() {
  MainManager* game = MainManager::Instance;
  return game && (game->Inited || !GameWatch::Instance()->TrueQuit);
}

// Nothing else goes on meanwhile, as anything may be what is stuck. Null if it couldn't be saved, as on a full disk;
// throws if that gets stuck, too.
Str saveAlone() {
  GameActs itself;
  const Str name = GameUlt::GetDefaultSaveName() + ownText("_卡住时的存档");
  auto saved = std::make_shared<bool>(false);
  const auto save = [](Str name, std::shared_ptr<bool> saved) -> Task<> {
    *saved = co_await MainManager::Instance->Save({.isNew = true, .name = name});
  };
  FrameWatch::run([&] {
    MainManager::Instance->doing = false;  // one may have been under way
    const Raised waits(asyncInLockstep), modsRest(ScriptLimits::modsRest);
    TaskScheduler tasks;
    for (auto saving = tasks.start(save(name, saved)); !saving->ended(); tasks.frame()) tasks.beginFrame(0, 0);
  });
  return *saved ? name : Str();
}

Str modsWithScripts() {
  std::string names;
  for (auto& mod : modsAtWork())
    if (mod->hasScripts()) names += "\n" + mod->DisplayName.str();
  return names.empty() ? Str() : "\n" + TFMgr::Get("原因多半在这些模组的脚本中：{0}", {names});
}

[[noreturn]] void endProgram(const Str& text, const Str& save) {
  KLog::Err("{0}", text);
  // The desktop's own fonts may lack Chinese.
  const bool isLegible = TFMgr::Instance->lan != "cn" || Engine::Desktop::language().starts_with("zh");
  const std::string plain = "The game is stuck, and ends now.\n" +
                            (save.empty() ? "It couldn't be saved." : "It has been saved: " + save.str());
  if (Engine::App::inWindow()) Engine::Desktop::tell(isLegible ? text.c_str() : plain.c_str());
  KLog::Flush();
  std::_Exit(1);  // whatever cleans up may be stuck as well
}

void rescue() {
  const MainManager* game = MainManager::Instance;
  if (!game || !World::Instance) return;  // the next frame leads on, or back to the menu
  using Engine::Time;
  constexpr double Soon = 60;  // whoever has played on for longer has something new to lose
  static double lastReal = -1, lastPassed = 0;
  static Str save;
  const bool isSameGame = lastReal >= 0 && Time::sinceSceneLoad() >= Time::real() - lastReal;
  const double passed = game->PassedSeconds;
  bool isHopeless = isSameGame && passed - lastPassed < Soon;
  lastReal = Time::real(), lastPassed = passed;
  if (!isHopeless) save = {};
  try {
    FrameWatch::run(MainManager::keepWhatIsEdited);
    if (MainManager::isPlayersGame() && !isHopeless) save = saveAlone();
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    isHopeless = true;
  }
  Str text = TFMgr::Get("游戏卡住了。");
  const bool inEditor = isSandbox(GameWatch::Instance()->Mode) && !isSavedKind();  // it has no saves
  if (!save.empty())
    text = text + "\n" + TFMgr::Get("游戏已另存为新的存档：{0}", {save});
  else if (!inEditor)
    text = text + "\n" + TFMgr::Get("没能存档，请读取以前的存档。");
  text = text + modsWithScripts();
  if (isHopeless) endProgram(text + "\n" + TFMgr::Get("游戏无法继续，现在退出。"), save);
  Stage::Get().ShowMessage(text);
}

}  // namespace

void watchForStuckFrames() {
  Engine::Frame::hasGame = hasGame;
  Engine::Frame::onLeft = rescue;
}

}  // namespace Tolvaran
