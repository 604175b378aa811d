#pragma once
#include <deque>
#include <map>

#include "core/containers/singleton.h"
#include "core/tasks/scheduler.h"
#include "online/cosmetics.h"
#include "online/dwy_data_mgr_center.h"
#include "online/player_sync_object.h"

namespace Tolvaran {

class ItemThing;

// The player's records: PlayerDataMgr::Instance()->PlayerMiscData->GetInt("Teach")
class PlayerDataMgr : public DwyDataMgrBase, public Singleton<PlayerDataMgr> {
  GAME_CLASS(PlayerDataMgr)
 public:
  void Load();  // never fails: what can't be read starts anew
  // One record by its class; null if there is no such class.
  GAMES_OWN Ref<PlayerSyncObject> LoadResult(const Str& saveKey, std::string_view className);
  void AddTask(Task<> task) { waitTasks_.push_back(std::move(task)); }  // run one after another
  ItemThing* GetItemCopy(OrNull<ItemThing> mould);

  HIDDEN void writeLater(PlayerSyncObject* record, float delay);
  HIDDEN void writeNow(PlayerSyncObject* record);
  HIDDEN void writeAll();
  HIDDEN void forgetChanges();  // those of a replay: another player has made them
  void OnStep(float seconds) override;

  GAMES_OWN Ref<Cosmetics> PlayerCosmetics;
  GAMES_OWN Ref<Tolvaran::PlayerMiscData> PlayerMiscData;
  GAMES_OWN Ref<PlayerSyncObject> PlayerAchievementData;
  GAMES_OWN Ref<PlayerSyncObject> PlayerIllustratedData;
  bool Loaded = false;

  static PlayerDataMgr* get_Instance() { return Instance(); }

 private:
  static std::string fileOf(const Str& saveKey);
  void write(const Str& key);

  struct Waiting {
    Ref<PlayerSyncObject> record;
    float delay;
  };
  std::map<Str, Waiting> waiting_;
  std::deque<Task<>> waitTasks_;
  RoutineRef task_;
};

class DwyMiscMgr : public DwyDataMgrBase, public Singleton<DwyMiscMgr> {
  GAME_CLASS(DwyMiscMgr)
 public:
  PlayerMiscData* get_Data() const { return PlayerDataMgr::Instance()->PlayerMiscData; }
  static DwyMiscMgr* get_Instance() { return Instance(); }
};

}  // namespace Tolvaran
