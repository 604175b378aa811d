// Wounds, levels, life and death; skills, flight and stories.
#include "core/log/log.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/target_parts.h"
#include "debug/test_manager.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_skill_type.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "game/world.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/property_mgr.h"
#include "practice/enums/body_part_kind.h"
#include "practice/npc_practice.h"
#include "story/events/map_story_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/framework/anim_hud_mgr.h"
#include "view/things/item_view.h"
#include "work/job_npc_engine.h"
#include "work/jobs/break_jobs.h"
#include "work/jobs/job_base.h"
#include "work/orders/command.h"
#include "work/orders/give.h"

namespace Tolvaran {

namespace {

constexpr const char* Cause = "GM命令";

NpcBodyData& bodyOf(Npc& npc) { return *npc.PropertyMgr->BodyData; }

// The lambda copies the pointers, not the characters. Pass string literals, or text that lives as
// long as the menu. The same goes for cut.
void hurt(CommandMenu& menu, const char* name, const char* part, const char* injury, float severity) {
  menu.on<Npc>(name, [=](Npc& npc) { bodyOf(npc).AddDamage(part, injury, severity); });
}

void cut(CommandMenu& menu, const char* name, const char* part) {
  menu.on<Npc>(name, [part](Npc& npc) { bodyOf(npc).CutPart(part); });
}

void possess(Npc& npc) {
  constexpr int Days = 3;
  // The job under way is broken off before the new command is given, so that the NPC isn't still
  // busy with it.
  if (auto job = npc.JobEngine->get_CurJob()) job->InterruptJob("IamDemon", true);
  // giveOnce can come back with nothing, and then no days are set.
  if (auto command = giveOnce<CommandIamDemon>(&npc)) command->set(Param::Urgency, Days);
}

// A disciple of the way of water, with clothes for the season
void makeDisciple(Npc& npc) {
  using Label = g_emItemLable;
  auto& practice = *npc.get_Practice();
  // The order matters: first apprentice, then disciple with a gong, and only then practice.
  // practise below likewise keeps AddPractice for disciples and gives everyone else AddZhuJi.
  practice.Apprentice();
  practice.Up2Disciple("Gong_1_Shui");
  practice.AddPractice(1000);
  auto season = World::Instance->Weather->GetSeason();
  // Only these two pieces are drawn with the season in mind. The weapon and the treasure below are
  // drawn without it.
  for (auto label : {Label::Clothes, Label::Trousers})
    npc.EquipItem(ItemRandomMachine::RandomItem(label, 0, 12, 0, season));
  npc.EquipItem(ItemRandomMachine::RandomItem(Label::Weapon));
  npc.EquipItem(ItemRandomMachine::RandomItem(Label::FightFabao, 5, 12, 100));
}

void practise(Npc& npc, int direction) {
  auto& practice = *npc.get_Practice();
  // The rank decides which store is changed, and by how much: for a direction of -1, a disciple
  // gets -100000 practice and anyone else -1000 through AddZhuJi.
  if (npc.Rank == g_emNpcRank::Disciple)
    practice.AddPractice(1e5f * float(direction));
  else
    practice.AddZhuJi(1e3f * float(direction));
}

// An NPC who already lingers between life and death becomes a corpse at once.
void kill(Npc& npc) { npc.get_IsLingering() ? npc.ChangeToCorpse() : bodyOf(npc).Kill(Cause); }

void killEnemies() {
  int count = 0;
  // The loop runs over a copy, because kill can turn an NPC into a corpse, and a change to NpcList
  // must not disturb the iteration.
  for (auto& npc : ThingMgr::Instance->NpcList.copy()) {
    if (npc->get_IsRealPlayerThing() || !npc->get_IsEnemyThing()) continue;
    kill(*npc);
    // This counts the NPCs that kill was called on, whether they were lingering before or not.
    ++count;
  }
  KLog::Dbg("杀了{0}个", count);
}

void end(Thing& thing) {
  // NPCs take the path through kill, so the first use may leave one lingering and a second turns
  // it into a corpse. Anything else is removed from the world directly.
  if (auto npc = as<Npc>(&thing))
    kill(*npc);
  else
    ThingMgr::Instance->RemoveThing(&thing, false, /*npcdestroy=*/true);
}

void cast(Npc& npc, const char* skill, Thing* at) {
  // The skill is added first, so that the NPC has it when CastSkill asks for it by name.
  npc.FightBody->AddSkill(skill);
  npc.CastSkill(skill, at);
}

void learnSkill(Npc& npc) { npc.FightBody->AddSkill(FightMgr::Instance->SkillTemplate->RandomNewDef(1)->Name); }

void takeOne(ItemThing& item) {
  // With nothing free the item is left alone. Otherwise one piece is split off, and only that
  // piece is removed.
  if (item.get_FreeCount() > 0) ThingMgr::Instance->RemoveThing(item.Split(1));
}

void hop(ItemThing& item) {
  // dynamic_cast gives null for a missing view as well as for one of another type, so in both
  // cases nothing happens.
  if (auto view = dynamic_cast<ItemView*>(item.View.get())) view->Jump(0.1f);
}

}  // namespace

void addBodyTests(CommandMenu& menu) {
  using Kind = g_emBodyPartKind;
  // Both commands do the same slight damage and differ only in the kind of part that may be hit.
  for (auto [name, kind] : {std::pair("随机伤害", Kind::Flesh), std::pair("随机伤害2", Kind::Any)})
    menu.on<Npc>(name, [kind = kind](Npc& npc) { bodyOf(npc).RandomDamage(0.1f, "VisceralCut", kind); });
  hurt(menu, "指定伤害", "LeftThighbone", "Infection", 0.7f);
  hurt(menu, "伤害经脉", "MainMeridian", "MeridianIncomplete", 1);
  menu.on<Npc>("打断当前任务", [](Npc& npc) { npc.JobEngine->InterruptJob("Test"); });
  menu.on<Npc>("所有属性", [](Npc& npc) { KLog::Info("{0}", PropertyMgr::Instance->GetNpcPropertyDebug(&npc)); });
  menu.on<Npc>("入魔", possess);
  menu.on<Npc>("一键升级", makeDisciple);
  menu.on<Npc>("平显动画", [](Npc& npc) {
    AnimHUDMgr::get_Instance()->AnimHUDToGameMain(npc.get_ViewPos(), "titlemove", TFMgr::Get("这有点意思"), {},
                                                  "titlemove", 0.2f);
  });
  menu.on<Npc>("修炼+", [](Npc& npc) { practise(npc, 1); });
  menu.on<Npc>("修炼-", [](Npc& npc) { practise(npc, -1); });
  menu.on<Thing>("加灵气", [](Thing& thing) { thing.AddLing(300000); });
  menu.add("一键敌人全死", killEnemies);
  menu.on<Thing>("死", end);
  // The two amounts cancel out: -0.8 followed by 0.8 brings the added consciousness back to where
  // it was.
  for (auto [name, by] : {std::pair("昏迷", -0.8f), std::pair("昏迷恢复", 0.8f)})
    menu.on<Npc>(name, [by = by](Npc& npc) {
      npc.PropertyMgr->BaseData->AddAddion(g_emNpcBasePropertyType::Consciousness, by);
    });
  menu.on<Npc>("残废", [](Npc& npc) { bodyOf(npc).BrokenPart("RightHumerus", 1); });
  hurt(menu, "火毒", "TheWholeBody", "FirebiteInside", 1);
  hurt(menu, "缺水", "TheWholeBody", "WaterDamage", 1);
  // This calls DestroySelf directly and so skips both lingering and the corpse that kill goes
  // through.
  menu.on<Npc>("消灭", [](Npc& npc) { npc.DestroySelf(); });
}

void addFightTests(CommandMenu& menu) {
  // The target is read when the command runs, so it is whatever TestManager holds by then.
  menu.on<Npc>("战斗测试2", [](Npc& npc) { cast(npc, "MisslieTest", TestManager::get_Instance()->atktarget); });
  menu.on<Npc>("加技能", learnSkill);
  menu.on<Npc>("战斗测试Self", [](Npc& npc) { cast(npc, "SkillTest1", &npc); });
  // One command serves both ways: the current state decides whether the NPC takes off or lands.
  menu.on<Npc>("飞行", [](Npc& npc) { npc.IsFlying ? npc.LeaveFlying() : npc.EnterFlying(); });
  menu.on<Npc>("增加秘籍经验", [](Npc& npc) { npc.get_Practice()->AddEsotericaExp(1000, nullptr); });
  menu.on<Npc>("增加技能经验",
               [](Npc& npc) { npc.PropertyMgr->SkillData->AddSkillExp(g_emNpcSkillType::Building, 100); });
  // Despite the similar labels, this limb gets an injury of severity 1, while the three below are
  // cut off.
  hurt(menu, "打断左手", "LeftRadiusAndUlna", "Infection", 1);
  cut(menu, "打断右手", "RightRadiusAndUlna");
  cut(menu, "打断左腿", "LeftTibia");
  cut(menu, "打断右腿", "RightTibia");
  menu.on<Npc>("给个金丹", [](Npc& npc) { npc.get_Practice()->MakeGold(1000); });
  // The story names are captured as pointers, which works because they are literals.
  for (auto [name, story] : {std::pair("故事测试", "test"), std::pair("故事测试2", "TestStory1")})
    menu.on<Npc>(name, [story = story](Npc& npc) { MapStoryMgr::Instance->TriggerStorySelection(story, &npc); });
  menu.on<ItemThing>("数量-1", takeOne);
  menu.on<ItemThing>("跳一跳", hop);
}

}  // namespace Tolvaran
