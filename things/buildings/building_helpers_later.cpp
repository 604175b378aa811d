// Operations that are declared and not built yet.
#include "things/buildings/building_helpers.h"

namespace Tolvaran {

// Holds one-line bodies for the small helpers and for the tomb, water tank, item shelf and
// firecracker helpers. Each body only passes LATER a text made of the class and the operation, and
// touches neither the building nor its view, bag or save record. Parameters have no names because
// no body reads them.
void BuildingHelperBasePractice::OnNpcJumpOut(Npc*) { LATER("building helper base practice: on npc jump out"); }
void BuildingHelperBed::OnNpcJumpIn(Npc*) { LATER("building helper bed: on npc jump in"); }
void BuildingHelperBei::OnStep(float) { LATER("building helper bei: on step"); }
void BuildingHelperGate::OnStep(float) { LATER("building helper gate: on step"); }
void BuildingHelperBonfire::OnPutDown() { LATER("building helper bonfire: on put down"); }
void BuildingHelperBonfire::OnDirveBegin() { LATER("building helper bonfire: on dirve begin"); }
void BuildingHelperBonfire::OnDriveEnd() { LATER("building helper bonfire: on drive end"); }
void BuildingHelperFengshui::OnPutDown() { LATER("building helper fengshui: on put down"); }
void BuildingHelperFengshui::OnPickUp() { LATER("building helper fengshui: on pick up"); }
void BuildingHelperSacrificialTable::OnPutDown() { LATER("building helper sacrificial table: on put down"); }
void BuildingHelperYiTui::SetNpc(Npc*) { LATER("building helper yi tui: set npc"); }
void BuildingHelperYiTui::OnDraw(bool) { LATER("building helper yi tui: on draw"); }
void BuildingHelperYiTui::OnGetSaveData(SL_Building*) { LATER("building helper yi tui: on get save data"); }
void BuildingHelperYiTui::OnLoadSaveData(SL_Building*) { LATER("building helper yi tui: on load save data"); }
void BuildingHelperTomb::OnStep(float) { LATER("building helper tomb: on step"); }
void BuildingHelperTomb::rise(Npc*) { LATER("building helper tomb: rise"); }
void BuildingHelperWaterTank::OnPutDown() { LATER("building helper water tank: on put down"); }
void BuildingHelperWaterTank::OnPickUp() { LATER("building helper water tank: on pick up"); }
void BuildingHelperWaterTank::OnDraw(bool) { LATER("building helper water tank: on draw"); }
void BuildingHelperWaterTank::OnAfterLoad(SL_Building*) { LATER("building helper water tank: on after load"); }
// The signature has to repeat the declared one exactly, list of values included, or the definition
// won't match its class.
void BuildingHelperWaterTank::OnBagUpdate(Thing*, const List<Value>&) {
  LATER("building helper water tank: on bag update");
}
// The result of LATER is handed on as the amount, so it has to convert to int here.
int BuildingHelperWaterTank::water() const { return LATER("building helper water tank: water"); }
void BuildingHelperWaterTank::showLevel() { LATER("building helper water tank: show level"); }
void BuildingHelperItemShelf::OnStep(float) { LATER("building helper item shelf: on step"); }
void BuildingHelperItemShelf::OnPutDown() { LATER("building helper item shelf: on put down"); }
void BuildingHelperItemShelf::OnPickUp() { LATER("building helper item shelf: on pick up"); }
void BuildingHelperItemShelf::OnBagUpdate(Thing*, const List<Value>&) {
  LATER("building helper item shelf: on bag update");
}
void BuildingHelperItemShelf::showFirst(bool) { LATER("building helper item shelf: show first"); }
void BuildingHelperFirecracker::TurnOn(bool) { LATER("building helper firecracker: turn on"); }
void BuildingHelperFirecracker::TurnOff(bool) { LATER("building helper firecracker: turn off"); }
void BuildingHelperFirecracker::OnInit() { LATER("building helper firecracker: on init"); }
void BuildingHelperFirecracker::OnPutDown() { LATER("building helper firecracker: on put down"); }
void BuildingHelperFirecracker::OnStep(float) { LATER("building helper firecracker: on step"); }
void BuildingHelperFirecracker::OnRender(float) { LATER("building helper firecracker: on render"); }
void BuildingHelperFirecracker::OnGetSaveData(SL_Building*) { LATER("building helper firecracker: on get save data"); }
// Leaves the save record unread, and the helper's fields as they were.
void BuildingHelperFirecracker::OnLoadSaveData(SL_Building*) {
  LATER("building helper firecracker: on load save data");
}
void BuildingHelperFirecracker::OnAfterLoad(SL_Building*) { LATER("building helper firecracker: on after load"); }
void BuildingHelperFirecracker::lightNeighbours() { LATER("building helper firecracker: light neighbours"); }

}  // namespace Tolvaran
