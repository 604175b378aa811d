// How tasks end, and what the sect makes of it.
#include "assets/tf_mgr.h"
#include "core/random/weight_random.h"
#include "core/text/format.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/sect_tasks/school_task_data.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

using Accepted = SchoolTaskData::TaskData;
// Added to each weight in drawOtherSect(), where a negative relation would otherwise pull it below
// zero.
constexpr int WeightOfAStranger = 1200;  // more than any relation, so that every sect has a chance

// How the player stands with a sect, to tell him afterwards what has changed.
class SchoolNotifyData {
 public:
  // The snapshot has to be taken before settle() changes anything; the Show methods compare it
  // with the sect's figures afterwards.
  explicit SchoolNotifyData(int school) : school_(school), friendpoint_(favours()), relation_(relation()) {}

  void ShowNotify(int finished) const {
    // Only whole points of liking are told: a rise of 1.7 is told as 1, and one of 0.9 isn't told.
    int owed = favours() - friendpoint_, liked = int(std::floor(relation() - relation_));
    const char* text =
        owed >= 1 && liked >= 1
            ? "我们完成了{0}的任务，他们的长老表示感谢，并欠了我们人情。\n获得了{0}的{1}点人情，以及{2}点好感度。"
        : liked >= 1 ? "我们完成了{0}的任务，他们的长老表示感谢。\n获得了{0}的{1}点好感度。"
        : owed >= 1 ? "我们完成了{0}的任务，他们的长老表示感谢，并欠了我们人情。\n获得了{0}的{1}点人情。"
                    : "你完成了{0}的{1}个任务";
    tell("完成任务", text, owed >= 1 ? owed : liked >= 1 ? liked : finished, liked);
  }

  void ShowFailNotify() const {
    // Subtracted the other way round than in ShowNotify(), so that a loss comes out positive.
    int owed = friendpoint_ - favours(), liked = int(std::floor(relation_ - relation()));
    const char* text = owed >= 1 && liked >= 1
                           ? "你答应完成的任务并未按时完成，{0}对你大失所望。\n扣除了{0}的{1}点人情，{2}点好感度。"
                       : liked >= 1 ? "你答应完成的任务并未按时完成，{0}对你大失所望。\n扣除了{0}的{1}点好感度。"
                       : owed >= 1 ? "你答应完成的任务并未按时完成，{0}对你大失所望。\n扣除了{0}的{1}点人情。"
                                   : "你答应完成的任务并未按时完成，{0}对你大失所望。";
    tell("任务失败", text, owed >= 1 ? owed : liked, liked);
  }

 private:
  int favours() const { return TradeMgr::Instance->SchoolTrade->Get(school_)->FriendPoint; }
  float relation() const { return SchoolMgr::Instance->GetSchoolRelation(school_); }
  void tell(const char* title, const char* text, int first, int second) const {
    Str sect = SchoolGlobleMgr::Instance->GetSchoolName(school_);
    Stage::Get().ShowStory(TFMgr::Get(title), formatText(TFMgr::Get(text), sect, first, second));
  }

  // school_ must stay declared first: members are initialised in this order, and favours() and
  // relation() read it in the constructor.
  int school_, friendpoint_;
  float relation_;
};

// While its mod is off, a promise can be neither seen nor kept, and isn't broken either.
bool isKnown(const Accepted& task) { return TradeMgr::Instance->GetTaskDef(task.TaskName); }

void settle(const Accepted& task, int school, bool isSuccess) {
  if (TradeTaskDef* def = TradeMgr::Instance->GetTaskDef(task.TaskName))
    SchoolTaskData::DoTaskRes(isSuccess ? def->Success : def->Fail, school, isSuccess);
}

// The last one first.
std::vector<Ref<Accepted>> takeOut(List<Ref<Accepted>> tasks, bool (*ended)(const Accepted&)) {
  std::vector<Ref<Accepted>> taken;
  // Backwards, because RemoveAt() shifts only the entries behind i, which have been looked at
  // already.
  for (int i = tasks.Count() - 1; i >= 0; --i) {
    if (!ended(*tasks[i])) continue;
    taken.push_back(tasks[i]);
    tasks.RemoveAt(i);
  }
  return taken;
}

