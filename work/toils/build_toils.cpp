/*
 * Lets an NPC build, repair, set up and take down buildings, and make items at a building with a
 * production queue. Entering prepares the NPC or the building, each step turns time into work, and
 * leaving settles what follows: experience, accidents and the state in which the building is left.
 * Most toils add their work up in Workload, from which leaving reckons the experience, so work
 * that is broken off pays too. Making items always serves the first task of the queue: its chances
 * are reckoned, the queue is worked on, and the progress it returns leads to success, failure or
 * another step. Leaving relies on m_bDid to tell finished work from abandoned work.
 */
#include "work/toils/build_toils.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/making_data.h"
#include "defs/thing_def.h"
#include "fight/fabao_event_mgr.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "practice/formula_defs.h"
#include "practice/npc_practice.h"
#include "practice/obsession_ids.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/messages/message_ids.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_produce.h"
#include "things/enums/damage_source.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/gone.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

// A missing thing gives an empty name, so a description can be asked for when the target is gone.
static Str about(const char* text, Thing* thing) {
  return formatText(TFMgr::Get(text), thing ? thing->GetName() : Str());
}
static float weather(g_emMapProperty p) { return World::SafeGetWeatherProperty(p); }
// Picked anew at each call, so the animation may change whenever betterJob() plays it again.
static Str chisel() { return World::RandomRate(0.5f) ? "CutStone" : "wakeng"; }

// The work for the whole building, scaled by its material: 200 with a rate of 1.5 makes 300. It is
// 1 if the building has no recipe, so repairing can divide by it.
static float workOf(BuildingThing* building) {
  auto made = building->def->Building->BeMade.get();
  float work = made ? made->WorkToMake : 1;
  auto stuff = building->StuffDef ? building->StuffDef->Item.get() : nullptr;
  return stuff && stuff->BeMaterial ? work * stuff->BeMaterial->WorktoBuildRate : work;
}

// --- What construction has in common ---

float ToilConstruction::rate() const {
  // The map's bonus is added to the NPC's speed before the efficiency applies: (1 + 0.2) * 0.5 =
  // 0.6 work per second.
  float speed = npc->GetPropertySecond(u"ConstructionSpeed"_hash) + weather(g_emMapProperty::ConstructionSpeed);
  return npc->GetWorkEfficiency(Job) * speed;
}

// Tells whether the caller should break off for a more urgent job, one with a lower
// BehavioursSort: a 3 interrupts a 5. It isn't asked before a keeptime of 48, and then at most
// every 5 s.
bool ToilConstruction::betterJob(KStateQUnit* unit) {
  float now = World::Instance->get_TolSecond();
  if (unit->keeptime <= 48 || now - newjobT < 5) return false;
  // Set before the search, so that a search without result also waits for its next turn.
  newjobT = now;
  auto job = npc->JobEngine->TryFindJob();
  if (job && job->BehavioursSort < Job->BehavioursSort) return true;
  if (Str animation = get_ToilAnimation(); !animation.empty()) npc->PlayAnimation(animation);
  return false;
}

// Runs whether the work was finished or broken off. The experience follows from the Workload, so a
// short spell of work earns little.
void ToilConstruction::OnLeaveToil(KStateQUnit*) {
  if (World::RandomRate(npc->GetProperty("ConstructInjuredChance"))) Job->RandomDamage();
  npc->PropertyMgr->SkillData->AddSkillExp(g_emNpcSkillType::Building,
                                           Workload * npc->GetProperty("WorkKindEXPContent_Build"));
  Job->DoLoveJob();
}

// --- Building ---

Str ToilBuild::get_ToilAnimation() const {
  bool fills = target && target->def->Building && !target->def->Building->FillTarrain.empty();
  return fills ? "wakeng" : chisel();
}
Str ToilBuild::GetDesc() { return about("建造:{0}", target); }
void ToilBuild::OnNpcStoryTrigger() { NpcMgr::Instance->TriggerNpcStory("Build", npc, nullptr, target->GetName()); }

void ToilBuild::OnEnterToil(KStateQUnit*) {
  auto state = target->get_BuildingState();
  // A change of material has states of its own; setting Building here would turn it into ordinary
  // building.
  bool change = state == g_emBuildingState::WaitChangeMats || state == g_emBuildingState::ChangeMats;
  target->ChangeState(change ? g_emBuildingState::ChangeMats : g_emBuildingState::Building);
  npc->Face2Pos(target->get_ViewPos());
}

