/*
 * Lets draws go by lists noted earlier, so that entries added or removed since disturb them less.
 * With notes in use, draw picks from the noted list and translates the pick into a place in the
 * present one; without them the present list serves for both.
 */
#include "npc/population/noted_lists.h"

#include "core/random/streams_kept.h"
#include "game/world.h"

namespace Tolvaran {

List<Str> NotedLists::of(const Str& list, const List<Str>& present) {
  const List<Str> noted = inUse ? inUse->names.get(list) : List<Str>();
  return noted.empty() ? present : noted;
}

const Dict<Str, int>* NotedLists::ratesOf(g_emItemLable label) {
  return inUse ? inUse->itemRates.find(label) : nullptr;
}

bool NotedLists::countFor(GMathUtl::RandomType t) { return inUse || isSeeded(t); }

int NotedLists::draw(const Str& list, const List<Str>& present, GMathUtl::RandomType t) {
  if (present.empty()) return -1;
  const List<Str> all = of(list, present);
  const int count = all.Count(), drawn = World::RandomRange(0, count, t);
  // From the drawn entry on, wrapping round, the first that still exists wins. Noted A, B, C, D
  // with A and D present: drawing 1 passes B and C and returns 1, the place of D.
  for (int i = 0; i < count; ++i)
    if (const int place = present.IndexOf(all[(drawn + i) % count]); place >= 0) return place;
  return drawn % present.Count();
}

void NotedLists::note(bool withoutMods) {
  addHobbies(withoutMods);
  addPasts(withoutMods);
  addTraits(withoutMods);
  addThoughts(withoutMods);
  addItems(withoutMods);
  addSpells(withoutMods);
  addSuperParts(withoutMods);
}

void NotedLists::add(const Str& list, const std::function<List<Str>()>& present) {
  // The first note of a list stays. Empty ones are left out, for which of() then falls back to the
  // present list.
  if (names.ContainsKey(list)) return;
  if (const List<Str> all = present(); !all.empty()) names[list] = all.copy();
}

}  // namespace Tolvaran
