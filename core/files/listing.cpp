/*
 * Lists folders for callers that prefer a shorter list to an exception from the directory
 * iterator. entriesIn reads one folder; filesBelow calls it for each folder that it still has
 * waiting, and its second form filters that result by extension.
 */
#include "core/files/listing.h"

#include <algorithm>

#include "core/files/there.h"
#include "core/script/limits.h"
#include "core/state/raised.h"
#include "core/text/unicode.h"

namespace Tolvaran {

namespace fs = std::filesystem;

std::vector<fs::directory_entry> entriesIn(const fs::path& folder) {
  const Raised whole(ScriptLimits::mustFinish);
  std::vector<fs::directory_entry> entries;
  std::error_code failed;
  fs::directory_iterator at(folder, failed);
  for (; !failed && at != fs::directory_iterator(); at.increment(failed)) entries.push_back(*at);
  return entries;
}

// "." is what a relative path gives for the folder itself, so it isn't hidden.
bool isHidden(const fs::path& name) { return name != "." && name.string().starts_with('.'); }

std::vector<std::string> filesBelow(const fs::path& folder) {
  std::vector<std::string> files;
  std::vector<fs::path> waiting{folder};
  while (!waiting.empty()) {
    const fs::path next = std::move(waiting.back());
    waiting.pop_back();
    for (auto& entry : entriesIn(next)) {
      if (isHidden(entry.path().filename())) continue;
      std::error_code none;
      // A link that leads back up would otherwise keep this loop going in circles.
      if (entry.is_directory(none) && !entry.is_symlink(none))
        waiting.push_back(entry.path());
      else if (isFile(entry.path()))
        files.push_back(entry.path().string());
    }
  }
  // The iterator promises no order, and the last folder found is visited first.
  std::ranges::sort(files);
  return files;
}

std::vector<std::string> filesBelow(const fs::path& folder, std::initializer_list<std::string_view> extensions) {
  std::vector<std::string> files = filesBelow(folder);
  std::erase_if(files, [&](auto& file) {
    // Only the file's extension is converted, so callers must give theirs in lower case, with the
    // dot.
    return std::ranges::count(extensions, lowerCase(fs::path(file).extension().string())) == 0;
  });
  return files;
}

}  // namespace Tolvaran