void ToilBuild::OnStepToil(float dt, KStateQUnit* unit) {
  if (restsUnbuilt(*target) || betterJob(unit)) return end(unit, false);
  float work = rate() * RuntimeVar::get_Var()->BuildSpeedScale;
  Workload += work * dt;
  SetProgress(target->BuildPercentage);
  // The progress shown is the one before this step's work. Build() returns true once the building
  // is complete.
  if (!target->Build(work, dt, 1)) return;
  end(unit, true);
  // This accident comes on top of the one rolled on leaving, and both rolls must hit: chances of
  // 0.8 and 0.05 give 0.8 * 0.25 = 0.2.
  if (World::RandomRate(npc->GetPropertySecond(u"ConstructSuccessChance"_hash)) &&
      World::RandomRate(npc->GetPropertySecond(u"ConstructInjuredChance"_hash) * 5))
    Job->RandomDamage();
}

void ToilBuild::OnLeaveToil(KStateQUnit* unit) {
  ToilConstruction::OnLeaveToil(unit);
  // Unfinished work goes back to its waiting state, so that it can be taken up again; a building
  // in another state is left as it is.
  if (target->get_BuildingState() == g_emBuildingState::Building) target->ChangeState(g_emBuildingState::WaitBuild);
  if (target->get_BuildingState() == g_emBuildingState::ChangeMats)
    target->ChangeState(g_emBuildingState::WaitChangeMats);
}

// --- Repairing ---

Str ToilFixBuilding::GetDesc() { return about("维修:{0}", target); }

void ToilFixBuilding::OnStepToil(float dt, KStateQUnit* unit) {
  float work = rate() * dt, most = target->get_MaxHp();
  Workload += work;
  // Health returns in proportion to the work of building: 2 of 200 on a building with 1000 health
  // restores 10. Repairing half the health thus takes half that work.
  target->AddHealth(work / workOf(target) * most, g_emDamageSource::Fix);
  SetProgress(target->Hp / most);
  if (target->Hp < most) return;
  end(unit, true);
  // The traces of fire go only when the health is full again.
  target->Charred = false;
  if (target->View) target->View->ResetColor();
}

// --- Setting up what was moved ---

Str ToilSetupBuilding::get_ToilAnimation() const { return chisel(); }
Str ToilSetupBuilding::GetDesc() { return about("安装建筑:{0}", target); }

void ToilSetupBuilding::OnAfterLoad(SL_Toil* data) {
  ToilConstruction::OnAfterLoad(data);
  // A running toil doesn't enter again after loading, so the animation that OnEnterToil() made has
  // to be made here.
  if (State == g_emJobToilState::Runing && target && target->View) target->View->CreateBuildAni();
}

void ToilSetupBuilding::OnEnterToil(KStateQUnit*) {
  if (!target) return;
  if (target->View) target->View->CreateBuildAni();
  npc->Face2Pos(target->get_ViewPos());
}

void ToilSetupBuilding::OnStepToil(float dt, KStateQUnit* unit) {
  if (!target || !target->IsValid || betterJob(unit)) return end(unit, false);
  Workload += rate() * dt;
  // It takes 5 s at a rate of 1 and 2.5 s at a rate of 2. The size of the building doesn't matter.
  spend(unit, 5 / rate());
  if (target->View) target->View->UpdateBuildAnis(Progress);
}

void ToilSetupBuilding::OnLeaveToil(KStateQUnit* unit) {
  ToilConstruction::OnLeaveToil(unit);
  if (!target || !target->View) return;
  // Set back to the start before it is taken away, however far the work had come.
  target->View->UpdateBuildAnis(0);
  target->View->DestoruAni();
}

// --- Taking down ---

Str ToilDismantle::GetDesc() { return about("拆除:{0}", target); }
void ToilDismantle::OnEnterToil(KStateQUnit*) { npc->Face2Pos(target->get_ViewPos(), true); }

void ToilDismantle::OnStepToil(float, KStateQUnit* unit) {
  auto made = target->def->Building->BeMade.get();
  float speed = npc->GetWorkEfficiency(Job) * npc->GetPropertySecond(u"BuildingRemoveSpeed"_hash);
  // Never longer than 30 s: a WorkToMake of 100 at speed 4 takes 25 s, one of 200 would take 50
  // and is cut to 30. Buildings without a recipe take the full 30.
  float seconds = made ? std::min(30.f, made->WorkToMake / speed) : 30;
  // The exchange isn't reached before half the time is over, and then lets the story through once.
  if (unit->keeptime > seconds / 2 && !std::exchange(fristtalk, true))
    TongLingMgr::storyIfSpirit("JGRuin", target, npc);
  spend(unit, seconds);
}

