#pragma once

namespace Tolvaran {
class AreaBase;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Areas : public Object {
  GAME_CLASS(SL_Areas, RECORD)
 public:
  int MID = 0;
  List<Ref<AreaBase>> Areas = List<Ref<AreaBase>>::make();
  Dict<int, List<int>> Wall = Dict<int, List<int>>::make();
};

}  // namespace Tolvaran::SaveLoad
