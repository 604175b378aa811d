/*
 * Runs a book of chapters and tasks whose progress is worked out from counters in a DataFactory,
 * which is what gets saved. Init reads the tables, AddCount raises counters and has CheckKindTask
 * refresh the tasks of that kind, and AfterLoad refreshes all tasks once the saved counters are
 * back. Rewards taken, followed tasks and chapter notices are flags in the same store. Two dirty
 * flags put off costlier work until Step, which renews the followed task and the set of finished
 * chapters.
 */
#include "story/progress/treasure_book_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/defs_loader.h"
#include "defs/table_rows.h"
#include "game/difficulty_pack.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/stepping.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "save/miscellaneous_save_mgr.h"
#include "save/player_settings.h"
#include "save/records/sl_data_factor_dra.h"
#include "save/records/sl_game.h"
#include "story/enums/treasure_chapter_kind.h"
#include "story/events/game_event_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/game_thing_reward_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* Chapters = "Settings/World/TreasureBookChapter.txt";
constexpr const char* Tasks = "Settings/World/TreasureBookTask.txt";

Tolvaran::DataFactory& store() { return *TreasureBookMgr::Instance->DataFactory; }
std::string counterOf(g_emTreasureBookCountKind kind) { return formatText("TB_{0}", kind); }
std::string takenKey(TreasureBookMgr::ChapterData* c) { return "T_Chapter_" + std::to_string(c->ID); }
std::string takenKey(const TreasureBookMgr::TaskData* t) {
  return formatText("T_Chapter_{0}_Task_{1}", t->Chapter, t->ID);
}
std::string followKey(const TreasureBookMgr::TaskData* t) { return formatText("T_TaskFollow_{0}", t->ID); }
std::string noticeKey(int chapter) { return formatText("TB_{0}_Notice", chapter); }

// Only records that the reward was taken; handing it out is not done here. Both flags are raised
// because a taken task is no longer followed and the finished chapters are to be listed anew.
void take(const std::string& key) {
  store().SetInt(key, 1);
  TreasureBookMgr::isFollowDirty = true;
  TreasureBookMgr::Instance->isTaskDirty = true;
}

}  // namespace

// --- Chapters and tasks ---

bool TreasureBookMgr::ChapterData::get_UnLock() {
  LockTips = "";
  if (UnLockAll || Event != g_emTreasureChapterKind::FinishedChapter) return true;
  // This asks the previous chapter whether it is unlocked in turn, so the check can run back
  // through the book. It ends because IDs are positive and a missing chapter counts as unfinished;
  // in that case LockTips stays empty.
  if (Instance->CheckChapterFinished(ID - 1)) return true;
  if (auto previous = Instance->GetChapterDataById(ID - 1))
    LockTips = formatText(TFMgr::Get("完成 {0} 章节后解锁"), previous->Desc);
  return false;
}
bool TreasureBookMgr::ChapterData::get_Geted() const {
  return store().GetInt(takenKey(const_cast<ChapterData*>(this))) == 1;
}
void TreasureBookMgr::ChapterData::Get() { take(takenKey(this)); }

bool TreasureBookMgr::TaskData::get_Geted() const { return store().GetInt(takenKey(this)) == 1; }
void TreasureBookMgr::TaskData::Get() { take(takenKey(this)); }
bool TreasureBookMgr::TaskData::get_Follow() const {
  if (!Instance || get_Geted()) return false;
  ChapterData* chapter = Instance->GetChapterDataById(Chapter);
  // A stored choice overrides the table's m_Follow, which serves only as the default.
  return chapter && chapter->get_UnLock() && store().GetInt(followKey(this), m_Follow) == 1;
}
void TreasureBookMgr::TaskData::set_Follow(bool follow) {
  if (!Instance) return;
  isFollowDirty = true;
  store().SetInt(followKey(this), follow);
}

List<Ref<TreasureBookMgr::TaskData>> TreasureBookMgr::GetTasksByChapter(int id) const {
  Ref<ChapterData> chapter = ChapterDic.get(id);
  // An unknown chapter gives a null list, so the callers here that loop over the result check the
  // chapter first.
  return chapter ? m_TaskMap.get(chapter) : nullptr;
}

// --- The book's tables ---

