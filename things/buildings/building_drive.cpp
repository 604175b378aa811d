#include "things/buildings/building_drive.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "game/world.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "work/orders/base_commands.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran {

static constexpr int Fuel = -9999;  // marks items brought as fuel
static constexpr float Low = 20;    // seconds
using Beg = ThingsBag::emBegType;

BuildingDriveData* BuildingDrive::data() const { return Building->def->Building->Drive; }

static List<g_emItemLable> fuelLables(BuildingDriveData* data) {
  List<g_emItemLable> lables;
  for (auto& stuff : data->StuffCategories) lables.Add(stuff->name);
  return lables;
}

void BuildingDrive::Init(BuildingThing* b) {
  Building = b;
  if (!data()->CostItems.empty()) BonfireMode = false;
}

void BuildingDrive::Step(float dt) { BonfireMode ? BonfireModeStep(dt) : TirggerModeStep(dt); }

void BuildingDrive::OnDriveBegin() {
  if (!Building) return;
  if (Building->Helper) Building->Helper->OnDirveBegin();
  if (Building->View) Building->View->OnDriveBegin();
}

void BuildingDrive::OnDriveEnd() {
  if (!Building) return;
  if (Building->Helper) Building->Helper->OnDriveEnd();
  if (Building->View) Building->View->OnDriveEnd();
}

void BuildingDrive::start() {
  if (Driving) return;
  Driving = true;
  OnDriveBegin();
}

// Whether it stopped now.
bool BuildingDrive::stopWhenOut() {
  if (Duration > 0 || !Driving) return false;
  Driving = false;
  OnDriveEnd();
  return true;
}

// --- One fuel item after the other ---

void BuildingDrive::BonfireModeStep(float dt) {
  BuildingDriveData* d = data();
  if (!d) return;
  if (Duration > 0 && (d->DriveJustProdece < 1 || Building->WorkerCount >= 1)) Duration = std::max(Duration - dt, 0.f);
  auto& produce = Building->ProduceMachine;
  if (Duration <= Low) {
    bool fighting = World::Instance->GameMode == g_emGameMode::Fight && d->DriveJustProdece == 0;
    if (d->AlwaysDrive > 0 || fighting) {
      Duration = DaySeconds;
      start();
    } else if (d->DriveJustProdece < 1 || !produce || produce->GetTaskCount() > 0) {
      refill(d);
    }
  }
  if (stopWhenOut() && produce) produce->InterruptCurJob();
}

void BuildingDrive::refill(BuildingDriveData* d) {
  auto& bag = Building->Bag;
  auto lables = fuelLables(d);
  auto fuel = lables.empty() ? List<Ref<ThingsBag::ItemPackage>>()
                             : bag->FindItemsByLables(lables, 1, {}, "_Rate", d->RateMin, d->RateMax, 0, Fuel);
  if (!fuel.empty()) {
    Duration += d->Duration * DaySeconds * fuel[0]->thing()->def->Item->FuelMultiplier;
    for (auto& package : fuel) package->thing()->SubCount(1);
    start();
  } else if (!m_bGetMat) {
    auto request =
        bag->AddBegItemByLables(lables, d->CostStuffCount, Beg::Drive, {}, "_Rate", d->RateMin, d->RateMax, {}, Fuel);
    if (!request) return bag->FinishBegByRemoteStorage();
    m_bGetMat = true;
    BMGetDataID = request->ID;
    watch(request->get_cmd());
  }
}

void BuildingDrive::watch(Command* cmd) { cmd->EventOnFinished += method(this, &BuildingDrive::requestEnded); }

void BuildingDrive::requestEnded(bool) {
  BMGetDataID = 0;
  m_bGetMat = false;
}

// --- Whole batches ---

void BuildingDrive::TirggerModeStep(float dt) {
  if (Duration > 0) Duration -= dt;
  if (Duration <= Low) m_bGetMat ? burnBatch(data()) : requestBatch(data());
  stopWhenOut();
}

void BuildingDrive::requestBatch(BuildingDriveData* d) {
  auto& bag = Building->Bag;
  auto lables = fuelLables(d);
  if (!lables.empty())
    bag->AddBegItemByLables(lables, d->CostStuffCount, Beg::Drive, {}, "_Rate", d->RateMin, d->RateMax, {}, Fuel);
  for (auto& cost : d->CostItems)
    bag->AddBegItem(cost->name, cost->get_rcount(), Beg::Drive, cost->tag, cost->minlevel, cost->maxlevel, {}, Fuel);
  m_bGetMat = true;
  if (!bag->AngBegExist()) bag->FinishBegByRemoteStorage();
}

void BuildingDrive::burnBatch(BuildingDriveData* d) {
  auto& bag = Building->Bag;
  std::vector<std::pair<Ref<ItemThing>, int>> batch;
  auto lables = fuelLables(d);
  bool complete = true;
  if (!lables.empty()) {
    auto found = bag->FindItemsByLables(lables, d->CostStuffCount, {}, "_Rate", d->RateMin, d->RateMax, 0, Fuel);
    complete = !found.empty();
    for (auto& package : found) batch.emplace_back(package->thing(), package->Count);
  }
  for (auto& cost : d->CostItems) {
    int lack = 0, need = cost->get_rcount();
    auto found = bag->FindItem(cost->name, need, lack, false, {}, 0, 9999, Fuel);
    complete = complete && !found.empty() && lack <= 0;
    for (auto& item : found) {
      int share = std::min(item->get_FreeCount(), need);
      batch.emplace_back(item, share);
      need -= share;
    }
  }
  if (!complete || batch.empty()) {
    if (!bag->AngBegExist()) m_bGetMat = false;  // nobody brings the rest
    return;
  }
  Duration += d->Duration * d->CostStuffCount * DaySeconds * batch[0].first->def->Item->FuelMultiplier;
  for (auto& [item, count] : batch) item->SubCount(count);
  m_bGetMat = false;
  start();
}

// --- Loading and moving ---

void BuildingDrive::AfterLoad(BuildingThing* b) {
  if (!Building) Building = b;
  Driving ? OnDriveBegin() : OnDriveEnd();
  if (!BonfireMode || !m_bGetMat) return;  // its number tells nothing: a bag's first request has the number 0
  if (auto request = Building->Bag->GetGetingData(BMGetDataID)) return watch(request->get_cmd());
  KLog::Err(TFMgr::Get("出现了错误的数据:BMGetDataID={0},但没有找到对应的数据"), BMGetDataID);
  requestEnded(false);
}

void BuildingDrive::UpdateAfterMove() {
  Building->Bag->RemoveBeg(Beg::Drive);
  Duration = 0;
  requestEnded(false);
  stopWhenOut();
}

}  // namespace Tolvaran

#include "things/buildings/building_drive.inc"
