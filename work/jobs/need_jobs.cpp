/*
 * Turns an order into the chain of toils by which an npc eats, drinks, sleeps, treats a wound or
 * amuses itself. OnInit reads the target from the order's work parameters, and GetToilList then
 * lines up the steps, for food and drugs mostly lock, walk, lock again, pick up, use. Enter and
 * leave hooks change flags, release locks and close the order. Some toils carry a text flag that
 * the same job looks for in its toil hooks, so the two spellings must stay equal.
 */
#include "work/jobs/need_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "defs/building_data.h"
#include "defs/game_define.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/enums/fun_look_sky_type.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/gong_kind.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/jobs/fun_define.h"
#include "work/orders/need_commands.h"
#include "work/reach.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/need_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag_ = g_emNpcSpecailFlag;
using Toil_ = g_emJobToilState;

// Whoever sleeps or eats something else leaves its standing order for food to those who would feed it.
static void releaseFoodOrder(Npc* npc) {
  if (Command* food = npc->CheckCommandSingle("EatFood")) food->UnLockAllByOwner(npc);
}

// --- Food ---

void JobEatFood::OnInit(const List<Value>&) {
  where = CMD->get_WorkParam2();
  // The test relies on the order of the enum: sources below Grazing are things, while for Grazing
  // the same WorkParam1 is read as a cell key. So at most one of item and terrainkey is set, and 0
  // means no cell.
  item = where < CommandEatFood::Grazing ? as<ItemThing>(CMD->workThing(CMD->_WP1)) : nullptr;
  terrainkey = where == CommandEatFood::Grazing ? CMD->get_WorkParam1().to<int>() : 0;
}

JobBase::Toils JobEatFood::GetToilList() {
  auto toils = Toils::make();
  BuildingThing* table = nullptr;
  // A WorkParam0 of 3 or more skips the search for a table, and the meal is then eaten without a
  // seat. Without a table, place stays at -1 and isn't used.
  if (CMD->get_WorkParam0().to<int>() <= 2)
    table = Worker->get_map()->Things->FindBuilding(Worker, 100, "PutThing", 0, true, true);
  int place = table ? table->CheckWorkSpace() : -1;
  if (table) toils.Add(new ToilLockWorkSpace(table, place));
  if (terrainkey) {
    toils.Add(ToilGoto::GotoGrid(terrainkey, Mode_::Touch)->SetMoveLock(true));
  } else {
    GException::G_Assert(item, "there is no food");
    bool onMap = where == CommandEatFood::OnMap;
    // The food is claimed before the walk. Only food on the map needs a walk; from another source
    // the pick-up follows at once.
    toils.Add(new ToilLockThing(item, 1));
    if (onMap) toils.Add(ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true));
    toils.Add(new ToilLockThing(item, 1, true));
    toils.Add(new ToilPickUp(item, 1, onMap && !item->def->Item->Elixir));
  }
  if (table) {
    toils.Add(ToilGoto::GotoThing(table, Mode_::Touch, place));
    // OnToilFinish knows the moment of sitting down by this flag.
    toils.Add((new ToilJump2Building(table, place))->SetFlag("InTable"));
  }
  toils.Add(new ToilEatItem);
  toils.Add(ToilJump2Building::Out());
  return toils;
}

void JobEatFood::OnEnterJob(KStateQUnit*) {
  // Set when the job begins, not when the food is eaten, and this job doesn't take it back if the
  // meal is broken off.
  if (Worker->get_GongKind() == g_emGongKind::Body) Worker->SetSpecialFlag(Flag_::FLAG_BODYPRACTICE_NEEDFOOD, 1);
}

// Those who eat at one table talk.
void JobEatFood::OnToilFinish(ToilBase* toil, Toil_) {
  // The outcome of the toil isn't looked at; a worker who got no seat is caught by the test of
  // InBuilding.
  if (toil->Flag != "InTable" || !Worker->InBuilding || Worker->HasSpecialFlag(Flag_::FLAG_NOCOMMUNICATE)) return;
  // The newcomer sets off the talk: for each guest at the table who may communicate, the guest's
  // own relation data is called with the newcomer as partner.
  for (auto& other : Worker->InBuilding->NpcsInBuilding())
    if (other != Worker && !other->HasSpecialFlag(Flag_::FLAG_NOCOMMUNICATE))
      if (auto relations = other->get_RelationData()) relations->InteractiveToNpc(Worker, World::RandomRange(1, 3));
}

// --- Water ---

