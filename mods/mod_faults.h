#pragma once
#include "core/script/lua_ref.h"
#include "mods/mod_data.h"

namespace Tolvaran {

// What a script has let wait, while it runs, and the mod that asked for it, if that is known. It has no file of its
// own, and others can have its text and its name.
struct PlannedScript {
  Ref<LuaFunction> function;
  Str mod;
  bool isOfGame = false;
};

// What is wrong with the files of mods, for those who look at the list of mods.
struct ModFaults {
  // The text without a file of its own that runs now, and what errors call it
  struct Snippet {
    Str name, text;
  };
  static inline Snippet running;
  static inline PlannedScript planned;
  static void noteRun(const Snippet& snippet);  // what it leaves may be called later
  static void noteOfGame(const char* text);     // it stands in the program
  static bool isOfGame(const Str& text);        // or in one of its files
  static void forgetRuns();                     // another game begins
  static void note(const std::string& file, const std::string& fault);
  static size_t count();                        // of all files
  static void forget(const std::string& file);  // it is read anew
  // All is read anew, but for such files as those of other languages: what has changed in them may be mended.
  static void forgetChanged();
  // Where they name its folder, this is shown instead.
  static std::vector<std::string> of(const ModData& mod, std::string_view shown = {});
  // What may be meant so, and may be a slip: it replaces something of the game's own, or a number is very large.
  static std::vector<std::string> remarksOn(const ModData& mod, std::string_view shown = {});
  static void remark(const std::string& file, const std::string& text);
  // "FILE:LINE: " for a fault that begins with the name of a definition or its text, and not with its place
  static std::string placeOf(const std::string& fault, const std::string& file);
  static Str firstOf(const ModData& mod);                 // null if nothing is known
  static std::string shortName(const std::string& file);  // from the folder of its mod, as errors of scripts name it
  // An error goes to the mod whose script was running: the first line of the calls names it. Without calls it is the
  // game that speaks, and begins with the place or the mod's name; or a script, which can only speak of its own mod.
  // Of a text without a file of its own, as stories have them, it gives "FILE:LINE: ", where that was written.
  static std::string noteOfScript(const std::string& error, const std::string& calls = {});
  // Whether any mod may call the operation of this name that is written there: some only serve others
  static bool isUsed(std::string_view operation, const std::string& place);
  static Str modAtWork();  // whose script waits for the running operation; null if it is the game's, or not known
  static Str modOfRunningFile();  // the same, but for texts without a file of their own, which have to be looked for
  // Whether any mod's script does, also one that it has put together: what the player reaches by it isn't his own deed.
  static bool isModAtWork();
  static inline bool actsForMod = false;  // while the game does what such a script has asked for earlier
  // Logs what is wrong with a definition, and notes it for the mod whose flag the definition remembers, if any.
  static void tellOf(const Str& flag, const std::string& fault);
  // The same with its file and line, if it has this name there and lies in this folder of Settings/.
  static void tellOf(const Str& flag, const std::string& fault, const std::string& folder, const Str& name);
  // Two mods have something of this name in a folder such as "Settings/Trade", and the later one's counts. Who means
  // that has the other among the mods that his needs. With `members`, both change it, and these alone clash.
  static void tellOfNamesake(const Str& former, const Str& flag, std::string_view folder, const Str& name,
                             const std::string& members = {});
};

}  // namespace Tolvaran
