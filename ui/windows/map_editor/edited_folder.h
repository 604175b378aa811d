#pragma once
#include <filesystem>

namespace Tolvaran {

// The folder on which the editors work: that of a mod, or one that may become it.
struct EditedFolder {
  static std::string root();
  static std::string maps();
  static std::string dialogues();
  // A word of the language in use, for a file there: short, and no script.
  static Str word(const Str& translated);

  // Why it can't be used, or empty.
  static Str faultOf(const Str& folder);
  static void use(const Str& folder);
  static Str last();  // that was used, also in an earlier run of the program; at first, one to begin with
  // These throw what went wrong.
  static void describe(const std::string& folder);  // makes a mod of one to begin with, unless it is one
  static void lead(const Str& map);  // makes a way there from the world, unless one leads to a map that is there
  static void takeBack(const std::filesystem::path& map);  // a copy of an earlier day, and edits the folder it lies in
  static void choose(const Action<Str>& use);
  // Why a map or a dialogue can't have this name, or empty. It becomes the name of a file.
  static Str faultOfFileName(const Str& name);
};

}  // namespace Tolvaran
