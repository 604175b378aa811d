#pragma once

namespace Tolvaran {
class AreaBase;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

// A room of which a wall is gone. The player had given it a name.
class SL_FormerRoom : public Object {
  GAME_CLASS(SL_FormerRoom, RECORD)
 public:
  Str Name;
  List<int> Cells = List<int>::make();
};

class SL_Areas : public Object {
  GAME_CLASS(SL_Areas, RECORD)
 public:
  int MID = 0;
  List<Ref<AreaBase>> Areas = List<Ref<AreaBase>>::make();
  Dict<int, List<int>> Wall = Dict<int, List<int>>::make();
  List<Ref<SL_FormerRoom>> FormerRooms = List<Ref<SL_FormerRoom>>::make();
};

}  // namespace Tolvaran::SaveLoad
