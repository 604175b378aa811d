#pragma once
#include "game/replay/replay_data.h"

namespace Tolvaran {

// The game goes on, or at another speed.
class ReplayCommandSpeed : public ReplayData {
  GAME_CLASS(ReplayCommandSpeed)
 public:
  float speed = 1;

  ReplayCommandSpeed() = default;
  explicit ReplayCommandSpeed(float speed) : speed(speed) {}
  g_emReplayDataType get_DataType() const override;
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

}  // namespace Tolvaran
