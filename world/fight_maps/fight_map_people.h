#pragma once

namespace Tolvaran {

class FightMapMgr;
class Map;
class Npc;
class PlaceDef;
class SL_MapData;
enum class g_emFightCamp;

// Fills a fight map with its beasts and people. Who they are comes from the sects and the people of the outer world.
class FightMapPeople {
 public:
  FightMapPeople(FightMapMgr& maps, const SL_MapData& record);

  void place();
  static void setToDefend(Npc* npc);  // waits, but goes on from one foe to the next

 private:
  void addMonsters(const Str& what, const List<int>& cells);
  void addThoseOfSecrets();
  void addElders();
  void addWanderers();
  void addMembers();
  void addOrdinaryPeople();
  void addCatchableAnimals();
  void addThoseOfStories();

  bool addDefender(Npc* npc, int cell, int school, g_emFightCamp camp);
  void join(Npc* npc, const Str& talk);  // one of the place's own
  g_emFightCamp ownersCamp() const;
  bool isOwnersSeat() const;
  List<int> drawPoints(const Dict<int, float>& chances, int mostOnOwnedLand = INT32_MAX) const;
  int freeCell();

  FightMapMgr& maps_;
  const SL_MapData& record_;
  PlaceDef& place_;
  Map& map_;
  int strangersSchool_ = 0;
  List<int> present_ = List<int>::make();  // seeds
  List<int> points_;                       // all where somebody could stand
};

}  // namespace Tolvaran
