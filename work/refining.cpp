/*
 * Makes a magic treasure out of a material, or merges an attainment of the NPC into an item. The
 * job locks the item and a work space, brings the item to the building and runs ToilRefining,
 * which waits for costtime and then calls DoRefining. Merging ends there, while making goes
 * through MakeFaBao either to fail or to DoMakeFabao, whose result MakeOver hands out, at once or
 * when the player confirms it in a window. EndEvent finishes the step and resets the random
 * stream, so each way through the making has to reach it.
 */
#include "work/refining.h"

#include "assets/tf_mgr.h"
#include "core/random/grandom.h"
#include "core/state/state_queue.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/equip_data.h"
#include "defs/thing_def.h"
#include "fight/fabao_he_lian_mgr.h"
#include "fight/fight_ids.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/game_main.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/stage/building_picture.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "npc/enums/helian_kind.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/obsession_ids.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/messages/message_ids.h"
#include "story/mutations/effects.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/lesson_ids.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_data.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_by_id.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/gone.h"
#include "work/lock_tool.h"
#include "work/toils/carry_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/enums/school_data.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

namespace {

enum Order { MakeTreasure, Merge, MakeGodTreasure };

constexpr auto Stream = World::RandomType::emMakeFabao;

int manual(Npc* npc) { return npc->PropertyMgr->SkillData->GetSkillLevel(g_emNpcSkillType::Manual); }
float byMind(Npc* npc, const Dict<int, float>& table) {
  return table.get(npc->Needs->GetNeedLevel(g_emNeedType::MindState));
}
void tellStory(const char* story, Npc* npc, const Str& about) {
  NpcMgr::Instance->TriggerNpcStory(story, npc, nullptr, about);
}

}  // namespace

// --- The job ---

JobBase::Toils JobRefiningFabao::GetToilList() {
  auto order = as<CommandRefiningFabao>(CMD.get());
  auto building = as<BuildingThing>(ThingMgr::Instance->FindThingByID(CMD->get(Param::Workplace)));
  ItemThing* item = order ? thingOf<ItemThing>(order->ItemId) : nullptr;
  // An empty list leaves the job with nothing to do when the workplace or the item has gone since
  // the order was given.
  if (!building || !item) return Toils::make();
  int space = building->CheckWorkSpace();
  // Item and work space are locked before the walk, so that they are still free for this worker on
  // arrival; the item is then locked once more before it is picked up.
  Toils toils{new ToilLockThing(item, 1), new ToilLockWorkSpace(building, space),
              ToilGoto::GotoGrid(item->Key, g_emPathEndMode::Touch), new ToilLockThing(item, 1, true)};
  // An item that is already in the worker's bag needs no picking up.
  if (!Worker->Bag->ItemInBag(item)) toils.Add(new ToilPickUp(item, 1));
  toils.Add(ToilGoto::GotoThing(building, g_emPathEndMode::Touch, space));
  toils.Add(new ToilJump2Building(building, space));
  toils.Add(new ToilRefining);
  toils.Add(ToilJump2Building::Out());
  return toils;
}

void JobRefiningFabao::OnEnterJob(KStateQUnit*) {
  auto order = as<CommandRefiningFabao>(CMD.get());
  ItemThing* item = order ? thingOf<ItemThing>(order->ItemId) : nullptr;
  if (!item) return;
  // Locks on the item can be held under the negative ID of the order. They are released here,
  // before the toils lock it for the job.
  item->Lock->UnLockAllByOwner(-CMD->ID);
  if (TongLingMgr::Instance->IsJingGuai(item->ID))
    TongLingMgr::Instance->TriggerJingGuaiStory("JGBreak", item, true, Worker);
}

void JobRefiningFabao::OnLeaveJob(KStateQUnit*) {
  if (CMD) CMD->FinishCommand();
  // Whatever the worker still holds is put on the ground at his cell, so an interrupted job does
  // not leave him with it in hand.
  if (ItemThing* item = Worker->PutDownItem()) Worker->get_map()->DropItem(item, Worker->Key);
}

// --- The work ---

