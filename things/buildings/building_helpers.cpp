#include "things/buildings/building_helpers.h"

#include "assets/tf_mgr.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/enums/fight_camp.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/enums/season.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_race_type.h"
#include "npc/npc.h"
#include "save/records/sl_building.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "work/orders/base_commands.h"
#include "work/orders/haul_commands.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

static bool loading() { return WorldMgr::Instance->IsLoading; }

// --- Base ---

void BuildingHelperBase::Init(BuildingThing* b) {
  building = b;
  OnInit();
}

bool BuildingHelperBase::IsBuildingViewValid() const { return building->View; }
bool BuildingHelperBase::working() const { return building && building->CanWork(); }

void BuildingHelperBase::sendToView(const Str& message, const Value& value) const {
  if (IsBuildingDataValid()) building->View->SendViewMessage(message, value);
}

void BuildingHelperBase::switchLight(bool on) {
  if (!building) return;
  building->SetLight(!on);
  building->SetHeat(!on);
  if (!building->View) return;
  on ? building->View->TrunOnLight() : building->View->TrunOffLight();
  sendToView("TurnFire", on);
}

// --- People inside ---

void BuildingHelperBasePractice::OnNpcJumpOut(Npc*) {
  if (--npccount > 0) return;
  npccount = 0;
  nextbegin = 0;
  ani = nullptr;
}

void BuildingHelperBed::OnNpcJumpIn(Npc* npc) {
  bool hasBed = npc->MyBed && npc->MyBed->IsValid;
  if (building && !hasBed && building->HaveFreeOwner()) npc->SetBed(building);
}

// --- Inscriptions ---

void BuildingHelperBei::OnStep(float) {
  if (title || loading()) return;
  title = true;
  sendToView("SetTitle", building->Dir == g_emThingDir::Down ? building->ExDesc : Str(""));
}

void BuildingHelperGate::OnStep(float) {
  if (title || loading() || !SchoolMgr::Instance->Created) return;  // a gate may stand before the sect has a name
  title = true;
  sendToView("SetTitle", SchoolMgr::Instance->get_Name());
}

// --- Bonfire ---

void BuildingHelperBonfire::OnPutDown() {
  if (!loading()) switchLight(false);
}

void BuildingHelperBonfire::OnDirveBegin() {
  switchLight(true);
  if (building->get_world()->Weather->GetSeason() == g_emSeason::Summer)
    building->get_map()->AddHotFreePoint(building->Key);
}

void BuildingHelperBonfire::OnDriveEnd() {
  switchLight(false);
  building->get_map()->RemoveHotFreePoint(building->Key);
}

// --- Fengshui, ancestors, remains ---

void BuildingHelperFengshui::OnPutDown() { building->get_world()->OpenFengshui(); }
void BuildingHelperFengshui::OnPickUp() { building->get_world()->CloseFengshui(); }

void BuildingHelperSacrificialTable::OnPutDown() {
  if (loading() || building->Camp != g_emFightCamp::Player) return;
  if (!building->CheckCommand("SimpleAction").empty()) return;  // a moved table has kept it
  if (auto cmd = building->AddSimpleActionCommand(10, "ketou", TFMgr::Get("拜祖师"), "Sacrificial"))
    cmd->WorkSpace = true;
}

void BuildingHelperYiTui::SetNpc(Npc* npc) {
  NpcID = npc->ID;
  sendToView("UpdateNpcView", NpcID);
  if (IsBuildingDataValid()) building->AddThingMapEffect();
}

void BuildingHelperYiTui::OnDraw(bool) {
  if (NpcID >= 1) sendToView("UpdateNpcView", NpcID);
}

void BuildingHelperYiTui::OnGetSaveData(SL_Building* data) { data->nP1 = NpcID; }
void BuildingHelperYiTui::OnLoadSaveData(SL_Building* data) { NpcID = data->nP1; }

// --- Tomb: in a bad place its dead may rise at night ---

