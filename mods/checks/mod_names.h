#pragma once

namespace Tolvaran {

// Tells of what definitions and translations of mods ask for in vain: names, files, operations of scripts. Also of
// files that take the place of another mod's.
void checkNamesOfMods();
inline constexpr const char* OtherLetters = "this isn't saved as UTF-8";
// Players see boxes in the place of such letters. Pass no comments: nobody sees them.
void checkLetters(const std::string& file, std::string_view text);

}  // namespace Tolvaran
