#pragma once
// What exists at a path. A path that can't be followed, such as a link to itself or too long a name, counts as missing.
#include <filesystem>

namespace Tolvaran {

inline bool isThere(const std::filesystem::path& place) {
  std::error_code none;
  return std::filesystem::exists(place, none);
}
inline bool isFolder(const std::filesystem::path& place) {
  std::error_code none;
  return std::filesystem::is_directory(place, none);
}
inline bool isFile(const std::filesystem::path& place) {
  std::error_code none;
  return std::filesystem::is_regular_file(place, none);
}

}  // namespace Tolvaran
