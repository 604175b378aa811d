// The two special ways of cultivation: tempering the body, and the cities of gods.
#include "core/log/log.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/target_parts.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "npc/enums/need_type.h"
#include "npc/mind/need_base.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "practice/body_practice.h"
#include "practice/gods/god_city_building_def.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/obsession_ids.h"
#include "practice/practice_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

// Makes a command that does nothing for people who don't follow that way.
template <class Way, class F>
auto with(Ref<Way> NpcPractice::*way, F act) {
  // `way` is a pointer to the member that holds the practice. It is looked up anew at each call,
  // so one command serves everybody. Further arguments, such as a name that was asked for, are
  // passed on to `act` behind the practice.
  return [=](Npc& npc, const auto&... rest) {
    if (Ref<Way> practice = npc.get_Practice()->*way) act(*practice, rest...);
  };
}
template <class F>
auto ofBody(F act) {
  return with(&NpcPractice::BodyPracticeData, act);
}
template <class F>
auto ofGod(F act) {
  return with(&NpcPractice::GodPracticeData, act);
}

// Updates each part before its score is logged, so that the log shows the new values.
void refreshParts(BodyPractice& body) {
  for (auto& [name, part] : body.SuperParts) {
    body.UpdateSuperPartBaseValue(part, true);
    KLog::Dbg("{0}:{1}", name, body.GetSuperPartFightScore(name));
  }
}

// SuperParts gives only the names here; the labels come from the definitions, and each is added at
// its highest level. Every name must have a definition, as the result isn't tested.
void finishParts(BodyPractice& body) {
  for (auto& name : body.SuperParts.Keys())
    for (auto& part : PracticeMgr::Instance->GetBPSuperPartDef(name)->Parts)
      for (auto& label : part->Labels) body.AddLabel(part->Name, label->Name, label->get_MaxNeedLevel());
}

// Goes by the beginning of the name, so a new item called in this way is included without a change
// here. Each is added 1000 times.
void addEssences(BodyPractice& body) {
  for (auto& name : ThingMgr::s_AllItemNames)
    if (name.sv().starts_with("Item_BodyPractice_")) body.AddQuenchingItem(name, 1000);
}

// Only sends the event and changes nothing in the practice, which is why it takes any person and
// isn't wrapped in ofGod.
void showWish(Npc& npc) {
  constexpr int Added = 0, Wish = 2;
  EventMgr::Instance->EventTrigger(g_emEvent::GodWishChanged, &npc, {Added, Wish});
}

void unlockBuildings(GodPractice& god) {
  for (auto& name : PracticeMgr::s_mapGodCityBuildingDefs.Keys()) god.UnLockBuilding(name, true);
}

void unlockGuards(GodPractice& god) {
  // This one guard is left out on purpose; all others that are defined get unlocked.
  for (auto& name : PracticeMgr::sMapGodGuardDefs.Keys())
    if (name != "GodGuard_SYSLOST") god.UnLockGodGuard(name, true, {}, true);
}

void addDivinity(CommandMenu& menu) {
  // `by = by` copies the number into the command, which runs long after the loop has ended.
  for (auto [name, by] : {std::pair("神性-", -10.f), std::pair("神性+", 10.f)})
    menu.on<Npc>(name, [by = by](Npc& npc) { npc.Needs->AddNeedValue(g_emNeedType::GodPower, by); });
  for (auto [name, by] : {std::pair("神性附加-", -10.f), std::pair("神性附加+", 10.f)})
    menu.on<Npc>(name, [by = by](Npc& npc) {
      // Changes the parameter of the need itself, not its value as the two commands above do. A
      // person without this need is left alone.
      if (auto need = npc.Needs->GetNeed(g_emNeedType::GodPower)) need->fParam += by;
    });
}

// A menu within the menu of the gods. Both commands concern the same obsession: one adds 1 to its
// value, the other raises its level. They go to the practice directly, without ofGod.
CommandMenu obsessions() {
  CommandMenu menu("执念");
  menu.on<Npc>("杀戮", [](Npc& npc) { npc.get_Practice()->AddObsessionMindValue(ObsessionId::Slaughter, 1); });
  menu.on<Npc>("杀戮升级", [](Npc& npc) { npc.get_Practice()->UpGradeObsessionMind(ObsessionId::Slaughter); });
  return menu;
}

}  // namespace

CommandMenu bodyPracticeCommands() {
  CommandMenu menu("体修");
  menu.on<Npc>("刷新所有秘体属性", ofBody(refreshParts));
  menu.on<Npc>("所有秘体激活最后一层", ofBody(finishParts));
  // askOn hands the chosen name to the command, and the wrapper passes it on as the second
  // argument.
  menu.askOn<Npc>("解锁迷体", "秘体",
                  ofBody([](BodyPractice& body, const Str& name) { body.UnLockSuperPart(name, true); }));
  menu.askOn<Npc>("获得淬炼法", "淬炼法",
                  ofBody([](BodyPractice& body, const Str& name) { body.AddQuenchingMethod(name, true); }));
  menu.on<Npc>("获得所有精华", ofBody(addEssences));
  // This and the next one work on fixed names for trying out removal, first of a single label and
  // then of a group, both on the part "Nose".
  menu.on<Npc>("标签移除测试", ofBody([](BodyPractice& body) { body.RemoveLabel("Nose", "BQLabel_Test1"); }));
  menu.on<Npc>("标签分组移除测试", ofBody([](BodyPractice& body) { body.RemoveLabelByGroup("Nose", "TestGroup"); }));
  return menu;
}

CommandMenu godPracticeCommands() {
  CommandMenu menu("神修");
  menu.on<Npc>("愿望", showWish);
  menu.on<Npc>("解锁所有建筑", ofGod(unlockBuildings));
  menu.on<Npc>("解锁所有护法", ofGod(unlockGuards));
  menu.on<Npc>("增加人数", ofGod([](GodPractice& god) { god.AddPopulation(999999); }));
  menu.on<Npc>("增加信仰", ofGod([](GodPractice& god) { god.AddFaith(1e8f); }));
  menu.on<Npc>("清楚所有建筑", ofGod([](GodPractice& god) { god.RemoveAllBuilding(); }));
  // Adds four commands at this point of the menu. They work on the person's needs, so they don't
  // depend on the practice being there.
  addDivinity(menu);
  menu.on<Npc>("心境等级+", ofGod([](GodPractice& god) { god.MindStateLevelLevelUp(); }));
  menu.on<Npc>("执念劫", ofGod([](GodPractice& god) { god.AddObsession(100); }));
  // Does the same as the command for 999999 above, with about a tenth of the number.
  menu.on<Npc>("信徒", ofGod([](GodPractice& god) { god.AddPopulation(99999); }));
  menu.on<Npc>("加一格", ofGod([](GodPractice& god) { god.AddCellWill(); }));
  menu.add(obsessions());
  return menu;
}

}  // namespace Tolvaran
