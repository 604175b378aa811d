// Daylight, fog, weather and snow.
#include "defs/biome_def.h"
#include "engine/app/random.h"
#include "engine/app/time.h"
#include "game/g_env.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/enums/tile_map_type.h"
#include "map/enums/weather_kind.h"
#include "map/fog_of_war.h"
#include "map/map.h"
#include "map/running.h"
#include "map/snow_data.h"
#include "map/weather_map_data.h"
#include "save/player_settings.h"
#include "view/effects/storm_cloud.h"
#include "view/map/map_render.h"
#include "view/map/map_sprites.h"
#include "view/map/sight.h"

namespace Tolvaran {

using namespace Engine;
using enum g_emTileMapType;

namespace {

constexpr Color White{1, 1, 1}, Dusk{1.14f, 0.9f, 0.74f}, Dawn{1.08f, 0.95f, 0.92f};
constexpr Color GrassBySeason[] = {White, White, White, {1, 0.86f, 0.62f}, {0.92f, 0.82f, 0.8f}};
constexpr Vec2 CloudSpeed{0.45f, 0.12f};
constexpr float WeatherComesIn = 4;  // seconds

// Eases from 0 to 1 with a gentle start and end: 0.25 gives about 0.16, 0.5 gives 0.5. Values
// outside that range are clamped first.
float rising(float t) {
  t = std::clamp(t, 0.f, 1.f);
  return t * t * (3 - 2 * t);
}

WeatherMapData* weatherNow() { return World::Instance ? World::Instance->Weather.get() : nullptr; }

}  // namespace

void MapRender::UpdateSkyColor(BiomeDef* biomedef) {
  if (!biomedef) return;
  // An empty text gives the usual colour, so nothing of an earlier biome stays behind.
  const auto colorOf = [](const Str& text, Color usual) {
    return text.empty() ? usual : GameUlt::HtmlString2Color(text);
  };
  NoonColor = colorOf(biomedef->NoonColor, UsualNoon);
  NightColor = colorOf(biomedef->NightColor, UsualNight);
}

// While something is planned on the map
static Color planningLight() {
  // World::Instance is used unchecked, as updateSky calls this only after weatherNow has found a
  // world.
  BiomeDef* biome = World::Instance->map->get_Biomedef();
  return GameUlt::HtmlString2Color(biome && !biome->WhiteSkyLight.empty() ? biome->WhiteSkyLight : GEnv::WhiteSkyLight);
}

// Dawn and dusk last some hours, and are warmer than the day.
void MapRender::updateSky() {
  WeatherMapData* weather = weatherNow();
  if (!Lights || !weather) return;
  float hour = weather->temphour, day = 1;  // it turns quickly towards an hour that a weather holds
  Color sky = _whiteSky > 0 ? planningLight() : NoonColor;
  if (weather->m_fSunDown > 0 && _whiteSky == 0 && !GameMain::Instance->NoDayNight) {
    float dawn = hour - weather->m_fSunRise, dusk = hour - weather->m_fSunDown;
    auto near = [](float hours) { return std::max(0.f, 1 - std::abs(hours) / 1.5f); };
    // Light comes between 0.9 hours before sunrise and 0.2 after it, and goes within 3 hours from
    // sundown: with sundown at 18, day is 0.5 at 19:30.
    day = rising((dawn + 0.9f) / 1.1f) * (1 - rising(dusk / 3));
    Color noon = weather->SunTint.a > 0 ? lerp(NoonColor, weather->SunTint, 0.3f).withAlpha(1) : NoonColor;
    // Each call covers a share of what is left, so a tint of the sun comes and goes without a
    // jump.
    noon_ = lerp(noon_, noon, std::min(Time::delta() / WeatherComesIn, 1.f));
    // The dusk hue peaks an hour after sundown, the dawn hue half an hour after sunrise; each is
    // gone 1.5 hours from its peak.
    sky = lerp(NightColor, noon_, day) * lerp(White, Dusk, near(dusk - 1)) * lerp(White, Dawn, near(dawn - 0.5f));
  }
  constexpr Color Thundercloud{0.5f, 0.53f, 0.68f};
  // Read and reset in one go, so the gloom ends by itself unless it is set again before the next
  // call.
  float gloom = std::exchange(StormCloud::gloom, 0.f);
  sky = lerp(sky, sky * Thundercloud, gloom);
  // Lamps shine when the sun no longer does; in rooms that is earlier.
  Map* map = currentMap();
  const float strongest = map && map->get_Biomedef() ? map->get_Biomedef()->LightMax : 1;
  auto lampShare = [&](bool indoors) {
    // Gloom lights the lamps by day too: full daylight under full gloom gives 0.6 of the
    // strongest.
    return _whiteSky > 0 ? 0 : strongest * std::clamp(1 - Sight::daylight(indoors) * (1 - 0.6f * gloom), 0.f, 1.f);
  };
  Lights->map.setLampShares(lampShare(false), lampShare(true));
  flash_ = std::max(flash_ - Time::realDelta() * 4, 0.f);
  Lights->showsLamps = PlayerSettings::LightOpen.on();
  Lights->map.setAmbient(lerp(sky, Color{1.2f, 1.25f, 1.4f}, flash_ * 0.6f));
  Lights->map.setClouds(_whiteSky > 0 || !PlayerSettings::GraphicsQuality.on() ? 0 : 0.16f * day,
                        CloudSpeed * Sight::gameTime());
  Shadow->tiles()->visible = _whiteSky == 0;
  // At full night the shadows lie as at noon, with strength 0.
  Shadow->setSun(day > 0 ? hour : 12, _whiteSky > 0 ? 0 : day);
  life_.daylight = day;
  life_.season = weather->GetSeason();
  // In the last days of a season the grass takes the colour of the next.
  int season = std::clamp(int(life_.season), 1, 4);
  // Stays 0 until GetSeasonV falls below a third, then grows in sixths: 0.2 gives 0.4, which is
  // rounded to 2/6.
  float turned = std::round(std::max(1 - weather->GetSeasonV() * 3, 0.f) * 6) / 6;
  Terrain2->tint = lerp(GrassBySeason[season], GrassBySeason[season % 4 + 1], turned);
}

void MapRender::updateFog() {
  Map* map = currentMap();
  if (!Lights || !map || !map->Fog) return;
  if (!map->Fog->Run) {  // only the border is dark
    constexpr uint32_t NoFog = ~1u;
    // The marker takes the place of a change count in fogShown_, so the empty fog is sent once and
    // not at every call.
    if (std::exchange(fogShown_, NoFog) == NoFog) return;
    Lights->map.setFog(std::vector<uint8_t>(size_t(size_) * size_), size_);
    return unknown_.cover({}, size_);
  }
  if (std::exchange(fogShown_, map->Fog->changes()) == map->Fog->changes()) return;
  std::vector<uint8_t> cells = map->Fog->values();
  if (int(cells.size()) != size_ * size_) return;
  // This takes the values as they are, so it has to come before the loop that caps them at 127.
  unknown_.cover(cells, size_);
  for (uint8_t& cell : cells)
    if (cell != FogOfWar::Untouched) cell = uint8_t(std::min(int(cell), 127));
  Lights->map.setFog(cells, size_);
}

// Weather comes and goes slowly, and is heard as it is seen.
void MapRender::updateWeather() {
  WeatherMapData* now = weatherNow();
  if (!weather_ || !now) return;
  auto change = [&](float& shown, float wanted) {
    // A full change takes four seconds of real time. While begins_ is set the step is 1, which
    // reaches a goal between 0 and 1 at once.
    float step = begins_ ? 1 : Time::realDelta() / WeatherComesIn;
    shown += std::clamp(wanted - shown, -step, step);
  };
  auto follow = [&](float& shown, g_emWeatherKind kind) {
    // The current weather shows at 0.2 or more, however small its weight; the other kinds sink to
    // 0.
    change(shown, now->CurWeather == kind ? std::clamp(now->CurWeatherWeight, 0.2f, 1.f) : 0);
  };
  follow(weather_->rain, g_emWeatherKind::Rain);
  follow(weather_->snow, g_emWeatherKind::Snow);
  follow(weather_->hail, g_emWeatherKind::Hail);
  follow(weather_->sand, g_emWeatherKind::SandMist);
  change(weather_->petals, now->CheckWeatherExist("BlossomRain"));
  change(weather_->fire, now->CheckWeatherExist("FireRain"));
  change(weather_->miasma, now->CheckWeatherExist("Miasma"));
  // Calm air gives 1, full rain 4 and a full sandstorm 7.
  weather_->wind = 1 + 6 * weather_->sand + 3 * weather_->rain;
  life_.rain = weather_->rain;
  // The order of the tests matters: the countdown runs only while there is thunder and game time
  // passes, so a paused game gets no new flashes here.
  if (now->ThunderValue > 0 && Sight::gameDelta() > 0 && (untilFlash_ -= Time::realDelta()) <= 0) {
    constexpr float FarAway = 0.7f;
    // A ThunderValue of 1 gives pauses of 0.3 to 0.6 seconds, 0.5 gives 1.65 to 3.3.
    const float least = 3 - 2.7f * std::min(now->ThunderValue, 1.f);
    untilFlash_ = Engine::Random::range(least, 2 * least);
    // A brighter flash that Strike has just set is kept.
    flash_ = std::max(flash_, FarAway);
  }

  using enum g_emWeatherKind;
  const char* heard = now->CurWeather == SandMist                          ? "UnderStorm"
                      : now->CurWeather != Rain && now->CurWeather != Hail ? "UnderWind"
                      : now->CurWeatherWeight > 0.6f                       ? "UnderRainstorm"
                                                                           : "UnderRain";
  // Pointers are compared, not texts: the literals above keep their addresses from call to call,
  // so a sound starts only on a change.
  if (std::exchange(heard_, heard) != heard) GameWatch::Instance()->PlayUnder(heard);
}

void MapRender::updateSnow() {
  Map* map = currentMap();
  if (!map || !map->Snow || !Terrain1) return;
  const float white = map->Snow->onThings();
  // Compared by itself, before snowChanged_ can end the method.
  if (std::exchange(snowOnThings_, white) != white) {
    MapSprites::setSnow(white);
    TileLayer* roofs = GetTilemap(PlantBuildingRoof);
    if (!roofs->material) roofs->material = make<Material>("Tiles");
    roofs->material->setNumber(propertyId("_SnowValue"), 2.5f + 0.9f * 0.8f * white);
  }
  if (!std::exchange(snowChanged_, false)) return;
  std::vector<uint8_t> cells(size_t(size_) * size_);
  int64_t sum = 0;
  for (int key = 0; key < size_ * size_; ++key) sum += cells[key] = map->Snow->GetSnow(key);
  // A map without snow gets no texture. Once there is one, a sum of 0 is still written, or the
  // last snow would stay on the ground.
  if (sum == 0 && !snow_) return;
  if (!snow_) snow_ = make<Texture>(size_, size_);
  snow_->setBytes(cells);
  snow_->apply();
  Terrain1->SetSnowTex(snow_);
  Terrain2->SetSnowTex(snow_);
  for (auto type : {Floor, Area, PlantBuildingTop, PlantBuildingRoof}) {
    TileLayer* layer = GetTilemap(type);
    // An existing material is kept, as that of the roofs already holds its _SnowValue.
    if (!layer->material) layer->material = make<Material>("Tiles");
    layer->material->setTexture(propertyId("_Snow"), snow_);
  }
}

}  // namespace Tolvaran
