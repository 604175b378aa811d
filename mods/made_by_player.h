#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Tolvaran {

// Definitions that players make with the game's editors say whether they are one's own or came from somebody else, and
// a stranger's file can say anything. Only those in the player's own folders are his: the editors list, replace and
// delete no others.
struct MadeByPlayer {
  static inline bool reads = false;  // the file that is being read lies in one of these folders
  static bool holds(std::string_view path);
  // He keeps backups beside them, in folders and under names of his own. They don't stand for what he has changed
  // since.
  static void dropCopies(std::vector<std::string>& files);

  // For a definition that has just been read
  template <class Def>
  static void mark(Def& def) {
    if (!reads && def.OtherWorld == 1) def.DownMod = 1;
  }
  static int origin(int stated) { return stated == 1 && !reads ? 2 : stated; }  // the column IsCreat
};

}  // namespace Tolvaran