void TreasureBookMgr::Init() {
  Instance = this;
  DataFactory = new Tolvaran::DataFactory;
  InitData();
  auto& watch = *GameWatch::Instance();
  // Only a game that isn't loaded from a file, in a mode up to HardCore, opens the book here. A
  // loaded game gets the value from its save in AfterLoad, and without it get_Enable stays false.
  if (watch.LoadFile.empty() && watch.Mode <= g_emGameMode::HardCore) DataFactory->SetInt("OpenInNew", 1);
}

void TreasureBookMgr::InitData() {
  // Chapters must be read before tasks, which are attached to them by number. Of two rows with the
  // same ID the first wins.
  forEachRow(DefsLoader::LoadUntranslated(Chapters), [&](auto& row) {
    auto chapter = readRow<ChapterData>(row);
    if (chapter->ID <= 0 || ChapterDic.ContainsKey(chapter->ID)) return;
    chapter->rewards = List<Ref<RewardInfo>>::make();
    CreateRewardInfo(row["Rewards"], chapter->rewards);
    ChapterDic[chapter->ID] = chapter;
    m_TaskMap[chapter] = List<Ref<TaskData>>::make();
  });
  forEachRow(DefsLoader::LoadUntranslated(Tasks), [&](auto& row) {
    auto task = readRow<TaskData>(row);
    if (task->ID <= 0 || TaskDic.ContainsKey(task->ID)) return;
    task->rewards = List<Ref<RewardInfo>>::make();
    CreateRewardInfo(row["Rewards"], task->rewards);
    TaskDic[task->ID] = task;
    // Lets a count reach just the tasks of its kind. A task whose chapter is unknown is listed
    // here too, but CheckTaskFinished never accepts it.
    KindTaskDic[task->Event].Add(task->ID);
    if (Ref<ChapterData> chapter = ChapterDic.get(task->Chapter)) m_TaskMap[chapter].Add(task);
  });
  // The second reading of both tables supplies only texts, matched by ID to the entries made
  // above.
  forEachRow(DefsLoader::LoadTab(Chapters, DefsLoader::FirstRow), [&](auto& row) {
    if (auto chapter = GetChapterDataById(row.template Get<int>("ID"))) chapter->Desc = row["Desc"];
  });
  forEachRow(DefsLoader::LoadTab(Tasks, DefsLoader::FirstRow), [&](auto& row) {
    TaskData* task = GetTaskDataById(row.template Get<int>("ID"));
    if (!task) return;
    task->Desc = row["Desc"];
    Str title = row["HelpTitle"];
    task->HelpTitle = title.empty() ? task->Desc : title;
  });
  isFollowDirty = true;
}

void TreasureBookMgr::CreateRewardInfo(const Str& s, List<Ref<RewardInfo>> rewards) {
  if (s.empty() || !GameThingRewardMgr::Instance) return;
  // Numbers are separated by semicolons, and those without a reward are skipped. An exception ends
  // the reading: the rewards already added stay, and the parts after it are dropped.
  for (auto& part : splitText(s, ";")) try {
      if (part.empty()) continue;
      if (auto reward = GameThingRewardMgr::Instance->GetRewardInfo(toValue<int>(part))) rewards.Add(reward);
    } catch (const std::exception& e) {
      KLog::Err("{0}", e.what());
      return;
    }
}

// --- Switches ---

bool TreasureBookMgr::get_Enable() {
  // Instance has to be tested first, since store() dereferences it.
  if (!Instance || store().GetInt("OpenInNew") < 1 || !GameMain::Instance || !GameEventMgr::Instance) return false;
  DifficultyPack* pack = GameEventMgr::Instance->GetDifPack();
  bool mutates = MutationMgr::Instance && MutationMgr::Instance->HasChosenTriggerType;
  return pack && pack->GetLabelSelect("HardCore") == 0 && !mutates;
}
bool TreasureBookMgr::get_ShowInGameMain() {
  return World::Instance && World::Instance->GameMode != g_emGameMode::Fight && get_Enable();
}
bool TreasureBookMgr::get_ShowMini() { return get_ShowInGameMain() && PlayerSettings::ShowMiniTask.on(); }
bool TreasureBookMgr::get_NeedConfim() { return get_Enable() && store().GetInt("TB_NeedConfim", 1) > 0; }
void TreasureBookMgr::set_NeedConfim(bool v) { store().SetInt("TB_NeedConfim", v); }

