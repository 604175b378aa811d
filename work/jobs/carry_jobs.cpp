#include "work/jobs/carry_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/select_mode.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "lua/lua_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "npc/enums/npc_specail_flag.h"
#include "things/buildings/building_thing.h"
#include "things/space_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/orders/command_mgr.h"
#include "work/orders/haul_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/need_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;

static bool byMagic(Npc* npc) { return npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_MAGICCARRY); }

static ThingsBag::GetingData* requestOf(SL_Job* data) {
  if (!data || data->nP1 < 1) return nullptr;
  auto owner = thingOf<Thing>(data->nP1);
  if (!owner || !owner->Bag) {
    KLog::Err("JobCarry Error!");
    return nullptr;
  }
  return owner->Bag->GetGetingData(data->nP2);
}
static void saveRequest(ThingsBag::GetingData* request, SL_Job* data) {
  auto owner = request ? thingOf<Thing>(request->OwnerID) : nullptr;
  if (!owner || !owner->Bag || !owner->Bag->GetGetingData(request->ID)) return;  // it has been met meanwhile
  data->nP1 = request->OwnerID;
  data->nP2 = request->ID;
}

// --- Carrying ---

CommandCarry* JobCarryMoreCarry::get_cmd() const {
  return cmdID ? as<CommandCarry>(CommandMgr::Instance->FindCommandByID(cmdID)) : nullptr;
}
ItemThing* JobCarryMoreCarry::get_item() const {
  auto cmd = get_cmd();
  return cmd ? as<ItemThing>(cmd->get_OwnerThing()) : thingOf<ItemThing>(itemID);
}

Str JobCarry::get_FindMoreCmdName() const { return as<CommandTradeCarry>(CMD) ? "TradeCarry" : "Carry"; }

void JobCarry::OnInit(const List<Value>& objs) {
  unlock = false;
  m_nCarrycount = m_nTolCarrycount = moretry = 0;
  MoreCarry = MoreCarry.make();
  Item = ownerAs<ItemThing>();
  if (!Item) Item = as<ItemThing>(CMD->workThing(CMD->_WP2));
  GException::G_Assert(Item, "nothing to carry");
  Begintouch = Item->get_Actable();
  getdata = objs.empty() ? nullptr : objs[0].to<ThingsBag::GetingData*>();
  m_lisMoreItem = CMD->_WP3 ? CMD->_WP3->ids() : List<int>();
  Thing* to = CMD->workThing(CMD->_WP1);
  Building = as<BuildingThing>(to);
  Space = as<SpaceThing>(to);
}

void JobCarry::OnPreStart(Npc* npc) {
  auto order = as<CommandMulCount>(CMD);
  int room = Space ? Space->Lock->get_FreeCount() : 9999;
  m_nCarrycount = std::min(
      {Item->def->MaxStack, npc->GetCarryCount(Item->def), Item->get_FreeCount(), order->get_FreeCount(), room});
  m_nTolCarrycount = m_nCarrycount;
  if (Space) gatherOrders(npc);
  if (!Building) return;
  if (m_lisMoreItem) gatherStacks(npc);
  // A surplus for the sites beside this one.
  bool single = Building->def->Building->BuildMode == g_emSelectMode::Single && !Building->IsVirtualBuilding;
  if (!single && Building->get_BuildingState() <= g_emBuildingState::Building)
    moretry = std::max(5 * m_nCarrycount, Item->def->MaxStack / 2);
}

static Ref<JobCarryMoreCarry> further(Command* cmd, int item, int count) {
  auto more = make<JobCarryMoreCarry>();
  more->cmdID = cmd ? cmd->ID : 0;
  more->itemID = item;
  more->count = count;
  return more;
}

// Other stacks of the same that wait to be carried nearby.
void JobCarry::gatherOrders(Npc* npc) {
  int most = std::min(npc->GetCarryCount(Item->def), Item->def->MaxStack);
  int room = std::min(Space->Lock->get_FreeCount(), most) - m_nCarrycount;
  if (room <= 0 || !Item->get_CanStack()) return;
  auto alike = [this](Command* c) {
    auto other = as<ItemThing>(c->get_OwnerThing());
    Thing* to = c->workThing(c->_WP1);
    return c != CMD && (!to || as<SpaceThing>(to)) && other && other->def == Item->def && other->get_CanStack();
  };
  for (auto& found : CommandMgr::Instance->FindCommandList(get_FindMoreCmdName(), Item->Key, 5, npc, 5, alike)) {
    int free = as<ItemThing>(found->get_OwnerThing())->get_FreeCount();
    int count = std::min({as<CommandMulCount>(found)->get_FreeCount(), room, free});
    MoreCarry.Add(further(found, 0, count));
    m_nTolCarrycount += count;
    room -= count;
    if (room < 1) break;
  }
}

