#pragma once

namespace Tolvaran {

class Npc;

// Further costs, by the name of the checker that knows them.
class MagicExtraCost : public Object {
  GAME_CLASS(MagicExtraCost)
 public:
  Dict<Str, Value> costs;

  void Add(const Str& k, const Value& v) { costs[k] = v; }
};

class MagicCostCheck : public Object {
  GAME_CLASS(MagicCostCheck)
 public:
  static bool Check(OrNull<MagicExtraCost> cost, Npc* npc);
  static void Cost(OrNull<MagicExtraCost> cost, Npc* npc);
  static Str GetDesc(OrNull<MagicExtraCost> cost, Npc* npc);
  static List<Str> BuildSortk(const Dict<Str, Value>& costs);
};

}  // namespace Tolvaran
