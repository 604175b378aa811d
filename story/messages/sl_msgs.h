#pragma once
#include "story/messages/msg_mgr.h"

namespace Tolvaran::SaveLoad {

// Of older games; read and ignored.
class SL_MSGS : public Object {
  GAME_CLASS(SL_MSGS, RECORD)
 public:
  List<Ref<MsgMgr::MsgData>> data;
};

}  // namespace Tolvaran::SaveLoad
