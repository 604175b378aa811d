// What the map, time and damage do with a building.
#include "core/log/log.h"
#include "defs/enums/building_state.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/thing_type.h"
#include "defs/gone_for_now.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/tile_map_type.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/cang_jing_ge_mgr.h"
#include "save/records/sl_building.h"
#include "things/buildings/building_drive.h"
#include "things/buildings/building_helper_door.h"
#include "things/buildings/building_helpers.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/buildings/lost_requests.h"
#include "things/collier_data.h"
#include "things/has_tag.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "work/job_npc_engine.h"
#include "work/orders/building_commands.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using enum g_emBuildingState;

// Carries a building through its life on the map: steps and drawing, saving and loading, removal,
// damage and death, and its effect on rooms, life areas and fengshui. BuildingThing owns the order
// of events and passes them on to its view, helper, bag and machines where it has them. Loading
// runs in stages: OnLoadSaveData fills the helper and queue, OnAfterLoad reconnects owners, bag
// and view, and OnAfterLoad2 drops requests that can't be met. What a standing building added to
// the map or the sect has to be taken back in OnPickUp, so changes to one side usually need a
// change to the other.
bool BuildingThing::IsSleeveSpace() const { return TagData && TagData->GetTagLevel("SleeveSpace") > 0; }
bool BuildingThing::IsYiTui() const { return hasTag(*def, "_YITUI"); }
bool BuildingThing::YiTuiHasNpc() const {
  // The cast gives null for a building with another helper or none, which then counts as remains
  // without an npc.
  auto remains = as<BuildingHelperYiTui>(Helper.get());
  return remains && remains->NpcID > 0;
}

// --- Time ---

void BuildingThing::OnStep(float dt) {
  // Production, fuel and fengshui stand still in other states, but the helper below is stepped in
  // every state.
  if (_BuildingState == Working) {
    if (ProduceMachine) ProduceMachine->Step(dt);
    if (DriveMachine && def->Building->Drive) DriveMachine->Step(dt);  // else the fuel waits for the building's mod
    RefreshFengShui();
  }
  if (Helper) Helper->OnStep(dt);
}

bool BuildingThing::get_NeedRender() const {
  // Any helper keeps the building rendered, since Render also calls the helper's OnRender.
  return Thing::get_NeedRender() || _BuildingState == g_emBuildingState::Building || Helper;
}

void BuildingThing::Render(float dt) {
  Thing::Render(dt);
  // The view needs the building on the ground and not hidden; the helper is called regardless.
  if (View && AtG && !get_IsHide()) View->Render(dt);
  if (Helper) Helper->OnRender(dt);
}

// --- Drawing ---

// Doors stand in line with the walls beside them.
static void turnDoorsBeside(BuildingThing& wall) {
  if (wall.def->Building->CanMakeRoom <= 0 || isLoading() || !wall.get_map()) return;
  for (int key : GridMgr::Inst->GetAroundGridByFour(wall.Key))
    if (auto beside = as<BuildingThing>(wall.get_map()->Things->GetThingAtGrid(key, g_emThingType::Building)))
      beside->UpdateBuildingRot();
}

void BuildingThing::OnDraw(bool first) {
  // Made once; later draws only move it. OnClearDraw sets View to null, and the next draw then
  // builds a new one.
  if (Key > 0 && !View) {
    View = Stage::Get().MakeBuilding(this);
    View->Init(this);
    // A new view has missed all earlier changes, so state, room and burning are told to it again.
    View->ChangeState(_BuildingState);
    if (AtRoom) View->EnterRoom();
    if (Charred) View->OnFire();
    turnDoorsBeside(*this);
  }
  if (View) View->SetPostion(Pos);
  // Comes after the view is made, so that a helper's message, such as the npc of remains, has a
  // view to reach.
  if (Helper) Helper->OnDraw(first);
}

void BuildingThing::OnClearDraw() {
  if (View) View->Leave();
  View = nullptr;
}

void BuildingThing::OnRot(g_emThingDir dir) {
  if (!View) return;
  View->Rot(dir);
  // Draws again so that the position and the helper's part follow the new direction.
  OnDraw(false);
}

