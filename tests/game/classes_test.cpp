#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "core/object/unknown_types.h"

namespace Tolvaran {

// Classes and enumerations with a body in some header of the game.
static std::set<std::string> definedTypes() {
  static const std::regex definition(R"((?:^|\n) *(?:class|struct|enum class) (\w+)[^;{}()]*\{)");
  std::set<std::string> names;
  for (auto& entry : std::filesystem::recursive_directory_iterator(TOLVARAN_SOURCE)) {
    std::string path = entry.path().string();
    if (entry.path().extension() != ".h" || path.find("/build/") != path.npos || path.find("/tests/") != path.npos)
      continue;
    std::ifstream file(path);
    std::string text(std::istreambuf_iterator<char>(file), {});
    for (std::sregex_iterator i(text.begin(), text.end(), definition), end; i != end; ++i) names.insert((*i)[1]);
  }
  return names;
}

// A member of such a type would be neither saved nor seen by scripts, without a word.
TEST(Classes, TypesOfMembersAreDescribed) {
  const auto defined = definedTypes();
  int missing = 0;
  for (const std::string& line : findUnknownTypes()) {
    std::string name = line.substr(0, line.find(' '));
    name = name.substr(name.rfind(':') + 1);
    if (defined.contains(name))
      ADD_FAILURE() << line << ": the class needs GAME_CLASS";
    else
      ++missing;
  }
  std::printf("%d types of members are still to be declared\n", missing);
}

}  // namespace Tolvaran
