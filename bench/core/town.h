#pragma once
#include "core/json/live_object.h"

namespace Tolvaran {

enum class HouseKind { None, Hut, Hall, Tower };

// A record like those of a save: numbers, texts, a list, a dictionary, records below it.
class House : public Object {
  GAME_CLASS(House, RECORD)
 public:
  int Id = 0;
  int Floors = 0;
  float Height = 0;
  float Age = 0;
  bool Open = false;
  HouseKind Kind = HouseKind::None;
  Str Name;
  Str Owner;
  Vec3 Place;
  List<int> Cells;
  Dict<int, int> Flags;
  Ref<House> Annex;
};

class Town : public Object {
  GAME_CLASS(Town, RECORD)
 public:
  List<Ref<House>> Houses;
};

// The same as a definition.
class HouseDef : public Object {
  GAME_CLASS(HouseDef)
 public:
  XML("@Name") Str Name;
  XML("@Parent") Str Parent;
  HouseKind Kind = HouseKind::None;
  int Floors = UNSET;
  DEFAULT(100) int Strength = UNSET;
  float Beauty = UNSET;
  XML("Color") Str ColorTxt;
  List<Str> Tags;
  Ref<HouseDef> Annex;
};

class HouseDefs : public Object {
  GAME_CLASS(HouseDefs)
 public:
  XML("List") XML_ITEM("HouseDef") List<Ref<HouseDef>> Defs;
};

}  // namespace Tolvaran
