#pragma once
// What stands at a place. Where a link leads back to itself, or a name is too long, nothing does: that is no error.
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
