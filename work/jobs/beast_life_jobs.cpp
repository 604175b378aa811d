/*
 * A spirit beast's daily needs run here as jobs: it trains, asks for judgement, sleeps, eats,
 * ripens plants and leaves dung. What a job is begun with is stored in saved fields, things as ids
 * rather than pointers. GetToilList looks the ids up again and builds the steps in order. Effects
 * come when a flagged step succeeds or when the job is left, and what was shown, added or called
 * up along the way is taken back in OnLeaveJob.
 */
#include "work/jobs/beast_life_jobs.h"

#include "core/text/format.h"
#include "defs/area_type_def.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "fight/enums/fabao_mode.h"
#include "fight/enums/skill_shape.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/ls_data.h"
#include "npc/mind/npc_needs.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree/tree_data.h"
#include "story/messages/message_ids.h"
#include "things/buildings/building_thing.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/name_words.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/beast_job_tools.h"
#include "work/jobs/job_func.h"
#include "work/toils/carry_toils.h"
#include "work/toils/eating_toils.h"
#include "work/toils/rest_toils.h"

namespace Tolvaran {

using namespace BeastJobs;

// --- Training ---

constexpr int Spells = 1, Glow = 2, Shield = 3, InnerCore = 4;

// The type decides which aptitude and which food count. The element only picks what is seen, and
// has no part in the gain.
void JobLsTrain::given(const Str& type, int element) {
  lsTrainType = type;
  kind = element;
}

JobBase::Toils JobLsTrain::GetToilList() {
  Str desc = formatText(TFMgr::Get("锻炼{0}中"), LingShouMgr::GetPName(lsTrainType));
  // The flag is what OnToilFinish looks for, so the gain comes only after the full 60 seconds.
  return {pose(60, "Train" + lsTrainType, desc)->SetFlag("Train")};
}

void JobLsTrain::OnEnterJob(KStateQUnit*) {
  // Zero lets the very first step show an effect, since the countdown is then already over.
  nexteffect = 0;
  effectElementKind = g_emElementKind(World::RandomRange(1, 6));
  if (kind == Glow) Worker->AddModifier(Casting);
  ItemThing* core = kind == InnerCore ? Worker->Bag->LingShouFabaoItem() : nullptr;
  // Without a core there is nothing to fly, and the null ends the method early.
  FabaoBase* flying =
      core ? FightMgr::Instance->FabaoMgr->CreateFaBao(core, Worker, 0, g_emFaBaoMode::Practice) : nullptr;
  if (!flying) return;
  flying->SetTarget(Worker->FightBody.get());
  // Kept as an id, by which OnLeaveJob finds the flying core again to recall it.
  fabaoid = flying->ID;
}

void JobLsTrain::OnStepJob(float dt, KStateQUnit*) {
  if ((nexteffect -= dt) > 0) return;
  // A long pause by default, so that a glow or an inner core needs nothing more here. The shield
  // and the spells put a short one in its place.
  nexteffect = 10000;
  if (kind == Shield) {
    // Set before the view is checked, so a beast without a view tries again within a second.
    nexteffect = World::RandomRange(0.2f, 1.f);
    if (!Worker->view) return;
    Worker->view->OpenShield();
    Worker->view->ShieldHit(Worker->Pos, false);
  } else if (kind == Spells) {
    auto shape = World::RandomRate(0.01f) ? g_emSkillShape::Aoe : g_emSkillShape::Single;
    int effect = Stage::Get().PickEffect(shape, {}, effectElementKind, World::RandomRange(0.f, 1.f));
    if (effect > 0) Stage::Get().BindEffect(effect, Worker.get(), Worker->get_Race()->LcHand, 5);
    // A VorrelType above 0 casts every half second, others every 3 to 6 seconds.
    nexteffect = Worker->LsInfo->VorrelType > 0 ? 0.5f : World::RandomRange(3.f, 6.f);
  }
}

// Training on the wrong food sets it back.
void JobLsTrain::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  if (!succeeded(toil, how, "Train")) return;
  LsData* own = Worker->LsInfo;
  // A fifth of the stored food is used up, at least 1. With 40 stored, cost is 8 and the gain 2 *
  // (8 / 5 + 0.2) = 3.6; with 3 stored, cost is 1 and the gain 0.8. At -30 the result is 2 * (-0.3
  // - 0.1) = -0.8 and costs nothing, so the bad food stays. From -1 to 1 nothing is gained or
  // lost.
  const float fed = own->Nurtition->get(lsTrainType), cost = fed > 1 ? std::max(std::ceil(fed) / 5, 1.f) : 0;
  float add = 2 * (fed > 1 ? cost / 5 + 0.2f : fed < -1 ? std::floor(fed) / 100 - 0.1f : 0);
  // Rounds down to tenths after the LingZhi bonus. The small addend keeps a product such as
  // 35.99999 from dropping to 35. Losses round away from zero: -0.85 becomes -0.9.
  add = std::floor(add * (1 + own->get("LingZhi", Worker) / 200) * 10 + 0.0001f) / 10;
  own->AddP(Worker, lsTrainType, add);
  own->Nurtition->set(lsTrainType, fed - cost);
  Worker->Needs->AddNeedValue(g_emNeedType::Fun, -100);
  AddNodeIData(2, add);
}

