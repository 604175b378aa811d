#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "mods/script_texts.h"

namespace Tolvaran {

class DefinedNames;
class NamedFiles;

// What scripts of mods ask for in vain, also those that stand in definitions.
class NamesInScripts {
 public:
  NamesInScripts(DefinedNames& defined, NamedFiles& files) : defined_(defined), files_(files) {}

  std::vector<std::string> lacksOf(std::string_view text);  // without comments
  std::string faultOfModules(std::string_view text);        // of GMod.Home:Pay(me) and GameMain:GetMod("Tea")

 private:
  std::string slipOfModule(std::string_view text);
  size_t firstCall(std::string_view text, std::string_view call);

  DefinedNames& defined_;
  NamedFiles& files_;
  std::unordered_set<std::string> modules_;  // that scripts describe
  ScriptOperations operations_;
  std::optional<ScriptOperations> ofMods_;
};

}  // namespace Tolvaran
