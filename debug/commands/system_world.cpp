// Ling, calendar and pace of the running world, and what it holds, written into the log or onto the map.
#include <cmath>

#include "core/log/log.h"
#include "core/text/format.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/system_parts.h"
#include "debug/test_manager.h"
#include "debug/test_scenes/lingtest.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "engine/app/time.h"
#include "fight/fight_body.h"
#include "game/game_time.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/enums/tile_map_type.h"
#include "map/grid_mgr.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "story/messages/msg_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

namespace {

World& world() { return *World::Instance; }
// The path goes through the current map each time, so the commands that use it need a world with a
// map loaded.
LingMapData& ling() { return *world().map->Ling; }

// A whole round of what usually takes many frames
void stepLingInSlices() {
  // A slice is a sixteenth of the cells divided by 15, rounded up. With 24000 cells that is 1500 /
  // 15 = 100 cells, and the loop makes 24000 / 100 = 240 calls. Rounding up keeps the slice at 1
  // or more on small maps, which the division below relies on; it needs a grid with at least one
  // cell.
  int cells = GridMgr::Inst->GridCount, slice = int(std::ceil(float(cells) * 0.0625f / 15));
  for (int i = 0; i < cells / slice; ++i) ling().UpdateLQ(0.03f, slice);
}

// --- The calendar

void setDate(int yearDay, float hour, int day) {
  int length = world().Weather->YearLength;
  // In C++ the remainder of a negative number is negative, so one year is added first. With a year
  // of 360 days, -1 becomes 359 and 360 becomes 0. This covers steps back of up to one year.
  world().SetDay((yearDay + length) % length, hour, day);
}

void addDays(int days) { setDate(world().YearDayCount + 1, world().get_DayHour(), world().DayCount + days); }

void addHour() {
  float hour = world().get_DayHour() + 1;
  // At 23.5 the new hour is 24.5, which is passed on as 0.5. nextDay then counts as 1 in the sum
  // and raises the day count by one.
  bool nextDay = hour >= 24;
  setDate(world().YearDayCount, nextDay ? hour - 24 : hour, world().DayCount + nextDay);
}

void subtractHour() {
  float hour = world().get_DayHour() - 1;
  // Going back from 0.25 gives -0.75, which becomes 23.25. The day is passed as -1 here, as in
  // SubDay, and not as a count.
  setDate(world().YearDayCount, hour < 0 ? hour + 24 : hour, -1);
}

// --- The log

void logJobs() {
  std::string text = "Npcs:\n";
  // NPCs without a job engine or without a current job get no line. The rest are gathered into one
  // text, so that the list arrives in the log as a single entry.
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (auto job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr)
      text += formatText("{0} Jobs:{1}", npc->ID, job->GetDebugLog());
  // The text goes in as an argument and not as the format, so braces in a job's own text aren't
  // taken for placeholders.
  KLog::Info("{0}", text);
}

// The suffix makes a separate name, so logTotals counts the two groups apart: three pieces with
// AtG set and two without give "Wood_G:3" and "Wood:2".
Str nameOnGround(Thing& thing, const Str& name) { return thing.AtG ? name + "_G" : name; }

// How many there are of each name
template <class Things, class Name>
void logTotals(const Things& things, Name name) {
  auto totals = Dict<Str, int>::make();
  // What is summed is the size of each stack, not the number of things: stacks of 5 and 7 with the
  // same name give 12.
  for (auto& thing : things) totals[nameOnGround(*thing, name(*thing))] += thing->Count;
  for (auto& [what, count] : totals) KLog::Dbg("{0}:{1}", what, count);
}

void logItems() {
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Item)) {
    auto item = as<ItemThing>(thing.get());
    // The placeholders are numbered and not in order: {4} is the fifth argument, the ID, though it
    // is printed third. Keep the numbers in step when adding an argument.
    KLog::Info("{0}:{1} ID:{4} Key:{2} BAG:{3}", nameOnGround(*item, item->GetName()), item->Count, item->Key,
               item->InWhoseBag, item->ID);
  }
}

// --- Marks on the map

void mark(int key, int tile) { Stage::Get().get_MapPicture()->SetTileData(g_emTileMapType::Area, key, 0, tile); }

void markObstacles() {
  constexpr int Nothing = 0, Obstacle = 223;
  // Cells that can be walked on are written too, which replaces marks left there by an earlier
  // run. The loop starts at 1, so key 0 gets no mark.
  for (int key = 1; key < GridMgr::Inst->GridCount; ++key)
    mark(key, world().map->CheckGridWalkAble(key, true) ? Nothing : Obstacle);
}

