/*
 * Carries a sect's request from offer to promise. StartTask has makeOffer build an offer and puts
 * it into SchoolWaitAccept; AcceptTask has takeUp turn it into a TaskData under the sect's record
 * and then removes the offer. _StartTask and StartTask4Teach go through the same two helpers but
 * skip the waiting list. Update lets promises and offers run out and now and then has several
 * sects draw new tasks. A task is either a killing, which needs a victim and a secret on the map,
 * or a delivery of counted items.
 */
#include "world/sect_tasks/school_task_data.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/random/weight_random.h"
#include "core/text/format.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "practice/enums/gong_stage_level.h"
#include "story/events/map_story_mgr.h"
#include "things/item_defs.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/sect_tasks/trade_rule_def.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

constexpr int FirstVictim = 100, LastVictim = 500;  // indexes, far behind the people who have names and stories

Str nameOf(int school) { return SchoolGlobleMgr::Instance->GetSchoolName(school); }

// Only relations below 0 count, and the player is left out; 0 means that the sect has no enemy.
int randomEnemyOf(int school) {
  std::vector<int> enemies;
  if (SchoolPower* power = SchoolGlobleMgr::Instance->GetSchoolPower(school))
    for (auto& [other, relation] : power->Relation)
      if (relation < 0 && other != SchoolPower::Player) enemies.push_back(other);
  return enemies.empty() ? 0 : enemies[World::RandomRange(0, int(enemies.size()))];
}

bool asksForKnownItems(const TradeTaskDef& def) {
  // The check ends at the first unknown item, so one call logs one name at most.
  return std::ranges::all_of(def.ItemNeed, [&](auto& item) {
    bool known = itemDefOrNull(item->Name);
    if (!known) KLog::Err("Settings/Trade/SchoolTask, {0}: there is no item {1}", def.Name, item->Name);
    return known;
  });
}

bool placeVictim(const SchoolTaskData::TaskData4Accept& offer) {
  int stage = int(offer.lv), first = World::RandomRange(FirstVictim, LastVictim + 1);
  auto victim = SchoolGlobleMgr::Instance->GetRandomSchoolNpcIndex(offer.TSchool, 1, stage, stage, {}, first, true);
  // The secret is added only once a victim is found; if either step fails, takeUp makes no
  // promise.
  return !victim.empty() &&
         MapStoryMgr::Instance->AddSecret(offer.Secret->Id, true, offer.Secret->Place, offer.FromSchool, 0,
                                          JianghuMgr::Instance->GetJHNpcName(victim[0]), offer.TaskName, victim,
                                          SchoolTaskData::SECRET_SPARAM_2);
}

void tellOfTask(const TradeTaskDef& def, int school) {
  Str text = def.Desc.empty() ? TFMgr::Get("{0}发布了一个任务。") : def.Desc;
  Stage::Get().Choose(formatText(text, nameOf(school)), TFMgr::Get("任务"), {TFMgr::Get("好的")}, [](int) {});
}

}  // namespace

TradeTaskRule* SchoolTaskData::get_rule() const {
  TradeRuleDef* rule = TradeMgr::Instance->GetTradeRule();
  return rule ? rule->Task.get() : nullptr;
}

float SchoolTaskData::secondsUntil(int day, float second) {
  // From day 10, second 400 to day 12, second 100 it is two days less 300 seconds; the result is
  // negative once the moment has passed.
  return float(day - World::Instance->DayCount) * DaySeconds + (second - World::Instance->DaySecond);
}

SchoolTaskData::SchoolData* SchoolTaskData::GetSchoolData(int school, bool createIfNotExist) {
  // With createIfNotExist false the result can be null, which AcceptTask uses to tell whether the
  // sect has a record.
  if (createIfNotExist && !SchoolTask.get(school)) SchoolTask[school] = new SchoolData;
  return SchoolTask.get(school);
}

