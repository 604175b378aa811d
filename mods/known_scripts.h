#pragma once
#include <string_view>

namespace Tolvaran {

// Scripts stand in texts of all kinds: conditions, buttons, the words of a skill. They run only if the game or a mod
// that is on has them in its own files, or has just put them together. Any other came with a save, a map or a person:
// whoever made those may have left scripts anywhere in them.
struct KnownScripts {
  static bool contain(std::string_view script);
  // Whether this mod is on and may have put it together. A save can say of any script that it is a mod's.
  static bool mayBeOf(const Str& mod, std::string_view script);
  static void add(std::string_view script);
  // What the scripts of mods hand to the game is their own, unless they have had it from there: such as a name, which
  // somebody may have chosen so that it reads as a script.
  static void noteGiven(std::string_view text);
  static void noteTaken(std::string_view text);
  static void forget();       // another game begins
  static void forgetFiles();  // they are read anew, and what scripts have put together is still in the game
};

}  // namespace Tolvaran
