/*
 * Announces that the game was saved, and notes this as an input for replays.
 */
#include "game/replay/replay_saved.h"

#include "game/enums/replay_data_type.h"
#include "game/replay/replay_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"

namespace Tolvaran {

g_emReplayDataType ReplayCommandSaved::get_DataType() const { return g_emReplayDataType::Saved; }

void ReplayCommandSaved::Do() {
  // Do records itself, so a direct call is enough. During playing nothing is recorded and only the
  // message remains.
  ReplayMgr::record<ReplayCommandSaved>();
  if (MessageMgr::Instance) MessageMgr::Instance->AddMessage(MessageId::GameSaved);
}

}  // namespace Tolvaran

#include "game/replay/replay_saved.inc"