void JobLsTrain::OnLeaveJob(KStateQUnit*) {
  if (kind == Spells || kind == Glow) Worker->RemoveModifier(Casting);
  if (kind == Shield && Worker->view) Worker->view->CloseShield();
  // The id is zeroed while it is looked up, so the job no longer refers to a core that it has sent
  // back.
  if (FabaoBase* flying = FightMgr::Instance->FabaoMgr->GetFaBao(std::exchange(fabaoid, 0))) flying->Recall(true);
}

// --- Asking ---

void JobLsDecide::given(const Str& words, const Str& action) {
  say = words;
  act = action;
  // Starts equal to the length of the pose, and OnStepJob counts it down beside that pose.
  waitsec = Total_Wait_Sec;
}
JobBase::Toils JobLsDecide::GetToilList() { return {pose(Total_Wait_Sec, {}, TFMgr::Get("思考"))}; }
void JobLsDecide::OnEnterJob(KStateQUnit*) { PlayerNews::message(MessageId::BeastAsks, Worker, say); }
void JobLsDecide::OnStepJob(float dt, KStateQUnit*) {
  waitsec -= dt;
  if (say.empty() || !Worker->view) return;
  // The last value is the share of time left: with 30 of 40 seconds to go it is 0.75.
  Worker->view->ShowQuestion("[b]" + say + "[/b]", LingShouMgr::Instance->GetActionLevel(Worker, act),
                             waitsec / Total_Wait_Sec);
}
void JobLsDecide::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  // When a step ends early, the beast strolls nearby under the same description, and does so again
  // after each walk until the time is used up.
  if (how == g_emJobToilState::Succeeded && waitsec > 0.1f)
    AddToil(JobFunc::GetRandomMoveNearToil(Worker, toil->GetDesc()));
}
bool JobLsDecide::OnCheckFaildCondition() {
  // True while the worker lacks the LingShouDecide flag; the answer turns once somebody sets it.
  return !Worker->SpecialFlag.ContainsKey(int(g_emNpcSpecailFlag::LingShouDecide));
}
void JobLsDecide::OnLeaveJob(KStateQUnit*) {
  PlayerNews::endMessage(MessageId::BeastAsks, Worker);
  if (Worker->view) Worker->view->HideQuestion();
}

// --- Sleeping ---

static bool atHome() { return GameWatch::Instance()->Mode != g_emGameMode::Fight; }

JobBase::Toils JobLsSleep::GetToilList() {
  // No den is looked for during a fight; the beast then rests where it stands.
  BuildingThing* den = atHome() ? Worker->get_map()->Things->FindBuilding(Worker.get(), 9999, "_LsDogHouse") : nullptr;
  // -1 stands for no den, a den out of reach or no free place, and all three end in resting on the
  // spot.
  int place = den && canTouch(Worker, den) ? den->CheckWorkSpace() : -1;
  if (place == -1) return {new ToilTakeRest};
  // The place is locked before the walk, so that it is still free on arrival.
  return {new ToilLockWorkSpace(den, place), ToilGoto::GotoThing(den, g_emPathEndMode::Touch, place),
          new ToilJump2Building(den, place), new ToilTakeRest};
}
void JobLsSleep::OnLeaveJob(KStateQUnit*) { Worker->JumpOutFromBuilding(false); }

void JobLsSleepWithNpc::given(GivenThing person, const Str& effect) {
  npcid = person.id;
  modifier = effect;
}
JobBase::Toils JobLsSleepWithNpc::GetToilList() {
  auto toils = Toils::make();
  // The walk is left out in a fight or when the person can't be reached. The rest step still
  // follows, and with it the modifier.
  if (Npc* other = thingOf<Npc>(npcid); other && atHome() && canTouch(Worker, other)) toils.Add(goNear(other));
  toils.Add((new ToilTakeRest)->SetDesc(TFMgr::Get("陪睡觉"))->SetFlag("Sleep"));
  return toils;
}
void JobLsSleepWithNpc::OnToilBegin(ToilBase* toil) {
  // Tied to the flagged step, so the other doesn't get the modifier while the beast is still on
  // its way.
  if (Npc* other = thingOf<Npc>(npcid); other && toil && toil->Flag == "Sleep" && !modifier.empty())
    other->AddModifier(modifier);
}
void JobLsSleepWithNpc::OnLeaveJob(KStateQUnit*) {
  if (Npc* other = thingOf<Npc>(npcid); other && !modifier.empty()) other->RemoveModifier(modifier);
}

// --- Eating, and what comes of it ---

