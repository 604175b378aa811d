/*
 * Derives the status of a task from its record, and that of a chapter from its own record and the
 * statuses of its tasks. Nothing is stored, so a change in the manager's data shows at the next
 * call. Both need data to be set.
 */
#pragma once
// Chapters and tasks as the task book's window sees them. They keep nothing: every reading goes to the manager.
#include "story/progress/treasure_book_mgr.h"
#include "ui/enums/treasure_status.h"

namespace Tolvaran {

struct TreasureTaskInfo {
  Ref<TreasureBookMgr::TaskData> data;

  // Both numbers lose their fraction: a Progress of 2.9 towards 3 counts as 2, and the task is
  // still UnFinished.
  int TaskTargetCount() const { return int(data->fParam); }
  int FinishedTaskCount() const { return int(data->Progress); }
  TreasureStatus Status() const {
    if (data->get_Geted()) return TreasureStatus::Finished;
    return FinishedTaskCount() < TaskTargetCount() ? TreasureStatus::UnFinished : TreasureStatus::CanFinished;
  }
};

struct TreasureChapterInfo {
  Ref<TreasureBookMgr::ChapterData> data;
  std::vector<TreasureTaskInfo> Tasks;

  int TaskTargetCount() const { return int(Tasks.size()); }
  int FinishedTaskCount() const { return tasksFrom(TreasureStatus::CanFinished); }
  // Also true for a chapter without tasks, as 0 equals 0.
  bool IsAllFinished() const { return tasksFrom(TreasureStatus::Finished) == TaskTargetCount(); }
  TreasureStatus Status() const {
    // The lock is asked first, so a locked chapter reports Lock even if its tasks are complete.
    if (!data->get_UnLock()) return TreasureStatus::Lock;
    if (data->get_Geted()) return TreasureStatus::Finished;
    return FinishedTaskCount() < TaskTargetCount() ? TreasureStatus::UnFinished : TreasureStatus::CanFinished;
  }

 private:
  // Relies on the order of TreasureStatus, with Finished above CanFinished and UnFinished below
  // both. With one task in each of these three, counting from CanFinished gives 2 and from
  // Finished gives 1.
  int tasksFrom(TreasureStatus least) const {
    return int(std::ranges::count_if(Tasks, [&](auto& task) { return task.Status() >= least; }));
  }
};

}  // namespace Tolvaran