// Of several killings that one sect asks for, each has its own victim. The last one first, so that the places hold.
void removeVictims(const List<Ref<Accepted>>& tasks, int school, bool (*ended)(const Accepted&)) {
  for (int i = tasks.Count() - 1; i >= 0; --i) {
    const Accepted& task = *tasks[i];
    if (task.Secret < 1 || !ended(task)) continue;
    int earlier = 0;
    // The task's place among those of its name is also its secret's place among the matching
    // secrets. If the first and third of three end, the third secret goes, then the first; in the
    // other order the third would have moved up and not be found.
    for (int j = 0; j < i; ++j) earlier += tasks[j]->Secret >= 1 && tasks[j]->TaskName == task.TaskName;
    if (SecretData* secret = SchoolTaskData::secretOf(task.TaskName, school, earlier))
      MapStoryMgr::Instance->RemoveSecret(secret);
  }
}

int drawOtherSect(int school, bool friendly) {
  SchoolPower* power = SchoolGlobleMgr::Instance->GetSchoolPower(school);
  if (!power) return 0;
  auto others = List<int>::make();
  for (auto& [other, relation] : power->Relation)
    if (other >= 1) others.Add(other);
  return WeightRander::Random(others, WeightRander::all, 0, [&](int other) {
    int relation = int(power->Relation.get(other));
    // A relation of 300 weighs 1500 when a friend is wanted and 900 when a foe is.
    return WeightOfAStranger + (friendly ? relation : -relation);
  });
}

List<Ref<SecretData>> secretsWhoseVictim(const std::function<bool(int seed)>& fits) {
  if (!MapStoryMgr::Instance) return {};
  return MapStoryMgr::Instance->FindSecret([&](SecretData* secret) {
    return SchoolTaskData::IsSchoolTaskSecret(secret) && !secret->StayNpcs.empty() && fits(secret->StayNpcs[0]);
  });
}

}  // namespace

float SchoolTaskData::get_SuccessResultRate() {
  return 1 + (AffixMgr::Instance ? AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::SchoolTaskRewardAdd) : 0);
}

// Applies one outcome of a task. The bonus rate is for successes; a failure costs just what its
// definition says.
void SchoolTaskData::DoTaskRes(TradeTaskResult* res, int school, bool isSuccess) {
  if (!res) return;
  float rate = isSuccess ? get_SuccessResultRate() : 1;
  // Favours are rounded down while relation keeps its fraction: at a rate of 1.25, 3 points of
  // each give 3 favours and 3.75 relation.
  TradeMgr::Instance->SchoolTrade->AddFriendPoint(school, int(std::floor(rate * float(res->FriendPoint))));
  SchoolMgr::Instance->AddSchoolRelation(school, rate * float(res->Relation));
  if (res->Event < 1) return;
  Ref sects = new EventSaveData;
  sects->param1 = school;
  sects->param2 = drawOtherSect(school, res->Friendly >= 1);
  GameEventMgr::Instance->AddEvent(res->Event, 0, sects);
}

void SchoolTaskData::expireTasksOf(int school) {
  auto isOver = [](const Accepted& task) { return secondsUntil(task.ExpireDay, task.DaySec) <= 0; };
  // Has to come first: the new day makes isOver false, which keeps these tasks out of both calls
  // below.
  for (auto& task : tasksOf(school))
    if (isOver(*task) && !isKnown(*task)) task->ExpireDay = World::Instance->DayCount + get_TaskExpireDay();
  // Before takeOut(), since a victim is found by the place of its task in the full list.
  removeVictims(tasksOf(school), school, isOver);
  auto expired = takeOut(tasksOf(school), isOver);
  if (expired.empty()) return;
  // One snapshot for all expired tasks, so that a single notice tells the summed loss.
  SchoolNotifyData before(school);
  for (auto& task : expired) settle(*task, school, false);
  before.ShowFailNotify();
}

void SchoolTaskData::FinishTask(TaskData* data, int school) {
  // The removal is also the test that the task is still open; a second call for the same one gives
  // no second reward.
  if (!tasksOf(school).Remove(data)) return;
  SchoolNotifyData before(school);
  settle(*data, school, true);
  before.ShowNotify(1);
}

void SchoolTaskData::FinishTask(const Str& taskName, int school) {
  // Ends the first task of that name and leaves the loop at once, since the list has just changed
  // under it.
  for (auto& task : tasksOf(school))
    if (task->TaskName == taskName) return FinishTask(task.get(), school);
}

