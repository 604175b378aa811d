#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

class DropItemData;
enum class IllHandLabel;
enum class g_emExploreKind;

class PlaceLocation : public Object {
  GAME_CLASS(PlaceLocation)
 public:
  XML("@X") int X = 0;
  XML("@Y") int Y = 0;
};

class PlaceEventTag : public Object {
  GAME_CLASS(PlaceEventTag)
 public:
  XML("@Name") g_emExploreKind Name = {};
  XML("@Rate") float Rate = 0;
};

// The map that opens when people go in to fight.
class PlaceFightMap : public Object {
  GAME_CLASS(PlaceFightMap)
 public:
  Str Name;
  Str Biome;
  Str Weather;
  float Snow = 0;
  Str Class;
  int PowerLevel = 0;
  Str NormalTalk;
  Str DiscipleTalk;
  List<Str> BGM;
};

// A village, a city, the seat of a sect ...
class PlaceDef : public InheritDefBase {
  GAME_CLASS(PlaceDef)
 public:
  DEFAULT(0) int Bang = UNSET;
  Str DisplayName;
  Str Desc;
  Ref<PlaceLocation> Location;
  DEFAULT(0) int School = UNSET;    // that has its seat here
  DEFAULT(0) int UnLocked = UNSET;  // above 0: known from the start
  Str Icon;
  DEFAULT(0) int Flipping = UNSET;
  DEFAULT(0) int Level = UNSET;
  DEFAULT(1) float Scale = UNSET;
  DEFAULT(0) int ExploreNum = UNSET;  // arrivals after which all children are found
  List<Str> Children;
  XML("") Str ParentPlace;
  List<int> Secrets;
  List<Ref<PlaceEventTag>> Events;
  List<Ref<DropItemData>> Produce;
  List<Ref<DropItemData>> HighProduce;
  List<Str> Links;  // found by the first visit
  IllHandLabel IllustratedHandLabel = {};
  Ref<PlaceFightMap> FightMap;
  Str RPGFightMap;
  XML("") int VillageID = 0;

  bool get_HasClassicFight() const { return FightMap && !FightMap->Name.empty(); }
  bool get_HasFight() const { return get_HasClassicFight() || !RPGFightMap.empty(); }
};

class PlaceDefs : public Object {
  GAME_CLASS(PlaceDefs)
 public:
  static constexpr const char* XmlRoot = "Places";
  XML("List") XML_ITEM("Place") List<Ref<PlaceDef>> Places;
};

}  // namespace Tolvaran