// --- Counting ---

void TreasureBookMgr::AddCount(Kind kind, float v, const List<Str>& args) {
  // Counts made while a game is loading are dropped, as are those made when the book is off.
  if (v == 0 || !World::Instance || !get_Enable() || WorldMgr::Instance->IsLoading) return;
  std::string key = counterOf(kind);
  auto add = [&] { DataFactory->SetFloat(key, DataFactory->GetFloat(key) + v); };
  add();
  // The key grows with each text: {"Well", "RockBlock"} raises the kind's own counter, then the
  // one ending in _Well, then the one ending in _Well_RockBlock. The order of the texts therefore
  // matters.
  for (auto& arg : args) {
    if (arg.empty()) break;
    key += "_" + arg.str();
    add();
  }
  CheckKindTask(kind);
}

// Builds the key that AddCount would reach with the same texts, so a task with only sParam "Well"
// counts wells of whatever second text.
static std::string counterOf(const TreasureBookMgr::TaskData& task) {
  std::string key = counterOf(task.Event);
  for (auto& text : {task.sParam, task.sParam2})
    if (!text.empty()) key += "_" + text.str();
  return key;
}

// A chapter whose reward was taken stays finished, also if the book has more tasks for it today.
bool TreasureBookMgr::CheckTask(TaskData* t) {
  if (!t) return false;
  ChapterData* chapter = GetChapterDataById(t->Chapter);
  const bool taken = chapter && chapter->get_Geted();
  // Progress is capped at the goal: with a goal of 5, counters of 7 and 8 both give 5. The second
  // one is no change, so CheckKindTask doesn't announce the task again.
  float progress = taken ? t->fParam : std::min(DataFactory->GetFloat(counterOf(*t)), t->fParam);
  return std::exchange(t->Progress, progress) != progress;
}

void TreasureBookMgr::CheckKindTask(Kind kind) {
  bool changed = false;
  for (int id : KindTaskDic.get(kind)) {
    TaskData* task = GetTaskDataById(id);
    if (!CheckTask(task)) continue;
    changed = true;
    if (CheckTaskFinished(task)) tellFinished(task);
  }
  if (!changed) return;
  isTaskDirty = isFollowDirty = true;
  // Sent once for the whole batch, after the separate messages for finished tasks.
  Stage::Get().Changed("tasks");
}

void TreasureBookMgr::tellFinished(TaskData* t) {
  Stage::Get().Changed("task finished", t);
  SetChapterNotice(t->Chapter, true);
  // This notice goes into the miscellaneous save's data, not into the book's own store like the
  // chapter notice.
  MiscellaneousSaveMgr::Instance->DataFactory->SetInt("T_TaskNotice", 1);
}

// Refreshes progress without announcing finished tasks, so loading a game doesn't report old
// successes as new.
void TreasureBookMgr::CheckAllTask() {
  for (auto& [id, task] : TaskDic) CheckTask(task);
}

bool TreasureBookMgr::CheckTaskFinished(TaskData* t) {
  ChapterData* chapter = t ? GetChapterDataById(t->Chapter) : nullptr;
  return chapter && chapter->get_UnLock() && t->Progress >= t->fParam;
}

// Asks only for the goals to be reached; CheckChapterAllTaked also wants the rewards of the
// chapter and its tasks to have been taken.
bool TreasureBookMgr::CheckChapterFinished(int id) {
  ChapterData* chapter = GetChapterDataById(id);
  return chapter && chapter->get_UnLock() &&
         std::ranges::all_of(GetTasksByChapter(id), [](auto& task) { return task->Progress >= task->fParam; });
}

bool TreasureBookMgr::CheckChapterAllTaked(int id) {
  ChapterData* chapter = GetChapterDataById(id);
  return chapter && chapter->get_UnLock() && chapter->get_Geted() &&
         std::ranges::all_of(GetTasksByChapter(id),
                             [&](auto& task) { return CheckTaskFinished(task) && task->get_Geted(); });
}

void TreasureBookMgr::SetDirty() {
  CheckAllTask();
  isFollowDirty = isTaskDirty = true;
  UpdateFollowTask();
}

