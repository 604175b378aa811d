/*
 * Jobs in which one person handles another: burying a corpse, bringing a patient to bed, carrying
 * or visiting someone, feeding. The owner of the order is usually that other person, while Worker
 * is the one who acts. GetToilList() lays out the steps, ToilDo steps come back through onAct(),
 * and flagged toils are completed in OnToilFinish(). Bringing to bed hands over at the end: the
 * patient gets a JobMoveToBed of his own, in which he is the Worker.
 */
#include "work/jobs/care_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "story/biographies/npc_biography_mgr.h"
#include "things/name_words.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/jobs/new_job.h"
#include "work/jobs/water_place.h"
#include "work/orders/base_commands.h"
#include "work/orders/care_commands.h"
#include "work/orders/need_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/eating_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/rest_toils.h"
#include "work/toils/toil_goto.h"
#include "world/enums/school_score_type.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Need_ = g_emNeedType;

// --- The dead ---

BuildingThing* JobBuryHim::tomb() const {
  auto order = as<CommandBuryMe>(CMD.get());
  auto grave = order ? order->get_Building() : nullptr;
  // A grave whose AtG is not set counts as no grave, so callers have a single null to test for.
  return grave && grave->AtG ? grave : nullptr;
}

// He may live again on the way, or while the earth is moved.
bool JobBuryHim::OnCheckFaildCondition() {
  auto dead = ownerAs<Npc>();
  return tomb() && dead && dead->IsCorpse;
}

JobBase::Toils JobBuryHim::GetToilList() {
  auto grave = tomb();
  auto corpse = ownerAs<Npc>();
  // The chosen place is kept in a field because OnToilFinish() must release the same place that
  // the first toil locks, and lay the corpse into it.
  tombkey = grave->CheckWorkSpace();
  return {new ToilLockWorkSpace(grave, tombkey),
          ToilGoto::GotoThing(corpse, Mode_::Touch, 0, true),
          new ToilPickUpNpc(corpse),
          ToilGoto::GotoThing(grave, Mode_::Touch, tombkey),
          (new ToilDo("_OnToilDo"))->with(tombkey, grave->ID),
          new ToilPickUpNpc(nullptr, true),
          (new ToilIdle(10, false, TFMgr::Get("埋葬"), "wakeng"))->SetFlag("Bury")};
}

bool JobBuryHim::onAct(const Str& act, ToilDo*, bool did) {
  if (act != "_OnToilDo") return false;
  // The act also arrives with did false. It is then claimed as known, but nothing is done yet.
  if (!did) return true;
  auto grave = tomb();
  auto corpse = ownerAs<Npc>();
  // This comes before SetPostion(), so the cells are counted from the corpse's old Key and not
  // from tombkey. Puppets add no fertility.
  if (corpse->get_RaceType() != g_emNpcRaceType::Puppet)
    GridMgr::Inst->DoAroundKey(corpse->Key, 2, [&](int, int key) {
      corpse->get_map()->AddFertilityAddtion(key, 0.2f);
      return true;
    });
  corpse->SetPostion(tombkey);
  Str cause = corpse->DieCause.empty() ? TFMgr::Get("未知") : corpse->DieCause;
  // Set before usualName() is called, so that the grave's name can take the dead into account.
  grave->GraveOf = nameWordOf(*corpse);
  grave->SetName(grave->usualName());
  grave->SetDesc(formatText(TFMgr::Get("{0}\n享年{1:N0}岁\n死因:{2}"), corpse->GetName(), corpse->get_Age(), cause));
  // Burying a stranger of a smart race earns the school 20 points; the player's own dead earn
  // none.
  if (!corpse->get_IsPlayerThing() && corpse->get_IsSmartRace())
    SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Good, 20);
  // An order holds its locks under its negated ID, so order 42 is owner -42. This drops the
  // order's hold on the grave, while the worker's hold on the work place lasts until the earth is
  // moved.
  grave->Lock->UnLockAllByOwner(-CMD->ID);
  corpse->InTomb = true;
  return true;
}

// Once the earth is moved the dead lie in it, even if the worker is called away.
void JobBuryHim::OnToilFinish(ToilBase* toil, Toil_) {
  if (toil->Flag != "Bury") return;
  auto grave = tomb();
  auto corpse = ownerAs<Npc>();
  if (!grave) return;
  // Released before the test for a corpse, so that the place becomes free even if he has come back
  // to life, and before the corpse jumps into that same place.
  grave->LockWorkSpace(Worker, tombkey, true);
  if (!corpse->IsCorpse) return;
  corpse->JumpInBuilding(grave, tombkey);
  grave->AddOwner(corpse);
  corpse->PickUp();
  corpse->InTomb = true;
  if (corpse->get_IsPlayerThing()) {
    if (!corpse->get_IsPuppet()) NpcBiographyMgr::record(*corpse, BiographyType::Died);
    Stage::Get().ShowMiniHelp("53");
  }
  // The title is sent just for graves that face down and have a view.
  if (grave->Dir == g_emThingDir::Down && grave->View) grave->View->SendViewMessage("SetTitle", grave->GetName());
}

