#pragma once
#include "core/random/math_util.h"

namespace Tolvaran {

class KTabObject;

// A table of names in the player's language. Each line is a label and the names that go with it, parted by commas. A
// line that a translation lacks is the game's own.
class TextName : public Object {
  GAME_CLASS(TextName)
 public:
  TextName(const Str& path, GMathUtl::RandomType t) : file(path), randt(t) {}

  Str GetRow(int idx);         // the whole line, counted from 1; null if there is none
  Str GetRow();                // any line
  List<Str> GetStrs(int idx);  // label and names of a line, counted from 0; a missing one is an error
  Str GetStr(int idx);         // any of its names
  HIDDEN Str any(int idx, GMathUtl::RandomType t);
  HIDDEN List<Str> find(int idx, GMathUtl::RandomType t);  // null for a missing line

 private:
  const KTabObject* LoadTab();  // null if there is none

  Str file;
  GMathUtl::RandomType randt;
  std::vector<std::shared_ptr<const KTabObject>> tables_;  // what the first lacks is in the next
  Dict<int, List<Str>> idxStrs;
};

}  // namespace Tolvaran
