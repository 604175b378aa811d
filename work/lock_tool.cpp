/*
 * Keeps the sum of reserved units beside a table of who holds how many, and changes both together
 * on each lock and release. The table is the authority: Fix adds the sum up anew from it when a
 * request does not fit, when a checked total drops below the sum, and when a saved lock is loaded.
 */
#include "work/lock_tool.h"

#include "core/log/log.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

Thing* LockTool::get_Owner() const { return OwenerID > 0 ? ThingMgr::Instance->FindThingByID(OwenerID) : nullptr; }

Dict<int, int> LockTool::get_m_mapLockSave() const { return m_mapLockSave ? m_mapLockSave : Dict<int, int>::make(); }

bool LockTool::Lock(int id, int count) {
  if (count < 1) return false;
  // With 3 of 5 reserved, a request for 3 fails. The sum is recounted, but this call still answers
  // false; only a later one profits.
  if (get_FreeCount() < count) {
    Fix();
    KLog::Dbg(std::to_string(OwenerID));
    return false;
  }
  m_nLCount += count;
  m_mapLockSave[id] += count;
  return true;
}

void LockTool::UnLock(int id, int count) {
  int* held = m_mapLockSave.find(id);
  if (!held || count < 1) return;
  // Asking to release 5 when 3 are held frees 3, so the sum cannot fall by more than the holder
  // had.
  count = std::min(count, *held);
  m_nLCount -= count;
  if ((*held -= count) == 0) m_mapLockSave.Remove(id);
}

bool LockTool::Lock(Thing* t, int count) { return Lock(t->ID, count); }
void LockTool::UnLock(Thing* t, int count) { UnLock(t->ID, count); }
int LockTool::UnLockAllByOwner(Thing* t) { return UnLockAllByOwner(t->ID); }

int LockTool::UnLockAllByOwner(int id) {
  int held = GetOwerCout(id);
  m_nLCount -= held;
  m_mapLockSave.Remove(id);
  return held;
}

void LockTool::ChangeTotalCount(int count, bool check) {
  if (check && count < m_nLCount) {
    Fix();
    KLog::Dbg(std::to_string(OwenerID));
  }
  m_nTCount = count;
}

bool LockTool::CheckLocked() {
  // A total of 0 counts as not locked, although the comparison at the end would say 0 >= 0.
  if (m_nTCount == 0) return false;
  if (m_nLCount > 0 && m_mapLockSave.empty()) {
    m_nLCount = 0;
    KLog::Err("LockerError");
  }
  return m_nLCount >= m_nTCount;
}

void LockTool::Fix() {
  m_nLCount = 0;
  for (int id : m_mapLockSave.Keys()) {
    if (int count = GetOwerCout(id); count > 0)
      m_nLCount += count;
    else
      m_mapLockSave.Remove(id);  // older saves hold such, which made room that wasn't there
  }
}

// Releases what NPCs hold that do another job now.
void LockTool::FixNpcJobLock(const Str& name) {
  // The ids are gathered first, because releasing removes entries from the table being walked.
  List<int> others;
  for (auto& [id, count] : m_mapLockSave) {
    Npc* npc = Npc::byId(id);
    if (!npc || !npc->JobEngine) continue;
    JobBase* job = npc->JobEngine->get_CurJob();
    if (job && job->jobdef && job->jobdef->Name == name) continue;
    if (job) job->LockerFixByOther = true;
    others.Add(id);
  }
  for (int id : others) UnLockAllByOwner(id);
}

Ref<LockTool> LockTool::SaveLock(LockTool* lock, int count) {
  return lock && lock->m_nLCount == 0 && lock->m_nTCount == count ? nullptr : lock;
}

Ref<LockTool> LockTool::LoadLock(LockTool* saved, int count, int owner, bool iscmd) {
  if (!saved) return make<LockTool>(count, owner, iscmd);
  saved->Fix();  // the sum may be damaged
  return saved;
}

}  // namespace Tolvaran

#include "work/lock_tool.inc"