List<Ref<SchoolTaskData::TaskData>> SchoolTaskData::tasksOf(int school) const {
  auto record = SchoolTask.get(school);
  return record ? record->taskDatas : nullptr;
}

void SchoolTaskData::Update() {
  // Nothing runs out while this returns early, neither offers nor promises.
  if (!TASK_OPEN || !get_rule() || World::Instance->GameMode == g_emGameMode::Build) return;
  const int latest = World::Instance->DayCount + get_RandomTaskIntervalDay();
  // With an interval of 5 on day 20, a stored check for day 40 lies beyond day 25 and is drawn
  // anew; otherwise the old long wait would have to pass first.
  if (!RandomDayC || RandomDayC->Day > latest) {  // a mod may have made the wait longer, and be gone
    RandomDayC = new ThingStep::DayCheck;
    RandomDayC->CreateNextCheckDayAndDaySec(get_RandomTaskIntervalDay());
  }
  for (auto& [school, record] : SchoolTask) expireTasksOf(school);
  SchoolWaitAccept.RemoveAll([](auto& offer) { return secondsUntil(offer->ExpireDay, offer->DaySec) <= 0; });
  if (RandomDayC->Check(get_RandomTaskIntervalDay())) RandomStartTask();
}

void SchoolTaskData::RandomStartTask() {
  auto candidates = List<int>::make(), drawn = List<int>::make();
  for (int school : SchoolGlobleMgr::SettingSchoolIds)
    if (TradeMgr::Instance->IsSchoolValid(school) && CheckCanTask(school)) candidates.Add(school);
  // The rule is used without a null check because Update has already returned if there is none.
  auto timed = get_rule()->TimeRandomTask;
  if (candidates.empty() || !timed) return;
  // The upper end of RandomRange is exclusive, hence the 1 added to let the maximum be drawn: 6 to
  // 12 sects.
  MultiRandom::GetMulti(candidates, World::RandomRange(TaskSchoolCount_Min, TaskSchoolCount_Max + 1), drawn);
  for (int school : drawn) TradeMgr::Instance->RandomStartTask(timed->Tasks, school, 0);
  Stage::Get().ShowStory(TFMgr::Get("门派任务"), TFMgr::Get("各大门派近来事务繁多，向外界请求协助。"));
}

// --- Offering and accepting ---

bool SchoolTaskData::CheckCanTask(int school) const {
  auto record = SchoolTask.get(school);
  return !record || World::Instance->DayCount >= record->NextTaskAvaliableDay;
}

void SchoolTaskData::StartTask(const Str& task, int school, int eventother) {
  TradeTaskDef* def = TradeMgr::Instance->GetTaskDef(task);
  // A Force of 1 or more passes over the sect's waiting time, though makeOffer still starts a new
  // one.
  if (!def || (def->Force < 1 && !CheckCanTask(school))) return;
  int target = def->TargetType == SchoolTaskTargetType::Other   ? eventother
               : def->TargetType == SchoolTaskTargetType::Enemy ? randomEnemyOf(school)
                                                                : 0;
  auto offer = TradeMgr::Instance->IsSchoolValid(school) ? makeOffer(*def, school, target) : nullptr;
  if (!offer) return;
  SchoolWaitAccept.Add(offer);
  if (def->AddWaitNotify < 1) return;  // others come many at once, and the sects announce them
  Str where = TFMgr::Get("\n（需前往世界地图的任务列表里查看）");
  Stage::Get().ShowStory(def->DisplayName, formatText(def->Desc, nameOf(school)) + where.str());
}

