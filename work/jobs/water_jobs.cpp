/*
 * Draws water at a building or an open cell, then either carries it to the order's owner or stows
 * it in the worker's bag; the second job can also fetch a plain item. Both jobs plan the drawing
 * through drawWater, whose "_OnToilDo" step carries a list of stack ids and an amount to onAct.
 * With a list, the water comes out of tank stacks reserved for the worker; without one, new water
 * is added.
 */
#include "work/jobs/water_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "map/enums/path_end_mode.h"
#include "things/buildings/building_thing.h"
#include "things/space_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/jobs/saved_request.h"
#include "work/orders/base_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/haul_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

static constexpr const char* Water = "Item_Water";

// The tank's stacks that a trip takes from, reserved for it; `count` becomes what there is.
static List<int> reserveWater(BuildingThing* tank, Out<int> count, JobBase::Toils& toils) {
  int missing = 0;
  auto stacks = tank->Bag->FindItem(Water, count, missing, true);
  // If 5 are wanted and the tank has 3, missing is 2 and count drops to 3. The max keeps a
  // negative shortfall from raising it.
  count -= std::max(missing, 0);
  auto ids = List<int>::make();
  int left = count;
  // Fills the amount stack by stack: for 3 from stacks with 2 and 4 free, it reserves 2 and then
  // 1.
  for (auto& stack : stacks) {
    if (left < 1) break;
    int take = std::min(left, stack->get_FreeCount());
    toils.Add(new ToilLockThing(stack, take));
    ids.Add(stack->ID);
    left -= take;
  }
  return ids;
}

struct Drawing {
  const char* pose;
  bool inFog = false;
};

// At the building, or at the cell if there is none. Of a tank's water, `count` becomes what it has.
static void drawWater(JobBase::Toils& toils, BuildingThing* building, int cell, Out<int> count, const Drawing& how) {
  List<int> stacks;
  // Drawing takes 10 at an open cell or another building, and 2 at a tank.
  float seconds = 10;
  if (building) {
    int place = building->CheckWorkSpace();
    GException::G_Assert(place > 0, "no room at the water");
    if (building->def->Name == "WaterTank") {
      // These locks come before the walk, so the water is already reserved while the worker is on
      // the way.
      stacks = reserveWater(building, count, toils);
      seconds = 2;
    }
    toils.Add(new ToilLockWorkSpace(building, place));
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place)->SetFogFind(how.inFog));
    toils.Add(new ToilJump2Building(building, place));
  } else {
    toils.Add(ToilGoto::GotoGrid(cell, Mode_::Touch)->SetFogFind(how.inFog));
  }
  auto draw = new ToilDo("_OnToilDo", seconds, TFMgr::Get("打水"), how.pose);
  // An unset first value tells onAct that no tank is involved. The amount is read after
  // reserveWater may have lowered it.
  toils.Add(draw->with(stacks ? Value(stacks) : Value(), int(count)));
}

// What the worker reserved of the tank's water goes into its hand; the answer is how much that was.
static int takeReserved(Npc* npc, int id) {
  auto stack = thingOf<ItemThing>(id);
  // The size of the lock says how much to split off, and it is released before the split. A stack
  // that is gone counts as 0.
  int held = stack ? stack->Lock->UnLockAllByOwner(npc) : 0;
  if (held > 0) npc->PickItem(stack->Split(held), false);
  return held;
}

// --- Water ---

void JobCarryWater::given(ThingsBag::GetingData* wanted) {
  building = nullptr;
  getdata = wanted;
  terrainkey = 0;
  // A request from a bag sets the amount by what its order still has free, so that order must be a
  // CommandMulCount; otherwise a fixed load is used.
  WaterCount = wanted ? as<CommandMulCount>(CMD)->get_FreeCount() : int(GameDefine::JOB_CARRYWATER_COUNT);
  where = CMD->get(Param::WaterKind);
  if (where == FromBuilding) building = as<BuildingThing>(CMD->get(Param::Source));
  if (where == OpenWater) terrainkey = CMD->get(Param::SourceCell);
}

// Lowers the load to what the tank has: 10 wanted with 4 there leaves 4. An empty tank leaves 0,
// which OnCheckFaildCondition turns down.
void JobCarryWater::OnPreStart(Npc*) {
  if (!building || building->def->Name != "WaterTank") return;
  int missing = 0;
  building->Bag->FindItem(Water, WaterCount, missing);
  WaterCount -= std::max(missing, 0);
}