// --- Goods ---

// One gift counts for every task that asks for it.
bool SchoolTaskData::GiveGiftTask(int school, const Str& item, int count) {
  bool needed = false;
  for (auto& task : tasksOf(school)) {
    if (!isKnown(*task)) continue;
    int need = task->ItemNeed.get(item);
    needed |= need >= 1;
    // count isn't used up between tasks: if one lacks 5 of the item and another 3, a gift of 4
    // leaves the first lacking 1 and the second nothing. The tasks themselves end in
    // CheckTaskFinish().
    if (count < need)
      task->ItemNeed[item] = need - count;
    else
      task->ItemNeed.Remove(item);
  }
  return needed;
}

// Ends the goods tasks that lack nothing more and answers how many there were. Killings are left
// out by their Secret, as they end through SecretStayNpcBeKill().
int SchoolTaskData::CheckTaskFinish(int school) {
  auto done =
      takeOut(tasksOf(school), [](auto& task) { return task.Secret < 1 && task.ItemNeed.empty() && isKnown(task); });
  if (done.empty()) return 0;
  SchoolNotifyData before(school);
  for (auto& task : done) settle(*task, school, true);
  before.ShowNotify(int(done.size()));
  return int(done.size());
}

bool SchoolTaskData::RandomExistNeedItemTrak(Out<int> school, Out<Ref<TaskData>> task) const {
  std::vector<std::pair<int, Ref<TaskData>>> open;
  // All open tasks go into one list before the draw, so a sect with three of them is drawn three
  // times as often as a sect with one.
  for (auto& [id, record] : SchoolTask)
    for (auto& accepted : record->taskDatas)
      if (!accepted->ItemNeed.empty()) open.emplace_back(id, accepted);
  if (open.empty()) return false;
  auto& drawn = open[World::RandomRange(0, int(open.size()))];
  school = drawn.first;
  task = drawn.second;
  return true;
}

// --- Killing ---

bool SchoolTaskData::IsSchoolTaskSecret(SecretData* sv) { return sv->Flag == SECRET_SPARAM_2; }

// Tells something only about secrets that pass IsSchoolTaskSecret(), which callers ask first.
bool SchoolTaskData::IsSpecifySchoolTaskSecret(SecretData* sv, const Str& taskName, int school) {
  return sv->sParam2 == taskName && sv->Param1 == school;
}

// before is the number of matches to pass over: 0 gives the first, 2 the third. It is counted down
// on matches alone, because && stops at the first test that fails.
SecretData* SchoolTaskData::secretOf(const Str& taskName, int school, int before) {
  for (auto& secret : MapStoryMgr::Instance->lisSecrets)
    if (IsSchoolTaskSecret(secret) && IsSpecifySchoolTaskSecret(secret, taskName, school) && before-- == 0)
      return secret;
  return nullptr;
}

void SchoolTaskData::SecretStayNpcBeKill(SecretData* sData) {
  if (!IsSchoolTaskSecret(sData)) return;
  // Ends the first task of that name, whichever of its victims this was. The secret goes last,
  // because its fields are still needed here.
  FinishTask(sData->sParam2, sData->Param1);
  MapStoryMgr::Instance->RemoveSecret(sData);
}

void SchoolTaskData::JiangHuNpcDie(int lseed) {
  for (auto& secret : secretsWhoseVictim([&](int seed) { return seed == lseed; })) SecretStayNpcBeKill(secret);
}

// A victim who died by another hand can't be killed any more; the task stays, and runs out.
void SchoolTaskData::AfterLoad() {
  for (auto& secret : secretsWhoseVictim([](int seed) { return SchoolGlobleMgr::Instance->IsJianghuNpcDie(seed); }))
    MapStoryMgr::Instance->RemoveSecret(secret);
  const int latest = World::Instance->DayCount + get_TaskIntervalDay();  // a mod may have made the wait longer
  // On day 100 with an interval of 10, a stored day of 130 becomes 110, while 105 stays.
  for (auto& [school, record] : SchoolTask)
    if (record) record->NextTaskAvaliableDay = std::min(record->NextTaskAvaliableDay, latest);
}

}  // namespace Tolvaran
