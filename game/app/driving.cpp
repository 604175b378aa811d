/*
 * Passes frames from inside a call until a condition holds, and throws when it takes too long or
 * the program stops running. openGame builds on this: it clears the last error, lets its caller
 * change the scene, and waits until a new game runs or an error is set.
 */
#include "game/app/driving.h"

#include "engine/app/app.h"
#include "engine/app/frame.h"
#include "game/enums/game_error.h"
#include "game/g_env.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "online/account/bs_client.h"

namespace Tolvaran {

namespace {

constexpr int MostFramesToWait = 15 * 600;
bool quietGames = false;
// Set to any value, even an empty one, the variable turns this on.
bool drawsEach = std::getenv("TOLVARAN_LONG");

std::string whyRefused() {
  switch (GameWatch::ErrCode) {
    case 1: return "its file is damaged";
    case 2: return "no player is known";
    case 3: return "it is another player's";
    default: return "what it holds is no game; the log says where";
  }
}

}  // namespace

void runUntil(const char* what, const std::function<bool()>& done) {
  // The condition is asked before the first frame, so what is already done costs none, and a last
  // time after the 9000th.
  for (int frame = 0; !done(); ++frame) {
    if (frame == MostFramesToWait || !Engine::App::running())
      throw std::runtime_error(std::string(what) + " doesn't end");
    Engine::App::frame();
  }
}

GameMain& runningGame() {
  if (!GameMain::Instance || !GameMain::Instance->get_Running()) throw std::runtime_error("no game is running");
  return *GameMain::Instance;
}

void keepQuiet(bool quiet) { quietGames = quiet; }

Unseen::Unseen() : Raised(Engine::Frame::draws, drawsEach) {}
void drawEachFrame(bool yes) { drawsEach = yes; }

void openGame(const std::function<void()>& begin) {
  if (GEnv::get_useSDKLogin()) runUntil("the sign-in", BSClient::get_IsLogin);
  auto watch = GameWatch::Instance();
  watch->Error = g_emGameError::None;
  watch->NormalBegin = true;
  // Without this, a game that already runs would pass for the new one at the first check.
  Ref<GameMain> old = GameMain::Instance;
  begin();
  runUntil("the start of the game", [&] {
    if (watch->Error != g_emGameError::None) return true;
    return GameMain::Instance && GameMain::Instance != old && GameMain::Instance->get_Running();
  });
  if (watch->Error != g_emGameError::None) {
    // The failed start is left first, so that the caller gets the exception with no game there.
    runUntil("the way back to the menu", [] { return !GameMain::Instance; });
    throw std::runtime_error("the game can't be loaded: " + whyRefused());
  }
  GameMain::Instance->CloseAutoSave = true;
  if (quietGames) GameMain::Instance->NoEvent = true;
}

}  // namespace Tolvaran