CommandRefiningFabao* ToilRefining::order() const { return as<CommandRefiningFabao>(Job ? Job->CMD.get() : nullptr); }

void ToilRefining::OnEnterToil(KStateQUnit* unit) {
  CommandRefiningFabao* cmd = order();
  if (!cmd) return end(unit, false);
  ItemThing* held = npc->get_ItemInHand();
  // For making, the thing in hand counts, even if its ID differs from the one in the order; the
  // ordered ID serves when the hands are empty. A merge keeps to the ordered item, whatever is
  // held.
  itemID = cmd->RefiningType == Merge || !held ? cmd->ItemId : held->ID;
  ItemThing* item = thingOf<ItemThing>(itemID);
  if (!item) return end(unit, false);
  int rate = item->get_Rate();
  // The price is paid on entering and grows with the square of the grade: grade 3 costs 3 * 3 *
  // 500 = 4500. The other two kinds of order pay nothing here.
  if (cmd->RefiningType == MakeTreasure) npc->AddLing(-rate * rate * 500);
  float speed = 1 + 0.02f * manual(npc) + npc->GetProperty("FabaoMake_SpeedAddV") +
                World::SafeGetWeatherProperty(g_emMapProperty::FabaoMake_SpeedAddV);
  // Grade 3 with a LingV of 2000 takes 240 + 20 = 260, which a Manual skill of 10 without other
  // bonuses divides by 1.2 to about 217. Grade 12 would start from 960 and is cut to 300 at that
  // speed. QuickWork replaces the result afterwards.
  costtime = std::min((80 * rate + item->get_LingV() / 100) / speed, 300.f);
  if (GameMain::Instance && GameMain::Instance->QuickWork) costtime = 40;
}

void ToilRefining::OnStepToil(float, KStateQUnit* unit) {
  // In the second half a spirit in the item and one in the building may each speak. Their flags
  // are set before the story starts and are saved, so neither speaks twice, even after loading.
  if (unit->keeptime > costtime / 2) {
    auto speak = [&](bool& told, const char* story, Thing* thing) {
      if (told || !thing || !TongLingMgr::Instance->IsJingGuai(thing->ID)) return;
      told = true;
      TongLingMgr::Instance->TriggerJingGuaiStory(story, thing, false, npc);
    };
    speak(i_fristtalk, "JGRuin", thingOf<ItemThing>(itemID));
    speak(b_fristtalk, "JGBuildingUse", npc->InBuilding);
  }
  SetProgress(costtime > 0 ? unit->keeptime / costtime : 1);
  // The step goes on while the player looks at the outcome. WaitConfirm keeps DoRefining from
  // running again in each of those steps.
  if (unit->keeptime < costtime || WaitConfirm) return;
  WaitConfirm = true;
  DoRefining(unit);
}

void ToilRefining::OnLeaveToil(KStateQUnit*) {
  // Not done means that the toil was left before costtime ran out. Breaking off a treasure costs
  // one piece of the material, if it is still there; a merge or a divine treasure loses nothing
  // here.
  if (!m_bDid) {
    npc->get_Practice()->AddObsessionMindValue(ObsessionId::Despair, 1);
    CommandRefiningFabao* cmd = order();
    ItemThing* item = thingOf<ItemThing>(itemID);
    if (item && cmd && cmd->RefiningType == MakeTreasure && !isGoneForNow(item)) {
      item->SubCount(1);
      PlayerNews::makingFailed(MessageId::TreasureRefined, npc, item->GetName());
    }
    finished(false);
  }
  PlayerNews::learn(LessonId::Treasure);
}

void ToilRefining::OnNpcStoryTrigger() {
  if (ItemThing* item = thingOf<ItemThing>(itemID)) tellStory("Refining", npc, item->GetName());
}
Str ToilRefining::GetDesc() { return TFMgr::Get("炼器中"); }

void ToilRefining::finished(bool well) {
  if (npc->InBuilding && npc->InBuilding->View) npc->InBuilding->View->OnWorkFinished(well);
}

