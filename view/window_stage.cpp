/*
 * Connects the simulation's requests to the views on screen. Each Make function hands out a new
 * view, while camera, pause and strike requests go on to the camera, the NPC views or the map
 * renderer. Requests to the camera or renderer are dropped while its Instance is null.
 */
#include "view/window_stage.h"

#include "map/grid_mgr.h"
#include "ui/bindings/UI_WindowGameBegin.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "view/npc/npc_view.h"
#include "view/things/building_view.h"
#include "view/things/item_view.h"
#include "view/things/plant_view.h"

namespace Tolvaran {

Ref<NpcPicture> WindowStage::MakeNpc(Npc*) { return new NpcView; }
Ref<BuildingPicture> WindowStage::MakeBuilding(BuildingThing*) { return new BuildingView; }
Ref<PlantPicture> WindowStage::MakePlant(PlantThing*) { return new PlantView; }
Ref<ThingPicture> WindowStage::MakeItem(ItemThing*) { return new ItemView; }

MapPicture* WindowStage::get_MapPicture() {
  // Made at the first request and kept in map_, so later callers share one picture.
  if (!map_) map_ = new MapRender;
  return map_;
}

// Without a camera every cell counts as in view, and GridMgr isn't touched.
bool WindowStage::InCamera(int key) const {
  return !MapCamera::Instance || MapCamera::Instance->InScreen(GridMgr::Inst->Grid2Pos(key));
}

void WindowStage::LookAt(int key) {
  if (MapCamera::Instance) MapCamera::Instance->LookKey(key);
}

void WindowStage::ShakeCamera(float strength, float seconds) {
  // The camera takes the duration first, so the two arguments change places here.
  if (MapCamera::Instance) MapCamera::Instance->ShakeCamera(seconds, strength);
}

void WindowStage::ShowPaused(bool paused) { NpcView::PauseAll(paused); }

void WindowStage::Strike(Vec3 from, Vec3 to) {
  if (MapRender::Instance) MapRender::Instance->Strike(from, to, 0.2f);
}

}  // namespace Tolvaran

#include "view/window_stage.inc"
