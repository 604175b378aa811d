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
  static auto& read = *new FromSettings([] {  // in the menu, before any game
    decltype(BiomenMgr::m_mapBiomenDefs) all;
    loadCountries(all);
    return all;
  });
  return DefsLoader::GetDef(Usual, read());
}

int yearLength() {
  Ref<BiomeDef> usual = usualBiome();
  auto& seasons = *usual->Seasons;
  return seasons.Spring->Length + seasons.Summer->Length + seasons.Autumn->Length + seasons.Winter->Length;
}

static std::pair<int, int> seasonAndDay(int dayOfYear, WeatherMapData* climate) {
  Ref<BiomeDef> usual = usualBiome();
  auto& seasons = *usual->Seasons;
  const int summer = seasons.Spring->Length, autumn = summer + seasons.Summer->Length;
  std::array starts{0, summer, autumn, autumn + seasons.Autumn->Length};
  if (climate) starts = {0, climate->SummerStart, climate->AutumnStart, climate->WinterStart};
  int season = int(g_emSeason::Winter);
  while (season > int(g_emSeason::Spring) && dayOfYear < starts[season - 1]) --season;
  return {season, dayOfYear - starts[season - 1] + 1};
}

Str dateText(int year, int dayOfYear, WeatherMapData* climate) {
  auto [season, day] = seasonAndDay(dayOfYear, climate);
  return TFMgr::Get("天苍{0}年 {1} 第{2}日",
                    {GameDefine::GetDisplayYear(year), TFMgr::Get(GameDefine::sessontxt[season]), day});
}

Str dayText(int dayOfYear, WeatherMapData* climate) {
  auto [season, day] = seasonAndDay(dayOfYear, climate);
  return TFMgr::Get("{0} 第{1}日", {TFMgr::Get(GameDefine::sessontxt[season]), day});
}

Str todayText() {
  World& world = *World::Instance;
  return dateText(world.YearCount, world.YearDayCount, world.Weather);
}

}  // namespace Tolvaran
