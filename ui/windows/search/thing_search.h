#pragma once
// Finds the things of the map by their kinds. It looks at them when asked and keeps nothing, so what it lists is never
// out of date; the game stands still while the player searches.
#include <set>

#include "things/thing.h"

namespace Tolvaran {

class ItemThing;
enum class g_emIndividualCommandType;

// Things that look alike; the first is the one shown.
struct SearchThingGroup {
  std::vector<Ref<Thing>> Things;
  bool inremotestorage = false, inwhosebag = false;
};

struct ThingSearch {
  enum Kind {
    Recent,
    Enemy,
    Food,
    Equip,
    Fabao,
    Dan,
    Drug,
    Spell,
    Member,
    Visitor,
    EliteEnemy,
    Animal,
    Material,
    Treasure,
    FSItem,
    GongOrEsoterica,
    Other,
    Building,
    Plant,
    Kinds
  };
  using Found = std::array<std::vector<SearchThingGroup>, Kinds>;

  g_emIndividualCommandType CommandType = {};
  std::function<bool(Thing*)> fits;  // as a target; none: the player only looks
  bool withRemote = true;
  Str searchtxt;
  std::set<g_emElementKind> elementKinds;  // none: all
  int sortindex = 0;                       // by age, grade or name
  bool rorder = true;

  Found find() const;
  bool CheckType(Kind kind) const;  // whether the order can have such targets
  static Kind CheckItemThingType(ItemThing* item);
  static const char* keyOf(Kind kind);
  static Str labelOf(Kind kind);

 private:
  bool wanted(Thing* thing, bool ofAnyElement = false) const;
  void findPeople(Found& found) const;
  void findGoods(Found& found) const;
  void findBuildings(Found& found) const;
  void findRecent(Found& found) const;
  void sort(std::vector<SearchThingGroup>& groups) const;
};

}  // namespace Tolvaran
