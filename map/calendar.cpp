#include "map/calendar.h"

#include "assets/tf_mgr.h"
#include "defs/biome_def.h"
#include "defs/game_define.h"
#include "game/world.h"
#include "map/generation/biomen_mgr.h"
#include "map/map.h"

namespace Tolvaran {

Str dateText(int year, int dayOfYear, BiomeDef* biome) {
  if (!biome) {
    if (!BiomenMgr::m_mapBiomenDefs) make<BiomenMgr>()->InitConfig();  // the menu shows dates before any game
    biome = BiomenMgr::GetBiomenDef("256Biome");
  }
  auto& seasons = *biome->Seasons;
  int season = int(g_emSeason::Spring), day = dayOfYear;
  for (auto& passed : {seasons.Spring, seasons.Summer, seasons.Autumn}) {
    if (day < passed->Length) break;
    day -= passed->Length;
    ++season;
  }
  return TFMgr::Get("天苍{0}年 {1} 第{2}日",
                    {GameDefine::GetDisplayYear(year), TFMgr::Get(GameDefine::sessontxt[season]), day + 1});
}

Str todayText() {
  World& world = *World::Instance;
  return dateText(world.YearCount, world.YearDayCount, world.map->get_Biomedef());
}

}  // namespace Tolvaran