void JobCarry::gatherStacks(Npc* npc) {
  int most = std::min(npc->GetCarryCount(Item->def), Item->def->MaxStack);
  int room = std::min(as<CommandMulCount>(CMD)->get_FreeCount(), most) - m_nCarrycount;
  for (int id : m_lisMoreItem) {
    if (room < 1) break;
    auto stack = thingOf<ItemThing>(id);
    if (!stack) return KLog::Err("citem == null || Item == null");
    int count = std::min(room, stack->get_FreeCount());
    MoreCarry.Add(further(nullptr, id, count));
    m_nTolCarrycount += count;
    room -= count;
  }
}

JobBase::Toils JobCarry::GetToilList() {
  TongLingMgr::storyIfSpirit("JGMoveSelf", Item, Worker);
  bool magic = byMagic(Worker);
  auto toils = Toils::make();
  auto walk = [&](ToilBase* toil) {
    if (!magic) toils.Add(toil);
  };
  toils.Add(new ToilLockThing(Item, m_nCarrycount));
  if (Space) toils.Add(new ToilLockThing(Space, m_nTolCarrycount, false, Item->def, !Item->get_CanStack()));
  for (auto& more : MoreCarry) toils.Add(new ToilLockThing(more->get_item(), more->count));
  walk(ToilGoto::GotoGrid(Item->Key, Mode_::Touch));
  toils.Add(new ToilLockThing(Item, m_nCarrycount, true));
  if (!Building) toils.Add((new ToilDo("_UnlockMain"))->with(m_nCarrycount)->SetFlag("UnlockMain"));
  bool request = as<CommandBagBegItem>(CMD);
  toils.Add((new ToilPickUp(Item, m_nCarrycount, moretry, false, !request))->SetFlag("PickUp"));
  for (int i = 0; i < MoreCarry.Count(); ++i) {
    auto item = MoreCarry[i]->get_item();
    int count = MoreCarry[i]->count;
    walk(ToilGoto::GotoGrid(item->Key, Mode_::Touch));
    toils.Add(new ToilLockThing(item, count, true));
    toils.Add((new ToilDo("_UnlockMore"))->with(i));
    toils.Add(new ToilPickUp(item, count, moretry));
  }
  if (Space) {
    walk(ToilGoto::GotoGrid(Space->Key, Mode_::OnPos));
    toils.Add(new ToilLockThing(Space, m_nTolCarrycount, true));
    toils.Add(new ToilPutDown(m_nTolCarrycount, Space));
  } else if (Building) {
    walk(ToilGoto::GotoThing(Building, Mode_::Touch));
    toils.Add(new ToilPutDown(m_nTolCarrycount, Building, getdata));
  }
  return toils;
}

void JobCarry::OnEnterJob(KStateQUnit*) {
  for (auto& more : MoreCarry)
    if (auto cmd = more->get_cmd()) cmd->AddWorkOn(Worker);
}

int JobCarry::held() const { return as<BuildingThing>(CMD->workThing(CMD->_WP1)) ? m_nTolCarrycount : m_nCarrycount; }

void JobCarry::LockCommand() {
  if (CMD) CMD->Lock(Worker, held());
  if (as<CommandBagBegItem>(CMD)) EventMgr::Instance->EventTrigger(g_emEvent::BagBegUpdate, owner());
  for (auto& more : MoreCarry)
    if (auto cmd = more->get_cmd()) cmd->Lock(Worker, more->count);
}

void JobCarry::UnLockCommand() {
  if (CMD && unlock)
    CMD->m_cLock->UnLock(Worker, held());
  else if (CMD)
    CMD->UnLock(Worker, held());
  for (auto& more : MoreCarry)
    if (auto cmd = more->get_cmd()) cmd->UnLock(Worker, more->count);
}

