/*
 * Turns the colour texts of a ground into colours and tests whether the ground suits a wanted
 * terrain type.
 */
#include "defs/terrain_def.h"

#include "game/game_ult.h"

namespace Tolvaran {

Color TerrainDef::get_Color() const { return GameUlt::HtmlString2Color(ColorTxt); }
Color TerrainDef::get_MiniColor() const { return GameUlt::HtmlString2Color(MiniColorTxt); }

bool TerrainDef::CheckVaild(g_emTerrainType t) const {
  if (int(t) == 0) return true;
  bool shares = int(TerrainType) & int(t);
  bool water = t == g_emTerrainType::DepthWater || t == g_emTerrainType::ShallowWater;
  // A floor passes for any type but the two water ones, which need a shared bit.
  return water ? shares : shares || IsFloor >= 1;
}

}  // namespace Tolvaran

#include "defs/terrain_def.inc"
