/*
 * Tracks which beginners' tasks are finished. The constructor fills Tasks from the table,
 * FinishTask records ids and announces them through events, and GetLevel derives the rows done
 * from the same list. Save and Load carry only the finished ids, as the texts come from the table.
 */
#include "story/progress/teach_mgr.h"

#include "assets/tf_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "save/records/sl_game.h"
#include "save/records/sl_teach.h"
#include "story/events/game_event_mgr.h"
#include "story/progress/lesson_ids.h"

namespace Tolvaran {

namespace {

constexpr int AllDone = 10026;  // an event

struct Task {
  int id;
  const char* title;
  const char* hint;
};
// The number of rows here decides when FinishTask triggers AllDone, while GetLevel has its own
// bounds of three rows and six places. A new task has to suit both.
constexpr Task Table[] = {
    {LessonId::Timber, "积累木料", "建造材料加工点，并在材料加工点完成50份木料的制作"},
    {LessonId::Beds, "有家可归", "建造一个房间，并为每个角色分配床铺"},
    {LessonId::Wheat, "开垦农田", "规划一片农田，并将作物设定为小麦。（灵土，沃土肥沃度较高，更适宜植物生长）"},
    {LessonId::Well, "获得水源", "建造水井，以获得干净的水源。"},
    {LessonId::Provisions, "粮食储备", "积累50份耐储存的食物（烤肉/面饼/果脯）"},
    {LessonId::FirstDisciple, "修仙之始", "将一名弟子完成筑基，并晋升内门"},
    {LessonId::FoundSect, "建立门派", "打开右下角的门派面板，建立自己的门派。"},
    {LessonId::Herbs, "灵药仙草", "规划一片药田，并将作物设定为灵仙草。"},
    {LessonId::Fengshui, "风水堪舆", "建造观星台，并将一个房间的风水调整到吉或者大吉。"},
    {LessonId::Bottleneck, "突破瓶颈", "尝试突破瓶颈一次，不论成功与否。"},
    {LessonId::Charm, "符箓绘制", "画一张轻身符，并给一个弟子装备"},
    {LessonId::IntoTheWorld, "初涉红尘", "完成秘闻Haldorn石匣（秘闻触发后，通过历练，前往南屏村完成。）"},
    {LessonId::PeaceOfMind, "心境圆润",
     "将心境调整到圆润。（选择角色，通过屏幕下方的人物面板，切换至调心模式，角色会专心恢复心境。情绪会影响心境的最大值"
     "，"
     "想要良好的心境请先保证良好的情绪。）"},
    {LessonId::Insight, "参玄悟妙",
     "积累2000点参悟点。（选择角色，通过屏幕下方的人物面板，切换至练功模式，角色会专心练功，加速参悟点的积累。）"},
    {LessonId::SecretArt, "领悟道法", "参悟一次秘籍。（通过修炼面板-参悟进入参悟树来参悟秘籍。）"},
    {LessonId::Treasure, "法宝炼制", "建造炼宝台，并完成一次法宝炼制。"},
    {LessonId::Elixir, "开炉炼丹", "建造炼丹炉，并完成一次精元丹的炼制。"},
    {LessonId::GoldenCore, "结丹修士",
     "将一名修行者突破到结丹境界（选择角色，通过屏幕下方的人物面板，切换至练功模式，可以专攻修炼，以提高境界。）"}};

}  // namespace

TeachMgr::TeachMgr() {
  for (auto& task : Table) Tasks[task.id] = {TFMgr::Get(task.title), TFMgr::Get(task.hint)};
}

void TeachMgr::Save(SL_GAME* data) {
  data->Teach = new SL_TEACH;
  data->Teach->Finished = Finished;
}

void TeachMgr::Load(SL_GAME* data) {
  if (data->Teach && data->Teach->Finished) Finished = data->Teach->Finished;
}

void TeachMgr::FinishTask(int id) {
  // Refusing an id that is already finished keeps the list free of duplicates, which the
  // comparison of counts below depends on.
  if (!World::Instance || !World::Instance->NewBee || CheckTask(id)) return;
  Finished.Add(id);
  EventMgr::Instance->EventTrigger(g_emEvent::TaskUpdate, nullptr, List<Value>::make());
  if (Finished.Count() == Tasks.Count()) GameEventMgr::Instance->TriggerEvent(AllDone);
}

// Stops at the first gap: with 1 to 6 and 11 to 15 finished but 16 open, the result is 1, even if
// 21 to 26 are finished.
int TeachMgr::GetLevel() const {
  for (int row = 0; row < 3; ++row)
    for (int task = 1; task <= 6; ++task)
      if (!CheckTask(10 * row + task)) return row;
  return 3;
}

}  // namespace Tolvaran

#include "story/progress/teach_mgr.inc"
