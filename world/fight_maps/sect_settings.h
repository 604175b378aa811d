#pragma once
// What the player can set and write down wherever he is: which messages he gets, his notes, and numbered groups. It
// goes along on a journey, and comes home.

namespace Tolvaran {

class SectSettings : public Object {
  GAME_CLASS(SectSettings)
 public:
  List<Str> HiddenEvents;
  List<int> HiddenPeople;
  Dict<Str, Str> Answers;
  List<Str> Notes;
  Dict<int, List<int>> Groups;

  HIDDEN static Ref<SectSettings> now();            // those of the running world
  HIDDEN void apply(const List<int>& party) const;  // to the running world; who isn't of the party keeps his group
};

}  // namespace Tolvaran
