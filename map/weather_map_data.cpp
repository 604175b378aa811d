// The climate. What passes over the map stands in weathers.cpp.
#include "map/weather_map_data.h"

#include "core/json/lost_names.h"
#include "defs/biome_def.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/runtime_var.h"
#include "map/calendar.h"
#include "map/enums/fun_look_sky_type.h"
#include "map/enums/map_property.h"
#include "map/enums/season.h"
#include "map/enums/weather_kind.h"
#include "map/map.h"
#include "map/running.h"
#include "story/events/game_event_mgr.h"

namespace Tolvaran {

// --- Curves ---

Curve::Curve(std::initializer_list<Vec2> points) {
  for (Vec2 point : points) {
    auto same = [&](const Key& key) { return key.time == point.x; };
    // Of points at the same time the first is kept, as two would make slope() divide by 0. In a
    // year of one day without seasons, 0, 0, 0 and 1 leave 0 and 1.
    if (std::none_of(keys_.begin(), keys_.end(), same)) keys_.push_back({point.x, point.y, 0});
  }
  std::sort(keys_.begin(), keys_.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
  // Needs at least two points at different times. Inner points get the mean of the slopes on both
  // sides, the ends that of their only neighbour.
  auto slope = [&](size_t i) { return (keys_[i + 1].value - keys_[i].value) / (keys_[i + 1].time - keys_[i].time); };
  size_t last = keys_.size() - 1;
  for (size_t i = 0; i <= last; ++i)
    keys_[i].slope = i == 0 ? slope(0) : i == last ? slope(last - 1) : (slope(i - 1) + slope(i)) / 2;
}

float Curve::at(float time) const {
  if (keys_.empty()) return 0;
  if (time <= keys_.front().time) return keys_.front().value;
  if (time >= keys_.back().time) return keys_.back().value;
  // The returns above leave a time strictly between the first and last key, so next has a key
  // before it and is never end().
  auto next = std::upper_bound(keys_.begin(), keys_.end(), time, [](float t, const Key& key) { return t < key.time; });
  const Key &a = next[-1], &b = *next;
  float width = b.time - a.time, t = (time - a.time) / width, t2 = t * t, t3 = t2 * t;
  // A cubic Hermite curve: t runs from 0 to 1, so slopes are multiplied by width. Halfway it gives
  // the mean of both values plus width * (a.slope - b.slope) / 8.
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * width * a.slope + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * width * b.slope;
}

// --- The year ---

void WeatherMapData::Init(Map* m) {
  map = m;
  world = World::Instance;
  BGMPlayTime = GameWatch::Instance()->GetBGMPlayTime();
  constexpr int LongestYear = 10000;  // a damaged save can say anything
  // Equal starts pass, as a season may have no days. A new map, with zeros throughout, passes too
  // and is caught by YearLength < 1.
  const bool hasBegun = std::ranges::is_sorted(std::array{0, SummerStart, AutumnStart, WinterStart, YearLength});
  if (!hasBegun || YearLength < 1 || YearLength > LongestYear) beginYear();
}

void WeatherMapData::beginYear() {
  BiomeSeasonsDatas* seasons = map->get_Biomedef()->Seasons;
  SummerStart = seasons->Spring->Length;
  AutumnStart = SummerStart + seasons->Summer->Length;
  WinterStart = AutumnStart + seasons->Autumn->Length;
  // Lengths add up: four seasons of 30 days give 30, 60, 90 and 120. The minimum of 1 keeps
  // GetSeasonPoint() from dividing by 0.
  YearLength = std::max(WinterStart + seasons->Winter->Length, 1);
}

void WeatherMapData::LoadInit(Map* m) {
  // Has to come first: the loop below needs map, world and a valid YearLength.
  Init(m);
  Weathers.RemoveAll([this](auto& weather) {
    if (!GameEventMgr::m_mapWeathers.ContainsKey(weather->Name)) {
      LostNames::note("WeatherDef", weather->Name);
      // Copied first and put back after the removal, so the resting weather keeps its amounts
      // whatever that call does to them.
      const auto grown = weather->mapProperty.copy();
      RemoveIncreateMapProperty(weather);
      weather->mapProperty = grown;
      Resting.Add(weather);
      LeftModifiers.Add(weather->Modifier);
      return true;
    }
    WeatherDef* def = GameEventMgr::Instance->GeWeatherDef(weather->Name);
    if (weather->Modifier.isNull()) weather->Modifier = def->Modifier;  // saved before that was noted
    // A mod may have given it hundreds of days, and be gone. Scripts may want up to a year.
    const float longest = (def->DurationMax + float(YearLength)) * GameDefine::DAY_SECOND;
    // A weather bound to a thing is not cut short. With DurationMax 3 and a year of 120 days,
    // others end at most 123 days from now.
    if (weather->Bind < 1) weather->EndTime = std::min(weather->EndTime, world->get_TolSecond() + longest);
    const auto effects = effectsOf(def);
    if (!weather->added) {  // saved before that was noted: what the map lacks has been in its definition only since
      weather->added = Dict<g_emMapProperty, float>::make();
      for (auto& [property, value] : effects)
        if (map->MapProperty.ContainsKey(int(property))) weather->added[property] = value;
    }
    changeEffects(weather, effects);
    return false;
  });
  UpdateShow();
  temphour = world->get_DayHour();
}

g_emSeason WeatherMapData::GetSeason() const { return seasonOn(world->YearDayCount, this).name; }

BiomeSeasonData* WeatherMapData::GetSeasonDatas(g_emSeason season) const {
  BiomeSeasonsDatas* seasons = map->get_Biomedef()->Seasons;
  switch (season) {
    case g_emSeason::Spring: return seasons->Spring;
    case g_emSeason::Summer: return seasons->Summer;
    case g_emSeason::Autumn: return seasons->Autumn;
    case g_emSeason::Winter: return seasons->Winter;
    default: return nullptr;
  }
}

int WeatherMapData::GetSeasonDays() const {
  const Season now = seasonOn(world->YearDayCount, this);
  // Today is included: on day 40, a season that starts at 30 and has 30 days leaves 20.
  return now.start + now.length - world->YearDayCount;
}
float WeatherMapData::GetSeasonV() const { return float(GetSeasonDays()) / seasonOn(world->YearDayCount, this).length; }

float WeatherMapData::GetAutumnWitherValue() const {
  if (GetSeason() != g_emSeason::Autumn) return 0;
  // Rises from 0 at the start of autumn towards 1 at its end.
  return (world->get_YearSecond() - AutumnStart * DaySeconds) / ((WinterStart - AutumnStart) * DaySeconds);
}

float WeatherMapData::GetSeasonPoint(float cday) const {
  constexpr int Shift = 10;  // days from the year's start to its first point
  const float year = float(YearLength), day = cday < 0 ? float(world->YearDayCount) : cday;
  // fmod keeps the sign, so days before the first point are moved up by a year. With 120 days, day
  // 5 gives -5, then 115, and 115 / 15 is about 7.67; day 70 gives 4.
  const float past = std::fmod(day - Shift, year);
  return (past < 0 ? past + year : past) / (year * 0.125f);
}

// Seasons favour the five elements only.
float WeatherMapData::GetSeasonLingShaIncreaseSpeed(int elemKind, int nDayOfYear) const {
  if (elemKind < 1 || elemKind > 5) return 0;
  auto& growth = GameDefine::mapSeasonLingSha[elemKind - 1];  // at eight points of the year
  // The clamp also keeps a negative day from being read as today by GetSeasonPoint().
  const float point = GetSeasonPoint(float(std::clamp(nDayOfYear, 0, YearLength)));
  const int i = std::clamp(int(point), 0, 7);
  // i + 1 reaches 8, so a row needs nine values. Point 2.25 takes three quarters of growth[2] and
  // a quarter of growth[3].
  return lerp(growth[i], growth[i + 1], point - i);
}

// --- The day ---

void WeatherMapData::ChangeDay() {
  const float day = world->YearDayCount, height = SummerStart + (AutumnStart - SummerStart) / 2,
              depth = WinterStart + (YearLength - WinterStart) / 2, end = YearLength;
  // Hours of daylight over the year, longest in mid-summer and shortest in mid-winter. A year's
  // end equals its start, so there is no jump between years.
  DCurue = {{0, 10.3f}, {height, 15}, {depth, 10}, {end, 10.3f}};
  MTCurue = {{0, 0.2f}, {height, 1}, {depth, 0}, {end, 0.2f}};
  // The sun's hours lie evenly around noon: 15 hours of day give 4.5 and 19.5. The curves below
  // need them.
  float half = DCurue.at(day) / 2;
  m_fSunRise = 12 - half;
  m_fSunDown = 12 + half;
  LCurue = {{0, 0}, {m_fSunRise - 1, 0}, {9, 0.95f}, {12, 1}, {15, 0.95f}, {m_fSunDown + 2, 0}, {24, 0}};
  // Chosen so that warmth falls to 0 two hours before sunrise as steeply as it then climbs to 1 at
  // 14. With sunrise at 6 it is 4 / 10 = 0.4, used at both 0 and 24 to join the days.
  float midnight = (m_fSunRise - 2) / (16 - m_fSunRise);
  TCurue = {{0, midnight}, {m_fSunRise - 2, 0}, {14, 1}, {24, midnight}};

  BiomeWeatherData* climate = map->get_Biomedef()->Weather;
  float low = climate->TempTopMin, high = climate->TempTopMax;
  if (world->YearCount < climate->ProtectYear) {
    low += climate->ProtectTempMinAdd;
    high += climate->ProtectTempMaxAdd;
  }
  RuntimeVar& rules = *RuntimeVar::get_Var();
  // The order has to follow the season values, which start at 1 for spring.
  const float added[] = {rules.SeasonTempAdd_Spring, rules.SeasonTempAdd_Summer, rules.SeasonTempAdd_Autumn,
                         rules.SeasonTempAdd_Winter};
  TopTemp = lerp(low, high, MTCurue.at(day)) + added[int(GetSeason()) - 1];
  tellSeason();
}

float WeatherMapData::GetLight() { return lightOfHour(temphour); }

float WeatherMapData::lightOfHour(float hour) const {
  BiomeWeatherData* climate = map->get_Biomedef()->Weather;
  float light = lerp(climate->SunMin, climate->SunMax, LCurue.at(hour) / 0.33f);
  // A LightAddP below -1 would turn the light negative, hence the floor of 0.
  return std::max(light * (1 + map->GetMapProperty(g_emMapProperty::LightAddP)), 0.f);
}

float WeatherMapData::GetBaseTemperature() {
  // Lies between TopTemp - 10 and TopTemp: at 25 and a curve value of 0.4 it is 19. The clamp
  // catches a smooth curve that swings past its points.
  return TopTemp + std::clamp(TCurue.at(world->get_DayHour()), 0.f, 1.f) * 10 - 10;
}

// A plain sum of samples a tenth of an hour apart, not scaled by the step. It doesn't wrap at
// midnight: the curve stays 0 after 24, so later hours add nothing.
float WeatherMapData::GetTolLCurue(float from, float d) const {
  constexpr float Step = 0.1f;
  float sum = 0;
  // Hours so large that a step is lost in them would never end.
  for (float hour = from; hour <= from + d && hour + Step > hour; hour += Step) sum += LCurue.at(hour);
  return sum;
}

g_emFunLookSkyType WeatherMapData::GetFunLookSkyType() {
  using enum g_emFunLookSkyType;
  if (CurWeather == g_emWeatherKind::Snow) return Snow;
  if (CurWeather == g_emWeatherKind::Rain) return Rain;
  // Any weather but snow and rain leaves just Room; the hour matters only without weather.
  if (CurWeather != g_emWeatherKind::None) return Room;
  std::vector<g_emFunLookSkyType> sights{Sky, Room, Cloud};
  float hour = world->get_DayHour();
  if (hour > m_fSunRise && hour < m_fSunRise + 1) sights.push_back(SunRise);
  if (hour > m_fSunDown && hour < m_fSunDown + 1) sights.push_back(SunDown);
  if (hour > m_fSunDown + 2 || hour < m_fSunRise - 2) sights.insert(sights.end(), {Moon, Star});
  return sights[World::RandomRange(0, int(sights.size()))];
}

}  // namespace Tolvaran

#include "map/weather_map_data.inc"
