#pragma once

namespace Tolvaran::SaveLoad {

// Of older games; read and ignored.
class SL_MSGS : public Object {
  GAME_CLASS(SL_MSGS, RECORD)
 public:
  List<Ref<MsgData>> data;
};

}  // namespace Tolvaran::SaveLoad