void BuildingHelperTomb::OnStep(float dt) {
  tt += dt;
  if (tt < 1) return;
  tt = 0;
  if (!building || building->Owners.empty() || !building->get_world()->IsNight()) return;
  auto rank = building->get_FengShui();
  float chance = rank == g_emFengshuiRank::Worst     ? 0.005f
                 : rank == g_emFengshuiRank::VeryBad ? 0.002f
                 : rank == g_emFengshuiRank::Bad     ? 0.0001f
                                                     : 0;
  if (!World::RandomRate(std::max(chance, RuntimeVar::get_Var()->MinZombieRate))) return;
  for (auto& owner : building->Owners)
    if (owner->get_RaceType() == g_emNpcRaceType::Wisdom && !owner->get_IsZombie()) return rise(owner);
}

void BuildingHelperTomb::rise(Npc* npc) {
  Ref<Npc> kept = npc;
  npc->JumpOutFromBuilding(false);
  building->RemoveOwner(npc);
  npc->InTomb = false;
  npc->Change2Zombie();
  npc->SetPostion(building->Key);
  building->RemoveCommand("SimpleAction");
}

// --- Water tank ---

static constexpr int Full = 180, Batch = 60;

int BuildingHelperWaterTank::water() const { return building->Bag->GetItemCount("Item_Water"); }

void BuildingHelperWaterTank::OnPutDown() {
  EventMgr::Instance->RegisterEvent(g_emEvent::BagUpdate, method(this, &BuildingHelperWaterTank::OnBagUpdate));
  if (!loading()) OnBagUpdate(building, {});
}

void BuildingHelperWaterTank::OnPickUp() {
  building->Bag->DelAll();
  EventMgr::Instance->RemoveEvent(g_emEvent::BagUpdate, method(this, &BuildingHelperWaterTank::OnBagUpdate));
}

void BuildingHelperWaterTank::OnBagUpdate(Thing* t, const List<Value>&) {
  if (loading() || t != building || !building->IsValid || !working()) return;
  showLevel();
  int batches = (Full - water()) / Batch;
  if (batches < 1) return;
  auto order = as<CommandCarryWater>(building->AddCommandIfNotExist("CarryWater", {batches}));
  if (!order) return;
  if (int missing = batches - (order->TotalCount - order->DidCount); missing > 0) order->AddCount(missing);
}

void BuildingHelperWaterTank::OnDraw(bool) { showLevel(); }
void BuildingHelperWaterTank::OnAfterLoad(SL_Building*) { showLevel(); }

// "Tank_a_PF" stands empty, "Tank_b_PF" holds some water, "Tank_c_PF" is full.
void BuildingHelperWaterTank::showLevel() {
  if (!IsBuildingDataValid()) return;
  std::string path(building->def->GetTexPath(-1));
  if (int n = water(); n > 0) {
    size_t last = path.rfind('_');
    bool hasSuffix = last != std::string::npos && path.find("PF", last) != std::string::npos;
    size_t end = hasSuffix ? last : path.size();
    if (end > 0) path[end - 1] = n >= Full ? 'c' : 'b';
  }
  building->View->ChangeSpr(path, true);
}

// --- Shelf: what stands in it is drawn on its cell ---

void BuildingHelperItemShelf::showFirst(bool updateTime) {
  auto& items = building->Bag->m_lisItems;
  if (items.empty()) return;
  ItemThing* item = items[0];
  item->SetPostion(building->Key, true, true, updateTime);
  if (loading() && item->def->VisualAble >= 1) item->Draw();  // SetPostion draws nothing then
  item->SetHide(true);
  sendToView("SetItem", item);
  if (item->View) item->View->SendViewMessage("Shelved", true);
}

void BuildingHelperItemShelf::OnPutDown() {
  EventMgr::Instance->RegisterEvent(g_emEvent::BagUpdate, method(this, &BuildingHelperItemShelf::OnBagUpdate));
}

