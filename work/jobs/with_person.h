#pragma once
// What jobs on another cultivator share.
#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "map/enums/path_end_mode.h"
#include "work/orders/apprentice_commands.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

inline Npc* other(Command* cmd) {
  auto order = as<PersonCommand>(cmd);
  auto him = order ? order->get_npc() : nullptr;
  GException::G_Assert(him, "the other is gone");
  return him;
}

// Has him turn to the worker until the worker's job ends.
inline ToilFaceIdle* hold(Npc* him, Npc* worker, const char* what, const char* ani = "dazuo", float time = 9999,
                          const char* flag = "", bool only = false) {
  return new ToilFaceIdle(him->ID, worker->ID, time, TFMgr::Get(what), only, ani, flag);
}

inline ToilGoto* goTo(Npc* him, g_emPathEndMode mode = g_emPathEndMode::Touch) {
  return ToilGoto::GotoThing(him, mode, 0, true)->SetMinDis(1);
}

}  // namespace Tolvaran
