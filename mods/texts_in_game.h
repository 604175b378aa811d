#pragma once
#include <string>
#include <string_view>

namespace Tolvaran {

// All that stands in files where scripts may be, to be searched for one
class TextsOfFiles {
 public:
  void add(const std::string& file);  // an .xml, .txt, .json or .lua
  bool contain(std::string_view script) const;
  // Whether a script in them may have put it together, with numbers and names in it: "Bell:Ring(" .. times .. ")"
  bool containPieces(std::string_view script) const;
  // Whether it does nothing but call a function of theirs with plain values. A mod's newer version still has the
  // functions that things in earlier saves call, but no longer each text that does so.
  bool defineWhatCalls(std::string_view script) const;

 private:
  std::string texts_ = std::string(1, '\0');
};

// Whether a script without a file of its own, such as the result of a story, is written so in the game's own
// definitions or scripts. All others come from somebody else: a mod, a save, a service.
bool standsInGame(std::string_view script);

}  // namespace Tolvaran
