#pragma once
#include "mods/mod_data.h"

namespace Tolvaran {

// What is wrong with the files of mods, for those who look at the list of mods.
struct ModFaults {
  static void note(const std::string& file, const std::string& fault);
  static void forget(const std::string& file);  // it is read anew
  static Str firstOf(const ModData& mod);       // null if nothing is known
};

}  // namespace Tolvaran
