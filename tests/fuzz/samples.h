/*
 * Gives the fuzz readers classes to fill. Shelf spreads the member types widely and nests itself
 * through Boards, while Clerk carries saved members and a save record of its own. JSON samples
 * name Clerk and its record by their type names, and scripts call the methods of Shelf.
 */
#pragma once
#include "core/json/live_object.h"
#include "core/xml/xml_element.h"

namespace Tolvaran {

enum class ShelfKind { None, Wide, High };
class Clerk;

namespace SaveLoad {
class SL_Clerk : public Object {
  GAME_CLASS(SL_Clerk, RECORD)
 public:
  int Days = 0;
  List<int> Cells;
};
}  // namespace SaveLoad

// One member of every kind.
class Shelf : public Object {
  GAME_CLASS(Shelf, RECORD)
 public:
  XML("@Name") KEY Str Name;
  bool Open = false;
  int8_t Tiny = 0;
  uint16_t Small = 0;
  int Count = 0;
  uint64_t Huge = 0;
  float Height = 0;
  double Exact = 0;
  ShelfKind Kind = ShelfKind::None;
  Vec3 Place;
  Color Tint;
  Color32 Paint;
  Value Any;
  List<int> Cells;
  Set<Str> Words;
  Dict<ShelfKind, float> ByKind;
  Dict<int, Str> ByNumber;
  List<Ref<Shelf>> Boards;
  XML("") List<Ref<Clerk>> Clerks;
  UNSAVED XML_REST List<Ref<XmlElement>> Params;

  // Changes Count and returns the new value: with Count 3, Add(4) gives 7.
  int Add(int n) { return Count += n; }
  Str Join(const Str& a, const Str& b) { return a + b; }
};

class Clerk : public SLClassDataAddion<SaveLoad::SL_Clerk> {
  GAME_CLASS(Clerk)
 public:
  SAVED int Age = 30;
  SAVED Ref<Clerk> Friend;
  SAVED List<Value> Notes;
  // Not saved itself; it reaches the text through the property Title.
  Str title;

  SAVED_P Str get_Title() const { return title; }
  void set_Title(const Str& t) { title = t; }
  Ref<SaveLoad::SL_Clerk> GetSaveData() override { return make<SaveLoad::SL_Clerk>(); }
  // The record is read but changes nothing here.
  void LoadSaveData(SaveLoad::SL_Clerk*) override {}
};

}  // namespace Tolvaran
