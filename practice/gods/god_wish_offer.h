#pragma once

namespace Tolvaran {

class GCityCoreBeliever;
class GodPractice;
class GodWishDef;
enum class g_emNpcSex;

// A waiting wish: who has it, and what granting it costs and brings. The same wish always makes the same offer.
class GodWishOffer : public Object {
  GAME_CLASS(GodWishOffer)
 public:
  Ref<GodWishDef> def;
  Ref<GCityCoreBeliever> believer;  // null for one of the people, who is made up from the seed
  int seed = 0;
  Str name;
  g_emNpcSex sex = {};
  int age = 0;
  int maxAge = 0;
  Str home;  // a place of the world
  int costFaith = 0;
  int getPopulation = 0;
  float believerV = 0;

  static Ref<GodWishOffer> of(GodPractice* god, int id);  // null if the wish waits no more
  bool affordable() const;
  bool grant();

 private:
  void makeUpBeliever();

  Ref<GodPractice> god_;
  int id_ = 0;
};

}  // namespace Tolvaran