void JobEatItem2::given(GivenThing food, int pretends) {
  ItemId = food.id;
  fakeEat = pretends;
}
JobBase::Toils JobEatItem2::GetToilList() {
  auto food = thingOf<ItemThing>(ItemId);
  // Food that has gone since the job was given stops it here, before anything is locked.
  GException::G_Assert(food, "there is nothing to eat");
  Toils toils{new ToilLockThing(food, 1), ToilGoto::GotoThing(food)->SetMoveLock(true),
              new ToilLockThing(food, 1, true)};
  // Pretending is a 15-second pose beside the food, which is neither picked up nor eaten.
  if (fakeEat > 0) {
    toils.Add(pose(15, "Eat", formatText(TFMgr::Get("享用:{0}"), food->GetName())));
  } else {
    toils.Add(new ToilPickUp(food, 1));
    toils.Add(new ToilEatItem(nullptr));
  }
  return toils;
}
void JobEatItem2::OnEnterJob(KStateQUnit*) {
  Worker->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_NOTRUNAWAY);
  // Lets go of the worker's own hold on an EatFood command, as this job now sees to the meal.
  if (Command* hunger = Worker->CheckCommandSingle("EatFood")) hunger->UnLockAllByOwner(Worker);
}
void JobEatItem2::OnLeaveJob(KStateQUnit*) { Worker->SubSpecialFlag(g_emNpcSpecailFlag::FLAG_NOTRUNAWAY); }

void JobLsPee::given(const Value& place) {
  auto area = as<AreaBase>(place.counted());
  // Must come before Center is read for the key below.
  if (area) area->MakeCenter();
  areaKind = area ? area->def->Name : Str();
  // A value that is no area leaves the key at 0, which GetToilList refuses.
  key = area ? GridMgr::Inst->Pos2Grid(area->Center) : 0;
}
JobBase::Toils JobLsPee::GetToilList() {
  GException::G_Assert(key > 0, "no field to water");
  return {ToilGoto::GotoGrid(key), pose(20, "Pee")->SetFlag("Pee")};
}
void JobLsPee::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  if (!succeeded(toil, how, "Pee")) return;
  GridMgr::Inst->DoAroundKey(Worker->Key, 1, [&](int, int cell) {
    auto plant = as<PlantThing>(Worker->get_map()->Things->GetThingAtGrid(cell, g_emThingType::Plant));
    // Cells are matched by the kind of area, not by the one area that was given. Plants marked
    // bLingPlant are left as they are.
    if (!plant || plant->bLingPlant || !AreaMgr::Instance->CheckArea(cell, areaKind.sv())) return true;
    plant->GrowProgress = 100;
    // Only plants with harvest days have a harvest to ripen; the others are just fully grown.
    if (plant->def->Plant->HarvestDays > 0) plant->HarvestProgress = 100;
    plant->UpdateTex();
    plant->UpdateSize();
    return true;
  });
}

void JobGoShit::given(const Value& chosen) {
  thingid = key = 0;
  auto place = as<TreeIntermediateData>(chosen.counted());
  if (!place) return;
  if (place->get_IsKey()) key = place->n;
  if (place->get_IsThing()) thingid = place->n;
  // An area overrides the key set above. Its random cell is drawn once, here, so that a saved job
  // keeps its goal.
  if (auto area = as<AreaBase>(place->GetValue().counted())) key = area->RandomGrid();
}
JobBase::Toils JobGoShit::GetToilList() {
  auto toils = Toils::make();
  // A cell goes before a thing. With neither, the beast squats where it is.
  if (key > 0)
    toils.Add(ToilGoto::GotoGrid(key, g_emPathEndMode::Touch));
  else if (Thing* place = thingOf<Thing>(thingid))
    toils.Add(ToilGoto::GotoThing(place));
  toils.Add(pose(3, "Shit", TFMgr::Get("拉屎")));
  return toils;
}
void JobGoShit::OnLeaveJob(KStateQUnit*) {
  // An interrupted job leaves no dung.
  if (!Did) return;
  Worker->LingShouShit();
  // LsXuanWu leaves a spirit stone. A dragon has a 5 percent chance of the rare kind, and the dice
  // are rolled for dragons only.
  const bool stone = Worker->RaceDefName == "LsXuanWu",
             rare = Worker->RaceDefName == "LsDragon" && World::RandomRate(0.05f);
  auto dung = ThingMgr::Instance->AddItemThing(0,
                                               stone  ? SpiritStone
                                               : rare ? "Item_DragonShit"
                                                      : "Item_Shit",
                                               Worker->get_map());
  if (!dung) return;
  // A stone bears the beast's name as its author; dung carries a word for the beast in its own
  // name.
  if (stone)
    dung->Author = Worker->GetName();
  else
    dung->setNamePrefix(nameWordOf(*Worker));
  Worker->get_map()->DropItem(dung, Worker->Key, stone);
}

}  // namespace Tolvaran

#include "work/jobs/beast_life_jobs.inc"
