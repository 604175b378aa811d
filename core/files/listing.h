#pragma once
// What lies in a folder. One that is missing or can't be read is empty, and a disk that fails in the middle ends the
// list: the iterators of the standard library throw then, also with an error code.
#include <filesystem>
#include <string>
#include <vector>

namespace Tolvaran {

std::vector<std::filesystem::directory_entry> entriesIn(const std::filesystem::path& folder);
bool isHidden(const std::filesystem::path& name);  // of a file or folder

// Files only, with those of the folders inside, in the order of their names. No link to a folder is followed, and what
// is hidden, such as the notes that a Mac puts beside each file, doesn't count.
std::vector<std::string> filesBelow(const std::filesystem::path& folder);
// Those with one of these extensions, such as ".xml", in letters of any case
std::vector<std::string> filesBelow(const std::filesystem::path& folder,
                                    std::initializer_list<std::string_view> extensions);

}  // namespace Tolvaran
