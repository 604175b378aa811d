// The sect: fame, what it knows, its relations, and what other sects are up to.
#include "core/log/log.h"
#include "debug/commands/command_menu.h"
#include "game/world.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "world/enums/school_score_type.h"
#include "world/outer/places_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/people/people_ids.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/schools/school_power.h"

namespace Tolvaran {

namespace {

constexpr int Neighbour = 2;  // the sect that the trips and meetings are about
// The scheduler takes this number as it is. Only an ID that someone types in is looked up in
// m_mapEvents first, by scheduleEvent.
constexpr int MeetingOfSects = 20028;

// Instance is fetched whenever a command runs and isn't kept from the time the menu is built, so
// the commands below work on whichever object it points to at that moment.
SchoolMgr& sect() { return *SchoolMgr::Instance; }
SchoolGlobleMgr& sects() { return *SchoolGlobleMgr::Instance; }

void addFame(CommandMenu& menu) {
  using Kind = g_emSchoolScoreType;
  // The braces form an initializer_list, so the tuples must all have one type. A plain 100 instead
  // of 100.f would make one of them a tuple with an int, and the list would no longer compile. The
  // lambda copies kind and value because it runs long after this loop has ended.
  for (auto [name, kind, value] :
       {std::tuple("基础声望+100", Kind::Base, 100.f), std::tuple("基础声望+500", Kind::Base, 500.f),
        std::tuple("基础声望+1000", Kind::Base, 1000.f), std::tuple("恶名+100", Kind::Bad, 100.f),
        std::tuple("善名+100", Kind::Good, 100.f)})
    menu.add(name, [kind = kind, value = value] { sect().AddScore(kind, value); });
}

// --- What the sect knows

void learnAllGongs() {
  for (auto& name : PracticeMgr::Instance->GetAllGongName()) sect().UnLockGong(name, true);
}

void learnNewGongs() {
  for (int i = 0; i < 10; ++i) sect().UnLockGong(PracticeMgr::Instance->RGongMgr->Random()->Name);
}

// The value is an amount to add, not a level to reach: running the command for 10 twice asks for
// 20 in all.
void addRelations(float value) {
  for (int id : SchoolGlobleMgr::m_mapSchoools.Keys()) sect().AddSchoolRelation(id, value);
}

// --- Happenings, a second from now

void schedule(int event, int param1, int param2 = 0, int param3 = 0, const Str& text = {}) {
  // Each call fills a new record, so two scheduled events don't share their parameters.
  auto data = make<EventSaveData>();
  data->param1 = param1;
  data->param2 = param2;
  data->param3 = param3;
  data->txt = text;
  // AddEvent gets a point in time, not a delay: asked for at second 500, the event is set for
  // second 501.
  GameEventMgr::Instance->AddEvent(event, World::Instance->get_TolSecond() + 1, data);
}

void scheduleEvent(int id) {
  // An ID without a definition is dropped silently, and nothing is scheduled.
  if (!GameEventMgr::m_mapEvents.ContainsKey(id)) return;
  // The two draws are independent of each other, so both numbers can be the same.
  int first = World::RandomRange(1, 12), second = World::RandomRange(1, 12);
  schedule(id, first, second, World::RandomRate(0.5f));
}

void sendElder() {
  // The elder returned here only serves as a test. The one who travels is drawn separately below.
  if (!sects().GetSchoolPower(Neighbour)->RandomElder()) return;
  int level = int(g_emGongStageLevel::God2);
  auto elder = sects().GetRandomSchoolNpcIndex(Neighbour, 1, level, level, {}, 0, true);
  // An empty draw adds no secret, and the test must come first because elder[0] is read in the
  // call. This secret carries the index and no name, while the one in sendDisciple carries 0 and
  // the name.
  if (!elder.empty())
    MapStoryMgr::Instance->AddSecret(SecretId::ElderAbroad, false, {}, Neighbour, elder[0], {}, {}, elder);
}

void sendDisciple() {
  auto disciple = sects().GetRandomSchoolNpcIndex(Neighbour, 1, 0, 0, {}, 0, true);
  // This has to come before disciple[0] is read for the name.
  if (disciple.empty()) return;
  Str name = JianghuMgr::Instance->GetJHNpcName(disciple[0]);
  MapStoryMgr::Instance->AddSecret(SecretId::Tracked, false, {}, Neighbour, 0, name, {}, disciple);
}

void considerHappenings(int cycles) {
  // All the cycles run within one command, and the loop itself doesn't move the clock between
  // them.
  for (int i = 0; i < cycles; ++i) GameEventMgr::Instance->CheckSchoolEvent(true);
}

}  // namespace

CommandMenu schoolCommands() {
  CommandMenu menu("门派");
  addFame(menu);
  menu.add("解锁风水系统", [] { World::Instance->OpenFengshui(); });
  menu.add("解锁修炼系统", [] { sect().UnLockGong("Gong_4_None", true); });
  menu.add("解锁所有功法", learnAllGongs);
  menu.add("解锁10个随机功法", learnNewGongs);
  menu.add("解锁所有地点", [] { PlacesMgr::Instance->UnlockAll(); });
  menu.add("摧毁", [] { World::Instance->Newborn = 5; });
  menu.add("刷新分堂数据", [] { sect().UpdateSchoolPower(); });
  menu.add("加所有门派好感", [] { addRelations(10); });
  menu.add("加满所有门派好感", [] { addRelations(1200); });
  menu.ask("门派事件", "输入ID", scheduleEvent);
  menu.add("长老出行", sendElder);
  menu.add("弟子出行", sendDisciple);
  menu.add("随机事件测试", [] { schedule(MeetingOfSects, Neighbour, 0, 0, TFMgr::Get("门派啊啊")); });
  menu.add("随机发生时间1周期", [] { considerHappenings(1); });
  menu.add("随机发生时间100周期", [] { considerHappenings(100); });
  // This is the event of the test above, but with 3 and -1 instead of Neighbour and 0, and without
  // a text.
  menu.add("对玩家社交事件", [] { schedule(MeetingOfSects, 3, -1); });
  menu.add("所有门派实力", [] { KLog::Dbg("{0}", sects().DebugShowSchoolPower()); });
  return menu;
}

}  // namespace Tolvaran
