/*
 * Keeps the power and messages of other schools, and tables of Jianghu NPCs by int key.
 */
#pragma once

namespace Tolvaran {
class SchoolMsgData;
class SchoolPower;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_OTHERSCHOOL : public Object {
  GAME_CLASS(SL_OTHERSCHOOL, RECORD)
 public:
  // The type needs its namespace because the member has the same name and would hide it.
  Dict<int, Ref<Tolvaran::SchoolPower>> SchoolPower;
  List<Ref<SchoolMsgData>> SchoolMsg;
  float LastShowTime = 0;
  bool ShowNew = false;
  Dict<int, Str> JianghuNpcs;
  Dict<int, int> JianghuNpcIndex;
  List<int> JianghuNpcLeave;
};

}  // namespace Tolvaran::SaveLoad
