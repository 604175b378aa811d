#pragma once
#include "core/containers/singleton.h"
#include "core/tasks/task.h"
#include "online/dwy_data_mgr_center.h"
#include "save/cloud_slot_head.h"

namespace Tolvaran {

enum class g_emCloudSaveState;

// Copies of up to three slots outside of the save folder: with the player's account, or without one in a folder.
class CloudSaveMgr : public DwyDataMgrBase, public Singleton<CloudSaveMgr> {
  GAME_CLASS(CloudSaveMgr)
 public:
  static constexpr int MaxCloudCount = 3;

  static bool get_CanReach();  // a folder needs no network
  Task<> LoadCloudSaveMap();
  Task<> UploadSave(int64_t ID);
  Task<> DownloadSave(Str UserID, int64_t ID);
  Task<> DeleteSave(int64_t ID);
  Task<> ClearCloudSaves();
  // Uploads what is newer here. Conflicts are left to the player. first: while the program starts
  Task<> CheckAllCloud(bool first, bool needConfirmConflict);
  static g_emCloudSaveState GetCloudSaveState(int64_t localID, int64_t cloudID, int64_t localFileModifier,
                                              int64_t cloudFileModifier);

  // Which of two that differ goes on from the other, by what both last had in common. A clock can't tell: another
  // machine may have played later, and less.
  HIDDEN static g_emCloudSaveState whichGoesOn(int64_t local, const CloudSlotHead& cloud);
  // The slot's saves are gone here. What comes in their place needn't be the player's.
  HIDDEN static void forgetPast(int64_t id);
  // What the slot's next copy goes on from
  HIDDEN List<int64_t> copiesBefore(int64_t id) const;

  CloudSlotHead* GetCloudSlotData(int64_t id) const { return CloudSaves.get(id); }
  List<int64_t> GetCloudSlots() const { return CloudSaves.Keys(); }
  int get_InCloudCount() const { return CloudSaves.Count(); }
  void Waiting(const Str& msg = {});
  void EndWaiting();
  bool get_IsWaiting() const { return !WaitingMsgs.empty(); }
  Str get_WaitingMsg() const { return WaitingMsgs.empty() ? Str("") : WaitingMsgs.last(); }

  Dict<int64_t, Ref<CloudSlotHead>> CloudSaves = Dict<int64_t, Ref<CloudSlotHead>>::make();
  List<Str> WaitingMsgs = List<Str>::make();
  bool FetchCloudState = false;  // the copies are known; nothing is changed before

  static CloudSaveMgr* get_Instance() { return Instance(); }

 private:
  class Operation;
  static void noteInStep(int64_t id, int64_t savedAt);  // 0: there is no copy
  Task<> send(int64_t ID, double latest);               // what isn't sent by then, in real time, is dropped
  using Copies = Dict<int64_t, Ref<CloudSlotHead>>;
  Task<bool> isAsShown(int64_t id, Copies shown, const char* failure);
  Task<> remove(int64_t id, Copies shown);
};

}  // namespace Tolvaran
