// Fights against the great beasts.
#include "debug/commands/command_menu.h"
#include "defs/enums/fight_camp.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/map.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "view/map/map_camera.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/toils/fight_toils.h"

namespace Tolvaran {

namespace {

Map& map() { return *World::Instance->map; }
int lowerEdge() { return map().GetRandomSideKey(g_emThingDir::Down); }

// Adds two independent entries for a beast: one runs the Lua script of its prelude, the other
// calls the beast itself. Neither checks whether the other was chosen before. The cell comes from
// a function, not a value, so that it is drawn at each call and not once when the menu is built.
void addBeast(CommandMenu& menu, const char* prelude, const char* script, const char* name, const char* race,
              int (*place)()) {
  menu.add(prelude, [script] { LuaMgr::Instance->DoString(script); });
  menu.add(name, [=] { map().CallBoss(race, place()); });
}

// The dragon of the festival fights for the player, and isn't counted among the sect's people.
void callFestivalDragon() {
  Npc* dragon = ThingMgr::Instance->AddNpc("SP_Zhulong", lowerEdge(), &map(), g_emFightCamp::Friend);
  dragon->ChangeRank(g_emNpcRank::Disciple);
  dragon->TargetMode = 2;
  // Adds the full maximum to what the dragon has already, so it doesn't enter the fight short of
  // it.
  dragon->AddLing(dragon->get_MaxLing());
  // No opponent is named; the entry for the selected person below does the same.
  dragon->FightWith(nullptr);
}

// The step is appended to the job the person is doing at the moment. Somebody without a current
// job does nothing, and the typed action is dropped.
void castSkillAction(Npc& npc, const Str& action) {
  if (auto job = npc.JobEngine->get_CurJob()) job->AddToil(new ToilSkillAction(action));
}

}  // namespace

CommandMenu giantBeastCommands() {
  CommandMenu menu("巨兽");
  // Must not capture anything: only then does the lambda convert to the plain function pointer
  // that addBeast takes.
  auto arrival = [] { return map().RandomBronGrid(); };
  addBeast(menu, "蛟龙前奏", "GameUlt.CreateDragonHole()", "蛟龙", "Boss_Long", arrival);
  addBeast(menu, "凶凤前奏", "GameUlt.CreatePhoenixPrelude()", "凶凤", "Boss_Feng", arrival);
  addBeast(menu, "烛龙前奏", "GameUlt.CreateZhulongPrelude()", "烛龙", "Boss_Zhulong", lowerEdge);
  menu.add("春节烛龙", callFestivalDragon);
  menu.on<Npc>("进入战斗状态", [](Npc& npc) { npc.FightWith(nullptr); });
  // AddLing takes a difference, so a negative amount lowers the value: with a maximum of 200, each
  // choice takes off 20. The tenth is reckoned from the maximum, not from what is left.
  menu.on<Npc>("减灵气", [](Npc& npc) { npc.AddLing(-0.1f * npc.get_MaxLing()); });
  menu.askOn<Npc>("放技能", nullptr, castSkillAction);
  menu.add("震屏", [] { MapCamera::Instance->ShakeCamera(2, 0.1f); });
  menu.add("脱离BOSS战", [] { map().BossFightEnd(); });
  return menu;
}

}  // namespace Tolvaran
