#pragma once

namespace Tolvaran {

// The player walks through folders and picks a file, or one of the folders. Nothing is heard if he gives up.
struct FileChooser {
  Str title;
  std::vector<std::string> extensions;  // such as ".png", in small letters; none: he picks a folder
  Action<Str> chosen;

  void open(const std::string& folder) const;
};

}  // namespace Tolvaran
