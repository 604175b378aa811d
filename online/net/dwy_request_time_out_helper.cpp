/*
 * Starts an action and looks once a frame whether SetComplete() has been called, until the time is
 * up.
 */
#include "online/net/dwy_request_time_out_helper.h"

#include "core/log/log.h"
#include "game/game_watch.h"

namespace Tolvaran {

Task<> DwyRequestTimeOutHelper::RunRequest(std::function<void()> action, double timeout) {
  Ref keep = this;
  double end = GameWatch::Instance()->timeSinceStartUnScale + timeout;
  // Cleared before the action runs, since that may complete at once.
  State = false;
  action();
  while (!State) {
    if (GameWatch::Instance()->timeSinceStartUnScale >= end) {
      KLog::Dbg("DwyRequestTimeOutHelper=>Time Out");
      co_return;
    }
    co_await NextFrame();
  }
}

}  // namespace Tolvaran
