#pragma once

namespace Tolvaran {
class RGongInfo;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_RandomG : public Object {
  GAME_CLASS(SL_RandomG, RECORD)
 public:
  Dict<int, List<Str>> schoolGongs;
  Dict<Str, Ref<RGongInfo>> RGongInfoDic;
  int Mid = 0;
  Dict<Str, int> MagicRows;
  Dict<Str, int> WordCounts;  // of the lines of names from which a seed has drawn
};

}  // namespace Tolvaran::SaveLoad
