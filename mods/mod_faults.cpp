#include "mods/mod_faults.h"

#include <filesystem>

#include "core/text/string_util.h"

namespace Tolvaran {

static std::vector<std::pair<std::string, std::string>> all;  // files with their faults, in the order of reading

void ModFaults::note(const std::string& file, const std::string& fault) { all.emplace_back(file, fault); }

void ModFaults::forget(const std::string& file) {
  std::erase_if(all, [&](auto& entry) { return entry.first == file; });
}

Str ModFaults::firstOf(const ModData& mod) {
  const std::string folder = mod.Path.str() + "/";
  for (auto& [file, fault] : all)
    if (file.starts_with(folder) && std::filesystem::exists(file)) return replaceAll(fault, folder, "");
  return nullptr;
}

}  // namespace Tolvaran
