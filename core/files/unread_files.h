#pragma once
// Files that couldn't be read or make no sense, so that the game goes on with defaults in their place. The main menu
// tells the player of them.
#include <string>

namespace Tolvaran {

struct UnreadFiles {
  static void note(const std::string& why);           // with the file's name
  static std::string takeAll();                       // a line for each
  static void noteDamaged(const std::string& aside);  // the name under which it stays; empty if there was no file
  static std::string takeDamaged();
};

}  // namespace Tolvaran
