/*
 * Plain save data: three tables of objects by integer key, a set of strings, and four numbers that
 * start at zero.
 */
#pragma once

namespace Tolvaran {
class Zhen;
class ZhenScheme;
class ZhenShape;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_ZHEN : public Object {
  GAME_CLASS(SL_ZHEN, RECORD)
 public:
  Dict<int, Ref<Zhen>> m_mapZhen;
  Dict<int, Ref<ZhenScheme>> m_mapZhenScheme;
  Dict<int, Ref<ZhenShape>> m_mapZhenShape;
  Set<Str> m_hsUnlockNode;
  int MIDZhen = 0;
  int MIDShape = 0;
  int MIDScheme = 0;
  float ZhenStabilityAddp = 0;
};

}  // namespace Tolvaran::SaveLoad
