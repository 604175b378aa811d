#pragma once

namespace Tolvaran {

// What the player chose for a game: a value of each difficulty label, rules, the map's seed, packs left out.
class DifficultyPack : public Object {
  GAME_CLASS(DifficultyPack, RECORD)
 public:
  int GetLabelSelect(const Str& name) const;
  void SetLabelSelect(const Str& name, int s);
  bool HasLableSelect(const Str& name) const { return LabelSelect.ContainsKey(name); }
  float GetSelectValue(const Str& name, int index = 0) const;  // one of the numbers of the chosen value
  void AddConstraint(const Str& name) { Constraints.Add(name); }
  void RemoveConstraint(const Str& name) { Constraints.Remove(name); }
  bool CheckConstraint(const Str& name) const { return Constraints.Contains(name); }
  void CopyConstraints(OrNull<DifficultyPack> from);
  void CopyTo(DifficultyPack* p) const;
  HIDDEN void noteChoices();  // before it is saved

  Str Key;
  int DifPackVersion = 0;
  Set<Str> Constraints = Set<Str>::make();
  Dict<Str, int> LabelSelect = Dict<Str, int>::make();
  Str Seed;
  Str szSetLv;
  Set<Str> ClosedDLC = Set<Str>::make();
  List<Str> MutationSelect = List<Str>::make();
  // What stands at the places in LabelSelect. A mod may add choices before it, or take its own away with it.
  Dict<Str, Str> ChosenNames = Dict<Str, Str>::make();
  Dict<Str, Str> ChosenValues = Dict<Str, Str>::make();

 private:
  int placeOfChoice(const Str& label) const;  // -1: nothing was noted, or it is gone
};

}  // namespace Tolvaran