bool JobCarry::onAct(const Str& act, ToilDo* toil, bool) {
  if (act == "_UnlockMain") {
    Thing* stack = owner();
    if (stack && stack->CMDLock) stack->CMDLock->UnLock(toil->npc, toil->P1->Get());
    return true;
  }
  if (act != "_UnlockMore") return false;
  auto more = MoreCarry[toil->P1->Get().to<int>()];
  if (auto cmd = more->get_cmd()) {
    more->itemID = idOf(cmd->get_OwnerThing());
    cmd->UnLock(toil->npc, more->count);
    cmd->RemoveWorkOn(toil->npc);
    cmd->FinishCount(more->count);
  }
  more->cmdID = 0;
  return true;
}

void JobCarry::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded) return;
  if (toil->Flag == "PickUp") Begintouch = NeedCMD = false;
  if (toil->Flag == "UnlockMain") unlock = true;
}

bool JobCarry::OnCheckFaildCondition() {
  Thing* to = CMD ? CMD->workThing(CMD->_WP1) : nullptr;
  if (!to || !to->IsValid || (getdata && !getdata->IsVaild)) return false;
  return !Begintouch || !Item || Item->get_Actable();
}

void JobCarry::OnLeaveJob(KStateQUnit*) {
  auto order = as<CommandMulCount>(CMD);
  for (auto& more : MoreCarry)
    if (auto cmd = more->get_cmd()) cmd->RemoveWorkOn(Worker);
  if (Did && order) {
    for (auto& more : MoreCarry)
      if (auto cmd = more->get_cmd()) cmd->FinishCount(more->count);
    // Stacks may have shrunk on the way: a request counts what has arrived.
    int arrived = getdata ? getdata->rcount - getdata->locktool->get_ToltalCount() - order->DidCount : held();
    order->FinishCount(arrived);
  }
  if (!Did && getdata && CMD) {
    CMD->set_WorkParam2({});
    getdata->ClearRealItem();
  }
  if (Building && Building->def->Name == "Building_BigSwordPillar" && TongLingMgr::Instance)
    TongLingMgr::Instance->RemoveTongLingData(idOf(owner()));
}

void JobCarry::OnGetSaveData(SL_Job* data) { saveRequest(getdata, data); }
void JobCarry::OnAfterLoad(SL_Job* data) { getdata = requestOf(data); }

// --- Out of the way ---

void JobCarryOut::OnInit(const List<Value>& objs) {
  Item = ownerAs<ItemThing>();
  Items = objs.empty() ? List<Ref<ItemThing>>() : objs[0].to<List<Ref<ItemThing>>>();
  GException::G_Assert(Item || Items, "nothing to carry");
}

JobBase::Toils JobCarryOut::GetToilList() {
  auto all = Items ? Items.copy() : Items.make();
  if (Item) all.Insert(0, Item);
  bool magic = byMagic(Worker);
  auto toils = Toils::make();
  for (auto& item : all) toils.Add(new ToilLockThing(item));
  for (auto& item : all) {
    int count = item->get_FreeCount();
    if (!magic) toils.Add(ToilGoto::GotoGrid(item->Key, Mode_::Touch));
    toils.Add(new ToilLockThing(item, count, true));
    toils.Add(new ToilPickUp(item, count));
    if (!magic) toils.Add(ToilGoto::GotoFreeGrid(item->Key));
    toils.Add(new ToilPutDown(0));
  }
  return toils;
}

void JobCarryOut::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

// --- Water ---

static constexpr const char* Water = "Item_Water";

// The tank's stacks that a trip takes from, reserved for it; `count` becomes what there is.
static List<int> reserveWater(BuildingThing* tank, Out<int> count, JobBase::Toils& toils) {
  int missing = 0;
  auto stacks = tank->Bag->FindItem(Water, count, missing, true);
  count -= std::max(missing, 0);
  auto ids = List<int>::make();
  int left = count;
  for (auto& stack : stacks) {
    if (left < 1) break;
    int take = std::min(left, stack->get_FreeCount());
    toils.Add(new ToilLockThing(stack, take));
    ids.Add(stack->ID);
    left -= take;
  }
  return ids;
}

// What the worker reserved of the tank's water goes into its hand; the answer is how much that was.
static int takeReserved(Npc* npc, int id) {
  auto stack = thingOf<ItemThing>(id);
  int held = stack ? stack->Lock->UnLockAllByOwner(npc) : 0;
  if (held > 0) npc->PickItem(stack->Split(held), false);
  return held;
}