void ToilDismantle::OnLeaveToil(KStateQUnit*) {
  // The building comes down on leaving, when no further step needs it, and only if the work was
  // done; broken-off work leaves it standing.
  if (m_bDid) target->DoDismantle();
}

// --- Making items ---

using Produce = g_emProduceKind;
using Property = g_emMapProperty;

// What tells one craft from another as far as a table can hold it. A null speed means a factor of
// 1, and None means that the weather has no say.
struct Craft {
  Produce kind;
  const char* key;
  const char* story;
  const char* desc;
  const char* speed;       // property of the maker
  Property weatherSpeed;   // of the map
  const char* experience;  // property; null: none
};
static const Craft crafts[] = {
    {Produce::Cooking, "cooking", "Cooking", "烹饪", "CookingSpeed", Property::CookingSpeed, "WorkKindEXPContent_Cook"},
    {Produce::Smithing, "smithing", "Smithing", "锻造", "SmithingSpeed", Property::SmithingSpeed,
     "WorkKindEXPContent_Make"},
    {Produce::Handwork, "handwork", "Handwork", "手工制作", "HandworkSpeed", Property::HandworkSpeed,
     "WorkKindEXPContent_Make"},
    {Produce::Sew, "sew", "Sew", "裁缝", "TailoringSpeed", Property::TailoringSpeed, "WorkKindEXPContent_Make"},
    {Produce::StoneWork, "stonework", "StoneWork", "切石", "StoneWorkSpeed", Property::StoneWorkSpeed,
     "WorkKindEXPContent_StoneProcessing"},
    {Produce::DrugProduct, "drugproduct", "DrugProduct", "制药", "DrugProductSpeed", Property::None,
     "WorkKindEXPContent_Pharmacy"},
    {Produce::CutWood, "cutwood", "CutWood", "做东西", "CuttingSpeed", Property::CuttingSpeed, nullptr},
    {Produce::RefiningDan, "refiningdan", "RefiningDan", "炼丹", "DanMake_Speed", Property::DanMake_Speed, nullptr},
    {Produce::Sacrifice, "sacrifice", "Sacrifice", "做东西", nullptr, Property::None, nullptr},
    {Produce::Refining, "refining", "Refining", "做东西", nullptr, Property::FabaoMake_SpeedAddV, nullptr},
};
// A kind without a row gets an empty one instead of null, so callers needn't check. The rows are
// static, so the reference stays valid.
static const Craft& craft(Produce kind) {
  static const Craft none{Produce::None, "", "", "做东西", nullptr, Property::None, nullptr};
  for (auto& craft : crafts)
    if (craft.kind == kind) return craft;
  return none;
}

Str ToilMakeItem::GetDesc() { return TFMgr::Get(craft(kind).desc); }
Str ToilMakeItem::GetToilKey() { return craft(kind).key; }

void ToilMakeItem::NpcStory(const char* outcome, const Str& text) {
  // The outcome is appended to the craft's story name, as in "CookingFailed" or "SewSucceed"; an
  // empty one names the story of the work itself.
  NpcMgr::Instance->TriggerNpcStory(Str(craft(kind).story) + outcome, npc, nullptr, text);
}

void ToilMakeItem::OnNpcStoryTrigger() {
  auto queue = target->ProduceMachine.get();
  if (queue && queue->GetTaskCount() > 0) NpcStory("", queue->GetTask(0)->get_thingDef()->get_ThingName());
}

void ToilMakeItem::OnEnterToil(KStateQUnit*) {
  auto queue = target->ProduceMachine.get();
  // Only these two crafts cost ling at the start, and only if a task is waiting.
  if ((kind != Produce::RefiningDan && kind != Produce::Refining) || !queue || queue->GetTaskCount() < 1) return;
  ThingDef* made = queue->GetTask(0)->get_thingDef();
  Target = made->Name;
  // The price grows with the cube of the rate above 5: a rate of 8 costs 200 * 27 = 5400. The
  // maximum keeps it at 200 for a rate of 6 or less, where the cube could otherwise turn negative.
  npc->AddLing(-200 * std::pow(float(std::max(made->Rate - 5, 1)), 3.f));
  npc->PlayAnimation(kind == Produce::RefiningDan ? "chuangong1" : "dazuo");
}

float ToilMakeItem::speedFactor() const {
  auto& work = craft(kind);
  if (kind == Produce::Refining) {
    // Refining has no speed property in its row and goes by skill instead: level 10 gives 1.2
    // before the bonuses.
    int level = npc->PropertyMgr->SkillData->GetSkillLevel(g_emNpcSkillType::Manual);
    return 1 + 0.02f * float(level) + npc->GetPropertySecond(u"FabaoMake_SpeedAddV"_hash) + weather(work.weatherSpeed);
  }
  if (!work.speed) return 1;
  float speed = npc->GetPropertySecond(work.speed);
  if (work.weatherSpeed != Property::None) speed += weather(work.weatherSpeed);
  if (kind == Produce::RefiningDan) speed += npc->GetPropertySecond(u"DanMake_SpeedAddV"_hash);
  return speed;
}

