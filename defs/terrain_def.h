#pragma once
#include "defs/def_base.h"
#include "defs/enums/terrain_type.h"

namespace Tolvaran {

class TagData;
class TagDef;
enum class g_emElementKind;

// A kind of ground.
class TerrainDef : public InheritDefBase {
  GAME_CLASS(TerrainDef)
 public:
  class TerrainElement : public Object {
    GAME_CLASS(TerrainElement)
   public:
    XML("@Kind") g_emElementKind Kind = {};
    XML("@Power") float Power = 0;
  };

  XML("") bool Abstract = false;  // never laid on a map
  XML_ITEM("Tag") List<Ref<TagDef>> Tags;
  Str DisplayName;
  Str OutFix;                          // the ground put around a cell that is filled with it
  DEFAULT(0) int OverLayer = UNSET;    // 1: covers another ground
  DEFAULT(0) int RenderLayer = UNSET;  // its tens are the group
  DEFAULT(0) int TiledID = UNSET;
  DEFAULT(0) int IsFloor = UNSET;
  XML("Color") DEFAULT("FFFFFFFF") Str ColorTxt;
  XML("MiniColor") DEFAULT("FFFFFFFF") Str MiniColorTxt;
  DEFAULT(0) int NextBase = UNSET;
  DEFAULT(1) int PathCost = UNSET;
  g_emTerrainType TerrainType = {};  // bits
  DEFAULT(0) float Fertility = UNSET;
  DEFAULT(0) int DustPower = UNSET;
  DEFAULT(1) float IsSnowed = UNSET;
  DEFAULT(1) float BasePracticeEffectiveness = UNSET;
  DEFAULT(0.6f) float PracticeEffectiveness = UNSET;
  DEFAULT(0) int Beauty = UNSET;
  Str StoryDesc;
  List<Ref<TerrainElement>> Elements;
  DEFAULT(0) float AddionLing = UNSET;
  DEFAULT(0) float Attenuation = UNSET;
  XML("") Ref<Tolvaran::TagData> TagData;

  Tolvaran::Color get_Color() const;
  Tolvaran::Color get_MiniColor() const;
  int GetLayer() const { return RenderLayer / 10; }
  bool get_IsWater() const { return int(TerrainType) & int(g_emTerrainType::Water); }
  bool CheckVaild(g_emTerrainType t) const;  // whether it suits what is asked for
};

// While a map is made: rock or ore with the ground under it.
class TerrainMineHelper : public TerrainDef {
  GAME_CLASS(TerrainMineHelper)
 public:
  Str Mine;
  Ref<TerrainDef> Ground;

  TerrainMineHelper() {
    Abstract = true;
    RenderLayer = 0;
  }
};

class TerrainDefs : public Object {
  GAME_CLASS(TerrainDefs)
 public:
  XML("List") XML_ITEM("TerrainDef") List<Ref<TerrainDef>> Defs;
};

}  // namespace Tolvaran
