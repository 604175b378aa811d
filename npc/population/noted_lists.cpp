#include "npc/population/noted_lists.h"

#include "game/world.h"

namespace Tolvaran {

int NotedLists::draw(const Str& list, const List<Str>& present) {
  if (present.empty()) return -1;
  const List<Str> noted = inUse ? inUse->get(list) : List<Str>();
  if (noted.empty()) return World::RandomRange(0, present.Count());
  const int count = noted.Count(), drawn = World::RandomRange(0, count);
  for (int i = 0; i < count; ++i)
    if (const int place = present.IndexOf(noted[(drawn + i) % count]); place >= 0) return place;
  return drawn % present.Count();
}

}  // namespace Tolvaran
