#pragma once
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "core/text/first_hints.h"

namespace Tolvaran {

// What the game and its mods define in Settings/. Each folder is read when somebody first asks for it.
class DefinedNames {
 public:
  using TypesByName = std::unordered_map<std::string, std::unordered_set<std::string>>;  // most have no type: ""

  const TypesByName& in(const std::string& folder);
  // "there is no Tae in Settings/ThingDef; did you mean Tea?" Empty if one of the folders, parted by commas, has it.
  std::string lackOf(std::string_view written, std::string_view folders);

 private:
  std::string meantByWords(const std::string& written, const std::string& folder);

  std::unordered_map<std::string, TypesByName> defined_;             // by the folder
  std::map<std::string, std::map<std::string, std::string>> shown_;  // by the folder: what players read, and whose name
  FirstHints hints_;
};

}  // namespace Tolvaran