// Tasks from the stove's own menu name no recipe.
static DanFormulaDef* recipeOf(BuildingProduceData* task) {
  auto& lore = *PracticeMgr::Instance;
  if (!task->Param.empty()) return lore.GetDanFormulaDef(task->Param);
  for (auto& [name, recipe] : PracticeMgr::sDanFormulaDefs)
    if (recipe->ItemName == task->get_thingDef()->Name) return lore.GetDanFormulaDef(name);
  // Without a recipe the pill can still be made; chances() then adds nothing for it.
  return nullptr;
}

ToilMakeItem::Chances ToilMakeItem::chances(BuildingProduceData* task) const {
  Chances found;
  float luck = GameDefine::BuildingFengshui2Success.get(target->get_FengShui());
  if (kind == Produce::Cooking) found.success = npc->GetPropertySecond(u"CookingSuccessChance"_hash) + luck;
  if (kind == Produce::RefiningDan) {
    // Indexed by the result of CheckElementRelation(), so the rows must keep the order of that
    // enum. The first number is added to the success, the second multiplies the yield.
    static const Chances byElement[] = {{0, 1}, {0.1f, 1.2f}, {0.2f, 1.5f}, {-0.2f, 0.5f}};
    auto& match =
        byElement[int(GameDefine::CheckElementRelation(task->get_thingDef()->ElementKind, target->get_ElementKind()))];
    DanFormulaDef* recipe = recipeOf(task);
    auto var = RuntimeVar::get_Var();
    found.success = npc->GetPropertySecond(u"DanMake_SuccessRate"_hash) +
                    npc->GetPropertySecond(u"DanMake_SuccessRateAddV"_hash) + luck;
    found.yield = npc->GetPropertySecond(u"DanMake_Yield"_hash) + npc->GetPropertySecond(u"DanMake_YieldAddP"_hash) +
                  weather(Property::DanMake_YieldAddP);
    found.success += (recipe ? recipe->SuccessRate : 0) + match.success;
    // Capped before the general fail rate is taken off: 1.3 becomes 1, and a fail rate of 0.1
    // leaves 0.9. Skill beyond 1 therefore can't make up for it.
    found.success = std::min(found.success, 1.f) - var->RefineDanFailRate;
    found.yield *= match.yield * var->RefineDanProduceScale;
  }
  return found;
}

void ToilMakeItem::OnStepToil(float dt, KStateQUnit* unit) {
  if (betterJob(unit)) return end(unit, false);
  float pace = 1 + GameDefine::BuildingFengshui2Efficiency.get(target->get_FengShui());
  float work = npc->GetWorkEfficiency(Job) * speedFactor() * pace * dt;
  Workload += work;
  auto queue = target->ProduceMachine.get();
  if (!queue || queue->GetTaskCount() < 1) return end(unit, false);
  // Held by a Ref because the task is still read after Making(), which may have finished with it.
  Ref<BuildingProduceData> task = queue->GetTask(0);
  auto [success, yield] = chances(task);
  List<Ref<ItemThing>> items;
  // Making() fills items and returns the progress: 1 or more when the task is done, -1 when it has
  // failed.
  float progress = queue->Making(work, npc, kind, items, success, yield);
  SetProgress(progress);
  // The work still to do over the present pace. At a progress of 0.25 with 50 done, 150 are left;
  // at 2 per step of 0.5 s that takes 37.5 s. The conditions keep both divisors above zero.
  if (progress > 0 && progress < 1 && work > 0) secondsLeft = (1 / progress - 1) * task->value * dt / work;
  auto practice = npc->get_Practice();
  if (kind == Produce::RefiningDan)
    FabaoEventMgr::SetNpcFabaoActive(npc, FabaoEvenType::RefiningDan, 1, int(npc->get_Sex()), npc->get_Age(),
                                     npc->RaceDefName, practice->get_GongStateLevel(), progress >= 1, dt);
  // Both ways of ending leave their mark on the mind, pride or despair, while a step in between
  // leaves none.
  if ((kind == Produce::RefiningDan || kind == Produce::Refining) && (progress >= 1 || progress == -1))
    practice->AddObsessionMindValue(progress >= 1 ? ObsessionId::Pride : ObsessionId::Despair, 1);
  if (progress >= 1) {
    succeeded(items, task->get_thingDef()->get_ThingName());
    end(unit, true);
  } else if (progress == -1) {
    if (target->View) target->View->OnWorkFinished(false);
    NpcStory("Failed", task->get_thingDef()->get_ThingName());
    failed(*task);
    // The toil ends with true after a failure as well, because the task is over either way.
    end(unit, true);
  }
}

