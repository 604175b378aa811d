#pragma once

namespace Tolvaran {

class Thing;

// Counts how many of a total are reserved, and by whom, so that two never take the same work or the same items.
// Lockers are known by their ids: NPCs, things, commands.
class LockTool : public Object {
  GAME_CLASS(LockTool, RECORD)
 public:
  int m_nTCount = 0;
  int m_nLCount = 0;
  int OwenerID = 0;  // a command's id is negative
  SAVED HIDDEN Dict<int, int> m_mapLockSave;

  LockTool() = default;
  explicit LockTool(int tolcount, int owner = 0, bool iscmd = false)
      : m_nTCount(tolcount), OwenerID(iscmd ? -owner : owner) {}

  UNSAVED int get_LockCount() const { return m_nLCount; }
  UNSAVED int get_ToltalCount() const { return m_nTCount; }
  UNSAVED int get_FreeCount() const { return m_nTCount - m_nLCount; }
  UNSAVED bool get_IsLocked() { return CheckLocked(); }
  UNSAVED Thing* get_Owner() const;
  UNSAVED Dict<int, int> get_m_mapLockSave() const;  // never null, which most are: scripts walk through it

  // Whether they were reserved.
  bool Lock(int id, int count);
  bool Lock(Thing* t, int count);
  void UnLock(int id, int count);
  void UnLock(Thing* t, int count);
  int UnLockAllByOwner(int id);
  int UnLockAllByOwner(Thing* t);
  int GetOwerCout(int id) const { return m_mapLockSave.get(id); }
  void ChangeTotalCount(int count, bool check = true);
  bool CheckLocked();
  void Fix();
  void FixNpcJobLock(const Str& name);

  // The lock as it is saved: null when nothing is reserved and the total is the owner's count.
  static Ref<LockTool> SaveLock(LockTool* lock, int count);
  static Ref<LockTool> LoadLock(LockTool* saved, int count, int owner, bool iscmd = false);
};

}  // namespace Tolvaran
