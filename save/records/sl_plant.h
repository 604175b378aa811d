#pragma once

namespace Tolvaran::SaveLoad {

// Harvest, growth, resting, lifespan, reproduction time, state, grown up, about to die, 0.
class SL_Plant : public Object {
  GAME_CLASS(SL_Plant, RECORD)
 public:
  List<float> P;
};

}  // namespace Tolvaran::SaveLoad
