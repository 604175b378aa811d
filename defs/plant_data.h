/*
 * Holds what a plant adds to its thing definition: textures, tile numbers, timing and the ranges
 * it grows in. ThingDef points to a PlantData, which in turn refers to its pictures, its tile sets
 * and a list of element ranges. These are plain records filled from definitions; the one thing
 * computed here is the choice between a tile and its lit variant.
 */
#pragma once

namespace Tolvaran {

enum class g_emElementKind;
enum class g_emPlantKind;
enum class g_emTerrainType;
enum class g_emTileMapType;

// Both bounds start at 0 rather than UNSET, so a bound that is left out can't be told from one
// written as 0.
class ElementNeed : public Object {
  GAME_CLASS(ElementNeed)
 public:
  XML("@ElementKind") g_emElementKind ElementKind = {};
  XML("@Min") float Min = 0;
  XML("@Max") float Max = 0;
};

// Pictures of a spirit plant, by stage.
class LingTex : public Object {
  GAME_CLASS(LingTex)
 public:
  Str GrowTex1;
  Str HarvestTex0;
  Str HarvestTex1;
  Str HarvestTex2;
};

class PlantLightTile : public Object {
  GAME_CLASS(PlantLightTile)
 public:
  XML("@Tile") int Tile = 0;
  XML("@LightTile") int LightTile = 0;

  // A LightTile of 0 means that there is no lit variant, so Tile 12 with LightTile 0 gives 12 in
  // light, too, while LightTile 40 gives 40. Tile 0 therefore can't serve as a lit picture.
  int GetTile(bool light) const { return light && LightTile != 0 ? LightTile : Tile; }
};

class PlantTile : public Object {
  GAME_CLASS(PlantTile)
 public:
  // One layer serves all three lists, so a plant can't change its layer as it ripens or is
  // harvested.
  g_emTileMapType Layer = {};
  List<Ref<PlantLightTile>> Tex;
  List<Ref<PlantLightTile>> Riped;
  List<Ref<PlantLightTile>> Harvested;
};

class PlantData : public Object {
  GAME_CLASS(PlantData)
 public:
  XML("") DEFAULT(0) int PlantIdx = UNSET;
  XML("@Kind") g_emPlantKind Kind = {};
  DEFAULT(0) int CanMakeRoom = UNSET;
  int WildClusterSizeRangemin = UNSET;
  int WildClusterSizeRangemax = UNSET;
  int WildClusterRadius = UNSET;
  Str LeafNext;
  Str RipedTexPath;
  Str HarvestedTexPath;
  Str LeaflessTexPath;
  Str SnowedTexPath;
  Str GlowTexPath;
  Ref<LingTex> TexLing;
  DEFAULT(Vec3(2.3f, 3, 3)) Vec3 SnowRenderData;
  Vec3 OffsetPos;
  float VisualSizeMin = UNSET;
  float VisualSizeMax = UNSET;
  DEFAULT(0) int HasTrunk = UNSET;
  int SowWork = UNSET;
  g_emTerrainType SowPlaceKind = {};
  Str SowPlaceTag;
  Str SowRenderTags;
  float LifespanFraction = UNSET;
  float GrowDays = UNSET;
  float HarvestDays = UNSET;
  int ReproduceRadius = UNSET;
  int RestBegin = UNSET;  // hours of the day
  int RestEnd = UNSET;
  int WitherAble = UNSET;
  int WitherDestroy = UNSET;
  DEFAULT(1) int DeciduousLeafInAutumn = UNSET;
  DEFAULT(0) int NoDisappear = UNSET;
  int TempMin = UNSET;
  int TempMax = UNSET;
  int LingMin = UNSET;
  int LingMax = UNSET;
  float FertilityMin = UNSET;
  float FertilityMax = UNSET;
  int GrowGlowMin = UNSET;
  int GrowGlowMax = UNSET;
  DEFAULT(0) float WindEffect = UNSET;
  // Definitions write this element as ElementNeed. The member can be renamed freely, but another
  // string here would no longer match them.
  XML("ElementNeed") List<Ref<ElementNeed>> ElementRange;
  // Spirit plants
  DEFAULT(0) float LingShaSpeed = UNSET;
  DEFAULT(0) float YunYangInterval = UNSET;
  DEFAULT(0) int LingZhiR = UNSET;
  Str JiaoGanModifierGT0;
  Str JiaoGanModifierLT0;
  DEFAULT(0) float BaseLingCost = UNSET;
  DEFAULT(1) float LingShaSpeedCoefficient = UNSET;
  Str PlantSeed;
  DEFAULT(0) float NotRandom = UNSET;
  Ref<PlantTile> Tile;
};

}  // namespace Tolvaran
