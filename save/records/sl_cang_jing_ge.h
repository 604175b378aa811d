/*
 * Record of a memory size, a table of text lists and one more list.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_CangJingGe : public Object {
  GAME_CLASS(SL_CangJingGe, RECORD)
 public:
  int UseMemorySize = 0;
  Dict<Str, List<Str>> EsotericaDic;
  List<Str> Collectlist;
};

}  // namespace Tolvaran::SaveLoad
