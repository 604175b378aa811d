#pragma once
// Whole files at once.
#include <optional>
#include <string>
#include <string_view>

namespace Tolvaran {

std::optional<std::string> readFile(const std::string& path);  // nothing when there is no such file

// The old content stays until the new one is complete on disk.
void writeFile(const std::string& path, std::string_view bytes);

// Renames a file that can't be read to NAME.damaged (.damaged2 and so on), out of the way of a new one. Never throws.
void putAside(const std::string& path);

}  // namespace Tolvaran
