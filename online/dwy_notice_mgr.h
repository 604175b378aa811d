#pragma once
#include "core/containers/singleton.h"
#include "core/tasks/task.h"
#include "online/dwy_data_mgr_center.h"

namespace Tolvaran {

// An announcement of the makers with a number, by which the game knows whether the player has read it.
class DwyNoticeMgr : public DwyDataMgrBase, public Singleton<DwyNoticeMgr> {
  GAME_CLASS(DwyNoticeMgr)
 public:
  Task<> FetchAnnouncement();
  bool CheckAnnouncementIsNew() const;
  void DoAnnouncementRead();

  int Version = 0;
  Str Content;

  static DwyNoticeMgr* get_Instance() { return Instance(); }
};

}  // namespace Tolvaran
