#pragma once
#include "core/tasks/task.h"
#include "online/enums/dwy_net_message_select_state.h"

namespace Tolvaran {

// Tells the player that a service failed, and asks whether to try again or to leave the game.
class DwyNetMessageHelper : public Object {
 public:
  g_emDwyNetMessageSelectState State = g_emDwyNetMessageSelectState::None;

  void Reset() { State = g_emDwyNetMessageSelectState::None; }
  Task<> ShowError(Str text, bool canRetry, bool IsSilent = true);
};

}  // namespace Tolvaran
