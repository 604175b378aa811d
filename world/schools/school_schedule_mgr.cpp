/*
 * Reads two timetables, sorts them by day and second, and on each step carries out the entries
 * that have come due. One runs on days since the founding and starts only after CreateSchool; the
 * other runs on the day of the year and begins anew each year. An index into each list marks how
 * far the walk has come, while the sets in sldata decide whether an entry may still happen. Both
 * checks stop at the first entry that is not due, so they depend on the sorting.
 */
#include "world/schools/school_schedule_mgr.h"

#include "defs/table_rows.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_school_sche.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr int FirstRow = 2;

// By time; a later row with the same number replaces the earlier one.
template <class Entry>
void readSorted(List<Ref<Entry>>& sorted, const char* file, int Entry::*day) {
  auto byId = Dict<int, Ref<Entry>>::make();
  forEachRow(DefsLoader::LoadTab(file, FirstRow), [&](auto& row) {
    // The converted values are discarded; the pass only makes a bad integer cell throw before
    // readRow sees the row.
    for (auto& column : TableForm::of(Entry::classInfo()).columns)
      if (column.member->type->kind == Kind::Int32)
        TypeConverter::ChangeType<int>(row[column.title].sv());  // or throws
    auto entry = readRow<Entry>(row);
    byId[entry->Id] = entry;
  });
  std::vector<Ref<Entry>> entries;
  for (auto& [id, entry] : byId) entries.push_back(entry);
  std::stable_sort(entries.begin(), entries.end(),
                   [day](auto& a, auto& b) { return std::pair((*a).*day, a->Sec) < std::pair((*b).*day, b->Sec); });
  // The lists are static, so without clearing them a second load would append every entry again.
  sorted.Clear();
  for (auto& entry : entries) sorted.Add(entry);
}

bool isDue(int today, int day, int sec) {
  // An entry for day 3, second 200 is due on day 3 from second 200 on, and on day 4 at any second.
  return today > day || (today == day && int(World::Instance->DaySecond) >= sec);
}

}  // namespace

SchoolScheduleMgr::SchoolScheduleMgr() : sldata(new SaveLoad::SL_SchoolSche) {}

void SchoolScheduleMgr::LoadSetting() {
  LoopManager::LoadSetting();
  readSorted(SortedSche, "Settings/World/SingleTxt/Schedule.txt", &ScheData::Day);
  readSorted(SortedYearSche, "Settings/World/SingleTxt/YearSchedule.txt", &YearScheData::YearDay);
}

void SchoolScheduleMgr::OnStep(float) {
  if (inLesson() || !World::Instance || !sldata) return;
  if (sldata->N > 0) checkSchool();
  checkYear();
}

void SchoolScheduleMgr::checkSchool() {
  // Founded on day 10, the sect reaches entries with Day 3 on day 13.
  int day = World::Instance->DayCount - sldata->CreateDay;
  for (; CheckIdx < SortedSche.Count(); ++CheckIdx) {
    Ref<ScheData> entry = SortedSche[CheckIdx];
    if (!isDue(day, entry->Day, entry->Sec)) return;
    happen(entry);
  }
}

void SchoolScheduleMgr::happen(ScheData* entry) {
  // The number is recorded before the effects, so an entry has its secret and script started once
  // at most.
  if (!sldata->Finish.Add(entry->Id)) return;
  if (entry->Secret > 0 && MapStoryMgr::Instance) MapStoryMgr::Instance->AddSecret(entry->Secret, true);
  if (!entry->Lua.empty()) LuaMgr::Instance->NpcDoLua(nullptr, entry->Lua);
}

void SchoolScheduleMgr::checkYear() {
  // Y changes only when the first entry of the new year happens. Until then each step sets the
  // index to 0 again, where it stays anyway because nothing has been passed.
  if (World::Instance->YearCount != sldata->Y) YearCheckIdx = 0;
  for (; YearCheckIdx < SortedYearSche.Count(); ++YearCheckIdx) {
    Ref<YearScheData> entry = SortedYearSche[YearCheckIdx];
    if (!isDue(World::Instance->YearDayCount, entry->YearDay, entry->Sec)) return;
    happen(entry);
  }
}

void SchoolScheduleMgr::happen(YearScheData* entry) {
  // The set must be emptied before Add below, or last year's numbers would keep this year's
  // entries from happening. Setting Y also stops checkYear from rewinding.
  if (World::Instance->YearCount != sldata->Y) {
    sldata->Y = World::Instance->YearCount;
    sldata->YFinish = Set<int>::make();
  }
  // An entry without an event is still marked as done.
  if (sldata->YFinish.Add(entry->Id) && entry->Event > 0) GameEventMgr::Instance->TriggerEvent(entry->Event);
}

void SchoolScheduleMgr::CreateSchool(int day) {
  sldata->CreateDay = day;
  sldata->N = 1;
}

bool SchoolScheduleMgr::IsSchoolScheduleFinish(int id) const { return sldata && sldata->Finish.Contains(id); }

void SchoolScheduleMgr::Save(SL_GAME* data) {
  LoopManager::Save(data);
  data->Sche = sldata;
}

void SchoolScheduleMgr::Load(SL_GAME* data) {
  LoopManager::Load(data);
  sldata = data->Sche;
}

void SchoolScheduleMgr::AfterLoad(SL_GAME* data) {
  LoopManager::AfterLoad(data);
  if (sldata) return;
  sldata = new SaveLoad::SL_SchoolSche;
  // A save without this record does not tell the founding day, so day 0 is taken: on day 40,
  // entries up to Day 39 are all due.
  if (SchoolMgr::Instance->Created) CreateSchool(0);
}

}  // namespace Tolvaran

#include "world/schools/school_schedule_mgr.inc"