void JobBuryHim::OnLeaveJob(KStateQUnit*) {
  if (!CMD) return;
  auto corpse = ownerAs<Npc>();
  if (!Did) {
    // onAct() has set InTomb before the earth was moved. If the job broke off in between, the mark
    // is taken back, unless the corpse did get into a building.
    if (corpse && !corpse->InBuilding) corpse->InTomb = false;
    return;
  }
  corpse->InvokeMessageRemoveEven();
  // Counts those who once were alive: neither puppet nor zombie, or else marked with a PuppetFrom
  // of exactly 1. Worship is offered below just for the player's own dead of a smart race who pass
  // this.
  bool lived = (!corpse->get_IsPuppet() && !corpse->get_IsZombie()) ||
               corpse->CheckSpecialFlag(g_emNpcSpecailFlag::PuppetFrom) == 1;
  if (auto grave = tomb(); grave && corpse->get_IsPlayerThing() && corpse->get_IsSmartRace() && lived)
    if (auto respects = grave->AddSimpleActionCommand(15, {}, TFMgr::Get("祭拜"), "Bury", 600))
      respects->P1 = ExParam::Create(corpse->ID);
  CMD->FinishCommand();
}

// --- The wounded ---

JobBase::Toils JobCarryToBed::GetToilList() {
  auto patient = ownerAs<Npc>();
  auto bed = CMD->get(Param::Bed);
  // Already in that bed: the ToilDo gets no parameters, so onAct() finds P2 empty, skips the jump
  // and goes straight to the rest.
  if (patient->InBuilding == bed) return {new ToilDo("_OnToilDo")};
  int place = bed->CheckWorkSpace();
  // The bed's place is held from the start, so that nobody takes it during the walk. Each hold is
  // given up right before the step it was kept for: the patient's before he is lifted, the bed's
  // before he is put down and jumps in.
  return {new ToilLockWorkSpace(bed, place),
          new ToilLockThing(patient),
          ToilGoto::GotoThing(patient),
          new ToilLockThing(patient, 0, true),
          new ToilPickUpNpc(patient),
          ToilGoto::GotoThing(bed, Mode_::Touch, place),
          new ToilLockWorkSpace(bed, place, true),
          new ToilPickUpNpc(nullptr, true),
          (new ToilDo("_OnToilDo"))->with(place, bed->ID)};
}

bool JobCarryToBed::onAct(const Str& act, ToilDo* toil, bool did) {
  if (act != "_OnToilDo") return false;
  if (!did) return true;
  auto patient = ownerAs<Npc>();
  if (patient->IsCorpse) return true;  // he has died on the way
  // P1 is the place and P2 the bed's ID. The bed is looked up afresh, so if it is gone by now the
  // patient isn't moved into it and rests where he was put down.
  if (toil->P2)
    if (auto bed = thingOf<BuildingThing>(toil->P2->Get().to<int>()))
      patient->JumpInBuilding(bed, toil->P1->Get().to<int>());
  if (auto rest = newJob<JobMoveToBed>()) patient->JobEngine->BeginJob(rest);
  return true;
}
void JobCarryToBed::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

void JobMoveToBed::OnEnterJob(KStateQUnit*) { CommandEatFood::leaveToOthers(Worker); }

JobBase::Toils JobMoveToBed::GetToilList() {
  auto toils = Toils::make();
  // Without an order, or when the patient is in the bed already, there is no way to go and the
  // list starts with the rest itself.
  auto bed = CMD ? CMD->get(Param::Bed) : nullptr;
  if (bed && Worker->InBuilding != bed) {
    int place = bed->CheckWorkSpace();
    toils.Add(new ToilLockWorkSpace(bed, place));
    toils.Add(ToilGoto::GotoThing(bed, Mode_::Touch, place));
    toils.Add(new ToilJump2Building(bed, place));
  }
  toils.Add(new ToilTakeRest(true));
  toils.Add(ToilJump2Building::Out());
  return toils;
}

JobBase::Toils JobMoveNpc::GetToilList() {
  auto carried = ownerAs<Npc>();
  return {new ToilLockThing(carried),
          ToilGoto::GotoThing(carried, Mode_::Touch, 0, false, TFMgr::Get("前往")),
          new ToilLockThing(carried, 0, true),
          new ToilPickUpNpc(carried),
          ToilGoto::GotoGrid(as<CommandMoveNpc>(CMD.get())->Target),
          new ToilPickUpNpc(nullptr, true)};
}
void JobMoveNpc::OnLeaveJob(KStateQUnit*) {
  // Ends the order even when the job broke off, whereas JobCarryToBed and JobCloseTo end theirs
  // only when done.
  if (CMD) CMD->FinishCommand();
}