void JobDrinkWater::OnInit(const List<Value>&) {
  where = CMD->get_WorkParam2();
  // The order names one thing, which may be the water itself or a building that gives it. The
  // casts tell which, and a failed one leaves null.
  Thing* source = CMD->workThing(CMD->_WP1);
  item = as<ItemThing>(source);
  building = as<BuildingThing>(source);
  terrainkey = where == CommandDrinkWater::OpenWater ? CMD->get_WorkParam1().to<int>() : 0;
}

JobBase::Toils JobDrinkWater::GetToilList() {
  auto toils = Toils::make();
  int place = -1;
  if (item) toils.Add(new ToilLockThing(item, 1));
  if (building) {
    place = building->CheckWorkSpace();
    // Work spaces count from 1 here, so 0 or less means that none is free.
    GException::G_Assert(place > 0, "no room at the water");
    toils.Add(new ToilLockWorkSpace(building, place));
    // A tank holds its water as an item in its bag. Putting it into item makes the pick-up further
    // down apply to it; at another building item stays null and nothing is picked up.
    if (building->def->Name == "WaterTank") {
      int missing = 0;
      auto water = building->Bag->FindItem("Item_Water", 1, missing, true);
      GException::G_Assert(!water.empty(), "the tank is empty");
      item = water[0];
      toils.Add(new ToilLockThing(item, 1));
    }
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place)->SetMoveLock(true));
    toils.Add(new ToilJump2Building(building, place));
    toils.Add(new ToilIdle(2, false, TFMgr::Get("打水"), "gain"));
  } else if (terrainkey) {
    toils.Add(ToilGoto::GotoGrid(terrainkey, Mode_::Touch)->SetMoveLock(true));
  } else if (where == CommandDrinkWater::OnMap) {
    // Reached only by water lying on the map, since buildings and open water have their own walks
    // above. Water in the bag needs none.
    toils.Add(ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true));
  }
  if (item) {
    toils.Add(new ToilLockThing(item, 1, true));
    toils.Add(new ToilPickUp(item, 1, where == CommandDrinkWater::InBag ? 0 : 9));
  }
  // The worker steps out before drinking, unlike at a meal, where the table is left after eating.
  toils.Add(ToilJump2Building::Out());
  toils.Add(new ToilEatItem(nullptr, true, !terrainkey));
  return toils;
}

void JobDrinkWater::OnLeaveJob(KStateQUnit*) {
  // Closes the order however the job ended, but just for workers of this kind; for others the job
  // leaves it as it is.
  if (CMD && Worker->get_IsLingShou()) CMD->FinishCommand();
}

// --- Other things to eat ---

void JobEatPracticeFood::OnInit(const List<Value>&) {
  where = CMD->get_WorkParam2();
  item = as<ItemThing>(CMD->workThing(CMD->_WP1));
}
JobBase::Toils JobEatPracticeFood::GetToilList() {
  // The walk is in the list wherever the food is; only the pick-up is told the difference, by a
  // true for where 0.
  return {new ToilLockThing(item, 1), ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true),
          new ToilLockThing(item, 1, true), new ToilPickUp(item, 1, where == 0), new ToilEatItem};
}

JobBase::Toils JobEatItem::GetToilList() {
  auto item = as<CommandEatItem>(CMD)->get_item();
  GException::G_Assert(item, "there is nothing to eat");
  return {new ToilLockThing(item, 1), ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true),
          new ToilLockThing(item, 1, true), new ToilPickUp(item, 1), new ToilEatItem};
}
void JobEatItem::OnEnterJob(KStateQUnit*) {
  // The order holds its locks under its negated ID, so order 57 is owner -57. They are dropped to
  // leave the item to the worker's own locks in the toil list.
  if (auto item = as<CommandEatItem>(CMD)->get_item()) item->Lock->UnLockAllByOwner(-CMD->ID);
  Worker->AddSpecialFlag(Flag_::FLAG_NOTRUNAWAY);
  releaseFoodOrder(Worker);
}
void JobEatItem::OnLeaveJob(KStateQUnit*) {
  // Must stay paired with the AddSpecialFlag in OnEnterJob. The order is finished even if nothing
  // was eaten, so one order gives one attempt.
  Worker->SubSpecialFlag(Flag_::FLAG_NOTRUNAWAY);
  if (CMD) CMD->FinishCommand();
}

// --- Sleep ---

BuildingThing* JobTakeRest::findBed() const {
  // A valid bed of one's own wins without a look at distance or room; GetToilList tests those. The
  // search for a shared bed is open only to smart races, and to strangers only in Fight mode.
  if (Worker->MyBed && Worker->MyBed->IsValid) return Worker->MyBed;
  bool ours = Worker->get_IsPlayerThing() || GameWatch::Instance()->Mode == g_emGameMode::Fight;
  if (!ours || !Worker->get_IsSmartRace()) return nullptr;
  auto shared = [npc = Worker](BuildingThing* bed) {
    return bed->HaveFreeOwner() && GameDefine::CanShareThisBed(bed, npc) > 0;
  };
  return Worker->get_map()->Things->FindBuilding(Worker, 1000, "Sleep", 0, true, true, 0, 9999, shared);
}

