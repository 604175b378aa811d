#include "map/calendar.h"

#include "assets/tf_mgr.h"
#include "defs/biome_def.h"
#include "defs/defs_loader.h"
#include "defs/from_settings.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/enums/season.h"
#include "map/generation/biomen_mgr.h"
#include "map/map.h"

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

int yearLength(BiomeDef* biome) {
  Ref<BiomeDef> held = biome ? Ref(biome) : usualBiome();
  auto& seasons = *held->Seasons;
  return seasons.Spring->Length + seasons.Summer->Length + seasons.Autumn->Length + seasons.Winter->Length;
}

static std::pair<int, int> seasonAndDay(int dayOfYear, BiomeDef* biome) {
  Ref<BiomeDef> held = biome ? Ref(biome) : usualBiome();
  auto& seasons = *held->Seasons;
  int season = int(g_emSeason::Spring), day = dayOfYear;
  for (auto& passed : {seasons.Spring, seasons.Summer, seasons.Autumn}) {
    if (day < passed->Length) break;
    day -= passed->Length;
    ++season;
  }
  return {season, day + 1};
}

Str dateText(int year, int dayOfYear, BiomeDef* biome) {
  auto [season, day] = seasonAndDay(dayOfYear, biome);
  return TFMgr::Get("天苍{0}年 {1} 第{2}日",
                    {GameDefine::GetDisplayYear(year), TFMgr::Get(GameDefine::sessontxt[season]), day});
}

Str dayText(int dayOfYear, BiomeDef* biome) {
  auto [season, day] = seasonAndDay(dayOfYear, biome);
  return TFMgr::Get("{0} 第{1}日", {TFMgr::Get(GameDefine::sessontxt[season]), day});
}

Str todayText() {
  World& world = *World::Instance;
  return dateText(world.YearCount, world.YearDayCount, world.map->get_Biomedef());
}

}  // namespace Tolvaran