Ref<SchoolTaskData::TaskData4Accept> SchoolTaskData::makeOffer(TradeTaskDef& def, int school, int target) {
  // Both refusals come before NextTaskAvaliableDay is touched, so a failed offer costs the sect no
  // waiting time.
  if (!get_rule() || !asksForKnownItems(def)) return nullptr;
  auto& world = *World::Instance;
  // The wait counts from the offer, not from its acceptance: with an interval of 10, an offer on
  // day 30 allows the next on day 40.
  GetSchoolData(school, true)->NextTaskAvaliableDay = world.DayCount + get_TaskIntervalDay();
  Ref offer = new TaskData4Accept;
  offer->FromSchool = school;
  offer->TSchool = target;
  offer->TaskName = def.Name;
  offer->ExpireDay = world.DayCount + get_TaskExpireDay();
  // Taking over the present second makes the offer last full days, whatever the hour it was made.
  offer->DaySec = world.DaySecond;
  offer->Secret = WeightRander::Random(def.Secrets);
  // A drawn secret makes it a killing, and the items of the definition are then not asked for.
  // Without one it is a delivery: MinCount 2 and MaxCount 4 ask for 2, 3 or 4.
  if (offer->Secret) {
    offer->lv = World::RandomRate(0.5f) ? g_emGongStageLevel::Dan2 : g_emGongStageLevel::God;
  } else {
    for (auto& item : def.ItemNeed) {
      int count = World::RandomRange(item->MinCount, item->MaxCount + 1);
      offer->ItemNeed[item->Name] = count;
    }
  }
  return offer;
}

bool SchoolTaskData::takeUp(const TaskData4Accept& offer) {
  // The victim comes first, so that a failure leaves no promise behind that could not be
  // fulfilled.
  if (offer.Secret && !placeVictim(offer)) return false;
  Ref task = new TaskData;
  task->Secret = offer.Secret ? 1 : 0;
  task->TaskName = offer.TaskName;
  // The deadline is that of the offer, so time spent waiting is lost: offered until day 40 and
  // accepted on day 35, it leaves five days.
  task->ExpireDay = offer.ExpireDay;
  task->DaySec = offer.DaySec;
  for (auto& [item, count] : offer.ItemNeed) task->ItemNeed[item] = count;
  GetSchoolData(offer.FromSchool, true)->taskDatas.Add(task);
  return true;
}

bool SchoolTaskData::AcceptTask(TaskData4Accept* data2accept) {
  Ref offer = data2accept;
  if (!offer || !SchoolWaitAccept.Contains(offer) || !TradeMgr::Instance->GetTaskDef(offer->TaskName)) return false;
  bool known = GetSchoolData(offer->FromSchool, false);
  // A failed takeUp keeps the offer in the list for another try. An offer whose sect has no record
  // is removed below all the same, and the result is false.
  if (known && !takeUp(*offer)) return false;
  SchoolWaitAccept.Remove(offer);
  return known;
}

void SchoolTaskData::_StartTask(TradeTaskDef* taskdef, int school, int targetSchool) {
  auto offer = TradeMgr::Instance->IsSchoolValid(school) ? makeOffer(*taskdef, school, targetSchool) : nullptr;
  // CheckCanTask is not asked here, but makeOffer still sets the sect's next day. Only deliveries
  // are announced at this point.
  if (offer && takeUp(*offer) && !offer->Secret) tellOfTask(*taskdef, school);
}

void SchoolTaskData::StartTask4Teach(const Str& task, int school, const Str& itemNeed) {
  TradeTaskDef* def = TradeMgr::Instance->GetTaskDef(task);
  // makeOffer supplies the deadline and the sect's waiting time; what it drew is then replaced by
  // one piece of itemNeed. The definition's own items must still exist, or there is no offer.
  auto offer = def ? makeOffer(*def, school, 0) : nullptr;
  if (!offer) return;
  offer->Secret = nullptr;
  offer->ItemNeed = Dict<Str, int>::make();
  offer->ItemNeed[itemNeed] = 1;
  // With Secret cleared no victim is needed, so this cannot be refused and the result is not
  // looked at.
  takeUp(*offer);
  tellOfTask(*def, school);
}

}  // namespace Tolvaran

#include "world/sect_tasks/school_task_data.inc"