void markLivingArea() {
  // Only cells inside the scope are written. Marks elsewhere stay, including those of
  // markObstacles, which uses the same layer.
  for (int key : world().map->GetActivityScope()) mark(key, 1);
}

void fillBag(Thing& thing) {
  // Things without a FightBody are passed over silently, since the command accepts any selected
  // thing.
  if (thing.FightBody) thing.Bag->AddItem(ItemRandomMachine::RandomItem(g_emItemLable::FightFabao, 1, 1));
}

void allowMoreTalismans(Npc& npc) {
  constexpr int More = 6;
  KLog::Dbg("激活Npc更多符咒 npc.name=>{0} Pre_AddActiveFuCount=>{1}", npc.GetName(), npc.AddActiveFuCount);
  // The same 6 is passed whatever the count was before. The log lines around the call show the
  // value on either side of it.
  npc.SetAddActiveFuCount(More);
  KLog::Dbg("激活Npc更多符咒 npc.name=>{0} Post_AddActiveFuCount=>{1}", npc.GetName(), npc.AddActiveFuCount);
}

}  // namespace

void addLing(CommandMenu& menu) {
  menu.add("灵气步进1次", [] { ling().UpdateAll(true, 1); });
  menu.add("灵气分帧步进1次", stepLingInSlices);
  menu.add("保存灵气状态", [] { lingtest::Save(&ling()); });
}

void addDumps(CommandMenu& menu) {
  // The lambdas that capture this refer to the manager itself, not to the local name, so they
  // still work after this function has returned. They stay bound to the manager that existed when
  // the menu was built, while the others fetch theirs when they run.
  auto& things = *ThingMgr::Instance;
  menu.on<Thing>("阵法装填", fillBag);
  menu.add("ShowNpcJob", logJobs);
  menu.add("ShowCMDs", [] { KLog::Info("CMDS:\n{0}\n", CommandMgr::Instance->GetDebugLog()); });
  // speed is copied into each lambda, because the pairs are gone by the time a command is chosen.
  for (auto [name, speed] : {std::pair("速度X1", 1.f), std::pair("速度X5", 5.f), std::pair("速度X20", 20.f)})
    menu.add(name, [speed = speed] { Engine::Time::setScale(speed); });
  menu.add("AddNpc", [] { NpcMgr::Instance->AddNpcTest(world().map->RandomLifeArea(), world().map); });
  menu.add("ShowArea", [] {
    if (auto area = TestManager::get_Instance()->area.get()) area->Show(true, /*clean=*/true);
  });
  menu.add("显示生活区", markLivingArea);
  menu.add("显示障碍", markObstacles);
  menu.add("ShowThings", [&things] {
    logTotals(things.GetThingList(g_emThingType::Item), [](Thing& item) { return item.GetName(); });
  });
  menu.add("ShowThings2", logItems);
  // This walks everything registered by ID, not only items, and takes the name from the
  // definition. ShowThings stays with items and uses each one's own name.
  menu.add("ShowThings3", [&things] {
    logTotals(things.m_mapThingbyID.Values(), [](Thing& thing) { return thing.def->get_ThingName(); });
  });
  menu.add("显示灵气", [] { ling().UpdateRender(); });
  menu.add("GetNpcInfo", [] {
    if (auto npc = TestManager::get_Instance()->npc.get()) KLog::Info("{0}", npc->GetDebugLog());
  });
}

void addCalendar(CommandMenu& menu) {
  menu.add("AddDay", [] { addDays(1); });
  menu.add("AddDays(100天)", [] { addDays(100); });
  // On day 0 this passes -1, which setDate turns into the last day of the year.
  menu.add("SubDay", [] { setDate(world().YearDayCount - 1, world().get_DayHour(), -1); });
  menu.add("AddDayWithTol", [] {
    addDays(1);
    // AddDay leaves this total alone. Here it moves along by one day's worth of seconds.
    world().TolSecondD += DaySeconds;
  });
  menu.add("AddHour", addHour);
  menu.add("SubHour", subtractHour);
  menu.add("TTT", [] { MsgMgr::Instance->AddMsg(110); });
  menu.on<Npc>("激活Npc更多符咒", allowMoreTalismans);
}

}  // namespace Tolvaran
