/*
 * Does the view's work for each frame in a fixed order: sight first, then the map, the figures and
 * the animals' voices, and last the plants' season and the wind, which need the world's weather.
 */
#include "view/script_update_mgr.h"

#include "game/stage/stage.h"
#include "game/world.h"
#include "map/enums/weather_kind.h"
#include "map/weather_map_data.h"
#include "view/map/map_render.h"
#include "view/map/sight.h"
#include "view/npc/npc_view.h"
#include "view/sound/animal_voices.h"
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
  AnimalVoices::update();
  WeatherMapData* weather = World::Instance ? World::Instance->Weather.get() : nullptr;
  if (!weather) return;
  PlantView::ShowSeason(*weather);
  bool calm = weather->CurWeather == g_emWeatherKind::None;
  // A weight of 0.5 gives a wind of 4; calm weather still gives 1, and 15 is the most.
  MapSprites::setWind(std::clamp(calm ? 0 : weather->CurWeatherWeight * 8, 1.f, 15.f));
}

}  // namespace Tolvaran

#include "view/script_update_mgr.inc"