JobBase::Toils JobTakeRest::GetToilList() {
  auto toils = Toils::make();
  // A WorkParam0 of 3 or more, or any health state but Normal, skips bed and room: the list is
  // then ToilTakeRest alone, and the worker sleeps on the spot.
  bool exhausted = CMD && CMD->get_WorkParam0().to<int>() > 2;
  if (!exhausted && Worker->HealthState == g_emNpcHealthState::Normal) {
    auto bed = findBed();
    if (bed) bed->FixBed();
    bool ours = Worker->get_IsPlayerThing() || GameWatch::Instance()->Mode == g_emGameMode::Fight;
    if (bed && bed->CheckWorkSpace(true) >= 1 && canTouch(Worker, bed)) {
      int place = bed->CheckWorkSpace();
      GException::G_Assert(place > 0, "bed error");
      toils.Add(new ToilLockWorkSpace(bed, place));
      toils.Add(ToilGoto::GotoThing(bed, Mode_::Touch, place));
      toils.Add(new ToilJump2Building(bed, place));
    } else if (ours && Worker->get_IsSmartRace()) {
      // With no usable bed, a random cell of a "Room" area is tried once. If there is none, or the
      // worker can't stay there, sleep again comes on the spot.
      int key = AreaMgr::Instance->RandomAreaSpace("Room", Worker, true);
      if (key > 0 && Worker->CheckKeyStayOK(key)) toils.Add(ToilGoto::GotoGrid(key));
    }
  }
  toils.Add(new ToilTakeRest);
  return toils;
}

void JobTakeRest::OnEnterJob(KStateQUnit*) { releaseFoodOrder(Worker); }
// The toil list has no step that leaves the bed, so it is done here, which also covers a sleep
// that is broken off.
void JobTakeRest::OnLeaveJob(KStateQUnit*) { Worker->JumpOutFromBuilding(false); }

// --- Treating wounds ---

void JobTreatHim::OnInit(const List<Value>&) {
  npc = ownerAs<Npc>();
  Damage = npc ? npc->PropertyMgr->BodyData->m_DamageID.get(CMD->get_WorkParam0()) : nullptr;
  Drug = as<ItemThing>(CMD->workThing(CMD->_WP1));
}

// Despite its name it returns true while the treatment can go on: the patient is valid and no
// corpse, and the damage still sits on a part whose integrity isn't 0.
bool JobTreatHim::OnCheckFaildCondition() {
  return npc && npc->IsValid && !npc->IsCorpse && Damage && Damage->Part && Damage->Part->Integrity != 0;
}

void JobTreatHim::OnGetSaveData(SL_Job* data) {
  data->nP1 = idOf(npc);
  data->nP2 = Damage ? Damage->ID : 0;
}
void JobTreatHim::OnAfterLoad(SL_Job* data) {
  // The patient has to be found first, because the damage's ID is looked up in that patient's body
  // data.
  npc = thingOf<Npc>(data->nP1);
  Damage = npc ? npc->PropertyMgr->BodyData->m_DamageID.get(data->nP2) : nullptr;
}

JobBase::Toils JobTreatHim::GetToilList() {
  GException::G_Assert(Drug, "there is no medicine");
  Toils toils{new ToilLockThing(Drug, 1)};
  if (Drug->AtG) toils.Add(ToilGoto::GotoThing(Drug));
  toils.Add(new ToilLockThing(Drug, 1, true));
  toils.Add(new ToilPickUp(Drug, 1, Drug->AtG));
  auto job = npc->JobEngine->get_CurJob();
  // Idle means able to act and either without a job or in JobFree. It is judged once, when the
  // list is built.
  bool idle = npc->get_CanDoAction() && (!job || npc->JobEngine->IsInJob("JobFree"));
  auto wait = [&] { return new ToilFaceIdle(npc->ID, Worker->ID, 9999, TFMgr::Get("接受治疗"), idle); };
  // An idle patient is made to wait before the healer sets out, so as not to wander off. A busy
  // one is stopped only when the healer has arrived, and not at all inside a building. Who treats
  // himself gets no waiting toil.
  if (npc != Worker && idle) toils.Add(wait());
  toils.Add(ToilGoto::GotoThing(npc, Mode_::Touch, 0, true)->SetMinDis(0.5f));
  if (npc != Worker && !idle && !npc->InBuilding) toils.Add(wait());
  toils.Add(new ToilTreat(Damage));
  toils.Add(new ToilMoveItemToBag);
  return toils;
}