void ToilRefining::DoRefining(KStateQUnit* unit) {
  // This is set before the outcome is known, so that OnLeaveToil does not treat a failed making as
  // one broken off and take a second piece of material.
  m_bDid = true;
  npc->get_Practice()->AddObsessionMindValue(ObsessionId::Pride, 1);
  CommandRefiningFabao* cmd = order();
  if (cmd && cmd->RefiningType == Merge) {
    Helian();
    unit->IsFinished = true;
    return;
  }
  // The step is held by a Ref because the player may confirm much later. Resetting the stream
  // undoes the SetRander in MakeFaBao; without it, later draws from this stream would go on from
  // the seeded one.
  EndEvent = [step = Ref(unit)] {
    step->IsFinished = true;
    World::SetRander(Stream, nullptr);
  };
  MakeFaBao(cmd && cmd->RefiningType == MakeGodTreasure);
}

void ToilRefining::MakeFaBao(bool godfabao) {
  // The game was saved while the player looked at it.
  if (ItemThing* made = thingOf<ItemThing>(madeID)) return MakeOver(made, nullptr, godfabao);
  Ref<ItemThing> source = thingOf<ItemThing>(itemID);
  // EndEvent is taken out of the member before it is called, so it runs only once. DoRefining has
  // set it just before.
  if (!source) return std::exchange(EndEvent, {})();
  // Grade 3 with a Manual skill of 10 gives 0.6 - 1.2 + 1.0 = 0.4, before mood and bonuses are
  // added. The sum may lie below 0 or above 1.
  float chance = 0.6f - 0.4f * source->get_Rate() + 0.1f * manual(npc) + byMind(npc, GameDefine::MindState2Refining) +
                 npc->GetProperty("FabaoMake_SuccessRateAddV");
  if (npc->HasSpecialFlag(g_emNpcSpecailFlag::FabaoFailure)) chance = 0;
  // This stands after the failure flag and so overrides it: a divine treasure or the success flag
  // gives 1 even to an NPC marked for failure.
  if (godfabao || npc->HasSpecialFlag(g_emNpcSpecailFlag::FabaoSuccess)) chance = 1;
  bool success = World::RandomRate(chance);
  PlayerNews::count(g_emAchievementCountKind::Refining_Count);
  if (success) {
    // Success was rolled before this, outside the seeded stream. The day count as seed makes the
    // stream begin alike for each making on the same day, so adding or moving a draw in
    // DoMakeFabao changes the values of those after it.
    Ref<Dwy::GRandom> random = new Dwy::GRandom(World::Instance->DayCount);
    World::SetRander(Stream, random);
    DoMakeFabao(source, order() ? order()->kind : g_emItemLable::FightFabao, godfabao);
  } else {
    fail(source);
  }
  // One piece is used up whether the making succeeds or fails. It goes last, because both branches
  // still read the source.
  source->SubCount(1);
}

void ToilRefining::fail(ItemThing* source) {
  npc->get_Practice()->AddTreeExp(30, false);
  tellStory("RefiningFailed", npc, source->GetName());
  PlayerNews::makingFailed(MessageId::TreasureRefined, npc, source->GetName());
  finished(false);
  npc->raise(g_emEvent::RefiningFinish, {nullptr, 0});
  // A failure shows no window, so the step ends here at once.
  if (EndEvent) std::exchange(EndEvent, {})();
}

