/*
 * Converts the art and skill names of a gong between full lists and the short form that saves
 * keep.
 */
#include "practice/random_gongs/r_gong_info.h"

#include "core/text/convert.h"

namespace Tolvaran {

void RGongInfo::CopyFrom(RGongInfo* from) {
  Seed = from->Seed;
  rule = from->rule;
  Stay = from->Stay;
  extra = from->extra;
  // Copied because ImportOutRGong renames the entries in place, which must not reach the source.
  esonames = from->esonames.copy();
  skillnames = from->skillnames.copy();
  en1 = from->en1;
  en2 = from->en2;
  sns = from->sns;
  ItemCosts = from->ItemCosts;
}

void RGongInfo::BeforeSave() {
  sns = nullptr;
  en1 = en2 = 0;
  if (esonames.empty()) return;
  en1 = toValue<int>(esonames.first(), 0);
  en2 = toValue<int>(esonames.last(), 0);
  sns = Dict<int, Str>::make();
  for (int i = 0; i < skillnames.Count(); ++i)
    if (!skillnames[i].empty()) sns[i] = skillnames[i];
}

void RGongInfo::AfterLoad() {
  constexpr int MostArts = 10000;  // a damaged save may name any number
  // Without a valid run the lists stay as they are. A run from 5 to 7 gives "5", "6" and "7".
  if (en1 < 1 || en2 < en1) return;
  esonames = List<Str>::make();
  skillnames = List<Str>::make();
  for (int i = 0; i <= std::min(en2 - en1, MostArts); ++i) {
    esonames.Add(std::to_string(en1 + i));
    skillnames.Add(sns.get(i));
  }
}

}  // namespace Tolvaran

#include "practice/random_gongs/r_gong_info.inc"
