/*
 * Declares the small classes that the object tests work on. Thing and its child Npc gather many
 * shapes of member: saved and unsaved fields, properties, overloads, default and optional
 * arguments, containers and callbacks. Npc's references, bag and callback can also lead back to
 * itself, which is how tests build rings.
 */
#pragma once

namespace Tolvaran {

// NULL is a macro, so the identifier has to differ from the name given in NAME.
enum class ParamType { NAME("NULL") Null, INT, FLOAT };
enum class g_emThingType { None, Npc, Item, Plant, Building };
class Npc;
class Undescribed;

class Thing : public Object {
  GAME_CLASS(Thing)
 public:
  enum class Dir { None, Up, Right, Down, Left };

  SAVED int StoryCMD = 0;
  NAME("template") SAVED Str template_;
  SAVED_P int Priority = 0;
  SAVED_P Dir m_Dir = Dir::Down;
  SAVED Dict<int, int> SpecialFlag;
  SAVED Dict<g_emThingType, float> Needs;
  SAVED Ref<Thing> Carried;
  SAVED List<Ref<Thing>> Bag;
  Ref<Object> def;
  // Its element type is only declared, never defined, so that findUnknownTypes has something to
  // report.
  List<Ref<Undescribed>> Odd;
  Dict<int, List<int>> Marks;
  static int Count;
  static int get_Pairs() { return Count / 2; }

  SAVED_P Str get_Name() const { return m_szName; }
  void set_Name(const Str& v) { m_szName = v; }
  // Without a set_Half beside it the property can only be read.
  float get_Half() const { return Priority / 2.f; }
  int CheckSpecialFlag(int index) const { return SpecialFlag.get(index); }
  void SetSpecialFlag(int index, int value) { SpecialFlag[index] = value; }
  Str AddModifier(const Str& name, bool lockjob = false, float scale = 1);
  int BindEffect(const Str& path, const Str& bip) { return path.empty() ? 0 : bip.empty() ? 0 : 1; }
  int BindEffect(int id, const Str& bip) { return bip.empty() ? 0 : id; }
  bool Find(const Str& name) { return name == "x"; }
  bool Find(const Str& name, Out<int> key, Out<float> dist);
  void Ask(const Str& text, Action<int, Thing*> done);
  int Size(const List<Ref<Thing>>& list) { return list.Count(); }
  void Change(List<float> list, Dict<Str, int> dict, Set<Str> set) {
    // A List shares its content when copied, so the caller's own list gets shorter although it is
    // passed by value.
    list.RemoveAt(list.Count() - 1);
    dict.Remove("a");
    dict["b"] = 2;
    set.Add("b");
  }
  int AddMsg(const Str& text, Rest values) { return text.empty() ? -1 : values.Count(); }
  List<Ref<Thing>> GetBag() const { return Bag; }
  List<Ref<Thing>> Goods() const { return Bag; }
  Dict<int, List<int>> GetMarks() const { return Marks; }
  Npc* AsNpc();
  static Ref<Thing> Make(const Str& name);

 private:
  Str m_szName;
  int step = 0;
  NAMED void OnToilDone(int n) { step = n; }
};

class Npc : public Thing {
  GAME_CLASS(Npc)
 public:
  SAVED float Age = 18;
  SAVED Vec3 pos;
  Action<Npc*> OnDie;

  // Turns the plain pointer into a counted reference, so the caller's object lives on with this
  // one.
  void Mourn(Npc* other) { Carried = other; }
  void Follow(OrNull<Npc> other) { Carried = other; }
  std::optional<int> Twice(std::optional<int> n) const { return n ? std::optional(2 * *n) : n; }
  int Rank() const { return 1; }
  static int Rank(int of) { return of; }
  void Raise(int children) const {
    // Nobody holds the new objects, so they pile up until the next releaseEnded.
    for (int i = 0; i < children; ++i) make<Npc>();
  }
  void Pack(int things) {
    for (int i = 0; i < things; ++i) Bag.Add(nullptr);
  }
  int Turn(Dir to) const { return int(to); }
  void Spin() const {
    // Never ends, as turns is 0 again after each round. Being volatile keeps the compiler from
    // dropping the loop.
    for (volatile int turns = 0; turns >= 0;) turns = 0;
  }
};

}  // namespace Tolvaran