ItemThing* ToilRefining::DoMakeFabao(ItemThing* source, g_emItemLable kind, bool godfabao, bool remade,
                                     ItemThing* old) {
  auto value = [&](const char* name) { return npc->GetProperty(name); };
  // Outside a building the first entry of the table counts; a rank past its end adds nothing to
  // the spread.
  int fengshui = npc->InBuilding ? int(npc->InBuilding->get_FengShui()) : 0;
  float spread = npc->PropertyMgr->get_Luck() +
                 (fengshui < GameDefine::FengShuiRefining.Count() ? GameDefine::FengShuiRefining[fengshui] : 0);
  // The draw leans upwards: a spread of 2 gives -10 to 20, and so a factor from 0.9 to 1.2, before
  // the NPC's inherit rate and mood multiply it.
  float lingfix = (World::RandomRange(-5 * spread, 10 * spread, Stream) / 100 + 1) *
                  value("FabaoMake_LingInheritRateAddV") * byMind(npc, GameDefine::MindState2RefiningRate);
  float quality =
      value("FabaoMake_QualityAddV") + value("MadeQualityAddValue") +
      value("ManufactureExpectQuality") * World::RandomRange(value("ManufactureRealQualityPercentMin"),
                                                             value("ManufactureRealQualityPercentMax"), Stream);
  // A mind state of 50 leaves the chance as it is, 100 doubles it and 0 removes it.
  float godrate = (value("FabaoMake_TwelveRateChance") +
                   World::SafeGetWeatherProperty(g_emMapProperty::FabaoMake_TwelveRateChance)) *
                  npc->Needs->GetNeedValue(g_emNeedType::MindState) / 50;
  Ref<ItemThing> item = old;
  // Remaking needs an old treasure, which is used without a check. Its ability data is cleared
  // first, since new abilities are drawn below.
  if (remade) {
    item->ClearFabaoAbilityData();
    item = ThingMgr::Instance->RemakeFabao(item, source, kind, lingfix, quality, godrate, godfabao);
  } else {
    item = ThingMgr::Instance->AddFaBao(source, kind, lingfix, quality, godrate, godfabao);
    PlayerNews::note(g_emTreasureBookCountKind::MakeItem, 1, {"FaBao"});
  }
  item->CopyFSItemData(source);
  std::optional<g_emPrestigeRank> fame;
  if (SchoolMgr::Instance) fame = SchoolMgr::Instance->PrestigeRank;
  item->SetName(ThingMgr::Instance->RandomFabaoName(source, fame));
  item->NeedClick = true;
  item->Author = npc->GetName();
  AddSpecialAbilities(item);
  // Toil, treasure and source are held by Ref, as the window may call this long after the method
  // has returned.
  Action<> confirm = [toil = Ref(this), item, from = Ref(source), godfabao] { toil->MakeOver(item, from, godfabao); };
  // The ID is stored before the window opens, so a game saved meanwhile can find the finished
  // treasure in MakeFaBao instead of making another.
  madeID = item->ID;
  bool taught = inLesson();  // lessons go on without the window
  // If no window opens, nobody else would confirm, and the step would wait for ever.
  if (taught || !Stage::Get().ShowWindow("Wnd_FaBaoInfo", {item, confirm})) confirm();
  return item;
}

bool ToilRefining::AddSpecialAbilities(ItemThing* item) {
  auto& effects = RuntimeVar::get_Var()->SpecialAbilities;
  if (!item || !effects.get_HasValue()) return false;
  for (auto& [id, effect] : effects) {
    if (effect->SpecialAbilities.empty()) continue;
    // One ability is drawn from each effect that has some, even for an item without Fabao data,
    // which then gets none. The treasure receives a new object built from the drawn one.
    FabaoSpecialAbility* drawn =
        effect->SpecialAbilities[World::RandomRange(0, effect->SpecialAbilities.Count(), Stream)];
    if (item->Fabao) item->AddFabaoAbilityData(new FabaoSpecialAbility(drawn));
  }
  return true;
}

