/*
 * Turns the day of a year into a season and writes dates for display. Season starts come from a
 * map's weather data if given, otherwise from the season lengths of a fixed biome. The texts all
 * rest on seasonOn, which returns the season's name, its first day and its length.
 */
#include "map/calendar.h"

#include "assets/tf_mgr.h"
#include "defs/biome_def.h"
#include "defs/defs_loader.h"
#include "defs/from_settings.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/enums/season.h"
#include "map/generation/biomen_mgr.h"
#include "map/weather_map_data.h"

namespace Tolvaran {

static Ref<BiomeDef> usualBiome() {
  constexpr const char* Usual = "256Biome";
  if (BiomenMgr::m_mapBiomenDefs) return DefsLoader::GetDef(Usual, BiomenMgr::m_mapBiomenDefs);
  // Allocated once and never deleted, so it stays usable until the program ends.
  static auto& read = *new FromSettings([] {  // in the menu, before any game
    decltype(BiomenMgr::m_mapBiomenDefs) all;
    loadCountries(all);
    return all;
  });
  return DefsLoader::GetDef(Usual, read());
}

// The first day of each season, and that of the next year
static std::array<int, 5> startsOfSeasons(const WeatherMapData* climate) {
  if (climate) return {0, climate->SummerStart, climate->AutumnStart, climate->WinterStart, climate->YearLength};
  Ref<BiomeDef> usual = usualBiome();
  auto& seasons = *usual->Seasons;
  // Lengths are added up to first days: four seasons of 20 days give 0, 20, 40, 60 and 80.
  const int summer = seasons.Spring->Length, autumn = summer + seasons.Summer->Length;
  const int winter = autumn + seasons.Autumn->Length;
  return {0, summer, autumn, winter, winter + seasons.Winter->Length};
}

int yearLength() { return startsOfSeasons(nullptr).back(); }

Season seasonOn(int dayOfYear, const WeatherMapData* climate) {
  const auto starts = startsOfSeasons(climate);
  // Searches from winter backwards. With starts at 0, 20, 40 and 60, day 45 is before 60 but not
  // before 40, so it is autumn. Days past the year's end stay in winter.
  size_t season = 3;
  while (season > 0 && dayOfYear < starts[season]) --season;
  // The index counts from 0 but the enum's seasons from 1.
  return {g_emSeason(season + 1), starts[season], starts[season + 1] - starts[season]};
}

static Str nameOf(const Season& season) { return TFMgr::Get(GameDefine::sessontxt[int(season.name)]); }

Str dateText(int year, int dayOfYear, WeatherMapData* climate) {
  const Season season = seasonOn(dayOfYear, climate);
  // Days are stored from 0 and shown from 1, so day 45 in a season that starts on 40 is its 6th.
  return TFMgr::Get("天苍{0}年 {1} 第{2}日",
                    {GameDefine::GetDisplayYear(year), nameOf(season), dayOfYear - season.start + 1});
}

Str dayText(int dayOfYear, WeatherMapData* climate) {
  const Season season = seasonOn(dayOfYear, climate);
  return TFMgr::Get("{0} 第{1}日", {nameOf(season), dayOfYear - season.start + 1});
}

Str todayText() {
  World& world = *World::Instance;
  return dateText(world.YearCount, world.YearDayCount, world.Weather);
}

}  // namespace Tolvaran
