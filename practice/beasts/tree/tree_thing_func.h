#pragma once

namespace Tolvaran {

class AreaBase;
class Npc;
class Thing;
class Tree;
enum class g_emNpcRaceType;

// What a beast can look for around itself, by name: "DizzyDisciple", "Meat", "DogHouse". Ids are 0 for nothing.
class TreeThingFunc : public Object {
  GAME_CLASS(TreeThingFunc)
 public:
  using NpcTest = Fn<bool(Npc*)>;

  static constexpr int SEARCH_R = 100, FOOD_R = 200;

  static bool HasTInfo(const Str& k);
  static Thing* FindMatchThing(Tree* t, const Str& findinfoKey);
  static int FindMatchThingId(Tree* t, const Str& findinfoKey);
  static AreaBase* FindArea(const Str& areaType);
  static int FindBed(Tree* t);
  // The map's own list, which holds until the next search. States: 1 the living, 2 corpses, 3 both.
  static List<Ref<Npc>> FindNpcs(Tree* t, int r, g_emNpcRaceType race, int npcStateFlag, const NpcTest& check);
  // The first who passes the filter ("DizzyVisitor", "EnemyBody") and is to be carried there.
  static Npc* FindCarryable(Tree* t, OrNull<Thing> dest, const Str& filter, int r);
  static bool IsComa(Npc* npc);
  static bool CanAttack(Npc* beast, Npc* target);
};

}  // namespace Tolvaran
