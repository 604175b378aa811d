#pragma once
// Whole files at once.
#include <optional>
#include <string>
#include <string_view>

namespace Tolvaran {

std::optional<std::string> readFile(const std::string& path);  // nothing when there is no such file

// The old content stays until the new one is complete on disk.
void writeFile(const std::string& path, std::string_view bytes);

}  // namespace Tolvaran
