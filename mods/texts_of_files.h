#pragma once
#include <string>
#include <string_view>
#include <unordered_set>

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
  // Whether they have all its names, so that a script in them may have put it together of whatever parts
  bool haveNamesOf(std::string_view script) const;
  std::string_view all() const { return texts_; }  // as the game reads it, without marks and comments of XML

 private:
  std::string texts_ = std::string(1, '\0');
  mutable std::unordered_set<std::string> names_;
};

}  // namespace Tolvaran
