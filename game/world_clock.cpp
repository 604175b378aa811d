// Clock and calendar: time passes only through Step.
#include "core/tasks/coroutine.h"
#include "core/text/date.h"
#include "core/time/machine.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/challenge_helper.h"
#include "story/progress/challenge_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/world_warehouse.h"

namespace Tolvaran {

namespace {

constexpr float LeastPiece = 0.1f;  // the total time grows in pieces of at least this much

void raise(g_emEvent id) {
  if (EventMgr::Instance) EventMgr::Instance->EventTrigger(id, nullptr, List<Value>::make());
}

}  // namespace

void World::Start(int daycount, float h) {
  Weather->Init(map);
  SetDay(daycount, h, -1);
  Weather->temphour = h;  // the first thing the player sees is no night that flits by
  IsStart = true;
}

void World::SetDay(int daycount, float h, int curday) {
  if (curday >= 0) DayCount = curday;
  YearDayCount = Weather->YearLength > 0 ? daycount % Weather->YearLength : daycount;
  DaySecond = h / 24 * DaySeconds;
  ChangeDay();
}

void World::Step(float dt) {
  if (!IsStart || (GameMain::Instance && GameMain::Instance->DebugMode)) return;
  stepChallenge(dt);
  considerCranes();
  ++FrameCount;
  raise(g_emEvent::UpdateFrame);
  BeginSecond += dt;
  TolSecondTemp += dt;
  if (TolSecondTemp >= LeastPiece) {
    TolSecondD += TolSecondTemp;
    TolSecondTemp = 0;
  }
  DaySecond += dt;
  if (DaySecond >= DaySeconds) beginDay();
  map->Step(dt);
  Weather->Step(dt);
  Warehouse->Step(dt);
  if (Newborn > 0 && !inAdventure() && (Newborn -= dt) <= 0) {
    Newborn = 0;
    KCoroutine::StartCoroutine(NewBorn());
  }
}

void World::beginDay() {
  ++DayCount;
  if (++YearDayCount >= Weather->YearLength) {
    YearDayCount = 0;
    ++YearCount;
    Weather->beginYear();
    ChangeYear();
  }
  DaySecond = 0;
  ChangeDay();
}

// At most once a day cranes fly over the map.
void World::considerCranes() {
  if (XianHe >= DayCount || !RandomRate(0.001f)) return;
  for (int i = 0; i < 4; ++i)
    if (RandomRate(0.01f)) Stage::Get().get_MapPicture()->AddXianHe();
  XianHe = DayCount;
}

void World::stepChallenge(float dt) {
  if (CHelper) CHelper->Step(dt);
}

void World::Render(float dt) {
  if (IsStart) Weather->Update(dt);
}

// The challenges are offered to whoever has finished the first chapters of the task book, or played for long.
static bool CheckTreasureBookFinishChapter() {
  auto book = TreasureBookMgr::Instance;
  return book &&
         std::ranges::all_of(std::array{1, 2, 3, 4}, [&](int id) { return book->HasFinishedChapters.Contains(id); });
}

// For who has played half the night
static void honourNightOwls() {
  constexpr int NightOwl = 2023, FourHours = 4 * 60 * 60, LastHour = 5;
  int hour = localTime(Machine::now()).tm_hour;
  if (GameWatch::Instance()->timeSinceStartUnScale >= FourHours && hour <= LastHour) AchievementMgr::unlock(NightOwl);
}

void World::ChangeDay() {
  KongMing = false;
  raise(g_emEvent::DayChange);
  Weather->ChangeDay();
  honourNightOwls();
  if (ChallengeMgr::Instance && (DayCount > 98 || CheckTreasureBookFinishChapter()))
    ChallengeMgr::Instance->needPop = true;
  CheckFinaleAll(0);
  if (DifficultyMgr::Instance && !WorldMgr::Instance->IsLoading) DifficultyMgr::Instance->CheckDay(DayCount);
}

void World::ChangeYear() {
  AchievementMgr::check(g_emAchievementCountKind::YearChange, float(YearCount));
  if (DifficultyMgr::Instance) DifficultyMgr::Instance->CheckYear(YearCount);
}

}  // namespace Tolvaran