void TreasureBookMgr::Step(float) {
  UpdateFollowTask();
  // Unlocking and progress are looked at for the whole book here, so the set is rebuilt only after
  // a change.
  if (!std::exchange(isTaskDirty, false)) return;
  HasFinishedChapters.Clear();
  for (auto& [id, chapter] : ChapterDic)
    if (CheckChapterFinished(id)) HasFinishedChapters.Add(id);
}

// --- The followed task ---

void TreasureBookMgr::SetChapterNotice(int chapter, bool open) { DataFactory->SetInt(noticeKey(chapter), open); }
bool TreasureBookMgr::GetChapterNotice(int chapter) const { return DataFactory->GetInt(noticeKey(chapter)) == 1; }

// In the order of the book.
template <class F>
TreasureBookMgr::TaskData* TreasureBookMgr::firstTask(const F& admits) {
  TaskData* first = nullptr;
  std::pair<int, int> place;
  for (auto& [id, task] : TaskDic) {
    ChapterData* chapter = GetChapterDataById(task->Chapter);
    if (!chapter || !chapter->get_UnLock() || !admits(task.get())) continue;
    // Pairs compare the chapter's Sort first: (1, 9) comes before (2, 1). On a tie the task met
    // first stays.
    std::pair own(chapter->Sort, task->Sort);
    if (first && own >= place) continue;
    first = task;
    place = own;
  }
  return first;
}

static bool waits(TreasureBookMgr::TaskData* task) { return !task->get_Geted() && !task->get_Follow(); }

// The main screen shows the next task at once; that it is followed from now on is settled by the game's next step, so
// that it doesn't matter who looks.
TreasureBookMgr::TaskData* TreasureBookMgr::UpdateFollowTask() {
  if (!isFollowDirty) return showMinTask;
  showMinTask = firstTask([](TaskData* task) { return task->get_Follow(); });
  if (!showMinTask) {
    showMinTask = firstTask(waits);
    // Outside a step the flag stays raised and nothing is stored, so the next step still makes the
    // choice.
    if (!Stepping::now()) return showMinTask;
    SetNextFollow();
  }
  // Must come after SetNextFollow, because set_Follow raises the flag again.
  isFollowDirty = false;
  return showMinTask;
}

void TreasureBookMgr::SetNextFollow() {
  if (auto next = firstTask(waits)) next->set_Follow(true);
}

// --- For scripts and tests ---

void TreasureBookMgr::Reset() {
  DataFactory->Clear();
  CheckAllTask();
  // Clear has also wiped this switch, and without it get_Enable would turn the book off.
  DataFactory->SetInt("OpenInNew", 1);
  isFollowDirty = true;
  Stage::Get().Changed("tasks begin anew");
}

void TreasureBookMgr::SkipTask(int taskId) {
  TaskData* task = GetTaskDataById(taskId);
  if (!task) return;
  // Only Progress is moved, not the counter, so the next CheckTask works it out from the counter
  // again.
  task->Progress = task->fParam;
  isFollowDirty = true;
  Stage::Get().Changed("task finished", task);
  Stage::Get().Changed("tasks");
}

void TreasureBookMgr::SkipAllTask() {
  for (auto& [id, task] : TaskDic) task->Progress = task->fParam;
  isFollowDirty = true;
  Stage::Get().Changed("tasks");
}

// --- Saved ---

void TreasureBookMgr::SaveFactoryDatas(SL_DataFactorDra* dataDra) { dataDra->take(*DataFactory); }

void TreasureBookMgr::LoadFactoryDatas(SL_DataFactorDra* dataDra) { dataDra->giveTo(*DataFactory); }

void TreasureBookMgr::Save(SL_GAME* data) {
  data->TreasureBookDra = new SL_DataFactorDra;
  SaveFactoryDatas(data->TreasureBookDra);
}

void TreasureBookMgr::AfterLoad(SL_GAME* data) {
  if (data->TreasureBookDra) LoadFactoryDatas(data->TreasureBookDra);
  // Progress isn't saved itself, so it is computed here from the restored counters, which must be
  // in place first.
  SetDirty();
}

}  // namespace Tolvaran

#include "story/progress/treasure_book_mgr.inc"
