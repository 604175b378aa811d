#include "view/script_update_mgr.h"

#include "game/stage/stage.h"
#include "game/world.h"
#include "map/weather_map_data.h"
#include "view/map/map_render.h"
#include "view/map/sight.h"
#include "view/npc/npc_view.h"
#include "view/overlay.h"
#include "view/things/plant_view.h"

namespace Tolvaran {

void ScriptUpdateMgr::Init() {
  Instance = this;
  if (!Stage::Get().get_Silent()) NpcView::Listen();
}

void ScriptUpdateMgr::Render(float dt) {
  if (!MapRender::Instance) return;
  Sight::update();
  MapRender::Instance->Update(dt);
  NpcView::UpdateAllNpcView(dt);
  Overlay::get().updateLabels(dt);
  if (World::Instance && World::Instance->Weather) PlantView::ShowSeason(World::Instance->Weather->GetSeason());
}

}  // namespace Tolvaran

#include "view/script_update_mgr.inc"
