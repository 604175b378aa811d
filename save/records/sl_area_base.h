/*
 * Record of a list of numbers, made empty, beside an optional zipped one.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_IntList;

class SL_AreaBase : public Object {
  GAME_CLASS(SL_AreaBase, RECORD)
 public:
  List<int> SpaceList = List<int>::make();
  Ref<SL_IntList> _SpaceListZip;
};

}  // namespace Tolvaran::SaveLoad
