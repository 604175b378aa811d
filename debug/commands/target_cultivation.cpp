// Looks, moods and modifiers, cultivation and what it brings.
#include "debug/commands/command_menu.h"
#include "debug/commands/target_parts.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

namespace {

// One amount for both users, the breakthrough command and makeImmortal, which counts on it being
// enough to fill a stage in one go.
constexpr float Plenty = 1e8f;

NpcPractice& practiceOf(Npc& npc) { return *npc.get_Practice(); }

void fillLing(Npc& npc) {
  // The maximum is raised first, because the next line reads it to decide how much to add. The
  // other way round, the NPC would be given only the old maximum.
  npc.PropertyMgr->ModifierProperty("NpcLingMaxValue", 100000);
  npc.AddLing(npc.get_MaxLing());
}

void addModifier(Npc& npc, const Str& name) {
  auto modifier = npc.AddModifier(name, 1, true);
  // AddModifier can come back with nothing, and a modifier may have no description. In both cases
  // no prompt appears.
  if (modifier && !modifier->ModifierDesc.empty()) Prompt::tell(modifier->ModifierDesc);
}

// Stage after stage, as far as it goes
void makeImmortal(Npc& npc) {
  auto& practice = practiceOf(npc);
  // These four values together stand for progress. makeImmortal compares them before and after
  // each round.
  auto state = [&] {
    return std::tuple(practice.get_CurStage(), practice.get_GongStateLevel(), practice.StageValue, practice.GodCount);
  };
  // There are two ways out: the level rises above God, which ends the loop without a prompt, or a
  // round changes nothing.
  while (practice.get_GongStateLevel() <= g_emGongStageLevel::God) {
    // A message window still showing from the round before is closed first, so that they don't
    // pile up while the loop runs.
    if (Ref dialog = Wnd_Message::Newest; dialog && dialog->get_isShowing()) dialog->Hide();
    auto before = state();
    // Practice is filled up first and the bottleneck broken after that, so each round begins by
    // completing the current stage.
    practice.AddPractice(Plenty, true);
    practice.BrokenNeck();
    // Without this check the loop would run forever for an NPC whose state no longer moves.
    if (state() == before) return Prompt::tell(TFMgr::Get("无法再进一步了。"));
  }
}

void addThoughts(Npc& animal) {
  // Other animals are left as they are, without a prompt.
  if (!animal.get_ThinkableAnimal()) return;
  // Ten rounds of four kinds ask for 40 thoughts, with the check switched off for each.
  for (int i = 0; i < 10; ++i)
    for (auto thought : {"Moonlight", "Woods", "Curious", "Fear"})
      HumanoidEvolutionMgr::Instance->AddThink(&animal, thought, true, /*needCheck=*/false);
}

void grow(PlantThing& plant, float by) {
  plant.GrowProgress += by;
  // The size is worked out again after the progress has changed, so that the plant on the map
  // keeps up with it.
  plant.UpdateSize();
}

// The step is 100 years at most and ends at the maximum age: an NPC aged 250 of 300 gets 50, one
// aged 20 gets 100.
void addAge(Npc& npc) { npc.PropertyMgr->AddAge(std::min(float(npc.get_MaxAge() - npc.get_Age()), 100.f)); }

void learnRandomly(Npc& npc) {
  auto names = PracticeMgr::Instance->GetAllGongName();
  // An empty list ends the loop before an index is drawn. Names aren't taken out after use, so the
  // four draws may hit the same gong more than once.
  for (int i = 0; i < 4 && !names.empty(); ++i)
    practiceOf(npc).RandomTree(false, names[World::RandomRange(0, names.Count())]);
}

void countAsGod(Npc& npc) {
  practiceOf(npc).AddGodCount(1);
  // The event is sent after the count has been raised, so listeners that read it see the new
  // value.
  EventMgr::Instance->EventTrigger(g_emEvent::NpcPracticeChange, &npc);
}

}  // namespace