void BuildingThing::OnShowRoof(bool shown) {
  if (View && def->VisualAble > 0) View->OnShowRoof(shown);
  // A door that isn't open updates its view whatever VisualAble says.
  if (auto door = as<BuildingHelperDoor>(Helper); door && View && !door->isopen) door->UpdateBuildingView();
}

void BuildingThing::UpdateBuildingRot() {
  if (Helper && View && def->Building->IsDoor > 0) Helper->UpdateBuildingRot();
}

void BuildingThing::OnSelected(bool select) {
  if (View) View->OnSelected(select);
  // Set before the return below, because a neighbour's OnSelected reads this flag to decide which
  // cells to leave alone.
  IsSelected = select;
  if (def->TileID > 0) return;
  constexpr auto Layer = g_emTileMapType::BuildingShow;
  List<int> cells = GetObstacle();
  // A building without obstacle cells still gets its own cell marked.
  if (cells.empty()) cells = {Key};
  for (int key : cells) {
    // Own cells get tile 2 and work spaces tile 3; 0 clears either when the selection ends.
    mapPicture().SetTileData(Layer, key, 0, select ? 2 : 0);
    mapPicture().SetTileColor(Layer, key, 0, {0, 1, 0, 0.5f});
  }
  for (auto& [key, space] : m_mapWorkSpace) {
    Thing* neighbour = get_map()->Things->GetThingAtGrid(key, g_emThingType::Building);
    // A work space may lie on the building's own cells or under a selected neighbour. Painting it
    // would overwrite that mark, and clearing it would wipe it out.
    if (cells.Contains(key) || (neighbour && neighbour->IsSelected)) continue;
    mapPicture().SetTileData(Layer, key, 0, select ? 3 : 0);
    // Yellow for a work space that is locked, half-transparent white for a free one.
    mapPicture().SetTileColor(Layer, key, 0,
                              space->LockID > 0 ? Color{1, 235 / 255.f, 4 / 255.f, 1} : Color{1, 1, 1, 0.5f});
  }
}

// --- Saving ---

void BuildingThing::OnGetSaveData(SL_Thing* data) {
  data->Building = new SL_Building;
  data->Building->Refused = AtG && !IsThingsDataAdd && !stands();
  if (Helper) Helper->OnGetSaveData(data->Building);
  if (auto queue = savedQueue()) queue->OnGetSaveData(data->Building);
  // Owners are saved by ID, and resume looks them up again.
  for (auto& owner : Owners) data->Building->Owners.Add(owner->ID);
}

void BuildingThing::OnLoadSaveData(SL_Thing* data) {
  if (!data->Building) return;
  if (Helper) Helper->OnLoadSaveData(data->Building);
  // A save may hold production for a building that has no machine now. It gets a queue of its own
  // to take the saved data.
  if (!ProduceMachine && data->Building->Produce) unusedQueue_ = new BuildingProduce(this, {});
  if (auto queue = savedQueue()) queue->OnLoadSaveData(data->Building);
}

void BuildingThing::OnAfterLoad(SL_Thing* data) {
  // A failure is logged with the building's name and goes no further, so one building can't stop
  // the loading of the others. The name has a fallback because def may be null.
  try {
    resume(data ? data->Building.get() : nullptr);
  } catch (const std::exception& e) { KLog::Err("建筑{0}加载出错:{1}", def ? def->Name : Str("未知建筑"), e.what()); }
}

// Also while it waits to be moved or to get another material.
bool BuildingThing::stands() const {
  return get_IsFinished() || _BuildingState == g_emBuildingState::WaitMove || _BuildingState == WaitChangeMats ||
         _BuildingState == ChangeMats;
}

