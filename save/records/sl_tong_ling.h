/*
 * Carries two lists of object references through a save as plain data, with no logic of its own.
 */
#pragma once

namespace Tolvaran {
class TongLingData;
class TongLingToHuman;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_TongLing : public Object {
  GAME_CLASS(SL_TongLing, RECORD)
 public:
  List<Ref<TongLingData>> TongLingDatas;
  List<Ref<TongLingToHuman>> TongLingToHumenDatas;
};

}  // namespace Tolvaran::SaveLoad