void addCultivationTests(CommandMenu& menu) {
  menu.askOn<Npc>("播动画", nullptr, [](Npc& npc, const Str& name) { npc.PlayAnimation(name); });
  menu.askOn<Npc>("播特效", nullptr, [](Npc& npc, int id) { Stage::Get().BindEffect(id, &npc, "RotHandle", 5); });
  menu.on<Npc>("异性动作", [](Npc& npc) { npc.AddSpecialFlag(int(g_emNpcSpecailFlag::FLAG_OPPOSITESEXANI_M)); });
  menu.on<Npc>("打脸", [](Npc& npc) { npc.AddDamage("Face", "Scald2", 0.5f, false); });
  menu.on<Npc>("灵气最大值", fillLing);
  menu.on<Npc>("加一岁", [](Npc& npc) { npc.PropertyMgr->AddAge(0.5f); });
  menu.askOn<Npc>("AddModifier", nullptr, addModifier);
  menu.askOn<Npc>("DelModifier", nullptr, [](Npc& npc, const Str& name) { npc.RemoveModifier(name); });
  menu.askOn<Npc>("AddMood", nullptr, [](Npc& npc, const Str& name) { npc.AddMood(name); });
  // Moods are removed by group, so the text asked for here is a group and not the name given to
  // AddMood.
  menu.askOn<Npc>("DelMood", nullptr,
                  [](Npc& npc, const Str& group) { npc.PropertyMgr->MoodData->RemoveMoodByGroup(group); });
  // The order is the reverse of the one in makeImmortal: the bottleneck is broken first, and the
  // practice then goes to what comes after it.
  menu.on<Npc>("瓶颈突破满修为", [](Npc& npc) {
    practiceOf(npc).BrokenNeck();
    practiceOf(npc).AddPractice(Plenty, true);
  });
  menu.on<Npc>("瓶颈突破", [](Npc& npc) { practiceOf(npc).BrokenNeck(); });
  menu.on<Npc>("一键真仙", makeImmortal);
  menu.on<Npc>("解锁所有神通", [](Npc& npc) { PracticeMgr::Instance->UnLockAllMagic(&npc); });
  menu.on<Npc>("解锁所有秘宝", [](Npc& npc) { PracticeMgr::Instance->UnLockAllFabao(&npc); });
  menu.on<Npc>("解锁所有丹方", [](Npc& npc) { PracticeMgr::Instance->UnLockAllDan(&npc); });
  addRenaming(menu);
  menu.on<Npc>("满思绪碎片", addThoughts);
  menu.on<Npc>("内门伤", [](Npc& npc) { npc.AddDamage("TheWholeBody", "LingSpillsInjury", 0.3f, false); });
  addRewardMaking(menu);
  menu.askOn<Npc>("添加技能", nullptr, addSkill);
  menu.askOn<Npc>("添加情绪", nullptr, [](Npc& npc, const Str& name) { npc.AddMood(name); });
  // The number is added to the progress as it stands, so repeated use goes on from the last
  // result.
  menu.on<PlantThing>("树木生长", [](PlantThing& plant) { grow(plant, 5); });
  menu.on<PlantThing>("树木生长60", [](PlantThing& plant) { grow(plant, 60); });
  menu.on<Npc>("皮肉伤", [](Npc& npc) { npc.AddDamage("LeftHumerus", "Infection", 0.9f); });
  menu.on<Npc>("增加寿元上限", [](Npc& npc) { npc.AddMaxAge(100); });
  menu.on<Npc>("增加年龄", addAge);
  menu.on<Npc>("增加参悟值", [](Npc& npc) { practiceOf(npc).AddTreeExp(10000); });
  // Only the whole part is taken off: with 1234.7 the amount is -1234, and a fraction of 0.7 is
  // left.
  menu.on<Npc>("参悟值归零", [](Npc& npc) { practiceOf(npc).AddTreeExp(-std::trunc(practiceOf(npc).TreeExp)); });
  menu.on<Npc>("随机参悟", learnRandomly);
  menu.on<Npc>("在世仙人", countAsGod);
}

}  // namespace Tolvaran
