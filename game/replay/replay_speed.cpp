#include "game/replay/replay_speed.h"

#include "game/main_manager.h"
#include "game/replay/replay_stream.h"
#include "ui/enums/replay_data_type.h"

namespace Tolvaran {

g_emReplayDataType ReplayCommandSpeed::get_DataType() const { return g_emReplayDataType::Speed; }

void ReplayCommandSpeed::passFields(ReplayStream& stream) { stream.pass(speed); }

void ReplayCommandSpeed::Do() {
  if (speed > 0) MainManager::Instance->Play(speed, false);
}

}  // namespace Tolvaran

#include "game/replay/replay_speed.inc"