// Loading the bag has taken the item off the map, and the game may stay paused or be saved before its next step.
void BuildingHelperItemShelf::OnAfterLoad2() {
  if (working() && !building->get_map()->Things->GetThingAtGrid(building->Key, g_emThingType::Item)) showFirst(false);
}

void BuildingHelperItemShelf::OnStep(float) {
  if (update || loading()) return;
  update = true;
  if (!working() || building->Bag->m_lisItems.empty()) return;
  Map* map = building->get_map();
  Ref<ItemThing> other = as<ItemThing>(map->Things->GetThingAtGrid(building->Key, g_emThingType::Item));
  if (other && other != building->Bag->m_lisItems[0]) {
    other->PickUp();
    map->DropItem(other, building->Key, true, true, true);
  }
  showFirst(false);
}

static void takeOff(ItemThing* item) {
  if (item->View) item->View->SendViewMessage("Shelved", false);
  item->PickUp();
  item->SetHide(false);
}

void BuildingHelperItemShelf::OnBagUpdate(Thing* t, const List<Value>&) {
  if (doing || t != building || !working()) return;
  doing = true;
  auto& items = building->Bag->m_lisItems;
  if (items.Count() > 1) {
    Ref<ItemThing> old = items[0];
    takeOff(old);
    building->Bag->DropItem(old);
  }
  showFirst(true);
  doing = false;
}

void BuildingHelperItemShelf::OnPickUp() {
  if (auto& items = building->Bag->m_lisItems; !items.empty()) takeOff(items[0]);
  EventMgr::Instance->RemoveEvent(g_emEvent::BagUpdate, method(this, &BuildingHelperItemShelf::OnBagUpdate));
}

// --- Firecracker ---

void BuildingHelperFirecracker::OnInit() { switchLight(false); }

void BuildingHelperFirecracker::OnPutDown() {
  if (!loading()) switchLight(false);
}

void BuildingHelperFirecracker::TurnOn(bool) {
  if (Runing) return;
  building->get_map()->AddFirecrackerCount(1);
  building->get_map()->AddHotFreePoint(building->Key);
  if (ft == 0) ft = 0.4f;
  if (keept == 0) keept = 120;
  Runing = true;
  switchLight(true);
}

void BuildingHelperFirecracker::TurnOff(bool) {
  if (!Runing) return;
  building->get_map()->AddFirecrackerCount(-1);
  building->get_map()->RemoveHotFreePoint(building->Key);
  ft = keept = 0;
  Runing = false;
  switchLight(false);
}

void BuildingHelperFirecracker::OnStep(float dt) {
  if (!Runing) return;
  if (ft > 0 && (ft -= dt) <= 0) {
    ft = 0;
    lightNeighbours();
  }
  if ((keept -= dt) <= 0) TurnOff();
}

// The nearest that don't burn yet, all that are equally near.
void BuildingHelperFirecracker::lightNeighbours() {
  auto unlit = [](BuildingThing* b) {
    auto helper = as<BuildingHelperFirecracker>(b->Helper);
    return helper && !helper->Runing;
  };
  for (auto& next : building->get_map()->Things->FindBuildingsNearly(3, building->Key, unlit, "Firecracker"))
    as<BuildingHelperFirecracker>(next->Helper)->TurnOn();
}

void BuildingHelperFirecracker::OnGetSaveData(SL_Building* data) {
  data->nP1 = Runing;
  data->fP1 = ft;
}

void BuildingHelperFirecracker::OnLoadSaveData(SL_Building* data) {
  Runing = data->nP1 == 1;
  ft = data->fP1;
}

// The map counts it anew.
void BuildingHelperFirecracker::OnAfterLoad(SL_Building*) {
  if (std::exchange(Runing, false))
    TurnOn();
  else
    switchLight(false);
}

}  // namespace Tolvaran

#include "things/buildings/building_helper_base.inc"
#include "things/buildings/building_helpers.inc"
