#pragma once

namespace Tolvaran {
class MessageAddInfo;
class MessageAttribute;
class MessageData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_NMSGS : public Object {
  GAME_CLASS(SL_NMSGS, RECORD)
 public:
  List<Ref<MessageData>> data;
  List<Ref<MessageData>> specialHandleDatas;
  List<Ref<MessageAttribute>> newMessageAttributes;
  List<Ref<MessageAddInfo>> waiting;  // posted, but the game has not gone on since
  bool inFightN = false;
  int inFightB = 0;
  int inFightN_Int = 0;
  int chainNum = 0;
};

}  // namespace Tolvaran::SaveLoad
