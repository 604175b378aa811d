/*
 * Groups LsData, one on its own and others by string key for races, with the LsStoneData of NPCs
 * that wait to be switched or born.
 */
#pragma once

namespace Tolvaran {
class LsData;
class LsStoneData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_LingShou : public Object {
  GAME_CLASS(SL_LingShou, RECORD)
 public:
  int V = 0;
  Ref<LsData> lsData;
  Dict<Str, Ref<LsData>> raceLsData;
  List<Str> knowFoods;
  List<Ref<LsStoneData>> waitSwitchNpc;
  Ref<LsStoneData> waitBornNpc;
  Dict<Str, int> gSaveK = Dict<Str, int>::make();
};

}  // namespace Tolvaran::SaveLoad
