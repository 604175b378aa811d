/*
 * Keeps a byte of snow for each cell and lets it grow or melt with weather and temperature. Step
 * works through the cells by key from next_, and a finished pass tells the stage to redraw. What a
 * pass finds in lies_ decides whether the next may run ten times slower. The white on trees and
 * roofs is a single share, moved in each step apart from the cells.
 */
#include "map/snow_data.h"

#include "core/crypto/crypto.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/terrain_def.h"
#include "game/game_time.h"
#include "map/areas/area_mgr.h"
#include "map/effect_map_data.h"
#include "map/enums/weather_kind.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_data.h"
#include "map/weather_map_data.h"

namespace Tolvaran {

constexpr float PassTime = DaySeconds / 255;  // game seconds
// In units of a cell, Heavy is 1.989 and Light 0.9945. Step cuts off fractions, so with a factor
// of 1 a cell of 10 goes to 11 in heavy snow, stays 10 in light snow and melts to 8.
constexpr float Heavy = 0.0078f, Light = 0.0039f;
constexpr float AlwaysBelow = -40, Thaw = 1;

Str SnowData::get_data() const { return Base64::Encode({reinterpret_cast<const char*>(snow_.data()), snow_.size()}); }
void SnowData::set_data(const Str& text) {
  std::string bytes = Base64::Decode(text);
  snow_.assign(bytes.begin(), bytes.end());
}

void SnowData::Init(int, int) { snow_.assign(GridMgr::Inst->GridCount, 0); }
// Unlike Init, this keeps the bytes already there and fills up with 0.
void SnowData::LoadInit(int, int) { snow_.resize(GridMgr::Inst->GridCount); }

// How well snow lies on this ground; 0: there never is any.
static float snowable(TerrainDef* ground, uint8_t snow) {
  if (!ground) return 0;
  // Ground that takes no snow but has some counts as 1, so that the snow can still melt.
  return ground->IsSnowed == 0 && snow > 0 ? 1 : ground->IsSnowed;
}
static bool isOutside(int key) { return !AreaMgr::Instance || !AreaMgr::Instance->roomAt(key); }

// Most cells are as warm as the air, which is the same for all; water follows it late.
static bool followsTheAir(Map& map, int key) {
  return isOutside(key) && !map.Effect->GetEffectData(key, g_emMapEffectKind::Tempture);
}

void SnowData::Step(float dt) {
  constexpr float WaterDiffers = 2;  // at the most
  Map& map = *currentMap();
  WeatherMapData* weather = World::Instance->Weather;
  const bool snows = weather && weather->CurWeather == g_emWeatherKind::Snow;
  const float air = map.GetGlobleTemperature();
  const float fallen = dt / (weather && weather->CurWeatherWeight > 0.4f ? 300 : 600);
  // Heavy snow whitens things in 300 seconds, light snow in 600; warm air clears them at twice the
  // rate.
  setOnThings(onThings_ + (air > Thaw ? -2 * fallen : snows ? fallen : 0));
  if (snows) seldom_ = false;
  if (next_ == 0) {
    // Most of the year there is nothing to do, unless something makes a place terribly cold.
    seldom_ = !lies_ && !snows && air > AlwaysBelow + 10;
    lies_ = false;
  }
  const float passTime = seldom_ ? 10 * PassTime : PassTime;
  const float growth = weather && weather->CurWeatherWeight > 0.4f ? Heavy : Light;
  // The margin lets water, which may differ from the air, be looked at early: growth from -38,
  // melting from -1.
  const bool grows = snows || air <= AlwaysBelow + WaterDiffers, melts = air >= Thaw - WaterDiffers;
  // The 1 added makes each step advance, however short dt is.
  int count = int(snow_.size()), end = std::min(next_ + int(count * dt / passTime) + 1, count);
  for (int key = next_; key < end; ++key) {
    uint8_t& cell = snow_[key];
    bool asAir = followsTheAir(map, key);
    // Spares the look at the ground where nothing can change; a null ground leaves the cell alone.
    bool staysAsItIs = asAir && !grows && (!melts || cell == 0);
    TerrainDef* ground = staysAsItIs ? nullptr : map.Terrain->GetTerrain(key);
    if (float factor = snowable(ground, cell); factor != 0) {
      float temperature = asAir && !ground->get_IsWater() ? air : map.GetTemperature(key), snow = cell / 255.f;
      // Terrible cold makes snow even in rooms and without snowfall.
      if (temperature < AlwaysBelow || (temperature < Thaw && snows && isOutside(key)))
        snow += growth * factor;
      else if (temperature >= Thaw)
        snow -= Heavy;
      cell = uint8_t(std::clamp(snow, 0.f, 1.f) * 255);
    }
    lies_ |= cell > 0;
  }
  next_ = end;
  if (next_ < count) return;
  next_ = 0;
  if (lies_ || !seldom_) Stage::Get().Changed("snow");
}

void SnowData::SetAllSnow(float v) {
  // Keeps the next pass from being a slow one; that pass finds out what really lies.
  lies_ = true;
  if (v > 0) onThings_ = 1;
  // Key 0 is left out. v must be within 0 and 1, as it is not clamped here: 0.5 gives 127.
  for (int key = 1; key < int(snow_.size()); ++key) {
    if (snowable(currentMap()->Terrain->GetTerrain(key), snow_[key]) == 0) continue;
    float temperature = currentMap()->GetTemperature(key);
    if (temperature >= Thaw)
      snow_[key] = 0;
    else if (temperature < AlwaysBelow || isOutside(key))
      snow_[key] = uint8_t(v * 255);
  }
  Stage::Get().Changed("snow");
}

void SnowData::AllSnow(uint8_t v) {
  std::fill(snow_.begin(), snow_.end(), v);
  lies_ = true;
  onThings_ = float(v) / 255;
  Stage::Get().Changed("snow");
}

}  // namespace Tolvaran

#include "map/snow_data.inc"
