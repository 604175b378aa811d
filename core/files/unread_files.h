#pragma once
// Files that couldn't be read, so that the game goes on with defaults in their place. The main menu tells the player of
// them.
#include <string>

namespace Tolvaran {

struct UnreadFiles {
  static void note(const std::string& why);  // with the file's name
  static std::string takeAll();              // a line for each
};

}  // namespace Tolvaran
