#pragma once
// The task book: chapters of small goals with rewards. Each task watches a counter:
//   TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::Build, 1, {"Well", "RockBlock"})
#include "defs/data_factory.h"
#include "game/i_manager_module.h"
#include "story/enums/treasure_book_count_kind.h"

namespace Tolvaran {

class RewardInfo;
enum class DLC;
enum class g_emTreasureChapterKind;
namespace SaveLoad {
class SL_DataFactorDra;
}  // namespace SaveLoad

class TreasureBookMgr : public IManagerModule {
  GAME_CLASS(TreasureBookMgr)
 public:
  using Kind = g_emTreasureBookCountKind;

  class ChapterData : public Object {
    GAME_CLASS(ChapterData)
   public:
    bool get_UnLock();  // says in LockTips why not
    bool get_Geted() const;
    void Get();  // its rewards were taken

    int ID = 0;
    int Sort = 0;
    Str Desc;
    NO_COLUMN List<Ref<RewardInfo>> rewards;
    COLUMN("Dlc") Str DLC;
    g_emTreasureChapterKind Event = {};
    float fParam = 0;
    Str sParam;
    NO_COLUMN Str LockTips;
  };

  class TaskData : public Object {
    GAME_CLASS(TaskData)
   public:
    bool get_Geted() const;
    void Get();
    bool get_Follow() const;
    void set_Follow(bool follow);

    int ID = 0;
    int Sort = 0;
    Kind Event = {};
    float fParam = 0;  // to be reached
    Str sParam;
    Str sParam2;
    Str Desc;
    COLUMN("Follow") bool m_Follow = false;
    NO_COLUMN List<Ref<RewardInfo>> rewards;
    int Help = 0;
    Str HelpParam;
    Str HelpTitle;
    int Chapter = 0;
    NO_COLUMN float Progress = 0;
  };

  static inline Ref<TreasureBookMgr> Instance;
  static inline bool UnLockAll = false;
  static inline float ScrollSpeed = 1.5f;  // of the pictures in the book's help
  static inline float Resistance = 0.2f;
  static inline bool isFollowDirty = false;

  Dict<int, Ref<ChapterData>> ChapterDic = Dict<int, Ref<ChapterData>>::make();
  Dict<int, Ref<TaskData>> TaskDic = Dict<int, Ref<TaskData>>::make();
  Dict<Ref<ChapterData>, List<Ref<TaskData>>> m_TaskMap = Dict<Ref<ChapterData>, List<Ref<TaskData>>>::make();
  Dict<Kind, List<int>> KindTaskDic = Dict<Kind, List<int>>::make();
  Ref<Tolvaran::DataFactory> DataFactory = new Tolvaran::DataFactory;
  Ref<TaskData> showMinTask;
  bool isTaskDirty = true;
  Set<int> HasFinishedChapters = Set<int>::make();

  void InitConfig() override {}
  void Init() override;
  void Destroy() override { Instance = nullptr; }
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  // Whether there is a book in this game, and where it shows
  static bool get_Enable();
  static bool get_ShowInGameMain();
  static bool get_ShowMini();
  static bool get_NeedConfim();
  static void set_NeedConfim(bool v);

  // Each further text counts by itself, too, up to the first empty one.
  void AddCount(Kind kind, float v, const List<Str>& args = {});
  void CheckKindTask(Kind kind);
  bool CheckTask(OrNull<TaskData> t);  // whether its progress changed
  void CheckAllTask();
  bool CheckTaskFinished(OrNull<TaskData> t);
  bool CheckTaskFinished(int id) { return CheckTaskFinished(GetTaskDataById(id)); }
  bool CheckChapterFinished(int id);
  bool CheckChapterAllTaked(int id);
  void SetDirty();

  TaskData* GetTaskDataById(int id) const { return TaskDic.get(id); }
  ChapterData* GetChapterDataById(int id) const { return ChapterDic.get(id); }
  List<Ref<TaskData>> GetTasksByChapter(int id) const;
  void SetChapterNotice(int chapter, bool open);
  bool GetChapterNotice(int chapter) const;
  TaskData* UpdateFollowTask();  // the one on the main screen
  void SetNextFollow();
  static void CreateRewardInfo(const Str& s, List<Ref<RewardInfo>> rewards);

  // For scripts and tests
  void Reset();
  void UnLockAllChapter() { UnLockAll = true; }
  void SkipTask(int taskId);
  void SkipAllTask();

  void SaveFactoryDatas(SL_DataFactorDra* dataDra);
  void LoadFactoryDatas(SL_DataFactorDra* dataDra);

 private:
  void InitData();
  void tellFinished(TaskData* t);
  template <class F>
  TaskData* firstTask(const F& admits);
};

}  // namespace Tolvaran
