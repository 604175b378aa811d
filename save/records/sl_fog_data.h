#pragma once

namespace Tolvaran::SaveLoad {

// The cells that somebody has seen: index, value, and the second at which it was opened.
class SL_FogData : public Object {
  GAME_CLASS(SL_FogData, RECORD)
 public:
  List<List<float>> Value;  // as older saves have it
  List<List<int>> ValueEx;
};

}  // namespace Tolvaran::SaveLoad
