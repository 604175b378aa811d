/*
 * Turns changes of a record into requests to PlayerDataMgr. Every upload raises Version, but
 * within a batch nothing is queued; the end of the batch then asks once for all its changes.
 * PlayerMiscData changes its dictionaries and calls Upload(0), which leaves the writing to the
 * manager's next step.
 */
#include "online/player_sync_object.h"

#include "core/files/script_reach.h"
#include "core/json/players_record.h"
#include "online/player_data_mgr.h"

namespace Tolvaran {

void PlayerSyncObject::Upload(float delay) {
  ++Version;
  if (!inBatch_) PlayerDataMgr::Instance()->writeLater(this, delay);
}

void PlayerSyncObject::EndBatch() {
  inBatch_ = false;
  Upload(0);
}

void PlayerSyncObject::UploadImmediately() {
  ++Version;
  if (!inBatch_) PlayerDataMgr::Instance()->writeNow(this);
}

void PlayerSyncObject::EndBatchAndSyncImmediately() {
  inBatch_ = false;
  UploadImmediately();
}

// Lessons, challenges and paintings: the player has done them himself, and no script for him.
void PlayerMiscData::SetFloat(const Str& k, float v) {
  // Room matters only for a new key; a known one can still change its value.
  if (ScriptActs::now() || (!Datas.ContainsKey(k) && !PlayersRecord::hasRoom(k))) return;
  Datas[k] = v;
  Upload(0);
}
void PlayerMiscData::SetString(const Str& k, const Str& v) {
  if (ScriptActs::now() || !PlayersRecord::hasRoom(v)) return;
  Datas_S[k] = v;
  Upload(0);
}
void PlayerMiscData::DeleteKey(const Str& key) {
  if (ScriptActs::now()) return;
  Datas_S.Remove(key);
  Datas.Remove(key);
  Upload(0);
}

}  // namespace Tolvaran

#include "online/player_sync_object.inc"
