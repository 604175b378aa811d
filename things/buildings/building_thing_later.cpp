// Operations that are declared and not built yet.
#include "things/buildings/building_thing.h"

namespace Tolvaran {

// Each operation passes its own name to LATER, and those with a result return what it yields, so
// that one expression must convert to pointers, numbers, Str, Vec3 and lists alike. When an
// operation gets its real body in another source file, its line here has to go, or the linker
// finds two definitions.
Thing* BuildingThing::BuildingWorkSpace::get_ThingLock() const { return LATER("building work space: thing lock"); }
Thing* BuildingThing::BuildingWorkSpace::get_Chair() const { return LATER("building work space: chair"); }
// Runs no code of its own: the members start from the initialisers in the header, such as
// BuildPercentage 0 and Charred false.
BuildingThing::BuildingThing() {}
BuildingThing::BuildingThing(Map*, const Str&, g_emThingDir) {}
// After the body the members are destroyed in reverse order of declaration, so unusedQueue_ goes
// first and the work spaces go after View and ProduceMachine.
BuildingThing::~BuildingThing() {}
// StopWork ends up here. Since get_IsFinished and CanWork read _BuildingState directly, they see a
// new state from the moment the field is written.
void BuildingThing::set_BuildingState(g_emBuildingState) { LATER("building thing: building state"); }
void BuildingThing::ChangeState(g_emBuildingState) { LATER("building thing: change state"); }
void BuildingThing::AddMatNeed() { LATER("building thing: add mat need"); }
// The default of 1 for the last argument stands in the header and may not be repeated here. All
// three arguments are floats, so a call with efficiency and time step swapped still compiles.
bool BuildingThing::Build(float, float, float) { return LATER("building thing: build"); }
// The order is putdown, then fightload: a call with a single true sets only the first.
void BuildingThing::BuildFinish(bool, bool) { LATER("building thing: build finish"); }
void BuildingThing::AddChangeMatsNeed(const Str&, bool) { LATER("building thing: add change mats need"); }
void BuildingThing::CancelChangeMats() { LATER("building thing: cancel change mats"); }
void BuildingThing::DoDismantle() { LATER("building thing: do dismantle"); }
void BuildingThing::WaitMove(BuildingThing*, bool) { LATER("building thing: wait move"); }
void BuildingThing::WaitMoveHere(BuildingThing*) { LATER("building thing: wait move here"); }
void BuildingThing::QuitWaitMove() { LATER("building thing: quit wait move"); }
// Static in the header, so it works from the definitions alone and can name a building that does
// not exist yet. The OrNull there says that the stuff may be null.
Str BuildingThing::GetMakeName(ThingDef*, ThingDef*) { return LATER("building thing: get make name"); }
void BuildingThing::InitWorkSpace() { LATER("building thing: init work space"); }
void BuildingThing::RemoveWorkSpace() { LATER("building thing: remove work space"); }
// Compare the result with -1 and do not test it for truth, because -1 converts to true.
int BuildingThing::CheckWorkSpace(bool) { return LATER("building thing: check work space"); }
bool BuildingThing::CheckWorkSpaceVaild(int) const { return LATER("building thing: check work space vaild"); }
bool BuildingThing::CheckWorkSpaceOK() const { return LATER("building thing: check work space ok"); }
bool BuildingThing::IsAnyWorkSpaceLock() const { return LATER("building thing: is any work space lock"); }
// OrNull in the header must be just another spelling of a plain pointer, otherwise this would not
// match its declaration. A call with nullptr comes to this overload.
void BuildingThing::LockWorkSpace(Thing*, int, bool) { LATER("building thing: lock work space"); }
// A call with a literal 0 comes here and not to the pointer overload, since int is the exact
// match. Unlocking has to be asked for, as the header's default for the last argument is false.
void BuildingThing::LockWorkSpace(int, int, bool) { LATER("building thing: lock work space"); }
void BuildingThing::SetWorkSpaceChair(int, Thing*) { LATER("building thing: set work space chair"); }
bool BuildingThing::WorkSpaceHaveChair(int) const { return LATER("building thing: work space have chair"); }
Vec3 BuildingThing::GetWorkSpacePos(int) const { return LATER("building thing: get work space pos"); }
float BuildingThing::GetWorkSpaceAng(int) const { return LATER("building thing: get work space ang"); }
void BuildingThing::NpcJumpIn(Npc*, int) { LATER("building thing: npc jump in"); }
void BuildingThing::NpcJumpOut(Npc*, int) { LATER("building thing: npc jump out"); }
List<Ref<Npc>> BuildingThing::NpcsInBuilding() const { return LATER("building thing: npcs in building"); }
void BuildingThing::FixBed() { LATER("building thing: fix bed"); }
bool BuildingThing::HaveFreeOwner() const { return LATER("building thing: have free owner"); }
// RemoveOwner and CheckOwner in the header work on Owners and nothing else, so an owner is known
// to them only by being in that list.
void BuildingThing::AddOwner(Npc*) { LATER("building thing: add owner"); }
// The conditions in fengshui_item_special.cpp ask this for the buildings of a room and compare the
// ranks with < and >, so the order of the enumerators carries meaning.
g_emFengshuiRank BuildingThing::get_FengShui() const { return LATER("building thing: feng shui"); }
float BuildingThing::CalculateFengshui(bool) { return LATER("building thing: calculate fengshui"); }
void BuildingThing::RefreshFengShui(bool) { LATER("building thing: refresh feng shui"); }
bool BuildingThing::get_IsSleeveSpace() const { return LATER("building thing: is sleeve space"); }
bool BuildingThing::get_IsYiTui() const { return LATER("building thing: is yi tui"); }
bool BuildingThing::get_YiTuiHasNpc() const { return LATER("building thing: yi tui has npc"); }
void BuildingThing::UpdateBuildingRot() { LATER("building thing: update building rot"); }
void BuildingThing::ClearArea() { LATER("building thing: clear area"); }
void BuildingThing::AddLifeArea() { LATER("building thing: add life area"); }
void BuildingThing::RemoveLifeArea() { LATER("building thing: remove life area"); }
void BuildingThing::DropBuidingHarvest(int) { LATER("building thing: drop buiding harvest"); }
void BuildingThing::OnBagItemChange(ItemThing*, bool) { LATER("building thing: on bag item change"); }
bool BuildingThing::get_NeedRender() const { return LATER("building thing: need render"); }
float BuildingThing::get_MaxHp() const { return LATER("building thing: max hp"); }
void BuildingThing::OnDeath(g_emDamageSource) { LATER("building thing: on death"); }
// Of the two hooks after loading only this one is handed the saved data; OnAfterLoad2 gets no
// argument, so what it needs must already be in the building.
void BuildingThing::OnAfterLoad(SL_Thing*) { LATER("building thing: on after load"); }
void BuildingThing::OnAfterLoad2() { LATER("building thing: on after load2"); }
void BuildingThing::OnPutToGround() { LATER("building thing: on put to ground"); }
void BuildingThing::OnPickUp() { LATER("building thing: on pick up"); }
bool BuildingThing::CheckWorkingAfterPutdown() { return LATER("building thing: check working after putdown"); }
bool BuildingThing::CanAddThingMapEffect() { return LATER("building thing: can add thing map effect"); }
void BuildingThing::OnInheritFromStuff(ThingDef*, int, const List<Ref<ItemGroup>>&, bool) {
  LATER("building thing: on inherit from stuff");
}
Str BuildingThing::GetDebugLog() { return LATER("building thing: get debug log"); }
void BuildingThing::OnSelected(bool) { LATER("building thing: on selected"); }
void BuildingThing::OnRot(g_emThingDir) { LATER("building thing: on rot"); }
void BuildingThing::OnInit(ThingDef*, bool) { LATER("building thing: on init"); }
void BuildingThing::OnShowRoof(bool) { LATER("building thing: on show roof"); }
void BuildingThing::OnDestroy() { LATER("building thing: on destroy"); }
void BuildingThing::OnStep(float) { LATER("building thing: on step"); }
void BuildingThing::OnDraw(bool) { LATER("building thing: on draw"); }
void BuildingThing::OnClearDraw() { LATER("building thing: on clear draw"); }
void BuildingThing::Render(float) { LATER("building thing: render"); }
void BuildingThing::OnAddHp(float) { LATER("building thing: on add hp"); }
void BuildingThing::OnEnterRoom(AreaRoom*) { LATER("building thing: on enter room"); }
void BuildingThing::OnLeaveRoom() { LATER("building thing: on leave room"); }
// Takes the general SL_Thing because it overrides the hook of Thing, whereas resume further down
// asks for an SL_Building.
void BuildingThing::OnGetSaveData(SL_Thing*) { LATER("building thing: on get save data"); }
void BuildingThing::OnLoadSaveData(SL_Thing*) { LATER("building thing: on load save data"); }
// The old state comes first. Both arguments have the same type, so the compiler does not notice a
// swap.
void BuildingThing::OnStateChange(g_emBuildingState, g_emBuildingState) { LATER("building thing: on state change"); }
// Not const, unlike needsNothing, so it cannot be called from a const method. Its answer has the
// type and name of the argument that beginConstruction takes.
bool BuildingThing::wellPlaced() { return LATER("building thing: well placed"); }
bool BuildingThing::needsNothing() const { return LATER("building thing: needs nothing"); }
void BuildingThing::beginConstruction(bool) { LATER("building thing: begin construction"); }
void BuildingThing::useUpMaterials() { LATER("building thing: use up materials"); }
// Like changeMaterial it returns a bool, the type that Build reports to its caller. It takes an
// amount of work, while changeMaterial takes a time step.
bool BuildingThing::buildNew(float, float) { return LATER("building thing: build new"); }
bool BuildingThing::changeMaterial(float) { return LATER("building thing: change material"); }
void BuildingThing::takeNewMaterial() { LATER("building thing: take new material"); }
void BuildingThing::coverBelow(bool) { LATER("building thing: cover below"); }
void BuildingThing::clearCells() { LATER("building thing: clear cells"); }
void BuildingThing::finishVirtual() { LATER("building thing: finish virtual"); }
void BuildingThing::supplyBuildingOnFloor() { LATER("building thing: supply building on floor"); }
void BuildingThing::tellPlayer() { LATER("building thing: tell player"); }
void BuildingThing::countForPlayer() { LATER("building thing: count for player"); }
void BuildingThing::requestWaitingItem() { LATER("building thing: request waiting item"); }
void BuildingThing::tellBookShelf() { LATER("building thing: tell book shelf"); }
void BuildingThing::forgetNewMaterial() { LATER("building thing: forget new material"); }
void BuildingThing::resume(SL_Building*) { LATER("building thing: resume"); }
// Static and given a Thing, so it has no building of its own to look at and also accepts things
// that are not buildings.
void BuildingThing::enableRequests(Thing*, bool) { LATER("building thing: enable requests"); }
void BuildingThing::pickUpVirtual() { LATER("building thing: pick up virtual"); }
void BuildingThing::sendNpcsOut() { LATER("building thing: send npcs out"); }
// Const, and the pointer it returns is a bare one that hands no ownership to the caller.
WorkOffsetData* BuildingThing::standOffset(int) const { return LATER("building thing: stand offset"); }
void BuildingThing::setUpFightBody(bool) { LATER("building thing: set up fight body"); }

}  // namespace Tolvaran
