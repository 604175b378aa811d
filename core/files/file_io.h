#pragma once
// Whole files at once.
#include <optional>
#include <string>
#include <string_view>

namespace Tolvaran {

// Half a gigabyte is more than any file of the game takes. A few bytes of an archive can unpack to a larger one.
constexpr int64_t LongestFile = int64_t(1) << 29;

// Nothing when there is no such file. One that is longer than `longest` is an error.
std::optional<std::string> readFile(const std::string& path, int64_t longest = LongestFile);
// What a file of the system tells. It only informs, and the system may keep it to itself: then it is empty.
std::string toldBySystem(const std::string& path);

// The old content stays until the new one is complete on disk. Secrets take 0600: only their owner can read them.
void writeFile(const std::string& path, std::string_view bytes, unsigned mode = 0666);

// Renames a file that can't be read to NAME.damaged (.damaged2 and so on), out of the way of a new one. Gives
// that name, or an empty one if it stays. Never throws.
std::string putAside(const std::string& path);

}  // namespace Tolvaran
