#pragma once
// The desktop's own windows for picking a file or a folder. They hold up the caller until the player has chosen.
#include <optional>
#include <string>

namespace Tolvaran {

struct SelectDialogForWindows {
  // Nothing when the player cancels, or the desktop has no such window. Patterns: "*.png *.jpg".
  static std::optional<std::string> GetFileName(const std::string& title, const std::string& folder,
                                                const std::string& patterns = {});
  static std::optional<std::string> GetFolderName(const std::string& title, const std::string& folder = {});
};

}  // namespace Tolvaran
