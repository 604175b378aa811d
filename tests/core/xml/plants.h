/*
 * Sample records for the XML tests, whose macros tell the reader where members come from. UNSET
 * marks a number the text doesn't give, so that a parent or DEFAULT can fill it later.
 */
#pragma once
#include "core/xml/xml_element.h"

namespace Tolvaran {

enum class PlantKind { None, Tree, Herb };

class PlantFruit : public Object {
  GAME_CLASS(PlantFruit)
 public:
  XML("@Lable") DEFAULT(2) int Lable = UNSET;
  int Count = UNSET;
  DEFAULT(1.5f) float Weight = UNSET;
  XML("#text") Str Note;
};

class PlantDef : public Object {
  GAME_CLASS(PlantDef)
 public:
  XML("@Name") Str Name;
  XML("@Parent") Str Parent;
  XML("") bool _Init = false;
  DEFAULT(1) int MaxStack = UNSET;
  DEFAULT(100) int MaxHitPoints = UNSET;
  float Beauty = UNSET;
  bool Heavy = false;
  PlantKind Kind = PlantKind::None;
  XML("Color") Str ColorTxt;
  Color Tint;
  List<Str> Tags;
  XML_ITEM("Size") List<float> Sizes;
  // Near elements stand directly in the plant, with no Neighbours element round them.
  XML_FLAT XML_ITEM("Near") List<PlantKind> Neighbours;
  Ref<PlantFruit> Fruit;
  List<Ref<PlantFruit>> Fruits;
  // Takes the elements that match no member, such as Speed.
  XML_REST List<Ref<XmlElement>> Params;
};

class PlantDefs : public Object {
  GAME_CLASS(PlantDefs)
 public:
  static constexpr const char* XmlRoot = "Plants";
  XML("List") XML_ITEM("PlantDef") List<Ref<PlantDef>> Defs;
};

}  // namespace Tolvaran
