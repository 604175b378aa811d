#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace Tolvaran {

// Saves that the list doesn't show: copied by hand, from a backup or from a friend, or left in a slot without its main
// save. The player chooses one, and a copy of it becomes a game of its own. What he has stays where and as it is.
struct CopiedSaves {
  static bool isPacked(const std::filesystem::path& file);  // a slot in one file, as the repair window exports it
  static bool isMap(const std::filesystem::path& file);     // that the player had drawn, before its day's first save
  // Of saves and maps. Somebody may have copied a whole folder of slots.
  static std::vector<std::string> below(const std::filesystem::path& folder);
  // One of them; these throw. A map comes into the folder of maps that is named.
  static void list(const std::filesystem::path& save);
  static void listMap(const std::filesystem::path& map, const std::filesystem::path& folder);
};

}  // namespace Tolvaran
