#pragma once
#include "game/replay/replay_data.h"

namespace Tolvaran {

// The game was saved. A replay saves nothing, but the news of it is numbered among the others.
class ReplayCommandSaved : public ReplayData {
  GAME_CLASS(ReplayCommandSaved)
 public:
  g_emReplayDataType get_DataType() const override;
  HIDDEN void passFields(ReplayStream&) override {}
  void Do() override;
};

}  // namespace Tolvaran