void BuildingThing::resume(SL_Building* data) {
  if (data)
    for (int id : data->Owners)
      if (auto npc = Npc::byId(id)) Owners.Add(npc);
  if (Bag) Bag->EventOnItemChange += method(this, &BuildingThing::OnBagItemChange);
  if (auto queue = savedQueue(); data && queue) queue->OnAfterLoad(data);
  // Owners, bag and queue are also restored for a building off the ground; everything after this
  // concerns the map.
  if (!AtG) return;
  if (stands())
    BuildFinish();
  else if (_BuildingState >= WaitingMats && View)
    View->CreateBuildAni();
  // Asked again because finishing the building above may have ended it.
  if (!IsValid) return;
  if (DriveMachine) DriveMachine->AfterLoad(this);
  // The helper restores its own data before OnDirveBegin below, which may depend on it.
  if (Helper && data) Helper->OnAfterLoad(data);
  if (View) {
    // The view is told the state first, then fire, work and drive on top of it.
    View->ChangeState(_BuildingState);
    if (Charred) View->OnFire();
    if (IsWorking || IsAnyWorkSpaceLock()) View->OnWorkBegin();
    if (IsDrive) View->OnDriveBegin();
  }
  // Starts the helper's side of a fire that was burning when saved, such as the light of a
  // bonfire.
  if (IsDrive && Helper) Helper->OnDirveBegin();
}

// What only a mod asked for that is off never comes. The building is finished, or heated, without it.
static void forgetLostNeeds(BuildingThing& building) {
  using Beg = ThingsBag::emBegType;
  // The caller has checked that there is a bag.
  ThingsBag& bag = *building.Bag;
  // While the material is being changed, the new one is what the requests are for.
  ThingDef* material = building.NewStuffDef ? building.NewStuffDef : building.StuffDef;
  bool any = false;
  // Goes through a copy, since RemoveGetDate takes entries out of the list itself.
  for (auto& request : bag.m_lisGetingList.copy()) {
    if ((request->begtype != Beg::Build && request->begtype != Beg::Drive) || !isLost(*request, material)) continue;
    request->IsVaild = false;  // for whoever carries it already
    // Held by a Ref so that the order stays alive while it is being finished.
    if (Ref<Command> order = request->get_cmd()) order->FinishCommand(false);
    bag.RemoveGetDate(request, true);
    any = true;
  }
  // Only when something was dropped here and nothing is left to wait for. Without the first
  // condition, a bag that simply has no requests would be finished on each load.
  if (any && !bag.AngBegExist()) bag.FinishBegByRemoteStorage();
}

void BuildingThing::OnAfterLoad2() {
  // A building whose own def is gone for now keeps its requests.
  if (AtG && Bag && !isGoneForNow(def)) forgetLostNeeds(*this);
  if (ProduceMachine) ProduceMachine->OnAfterLoad2();
  if (AtG && Helper) Helper->OnAfterLoad2();
  if (AtG) ShowRoof();
}

// --- Taking it away ---

void BuildingThing::OnPickUp() {
  if (get_world()->GameMode == g_emGameMode::EditorRPG) RPGMapMgr::Instance->removeMarked(this);
  if (IsSleeveSpace()) get_map()->SpaceRing->NotifyBuildingState(this, false);
  if (ProduceMachine && !ProduceMachine->m_lisProduceMenu.empty()) --ThingMgr::Instance->ProduckNum;
  // Virtual buildings such as roofs and floors have a shorter path of their own, but the steps
  // above hold for them too.
  if (IsVirtualBuilding) return pickUpVirtual();
  Map& map = *get_map();
  // Told first, while the bag, work spaces and view are still there.
  if (Helper) Helper->OnPickUp();
  if (Bag) {
    // Requests are withdrawn before the contents go, here and wherever else the bag is emptied.
    Bag->RemoveBeg();
    if (def->Building->BagDrop > 0) Bag->DropAll();
  }
  // Only a standing building has added to rooms, life areas and the sect's fengshui, so only then
  // is there something to take back.
  if (stands()) {
    if (def->Building->CanMakeRoom > 0) map.CheckRoom(Key, false, GetRoomCheckKeys());
    RemoveLifeArea();
    // A copy again, because removing a roof changes the map's list.
    for (auto& roof : map.Things->GetVirtualBuildings(Key).copy())
      if (roof->def->Building->IsRoof > 0) ThingMgr::Instance->RemoveThing(roof, true);
    // Inside a room it isn't counted singly, as the room counts for it.
    if (!AtRoom && _BuildingState != g_emBuildingState::WaitMove) SchoolMgr::Instance->RemoveUnitFengshui(ID);
  }
  // Must run before the work spaces are cleared, since it finds the npcs through them.
  sendNpcsOut();
  m_mapWorkSpace.Clear();
  RemoveWorkSpace();
  if (stands()) get_world()->Warehouse->RemoveBuilding(def);
  if (View) View->PickUp();
  turnDoorsBeside(*this);
}