void JobCarryWater::OnInit(const List<Value>& objs) {
  building = nullptr;
  getdata = nullptr;
  terrainkey = 0;
  WaterCount = 60;
  if (!objs.empty()) {
    getdata = objs[0].to<ThingsBag::GetingData*>();
    WaterCount = as<CommandMulCount>(CMD)->get_FreeCount();
  }
  where = CMD->get_WorkParam0();
  if (where == FromBuilding) building = as<BuildingThing>(CMD->workThing(CMD->_WP1));
  if (where == OpenWater) terrainkey = CMD->get_WorkParam1();
}

void JobCarryWater::OnPreStart(Npc*) {
  if (!building || building->def->Name != "WaterTank") return;
  int missing = 0;
  building->Bag->FindItem(Water, WaterCount, missing);
  WaterCount -= std::max(missing, 0);
}

int JobCarryWater::held() const { return as<CommandCarryWater>(CMD) ? 1 : WaterCount; }
void JobCarryWater::LockCommand() {
  if (CMD) CMD->Lock(Worker, held());
}
void JobCarryWater::UnLockCommand() {
  if (CMD) CMD->UnLock(Worker, held());
}

bool JobCarryWater::OnCheckFaildCondition() {
  Thing* to = owner();
  return to && to->IsValid && (!getdata || getdata->IsVaild) && WaterCount > 0;
}

JobBase::Toils JobCarryWater::GetToilList() {
  auto toils = Toils::make();
  List<int> stacks;
  float seconds = 10;
  if (building) {
    int place = building->CheckWorkSpace();
    GException::G_Assert(place > 0, "no room at the water");
    if (building->def->Name == "WaterTank") {
      stacks = reserveWater(building, WaterCount, toils);
      seconds = 2;
    }
    toils.Add(new ToilLockWorkSpace(building, place));
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place));
    toils.Add(new ToilJump2Building(building, place));
  } else {
    toils.Add(ToilGoto::GotoGrid(terrainkey, Mode_::Touch));
  }
  toils.Add((new ToilDo("_OnToilDo", seconds, TFMgr::Get("打水"), "assemble"))->with(stacks ? Value(stacks) : Value()));
  toils.Add(ToilJump2Building::Out());
  toils.Add(ToilGoto::GotoThing(owner(), Mode_::Touch));
  toils.Add(new ToilPutDown(0, owner(), getdata));
  return toils;
}

bool JobCarryWater::onAct(const Str& act, ToilDo* toil, bool did) {
  if (act != "_OnToilDo") return false;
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
  if (!Did && Worker->get_ItemInHand()) ThingMgr::Instance->RemoveThing(Worker->PutDownItem());
  Worker->SetSpecialFlag(g_emNpcSpecailFlag::CarryKind, 0);
}

void JobCarryWater::OnGetSaveData(SL_Job* data) { saveRequest(getdata, data); }
void JobCarryWater::OnAfterLoad(SL_Job* data) { getdata = requestOf(data); }

// --- Provisions ---

void JobObtainThing::OnInit(const List<Value>& objs) {
  removecmd = objs[0];
  type = objs[1];
  item = type == AnItem ? objs[2].to<ItemThing*>() : nullptr;
  building = type == ABuilding ? objs[2].to<BuildingThing*>() : nullptr;
  terrain = type == ACell ? objs[2].to<int>() : 0;
  count = objs[3];
}

JobBase::Toils JobObtainThing::GetToilList() {
  auto toils = Toils::make();
  if (type == AnItem) {
    int take = std::min(count, item->get_FreeCount());
    toils.Add(new ToilLockThing(item, take));
    toils.Add(ToilGoto::GotoThing(item, Mode_::Touch)->SetFogFind(true));
    toils.Add(new ToilLockThing(item, take, true));
    toils.Add(new ToilPickUp(item, take, 0, true));
    return toils;
  }
  List<int> stacks;
  float seconds = 10;
  int amount = count;
  if (building) {
    int place = building->CheckWorkSpace();
    GException::G_Assert(place > 0, "no room at the water");
    if (building->def->Name == "WaterTank") {
      stacks = reserveWater(building, amount, toils);
      seconds = 2;
    }
    toils.Add(new ToilLockWorkSpace(building, place));
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place)->SetFogFind(true));
    toils.Add(new ToilJump2Building(building, place));
  } else {
    toils.Add(ToilGoto::GotoGrid(terrain, Mode_::Touch)->SetFogFind(true));
  }
  auto draw = new ToilDo("_OnToilDo", seconds, TFMgr::Get("打水"), "gain");
  toils.Add(draw->with(stacks ? Value(stacks) : Value(), amount));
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
      Worker->MoveItemInHand2Bag();
    }
  } else {
    Worker->Bag->AddItem(Water, left);
  }
  return true;
}