JobBase::Toils JobCloseTo::GetToilList() {
  Thing* target = CMD->get(Param::Person);
  GException::G_Assert(target, "nobody to go to");
  return {ToilGoto::GotoThing(target, Mode_::Touch, 0, target->ThingType == g_emThingType::Npc)};
}
void JobCloseTo::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

// --- Feeding ---

void JobFeedHim::given(bool food) {
  isfood = food;
  where = CMD->get(Param::SourceKind);
  // Kinds 0, 1 and 3 name a thing, the negative ones and ACell a cell. Whichever doesn't apply
  // stays null or 0, and at most one of item and building is set here.
  Thing* source = where >= 0 && where != ACell ? CMD->get(Param::Source) : nullptr;
  item = as<ItemThing>(source);
  building = as<BuildingThing>(source);
  terrainkey = where < 0 || where == ACell ? CMD->get(Param::SourceCell) : 0;
}

bool JobFeedHim::OnCheckFaildCondition() {
  auto fed = ownerAs<Npc>();
  return fed && !fed->IsCorpse;
}

// The order may hold its item, which this job reserves itself.
void JobFeedHim::OnEnterJob(KStateQUnit*) {
  if (item) item->Lock->UnLockAllByOwner(-CMD->ID);
}

JobBase::Toils JobFeedHim::GetToilList() {
  if (where < 0) return GetFakeFeedToilList();
  auto toils = Toils::make();
  Str gain = TFMgr::Get(isfood ? "挖土" : "打水");
  // Water or food from the bag is locked like a stack on the map, but needs no walk.
  if (where == OnMap || where == InBag) toils.Add(new ToilLockThing(item, 1));
  if (where == OnMap) toils.Add(ToilGoto::GotoGrid(item->Key, Mode_::Touch));
  if (where == ACell) {
    toils.Add(ToilGoto::GotoGrid(terrainkey));
    toils.Add(new ToilDo("_OnToilDo1", 1, gain, "gain"));
  }
  if (where == FromBuilding) {
    // given() leaves item null for a building, so an item after this call comes from
    // takePlaceAtWater(): water that the building already holds.
    int place = takePlaceAtWater(toils, building, item);
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place));
    toils.Add(new ToilJump2Building(building, place));
    toils.Add(new ToilDo("_OnToilDo2", 2, gain, "gain"));
    toils.Add(ToilJump2Building::Out());
  }
  if (item) {
    toils.Add(new ToilLockThing(item, 1, true));
    // The flag is there for onAct(), which searches the list for it to learn whether an existing
    // item will be picked up.
    toils.Add((new ToilPickUp(item, 1))->SetFlag("PickUp"));
  }
  toils.Add(ToilGoto::GotoThing(owner()));
  toils.Add(new ToilFeed(ownerAs<Npc>()));
  return toils;
}

JobBase::Toils JobFeedHim::GetFakeFeedToilList() {
  bool food = where == ByHandFood;
  auto feeding = new ToilIdle(5, false, TFMgr::Get(food ? "喂食" : "喂水"), "assemble");
  // No item is involved here; the flag tells OnToilFinish() which need to fill.
  return {ToilGoto::GotoGrid(terrainkey, Mode_::Touch), feeding->SetFlag(food ? "FakeFeedFood" : "FakeFeedWater")};
}

bool JobFeedHim::onAct(const Str& act, ToilDo*, bool did) {
  const bool picksUp = HasToil([](ToilBase* toil) { return toil->Flag == "PickUp"; });
  // Digging at a cell or drawing from a building without stored water makes a new item, mud for
  // food and water for drink, and puts it in the worker's hand. When the list has a "PickUp" toil
  // after the building step, making one too would give a second item.
  const bool fromTank = act == "_OnToilDo2" && picksUp;  // that water has been there before
  if (did && !fromTank)
    if (auto made = Worker->Bag->AddItem(isfood ? "Item_GuanyinMud" : "Item_Water", 1)) Worker->PickItem(made, false);
  return true;
}

void JobFeedHim::OnToilFinish(ToilBase* toil, Toil_ how) {
  bool food = toil->Flag == "FakeFeedFood";
  // Other toils, and a feeding that was broken off, fill no need.
  if (how != Toil_::Succeeded || (!food && toil->Flag != "FakeFeedWater")) return;
  auto fed = ownerAs<Npc>();
  fed->Needs->AddNeedValue(food ? Need_::Food : Need_::Water, 100);
  Worker->AddMemery(formatText(TFMgr::Get(food ? "喂{0}吃了东西" : "喂{0}喝了水"), fed->GetName()));
}

// Hunger and thirst remove their own orders.
void JobFeedHim::OnLeaveJob(KStateQUnit*) {
  if (Did && as<CommandEatItem>(CMD.get())) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/care_jobs.inc"
