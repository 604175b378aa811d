#pragma once
#include <filesystem>
#include <string>

namespace Art {

// Words of the form name=value with which the program was started.
std::string option(const std::string& name);

// The text of a file that pictures are made from; it is remembered, so that a change of it draws them anew.
std::string readSource(const std::filesystem::path& path);

}  // namespace Art