void ToilMakeItem::succeeded(const List<Ref<ItemThing>>& items, const Str& name) {
  if (kind == Produce::Refining && !items.empty()) {
    items[0]->Author = npc->GetName();
    PlayerNews::message(MessageId::TreasureRefined, npc, items[0]->GetName(), items[0]->Key, 0);
    if (items[0]->get_IsFabaoEmbryo()) AchievementMgr::unlock(AchievementId::PromisingStart);
  }
  if (kind == Produce::RefiningDan) PlayerNews::message(MessageId::ElixirMade, npc, {}, 0, 0);
  NpcStory("Succeed", name);
  if (target->View) target->View->OnWorkFinished(true);
  // The last value tells listeners the outcome: 1 here, 0 from dropFailure().
  EventMgr::Instance->EventTrigger(g_emEvent::MakeItemFinish, npc, {int(kind), items, 1});
}

void ToilMakeItem::dropFailure(const Str& item, const Str& stuff, int count) {
  auto dropped = npc->get_map()->DropItems(item, stuff, count, target->Key);
  for (auto& piece : dropped) {
    piece->Author = npc->GetName();
    // Spoiled food keeps none of its ling.
    if (kind == Produce::Cooking) piece->AddLing(-piece->get_LingV());
  }
  EventMgr::Instance->EventTrigger(g_emEvent::MakeItemFinish, npc, {int(kind), dropped, 0});
}

static Str materialsOf(const BuildingProduceData& task) {
  List<Str> names;
  for (auto& package : task.Items) {
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, package->name());
    const Str name = def ? def->get_ThingName() : Str();
    // Items without a known definition have no name and are passed over.
    if (!name.empty() && !names.Contains(name)) names.Add(name);  // it may have lain in two places
  }
  return listNames(names);
}

// Each craft fails in its own way: a spoiled meal and a fire at the stove, useless pills with some
// experience as consolation, or, in refining, no more than the news that the materials are lost.
void ToilMakeItem::failed(const BuildingProduceData& task) {
  if (kind == Produce::Cooking) {
    dropFailure("Item_HorribleMeal", task.StuffDef ? task.StuffDef->Name : Str(), 1);
    npc->get_map()->Spread->AddFireAtKey(target->Key, 1, true);
  } else if (kind == Produce::RefiningDan) {
    npc->get_Practice()->AddTreeExp(50);
    Str pill = "Item_Dan_Fail" + std::to_string(World::RandomRange(0, 5) + 1);
    dropFailure(pill, {}, World::RandomRange(1, 6));
    PlayerNews::makingFailed(MessageId::ElixirMade, npc, materialsOf(task));
  } else if (kind == Produce::Refining) {
    PlayerNews::makingFailed(MessageId::TreasureRefined, npc, materialsOf(task));
  }
}

void ToilMakeItem::OnLeaveToil(KStateQUnit*) {
  npc->JumpOutFromBuilding(false);
  if (kind == Produce::Smithing && World::RandomRate(npc->GetProperty("SmithingInjuredChance"))) Job->RandomDamage();
  if (World::RandomRate(0.1f)) ThingMgr::Instance->AddDust(target->Key);
  using Skill = g_emNpcSkillType;
  // Crafts other than cooking and medicine train the manual skill, as far as their row names an
  // experience property.
  auto skill = kind == Produce::Cooking       ? Skill::Cooking
               : kind == Produce::DrugProduct ? Skill::Medicine
                                              : Skill::Manual;
  if (auto experience = craft(kind).experience)
    npc->PropertyMgr->SkillData->AddSkillExp(skill, Workload * npc->GetProperty(experience));
  // The row of refining names no property, so its Workload counts in full here.
  if (kind == Produce::Refining) npc->PropertyMgr->SkillData->AddSkillExp(skill, Workload);
  if (kind == Produce::RefiningDan) AchievementMgr::count(g_emAchievementCountKind::Dan_Count);
  // Finished and failed tasks have already told the view in OnStepToil(); this is for work that
  // was broken off.
  if (!m_bDid && (kind == Produce::RefiningDan || kind == Produce::Refining) && target->View)
    target->View->OnWorkFinished(false);
  Job->DoLoveJob();
}

}  // namespace Tolvaran

#include "work/toils/build_toils.inc"
