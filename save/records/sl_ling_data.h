#pragma once

namespace Tolvaran::SaveLoad {

// Values are truncated; an endless one is the lowest int.
class SL_LingData : public Object {
  GAME_CLASS(SL_LingData, RECORD)
 public:
  int Size = 0;
  List<int> Source = List<int>::make();
  List<List<int>> Value;
  List<int> dataValue;
  Dict<int, int> sourceValue;
};

}  // namespace Tolvaran::SaveLoad
