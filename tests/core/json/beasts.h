/*
 * Declares the sample classes of the JSON tests: plain records, and live objects whose marked
 * members are saved together with a record of their own. Many defaults differ from zero, so that a
 * test can tell a missing member from an untouched one.
 */
#pragma once
#include "core/json/live_object.h"

namespace Tolvaran {

enum class BeastKind { None, Tiger, Crane };
class Beast;

namespace SaveLoad {

class SL_Beast : public Object {
  GAME_CLASS(SL_Beast, RECORD)
 public:
  int Age = 7;
  List<int> Path;
};

class SL_Den : public Object {
  GAME_CLASS(SL_Den, RECORD)
 public:
  int Size = 3;
  int64_t Big = 0;
  uint8_t Small = 0;
  float Warmth = 0;
  double Exact = 0;
  bool Open = true;
  Str Name = "den";
  BeastKind Kind = BeastKind::None;
  Vec3 Place;
  Color Tint;
  List<Str> Notes = {"old"};
  List<List<float>> Grid;
  Set<int> Cells;
  Dict<int, Str> ByNumber;
  Dict<BeastKind, float> ByKind;
  Dict<Str, Ref<SL_Den>> Others;
  Ref<SL_Den> Next;
  List<Ref<Beast>> Beasts;
  List<Value> Mixed;
  UNSAVED int Cache = 5;

 private:
  // Private and unmarked, so it must not appear in the JSON.
  int hidden = 9;
};

}  // namespace SaveLoad

// Neither record nor marked; the tests write it through a converter, as its name.
class BeastDef : public Object {
  GAME_CLASS(BeastDef)
 public:
  Str Name;
};

class Beast : public SLClassDataAddion<SaveLoad::SL_Beast> {
  GAME_CLASS(Beast, MARKED)
 public:
  SAVED int Hunger = 4;
  SAVED Ref<Beast> Mate;
  SAVED Ref<BeastDef> def;
  SAVED Action<int> OnRoar;
  int NotSaved = 0;
  int age = 0;
  bool hadRecord = false;

  SAVED_P Str get_Title() const { return title; }
  void set_Title(const Str& t) { title = t; }
  // Without a setter: it is written, but skipped when read.
  SAVED_P int get_Twice() const { return Hunger * 2; }

  Ref<SaveLoad::SL_Beast> GetSaveData() override;
  void LoadSaveData(SaveLoad::SL_Beast* data) override;

 private:
  SAVED float secret = 0;
  Str title;
};

class Crane : public Beast {
  GAME_CLASS(Crane)
 public:
  SAVED float Wings = 0;
};

}  // namespace Tolvaran