// --- Fun ---

void JobLookAtSky::OnInit(const List<Value>& objs) {
  looktype = objs.empty() ? g_emFunLookSkyType::None : objs[0].to<g_emFunLookSkyType>();
  doing = false;
  FunID = 0;
}

JobBase::Toils JobLookAtSky::GetToilList() {
  // The job's own FunID goes first, then the order's WorkParam1. With neither the lookup is made
  // with 0, and the assertion stops the job if no fun comes of it.
  auto fun = Worker->Fun ? Worker->Fun->GetFunBase(FunID > 0 ? FunID
                                                   : CMD     ? CMD->get_WorkParam1().to<int>()
                                                             : 0)
                         : nullptr;
  GException::G_Assert(fun, "which fun?");
  auto toils = Toils::make();
  auto scope = Worker->get_map()->GetActivityScope();
  if (Worker->HealthState == g_emNpcHealthState::Normal && !scope.empty()) {
    // One random cell is drawn, and if it fails a test the npc stays where it is. The limit is on
    // the squared distance, so 400 means 20: an offset of 12 by 16 gives 144 + 256 and just
    // passes. The reach test comes last, after the cheaper ones.
    int key = scope[World::RandomRange(0, scope.Count())];
    if (key && GridMgr::Inst->sqrDistance(key, Worker->Key) <= 400 && Worker->CheckKeyStayOK(key) &&
        canReach(Worker, key, Mode_::OnPos))
      toils.Add(ToilGoto::GotoGrid(key));
  }
  toils.Add((new ToilGetFun(fun, looktype))->SetFlag("Doing"));
  return toils;
}

void JobLookAtSky::OnToilBegin(ToilBase* toil) {
  // Until the main toil begins, GetDesc doesn't speak of the ceiling, even if the walk leads
  // through a room.
  if (toil && toil->Flag == "Doing") doing = true;
}

Str JobLookAtSky::GetDesc() {
  static const char* const texts[] = {"发呆",       "随便看看", "晨观日出", "暮观日落", "赏月",     "夜观星象",
                                      "观云卷云舒", "凝神望天", "听雨",     "赏雪",     "读书品卷", "翩然起舞"};
  if (doing && Worker && Worker->AtRoom && looktype != g_emFunLookSkyType::ReadBook) return TFMgr::Get("看天花板");
  // The value of looktype is the index, so the texts must keep the order of the enum. A value of
  // 12 or more falls back to the first text, and so does a negative one, which the cast makes
  // huge.
  return TFMgr::Get(texts[size_t(looktype) < std::size(texts) ? size_t(looktype) : 0]);
}

void JobGetFun::OnLeaveJob(KStateQUnit*) {
  // Without Did the order stays open.
  if (Did && CMD) CMD->FinishCommand();
}

void JobPlayWithBuilding::OnInit(const List<Value>& objs) {
  build = objs.empty() ? nullptr : objs[0].to<BuildingThing*>();
  FunID = 0;
}
void JobPlayWithBuilding::OnGetSaveData(SL_Job* data) { data->nP1 = idOf(build); }
void JobPlayWithBuilding::OnAfterLoad(SL_Job* data) { build = thingOf<BuildingThing>(data->nP1); }

ToilBase* JobPlayWithBuilding::pastime() {
  auto fun = Worker->Fun ? Worker->Fun->GetFunBase(FunID > 0 ? FunID
                                                   : CMD     ? CMD->get_WorkParam1().to<int>()
                                                             : 0)
                         : nullptr;
  GException::G_Assert(fun, "which fun?");
  return new ToilGetFun(fun);
}

// Needs neither Fun nor an order: the worker idles for a random 10 to 30, with "produce" as
// animation if the building defines none.
ToilBase* JobPerformWithBuilding::pastime() {
  Str ani = build->def->Building->WorkAnimation;
  return new ToilIdle(World::RandomRange(10.f, 30.f), false, build->GetName(), ani.empty() ? Str("produce") : ani);
}

JobBase::Toils JobPlayWithBuilding::GetToilList() {
  // The place is asked for once, so that lock, walk and jump all mean the same work space.
  int place = build->CheckWorkSpace();
  return {new ToilLockWorkSpace(build, place), ToilGoto::GotoThing(build, Mode_::Touch, place)->SetMinDis(0.5f),
          new ToilJump2Building(build, place), pastime(), ToilJump2Building::Out()};
}

void JobPlayWithBuilding::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/need_jobs.inc"
