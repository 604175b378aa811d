/*
 * Lets single kinds of building react when they are put down, picked up, entered, left, lit or
 * stepped. Init ties a helper to its building, and the later hooks work through that pointer.
 * Hooks change the building, its map or its world directly, while messages for the picture go
 * through sendToView, which drops them if the building's data isn't valid. Several hooks ask
 * loading() first, so that restoring a save doesn't repeat what a player's action would set off.
 */
#include "things/buildings/building_helpers.h"

#include "assets/tf_mgr.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_dir.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/enums/season.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "save/records/sl_building.h"
#include "things/buildings/building_thing.h"
#include "work/orders/base_commands.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

// --- Base ---

void BuildingHelperBase::Init(BuildingThing* b) {
  // Set before OnInit, so that an override can already use the building.
  building = b;
  OnInit();
}

bool BuildingHelperBase::IsBuildingViewValid() const { return building->View; }
bool BuildingHelperBase::loading() { return WorldMgr::Instance->IsLoading; }
bool BuildingHelperBase::working() const { return building && building->CanWork(); }

void BuildingHelperBase::sendToView(const Str& message, const Value& value) const {
  if (IsBuildingDataValid()) building->View->SendViewMessage(message, value);
}

void BuildingHelperBase::switchLight(bool on) {
  if (!building) return;
  building->SetLight(!on);
  building->SetHeat(!on);
  // Light and heat above belong to the building itself and change without a view; the rest is only
  // picture.
  if (!building->View) return;
  on ? building->View->TrunOnLight() : building->View->TrunOffLight();
  sendToView("TurnFire", on);
}

// --- People inside ---

void BuildingHelperBasePractice::OnNpcJumpOut(Npc*) {
  // The count is shared by all practice buildings. With two inside, the first to leave brings it
  // to 1 and the movement goes on; the second brings it to 0 and clears it. The reset to 0 also
  // keeps a surplus leave from making the count negative.
  if (--npccount > 0) return;
  npccount = 0;
  nextbegin = 0;
  ani = nullptr;
}

void BuildingHelperBed::OnNpcJumpIn(Npc* npc) {
  // A bed that is no longer valid counts as none, so its former owner can take this one.
  bool hasBed = npc->MyBed && npc->MyBed->IsValid;
  if (building && !hasBed && building->HaveFreeOwner()) npc->SetBed(building);
}

// --- Inscriptions ---

void BuildingHelperBei::OnStep(float) {
  // The flag makes this a one-time message after loading. OnPickUp clears it, so a stele set down
  // again, perhaps facing another way, sends its title anew.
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
  // In a loaded game, BuildingThing::resume lights a burning fire again through OnDirveBegin.
  if (!loading()) switchLight(false);
}

void BuildingHelperBonfire::OnDirveBegin() {
  switchLight(true);
  // The season is asked only at lighting. A fire lit in spring gets no point here when summer
  // comes.
  if (!loading() && building->get_world()->Weather->GetSeason() == g_emSeason::Summer)
    building->get_map()->AddHotFreePoint(building->Key);
}

void BuildingHelperBonfire::OnDriveEnd() {
  switchLight(false);
  // Removed without asking the season, which may have changed since the fire was lit.
  building->get_map()->RemoveHotFreePoint(building->Key);
}

// One that is taken away while it burns doesn't end its fire here.
void BuildingHelperBonfire::OnPickUp() { building->get_map()->RemoveHotFreePoint(building->Key); }

// --- Fengshui, ancestors, remains ---

void BuildingHelperFengshui::OnPutDown() {
  // The old value decides: a second put-down without a pick-up between them finds true and doesn't
  // open again, so opens and closes stay paired.
  if (!std::exchange(counts_, true)) building->get_world()->OpenFengshui();
}
void BuildingHelperFengshui::OnPickUp() {
  if (std::exchange(counts_, false)) building->get_world()->CloseFengshui();
}

void BuildingHelperSacrificialTable::OnPutDown() {
  if (loading() || building->Camp != g_emFightCamp::Player) return;
  if (!building->CheckCommand("SimpleAction").empty()) return;  // a moved table has kept it
  if (auto cmd = building->AddSimpleActionCommand(10, "ketou", TFMgr::Get("拜祖师"), "Sacrificial"))
    cmd->WorkSpace = true;
}

void BuildingHelperYiTui::SetNpc(Npc* npc) {
  // Must be set before the map effect is added below, because BuildingThing::CanAddThingMapEffect
  // refuses remains without an NpcID.
  NpcID = npc->ID;
  sendToView("UpdateNpcView", NpcID);
  if (IsBuildingDataValid()) building->AddThingMapEffect();
}

void BuildingHelperYiTui::OnDraw(bool) {
  // A view made anew knows nothing of the earlier message, so each draw repeats it. An ID of 0
  // means nobody.
  if (NpcID >= 1) sendToView("UpdateNpcView", NpcID);
}

// Saving and loading must keep to the same field, nP1.
void BuildingHelperYiTui::OnGetSaveData(SL_Building* data) { data->nP1 = NpcID; }
void BuildingHelperYiTui::OnLoadSaveData(SL_Building* data) { NpcID = data->nP1; }

}  // namespace Tolvaran

#include "things/buildings/building_helper_base.inc"
#include "things/buildings/building_helpers.inc"
