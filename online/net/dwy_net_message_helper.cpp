/*
 * Pauses a running game, hands the stage a question with a callback, and sleeps until the callback
 * sets State to WaitRetry or Complete; Complete leaves the game.
 */
#include "online/net/dwy_net_message_helper.h"

#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"

namespace Tolvaran {

Task<> DwyNetMessageHelper::ShowError(Str text, bool canRetry, bool IsSilent) {
  if (IsSilent || Stage::Get().get_Silent()) co_return;
  Ref keep = this;
  Ref<MainManager> game =
      MainManager::Instance && MainManager::Instance->get_Runing() ? MainManager::Instance : nullptr;
  if (game) game->Pause(true);
  // Set before the stage hears of the question, so that an answer given at once isn't overwritten
  // and then waited for in vain.
  State = g_emDwyNetMessageSelectState::Waiting;
  Action<bool> answer = [keep](bool retry) {
    keep->State = retry ? g_emDwyNetMessageSelectState::WaitRetry : g_emDwyNetMessageSelectState::Complete;
  };
  Stage::Get().Changed("service failed", List<Value>{Value(text), Value(canRetry), Value(answer)});
  co_await Until([&] { return State != g_emDwyNetMessageSelectState::Waiting; });
  if (State == g_emDwyNetMessageSelectState::Complete) {
    if (MainManager::Instance)
      co_await MainManager::Instance->SaveAndQuit();
    else
      GameWatch::QuitApplication();
  }
  if (game) game->Play(0, true);
}

}  // namespace Tolvaran