void BuildingThing::pickUpVirtual() {
  if (_BuildingState == Working) return;
  Map& map = *get_map();
  if (def->Building->IsRoof > 0) {
    // The roof tile is cleared before the building below draws its roof again.
    mapPicture().SetTileData(g_emTileMapType::PlantBuildingRoof, Key, 0, 0);
    if (Thing* below = map.Things->GetThingAtGrid(Key, g_emThingType::Building)) below->ShowRoof();
  }
  if (!def->Building->FloorDefName.empty()) map.Terrain->RefuseFloor(Key);
  // This is a range in the order of the enum: a state placed between WaitMats and Building would
  // also drop the bag.
  if (Bag && _BuildingState >= WaitMats && _BuildingState <= g_emBuildingState::Building) {
    Bag->RemoveBeg();
    Bag->DropAll();
  }
}

void BuildingThing::sendNpcsOut() {
  // A copy, because npcs who leave can change the work spaces during the loop.
  for (auto& [key, space] : m_mapWorkSpace.copy()) {
    auto npc = as<Npc>(space->get_ThingLock());
    // A space may be unlocked, or locked by something that isn't an npc.
    if (!npc) continue;
    if (npc->JobEngine) npc->JobEngine->InterruptJob("BuildingPickUp", true);
    // Whoever lies unconscious in a bed has no job that he leaves with it.
    npc->InBuilding == this ? npc->JumpOutFromBuilding(false) : NpcJumpOut(npc, key);
  }
}

void BuildingThing::OnAddHp(float change) {
  // Healing, with a change above 0, asks for no repair, nor does a building that holds a body.
  if (change < 0 && get_IsPlayerThing() && Hp < get_MaxHp() && BodyNpcID == 0) giveOnce<CommandFixBuilding>(this);
}

void BuildingThing::OnDeath(g_emDamageSource source) {
  // Place, roof and the answer about remains are read first, because Thing::OnDeath may take the
  // building off the map.
  int key = Key;
  Str roof = RoofDef, roofStuff = RoofStuff;
  bool gives = !IsYiTui() || YiTuiHasNpc();
  Thing::OnDeath(source);
  if (!IsVirtualBuilding && StuffDef) {
    // The same def goes up again at the old place, with the same material, direction and camp.
    BuildingThing* ruin =
        ThingMgr::Instance->AddBuildingThing(key, def->Name, get_map(), StuffDef->Name, Dir, Camp, nullptr, true);
    ruin->RoofDef = roof;
    ruin->RoofStuff = roofStuff;
    ruin->DieSource = source;
    if (ruin->View) ruin->View->ChangeState(ruin->get_BuildingState());
    // Only after both roof fields are passed on, as the new building starts without them.
    ruin->ShowRoof();
  }
  // Uses the saved key. Remains without an npc yield nothing.
  if (gives) DropBuidingHarvest(key);
  if (LingShouMgr::Instance) LingShouMgr::Instance->SetBuildWorkable(this, false);
  EventMgr::Instance->EventTrigger(g_emEvent::BuildingBroken, this, {source});
}

void BuildingThing::DropBuidingHarvest(int key) {
  if (!def->Harvest || def->Harvest->DropItems.empty()) return;
  auto items = get_map()->DropItems(def->Harvest->DropItems, nullptr, key, {.click = true, .apart = true});
  if (get_world()->GameMode == g_emGameMode::RPG)
    for (auto& item : items) RPGMapMgr::Instance->SetMapThingPickAndEQUIP(item);
}

