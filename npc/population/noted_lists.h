#pragma once
#include <functional>

#include "core/random/math_util.h"

namespace Tolvaran {

enum class g_emItemLable;

// People of the outer world aren't stored, nor is what lies about on the maps of journeys. While something of that is
// made anew, these are the lists from which it was drawn when the game began: a mod or an update that brings more would
// give people another life and other belongings than the player knows.
struct NotedLists {
  static inline const NotedLists* inUse = nullptr;

  Dict<Str, List<Str>> names = Dict<Str, List<Str>>::make();
  // Items by their labels, with their rates (-1: never drawn by it)
  Dict<g_emItemLable, Dict<Str, int>> itemRates = Dict<g_emItemLable, Dict<Str, int>>::make();

  // What there is now if nothing is noted. Some of it may be gone since.
  static List<Str> of(const Str& list, const List<Str>& present);
  static const Dict<Str, int>* ratesOf(g_emItemLable label);  // null: those of now count
  // Draws a place in what there is now; -1 if that is nothing. If the drawn one is gone, the next stands in.
  static int draw(const Str& list, const List<Str>& present, GMathUtl::RandomType t = {});
  static bool countFor(GMathUtl::RandomType t);  // whether what the stream gives comes out the same every time

  void note(bool withoutMods);  // what isn't noted yet

 private:
  void add(const Str& list, const std::function<List<Str>()>& present);
  void addHobbies(bool withoutMods);
  void addPasts(bool withoutMods);
  void addTraits(bool withoutMods);
  void addThoughts(bool withoutMods);
  void addItems(bool withoutMods);
  void addSpells(bool withoutMods);
  void addSuperParts(bool withoutMods);
};

}  // namespace Tolvaran
