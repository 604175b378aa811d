#pragma once

namespace Tolvaran {

// People of the outer world aren't stored. While one of them is made anew, these are the lists from which people were
// drawn when the game began: a mod or an update that brings more would give him another life.
struct NotedLists {
  static inline const Dict<Str, List<Str>>* inUse = nullptr;

  // Draws a place in what there is now; -1 if that is nothing. If the drawn one is gone, the next stands in.
  static int draw(const Str& list, const List<Str>& present);

  // Note what isn't noted yet.
  static void addPasts(Dict<Str, List<Str>>& lists, bool withoutMods);
  static void addTraits(Dict<Str, List<Str>>& lists, bool withoutMods);
};

}  // namespace Tolvaran
