/*
 * Wraps one dictionary of SpreadData by int key, to which SL_Map refers through its member Spread.
 */
#pragma once

namespace Tolvaran {
class SpreadData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Spread : public Object {
  GAME_CLASS(SL_Spread, RECORD)
 public:
  Dict<int, Ref<SpreadData>> Datas = Dict<int, Ref<SpreadData>>::make();
};

}  // namespace Tolvaran::SaveLoad