// The source is not used, so MakeFaBao can pass null for it after loading.
void ToilRefining::MakeOver(ItemThing* item, Thing*, bool godfabao) {
  if (godfabao) {
    // Owner and treasure each store the other's ID. Both flags are set before the practice data is
    // updated.
    item->SetSpecialFlag(Flag::GodFabaoOwnerID, npc->ID);
    npc->SetSpecialFlag(Flag::GodFabaoID, item->ID);
    npc->get_Practice()->GodPracticeData->UpdateGodFabaoData();
  }
  npc->get_map()->DropItem(item, npc->Key);
  PlayerNews::message(godfabao ? MessageId::DivineTreasureMade : MessageId::TreasureRefined, npc, item->GetName(),
                      item->Key, 0);
  if (SchoolMgr::Instance) SchoolMgr::Instance->AddSchoolData(g_emSchoolData::Fabao, 1);
  if (item->get_Rate() > 11) PlayerNews::achieve(AchievementId::TwelfthGrade);
  if (item->GetQuality() == 1) PlayerNews::achieve(AchievementId::Flawless);
  // Experience grows with the square of the grade, so grade 12 brings four times as much as grade
  // 6.
  npc->get_Practice()->AddTreeExp(item->get_Rate() * item->get_Rate() * GameDefine::TREEEXP_FABAO_N, false);
  finished(true);
  tellStory("RefiningSucceed", npc, item->GetName());
  npc->raise(g_emEvent::RefiningFinish, {item, 1});
  if (EndEvent) std::exchange(EndEvent, {})();
}

// --- Merging ---

void ToilRefining::Helian() {
  CommandRefiningFabao* cmd = order();
  Ref<ItemThing> item = thingOf<ItemThing>(itemID);
  FabaoHelianData* entry = FabaoHeLianMgr::GetFabaoHelianData(cmd->HelianDef);
  // Nothing has been paid or given up yet at this point, so a missing item or entry costs nothing;
  // DoRefining still finishes the step.
  if (!item || !entry) return;
  item->InitHelian(npc, entry, cmd->HelianSParam);
  item->SetName(formatText("[{0}]{1}", npc->GetName(), item->GetBaseName()));
  npc->get_Practice()->CostDivideGodSoul(FabaoHeLianMgr::GetCost(npc, item, entry->lv));
  ++npc->get_Practice()->HeLianCount;
  // This comes after InitHelian, because giveUp writes the version into the item's HelianValue.
  giveUp(entry, item, cmd->HelianSParam);
  if (npc->Bag->ItemInBag(item)) npc->Equip->CheckHelianActive(item);
  finished(false);
}

// The higher the skill, the more of the way is lost with a level. Levels above 20 cost nothing.
static int wayInLevels(int from, int to) {
  // Going from 12 to 9 costs 3 for level 12, 3 for 11 and 2 for 10, together 8. If the level has
  // not fallen, the sum is 0.
  int sum = 0;
  for (int level = from; level > to; --level)
    sum += level > 20 ? 0 : level > 15 ? 4 : level > 10 ? 3 : level > 5 ? 2 : level >= 1 ? 1 : 0;
  return sum;
}

void ToilRefining::giveUp(FabaoHelianData* entry, ItemThing* item, const Str& parameter) {
  NpcPractice* practice = npc->get_Practice();
  int version = 0;
  if (entry->kind == HelianKind::Property) {
    npc->PropertyMgr->ModifierProperty(entry->name, -entry->fParam, -entry->fParam2);
  } else if (entry->kind == HelianKind::Esoterica) {
    // The version is read before the unlearning, which needs it, and is kept for the item at the
    // end. Other kinds leave it at 0.
    version = practice->GetEsoLearnedVersion(parameter);
    EsotericaMgr::Instance->UnLearnEsotericaHeLian(npc, parameter, version);
    if (EsotericaData* art = EsotericaMgr::Instance->GetEsoterica(parameter))
      practice->AddDaoHang(-art->GetRealDifficulty(practice->gongElement()), {.other = !art->IsSys, .evenly = true});
    practice->UnLearnedEsoterical(parameter);
    practice->UnlearnedTreeNode(parameter);
  } else if (entry->kind == HelianKind::SkillLevel) {
    auto kind = toValue<g_emNpcSkillType>(entry->name);
    NpcSkillData* skills = npc->PropertyMgr->SkillData;
    // The level is read before and after, so the loss is charged for the levels that really went,
    // not for the number asked for.
    int before = skills->GetSkillLevel(kind);
    skills->AddSkillBaseLevel(kind, -int(entry->fParam));
    practice->AddDaoHang(-wayInLevels(before, skills->GetSkillLevel(kind)), {.evenly = true});
  }
  item->HelianValue->Version = version;
}

}  // namespace Tolvaran

#include "work/refining.inc"
