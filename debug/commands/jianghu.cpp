// People of the world: who they are, where they go, and what is known of them.
#include "core/log/log.h"
#include "core/text/format.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/debug_parts.h"
#include "debug/test_manager.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "practice/enums/gong_stage_level.h"
#include "things/thing_mgr.h"
#include "ui/windows/people/wnd_jianghu_talk.h"
#include "ui/windows/regions/wnd_zhao_lan_window.h"
#include "world/outer/place_def.h"
#include "world/outer/places_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

using Level = g_emGongStageLevel;

// The sect from which bringTwo and bringMany take their people.
constexpr int FirstSect = 1;

SchoolGlobleMgr& sects() { return *SchoolGlobleMgr::Instance; }

// Puts the person on a random cell of the life area. Null passes through as null, so callers can
// hand in the result of a lookup without checking it.
Npc* bring(Npc* npc) {
  return npc ? ThingMgr::Instance->AddNpcThing(npc, World::Instance->map->GetRandomInLifeArea()) : nullptr;
}

// Lists only people of a Wisdom race who don't belong to the player, each with the value of the
// flag JianghuLocaltionSeed. All lines are gathered first, so the log gets a single entry.
void logNames() {
  std::string text;
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (!npc->get_IsPlayerThing() && npc->get_Race()->RaceType == g_emNpcRaceType::Wisdom)
      text += formatText("{0}:{1}\n", npc->GetName(), npc->CheckSpecialFlag(g_emNpcSpecailFlag::JianghuLocaltionSeed));
  KLog::Dbg("{0}", text);
}

// The same sect and level twice; the last argument, 1 and then 2, is what tells the two people
// apart.
void bringTwo() {
  bring(sects().GetSchoolJianghuNpc(FirstSect, int(Level::Dan2), 1));
  bring(sects().GetSchoolJianghuNpc(FirstSect, int(Level::Dan2), 2));
}

// Asks for 15 seeds with Qi as both level arguments, where meetPeople spans None to God2. Each
// seed is then turned into a person by the overload that needs nothing else.
void bringMany() {
  for (int seed : sects().GetRandomSchoolNpcIndex(FirstSect, 15, int(Level::Qi), int(Level::Qi)))
    bring(sects().GetSchoolJianghuNpc(seed));
}

// A seed of 0 or less means that no such person was found, and nobody comes.
void bringSpecial(const Str& name) {
  if (int seed = sects().FindJHNpcByTemplateName(name); seed > 0) bring(sects().GetSchoolJianghuNpc(seed));
}

void tryTalk() {
  // Checked before the question is put, so that the dialog doesn't open without a conversation to
  // send the text to. HasInstance comes first, so get_Instance is called only for a window that
  // exists.
  if (!Wnd_JianghuTalk::get_HasInstance() || !Wnd_JianghuTalk::get_Instance()->get_isShowing()) return;
  CommandMenu::askFor("谈话测试", [](const Str& text) { Wnd_JianghuTalk::get_Instance()->Test(text); });
}

// A thousand draws in one log entry, enough to see how often each place turns up. Every line holds
// the place's key and its display name, joined by a hyphen.
void logPlaces() {
  std::string text;
  auto& places = *PlacesMgr::Instance;
  for (int i = 0; i < 1000; ++i) {
    Str name = places.RandomPlaceNpcOut({});
    text += formatText("{0}-{1}\n", name, places.GetPlaceDef(name)->DisplayName);
  }
  KLog::Dbg("{0}", text);
}

// Five rounds, each with a school and a number of people drawn anew. If the rounds drew 1, 4, 2, 2
// and 3, that would ask for 12 people in all. They only become known; nobody is brought to the
// map.
void meetPeople() {
  for (int i = 0; i < 5; ++i) {
    int school = World::RandomRange(1, 11), count = World::RandomRange(1, 5);
    for (int seed : sects().GetRandomSchoolNpcIndex(school, count, int(Level::None), int(Level::God2)))
      JianghuMgr::Instance->AddKnowNpcData(seed);
  }
}

// The ids come from the clue table itself, so clues added to it are covered without a change here.
void unlockClues() {
  for (int id : JianghuMgr::sClues.Keys()) JianghuMgr::Instance->UnLockClue(id, false);
}

}  // namespace

CommandMenu jianghuCommands() {
  CommandMenu menu("江湖");
  menu.add("输出所有人的名字", logNames);
  menu.add("灵官殿", [] { Wnd_ZhaoLanWindow::GetNpc(30, 3); });
  menu.add("刷人2", bringTwo);
  menu.add("刷人3", bringMany);
  menu.add("谈话测试", tryTalk);
  // The same call as in meetPeople, but with 10 as the third argument and for the person selected
  // on the map, who is identified by his seed.
  menu.on<Npc>("好感+10", [](Npc& npc) { JianghuMgr::Instance->AddKnowNpcData(npc.get_JiangHuSeed(), {}, 10); });
  menu.add("地点测试", logPlaces);
  menu.add("随机认识人", meetPeople);
  menu.add("解锁所有线索", unlockClues);
  menu.ask("解锁隐秘", nullptr, [](int id) { JianghuMgr::Instance->UnlockSecrect(id, false); });
  menu.ask("召唤特殊角色", nullptr, bringSpecial);
  return menu;
}

}  // namespace Tolvaran
