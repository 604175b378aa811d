#pragma once
#include <algorithm>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "core/state/puts_back.h"

namespace Tolvaran {

// What the game's editors write of a definition; null if players make none like it. Each kind that they make has one.
template <class Def>
struct MadeForm {
  static inline Ref<Def> (*of)(Def&) = nullptr;
  explicit MadeForm(Ref<Def> (*form)(Def&)) { of = form; }
};

// Definitions that players make with the game's editors say whether they are one's own or came from somebody else, and
// a stranger's file can say anything. Only those in the player's own folders are his: the editors list, replace and
// delete no others.
struct MadeByPlayer {
  static inline bool reads = false;  // the file that is being read lies in one of these folders
  static bool holds(std::string_view path);
  // He keeps backups beside them, in folders and under names of his own, and friends give him files with many
  // definitions. Editors call each file like the one that it holds: that one counts, whatever others say.
  static void dropOthers(std::vector<std::string>& files);  // which lie in other folders
  static std::string withoutCopies(const std::filesystem::path& file, const std::string& text);

  // While one lives, an editor writes its file anew: what else the file held lies in one beside it, and it stays known
  // when it was made. Throws if that fails.
  class WrittenAnew : PutsBack {
   public:
    explicit WrittenAnew(std::filesystem::path file);
    ~WrittenAnew() override;

   private:
    std::filesystem::path file_;
    int64_t madeAt_;
  };
  static int64_t madeAt(const std::filesystem::path& file);  // editors sort by it; a file that isn't there comes last
  // Deletes an editor's file, and no other one brings back what it held. Empty, or what went wrong: that there was none
  // is no failure.
  static std::string remove(const std::filesystem::path& file);

  // For a definition that has just been read. Friends hand these folders round, and nobody switches them on: of each
  // only that counts which its editor writes, whatever the file says. False: nothing does.
  template <class Def>
  static bool cut(Ref<Def>& def) {
    if (reads) def = MadeForm<Def>::of ? MadeForm<Def>::of(*def) : nullptr;
    return bool(def);
  }
  template <class Def>
  static void mark(Def& def) {
    if (!reads && def.OtherWorld == 1) def.DownMod = 1;
  }
  // Whether it is left out, and its author told. What these folders hold only adds to the game and its mods: it never
  // takes the place of what those have, or of what the game makes up as it goes on, under names that begin with "_".
  template <class Def>
  static bool isLeftOut(const Def& def, bool isTaken, std::string_view folder) {
    if (!reads || (!isTaken && !def.Name.sv().starts_with('_'))) return false;
    tellOfLeftOut(def.FromMod, folder, def.Name);
    return true;
  }
  // Whether a definition stays, though one of the player's has its name.
  template <class Def>
  static bool keepsPlace(const Def& known, const Def& wanted) {
    return known.FromMod.empty() || (known.FromMod != wanted.FromMod && !isMade(known));
  }
  static constexpr std::string_view FormulaPrefix = "FORMUL_";  // of an item that the editor has made
  // The column IsCreat. Whoever lies in these folders, or the past that does, is never drawn by lot.
  static int origin(int stated) { return reads ? std::max(stated, 1) : stated == 1 ? 2 : stated; }

 private:
  // With the editors. What a mod has of these, such as an adventure, is a copy that its maker gives along.
  template <class Def>
  static bool isMade(const Def& def) {
    if constexpr (requires { def.OtherWorld; })
      return def.OtherWorld == 1;
    else
      return def.Name.sv().starts_with(FormulaPrefix);
  }
  static void tellOfLeftOut(const Str& flag, std::string_view folder, const Str& name);
};

}  // namespace Tolvaran