void BuildingThing::OnDestroy() {
  Thing::OnDestroy();
  if (TagData->GetTagLevel("BookShelf") > 0) CangJingGeMgr::Instance->RemoveBookSelf(this);
  if (LingShouMgr::Instance) LingShouMgr::Instance->SetBuildWorkable(this, false);
  if (Bag) {
    Bag->RemoveBeg();
    // Deletes the contents, where a pick-up may drop them on the map.
    Bag->DelAll();
  }
  // The exchange sets BodyNpcID to 0 before RemoveThing runs, so whatever the removal calls finds
  // no body here any more.
  if (BodyNpcID >= 1) ThingMgr::Instance->RemoveThing(ThingMgr::Instance->FindThingByID(std::exchange(BodyNpcID, 0)));
}

// --- What it does to the map ---

bool BuildingThing::CanAddThingMapEffect() { return Thing::CanAddThingMapEffect() && (!IsYiTui() || YiTuiHasNpc()); }

void BuildingThing::ClearArea() {
  ClearRoomAtObstacle();
  ClearThingAtObstacle({g_emThingType::Item, g_emThingType::Plant});
}

static void changeLifeArea(Map& map, int key, bool remove) {
  // Adding and removing share this walk and its 5, so a removal covers the same cells as the
  // addition did.
  GridMgr::Inst->DoAroundKey(key, 5, [&](int, int near) {
    remove ? map.RemoveLifeArea(near) : map.AddLifeArea(near);
    return true;
  });
}

void BuildingThing::AddLifeArea() {
  // On a map with ArdSaveLifeArea, the areas count as saved, and adding them during loading would
  // count them twice.
  bool saved = get_map()->ArdSaveLifeArea && (WorldMgr::Instance->IsLoading || WorldMgr::Instance->FightLoading);
  if (!saved) changeLifeArea(*get_map(), Key, false);
}

void BuildingThing::RemoveLifeArea() { changeLifeArea(*get_map(), Key, true); }

// --- Fengshui ---

g_emFengshuiRank BuildingThing::get_FengShui() const {
  if (def->Building->NoFengshui >= 1) return g_emFengshuiRank::None;
  return GameDefine::GetBuildingFengshui(FengShuiValue);
}

float BuildingThing::CalculateFengshui(bool must) {
  // Without an element, or off the ground unless must is set, the neutral value 1 is returned.
  auto element = get_ElementKind();
  if (element == g_emElementKind::None || (!must && !AtG) || def->Building->NoFengshui >= 1) return 1;
  List<int> cells = GetObstacleKeys();
  if (cells.empty()) return get_map()->GetElementPower(Key, element);
  float sum = 0;
  for (int key : cells) sum += get_map()->GetElementPower(key, element);
  // The average over the cells: powers of 0.8 and 1.2 give 1.0, so a large building has no
  // advantage by size alone.
  return sum / cells.Count();
}

void BuildingThing::RefreshFengShui(bool must) {
  if (def->Building->NoFengshui >= 1) return;
  float value = CalculateFengshui(must);
  // Stores the new value and compares it with the old one in one step. Going from 1.0 to 1.2 is
  // passed on; staying at 1.2 ends here, which spares the room and the sect an update on each
  // step.
  if (value == std::exchange(FengShuiValue, value)) return;
  if (AtRoom)
    AtRoom->UpdateData(1);  // which counts for the sect in its place
  else
    SchoolMgr::Instance->SetUnitFengshui(ID, get_FengShui());
}

void BuildingThing::OnEnterRoom(AreaRoom*) {
  if (View) View->EnterRoom();
  // From now on the room counts for it; OnLeaveRoom enters it singly again.
  SchoolMgr::Instance->RemoveUnitFengshui(ID);
}

void BuildingThing::OnLeaveRoom() {
  if (View) View->LeaveRoom();
  // A building that is still being built has no entry with the sect, so it gets none on leaving
  // either.
  if (stands() && def->Building->NoFengshui < 1) SchoolMgr::Instance->SetUnitFengshui(ID, get_FengShui());
}

}  // namespace Tolvaran
