/*
 * Answers two questions for whatever is drawn on the map: whether a spot can be seen, and how much
 * time has passed. update() has to come first in a frame, because it refreshes the shared flags
 * and adds gameDelta() to the clock; sees() and daylight() read camera, fog and weather afresh at
 * each call.
 */
#include "view/map/sight.h"

#include "engine/app/time.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/map.h"
#include "map/running.h"
#include "map/weather_map_data.h"
#include "save/player_settings.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"

namespace Tolvaran {

void Sight::update() {
  figures_ = !GameMain::Instance || MapCamera::get_HideNpcShow();
  effects_ = figures_ && PlayerSettings::OpenNpcEffect.on();
  time_ = std::fmod(time_ + gameDelta(), 3600.f);
}

bool Sight::sees(Vec2 picture, float reach) {
  if (MapCamera::Instance) {
    const Vec3 place = toWorld(picture);
    const OrthCameraRange& seen = *MapCamera::Instance->GetCameraRange();
    if (place.x < seen.xMin - reach || place.x > seen.xMax + reach || place.y < seen.yMin - reach ||
        place.y > seen.yMax + reach)
      return false;
  }
  Map* map = currentMap();
  if (!map || isFogOff()) return true;
  // A picture may stand slightly off the map, and clamping keeps the cell index valid.
  auto cell = [&](float v) { return std::clamp(int(v), 0, GridMgr::Inst->Size - 1); };
  return !map->IsInDark(cell(picture.x) + cell(picture.y) * GridMgr::Inst->Size, true);
}

float Sight::gameDelta() {
  return MainManager::Instance && !MainManager::Instance->get_Runing() ? 0 : Engine::Time::delta();
}

float Sight::daylight(bool indoors) {
  constexpr float BrightSun = 30, InRooms = 0.6f;
  WeatherMapData* weather = World::Instance ? World::Instance->Weather.get() : nullptr;
  // A light of 15 gives 0.5 outdoors and 0.3 in rooms.
  return weather ? weather->GetLight() / BrightSun * (indoors ? InRooms : 1) : 1;
}

}  // namespace Tolvaran
