/*
 * Gives the object and script benchmarks something to make, link, cast and call, with members of
 * many kinds and references to its own class that can form rings.
 */
#pragma once

namespace Tolvaran {

// A class of common size: what the figures are measured with.
class Beast : public Object {
  GAME_CLASS(Beast)
 public:
  SAVED int Id = 0;
  SAVED int Age = 3;
  SAVED float Weight = 12.5f;
  SAVED float Hunger = 0.5f;
  SAVED bool Tame = false;
  SAVED Str Name;
  SAVED Str Home;
  SAVED Vec3 Place;
  SAVED List<int> Marks;
  SAVED Dict<int, int> Flags;
  SAVED Ref<Beast> Mother;
  SAVED List<Ref<Beast>> Young;
  SAVED_P int Rank = 0;
  SAVED_P Str Title;
  Action<Beast*> OnMove;

  int GetAge() const { return Age; }
  void SetAge(int age) { Age = age; }
  // Hunger may fall below 0. From 0.5, Feed(0.5) leaves 0, which is no longer hungry.
  float Feed(float amount) { return Hunger -= amount; }
  bool IsHungry() const { return Hunger > 0; }
  void Rename(const Str& name, const Str& home) { Name = name, Home = home; }
  Str Describe(const Str& prefix = "") const { return prefix + Name; }
  Beast* Parent() const { return Mother; }
  void AddYoung(Beast* young) { Young.Add(young); }
  int CountYoung() const { return Young.Count(); }
  // Speed is the share of the way that is covered: from 0 towards 10, 0.5 stops at 5 and 1
  // arrives.
  void Move(const Vec3& to, float speed = 1) { Place = Place + (to - Place) * speed; }
};
class Wolf : public Beast {
  GAME_CLASS(Wolf)
 public:
  SAVED int Pack = 0;
};

}  // namespace Tolvaran