void JobObtainThing::OnLeaveJob(KStateQUnit*) {
  Worker->JumpOutFromBuilding(false);
  if (Did && CMD && removecmd) CMD->FinishCommand();
}

// --- Things and people to a place ---

Thing* JobMoveThingTo::moved() const {
  auto order = as<CommandMoveThingTo>(CMD);
  return order ? order->get_moveItem() : nullptr;
}

Str JobMoveThingTo::GetDesc() { return CMD && !CMD->def->SParam2.empty() ? CMD->def->SParam2 : JobBase::GetDesc(); }

ToilBase* JobMoveThingTo::GetLastToil() {
  auto parts = splitText(CMD->def->SParam3, ",");
  float seconds = parts.size() < 3 ? 0 : toValue<float>(parts[2], 0);
  return seconds > 0 ? new ToilIdle(seconds, false, parts[0], parts[1]) : nullptr;
}

JobBase::Toils JobMoveThingTo::GetToilList() {
  Thing* what = moved();
  auto toils = Toils::make();
  const char* flag = "MoveEnd";
  if (!what) {
    toils.Add(ToilGoto::GotoThing(owner(), Mode_::Touch, 0, true)->SetMinDis(1));
  } else if (auto him = as<Npc>(what)) {
    flag = "PutDownNpc";
    toils.Add(new ToilLockThing(him));
    toils.Add(ToilGoto::GotoThing(him, Mode_::Touch));
    toils.Add(new ToilLockThing(him, 0, true));
    toils.Add((new ToilPickUpNpc(him))->SetFlag("PickUp"));
    toils.Add(ToilGoto::GotoThing(owner(), Mode_::Touch));
    toils.Add(new ToilPickUpNpc(him, true));
  } else if (auto item = as<ItemThing>(what)) {
    flag = "Reach";
    int count = std::min(as<CommandMoveThingTo>(CMD)->Need, item->get_FreeCount());
    if (count < 1) return {};
    toils.Add(new ToilLockThing(item, count));
    toils.Add(ToilGoto::GotoThing(item, Mode_::Touch));
    toils.Add(new ToilLockThing(item, count, true));
    toils.Add((new ToilPickUp(item, count))->SetFlag("PickUp"));
    toils.Add(ToilGoto::GotoThing(owner(), Mode_::Touch));
  } else {
    return {};
  }
  if (auto last = GetLastToil()) toils.Add(last);
  toils.last()->SetFlag(flag);
  return toils;
}

void JobMoveThingTo::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded) return;
  if (toil->Flag == "PutDownNpc") {
    auto him = as<Npc>(moved());
    if (him) MoveEnd(him, him->Key, him);
  } else if (toil->Flag == "Reach") {
    Ref<ItemThing> stack = Worker->PutDownItem();
    if (stack) stack = Worker->get_map()->DropItem(stack, Worker->Key);
    MoveEnd(stack, Worker->Key, Worker);
  } else if (toil->Flag == "MoveEnd") {
    MoveEnd(nullptr, Worker->Key, Worker);
  }
}

void JobMoveThingTo::MoveEnd(Thing* moveItem, int key, Npc* npc) {
  if (Str script = CMD->def->SParam; !script.empty())
    LuaMgr::Instance->NpcDoLua(npc, script,
                               {{"moveItem", moveItem}, {"key", key}, {"it", owner()}, {"Worker", Worker}});
}

void JobMoveThingTo::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

// --- Equipping ---

void JobEquipItem::OnInit(const List<Value>& objs) { item = objs.empty() ? nullptr : objs[0].to<ItemThing*>(); }

JobBase::Toils JobEquipItem::GetToilList() {
  auto order = as<CommandEquipItem>(CMD);
  if (!item && order) item = order->get_item();
  GException::G_Assert(item, "nothing to equip");
  return {new ToilLockThing(item, 1), ToilGoto::GotoGrid(item->Key, Mode_::Touch), new ToilLockThing(item, 1, true),
          new ToilPickUp(item, 1), new ToilEquipItem};
}

void JobEquipItem::OnEnterJob(KStateQUnit*) {
  if (CMD && item) item->Lock->UnLockAllByOwner(-CMD->ID);
}
void JobEquipItem::OnLeaveJob(KStateQUnit*) {
  if (CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/carry_jobs.inc"
