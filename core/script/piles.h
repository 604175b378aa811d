#pragma once
#include <cstddef>

#include "core/state/puts_back.h"

namespace Tolvaran {

class Object;

// What a script adds to the game stays there, and costs time in each step. A line of a mod that adds again and again,
// as what it waits for never comes, would make the game crawl. So it gets an error as long as too many of them are
// left: more than the largest of mods has use for, even if one function makes everything for it. All lines together may
// make twice as many: a save has to hold them.
class ScriptPiles {
 public:
  // For what lives on, before the game takes it in. It counts once, until it ends or leaves. The player and the game's
  // own scripts add what they like.
  static void add(const Object* what, const char* kind, size_t most = 4000);
  static void leave(const Object* what);
  // What it counts for, in a text for saves, or nothing. Else a line could add as many again in each game that is
  // loaded.
  static Str of(const Object* what);
  static std::string lineOf(const Object* what);  // of the script that has made it: "Bell/Scripts/bell.lua:12: "
  static void putBack(const Object* what, const Str& pile);
  // Somebody on the map, or who will come there: each costs as much as many stones.
  static void addPerson(const Object* who) { add(who, "people and animals", 2000); }

  // While one lives, the game brings what a script has announced, and it counts for the same line.
  struct Fulfils : Meanwhile<const Object*> {
    explicit Fulfils(const Object* announced) : Meanwhile(announced_, announced) {}
  };

 private:
  static inline const Object* announced_ = nullptr;
};

}  // namespace Tolvaran
