/*
 * The replay's record of a speed: a single float in the file, handed to the main manager when
 * played.
 */
#include "game/replay/replay_speed.h"

#include "game/enums/replay_data_type.h"
#include "game/main_manager.h"
#include "game/replay/replay_stream.h"

namespace Tolvaran {

g_emReplayDataType ReplayCommandSpeed::get_DataType() const { return g_emReplayDataType::Speed; }

void ReplayCommandSpeed::passFields(ReplayStream& stream) {
  constexpr float Fastest = 100;  // a damaged number would keep the program busy for years
  stream.pass(speed);
  // Written as a negation so that NaN fails too. Numbers below 0 pass, as they count cut-off
  // steps.
  if (stream.reading() && !(speed <= Fastest)) throw std::runtime_error("the replay names an impossible speed");
}

void ReplayCommandSpeed::Do() {
  // A count such as -3 changes no speed; ReplayMgr compares it with its own count before it gets
  // here.
  if (speed > 0) MainManager::Instance->Play(speed, false);
}

}  // namespace Tolvaran

#include "game/replay/replay_speed.inc"