// A CommandCarryWater is held and counted as one trip, other orders by amount of water. Lock,
// unlock and FinishCount share this figure.
int JobCarryWater::held() const { return as<CommandCarryWater>(CMD) ? 1 : WaterCount; }

void JobCarryWater::LockCommand() {
  if (CMD) CMD->Lock(Worker, held());
}

void JobCarryWater::UnLockCommand() {
  if (CMD) CMD->UnLock(Worker, held());
}

// True means that the job may go on: the owner is valid, the request, if there is one, still
// stands, and there is water to carry.
bool JobCarryWater::OnCheckFaildCondition() {
  Thing* to = owner();
  return to && to->IsValid && (!getdata || getdata->IsVaild) && WaterCount > 0;
}

JobBase::Toils JobCarryWater::GetToilList() {
  auto toils = Toils::make();
  drawWater(toils, building, terrainkey, WaterCount, {.pose = "assemble"});
  toils.Add(ToilJump2Building::Out());
  toils.Add(ToilGoto::GotoThing(owner(), Mode_::Touch));
  toils.Add(new ToilPutDown(0, owner(), getdata));
  return toils;
}

bool JobCarryWater::onAct(const Str& act, ToilDo* toil, bool did) {
  if (act != "_OnToilDo") return false;
  // An act that was not completed is still claimed as handled, but no water changes hands.
  if (!did) return true;
  int taken = 0;
  if (auto stacks = toil->P1->ids()) {
    for (int id : stacks)
      if (taken < WaterCount) taken += takeReserved(Worker, id);
  } else {
    Worker->PickItem(Worker->Bag->AddItem(Water, WaterCount), false);
  }
  Worker->SetSpecialFlag(g_emNpcSpecailFlag::CarryKind, 3);
  return true;
}

void JobCarryWater::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) as<CommandMulCount>(CMD)->FinishCount(held());
  // Water still in hand when the job fails is destroyed, not left on the ground.
  if (!Did && Worker->get_ItemInHand()) ThingMgr::Instance->RemoveThing(Worker->PutDownItem());
  Worker->SetSpecialFlag(g_emNpcSpecailFlag::CarryKind, 0);
}

void JobCarryWater::OnGetSaveData(SL_Job* data) { saveRequest(getdata, data); }
void JobCarryWater::OnAfterLoad(SL_Job* data) { getdata = requestOf(data); }

// --- Provisions ---

void JobObtainThing::given(bool endsOrder, int kind, const Value& what, int amount) {
  removecmd = endsOrder;
  type = kind;
  // The kind decides how the value is read; the other two targets are cleared, so an old one
  // cannot be used.
  item = type == AnItem ? what.to<ItemThing*>() : nullptr;
  building = type == ABuilding ? what.to<BuildingThing*>() : nullptr;
  terrain = type == ACell ? what.to<int>() : 0;
  count = amount;
}

JobBase::Toils JobObtainThing::GetToilList() {
  auto toils = Toils::make();
  if (type == AnItem) {
    GException::G_Assert(item, "nothing to fetch");
    int take = std::min(count, item->get_FreeCount());
    toils.Add(new ToilLockThing(item, take));
    toils.Add(ToilGoto::GotoThing(item, Mode_::Touch)->SetFogFind(true));
    // Gives up the reservation held during the walk just before the same amount is picked up.
    toils.Add(new ToilLockThing(item, take, true));
    toils.Add(new ToilPickUp(item, take, 0, true));
    return toils;
  }
  // A copy, so the field keeps the amount asked for; what the tank can give reaches onAct as the
  // step's second value.
  int amount = count;
  drawWater(toils, building, terrain, amount, {.pose = "gain", .inFog = true});
  return toils;
}

bool JobObtainThing::onAct(const Str& act, ToilDo* toil, bool did) {
  if (act != "_OnToilDo") return false;
  if (!did) return true;
  int left = toil->P2->Get();
  if (auto stacks = toil->P1->ids()) {
    for (int id : stacks) {
      if (left < 1) break;
      left -= takeReserved(Worker, id);
      // Empties the hand into the bag before the next stack is taken.
      Worker->MoveItemInHand2Bag();
    }
  } else {
    Worker->Bag->AddItem(Water, left);
  }
  return true;
}

void JobObtainThing::OnLeaveJob(KStateQUnit*) {
  Worker->JumpOutFromBuilding(false);
  // The order is closed only if the caller asked for that, so a fetch can be one part of a longer
  // order.
  if (Did && CMD && removecmd) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/water_jobs.inc"
