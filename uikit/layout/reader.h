#pragma once
#include <map>

#include "core/prelude.h"

// Layout files as trees of lines.
namespace Tolvaran::UI {

struct LayoutLine {
  std::string name;
  std::vector<std::pair<std::string, std::string>> words;  // a word alone has an empty value
  std::vector<LayoutLine> lines;
  std::shared_ptr<const std::string> file;
  int number = 0;

  const std::string* word(std::string_view name) const;
  std::string place() const { return (file ? *file : "") + ":" + std::to_string(number); }
};

struct LayoutFiles {
  std::map<std::string, LayoutLine> blocks;  // of components; the last of a name counts
  std::vector<LayoutLine> families;
  std::map<std::string, LayoutLine> fonts;
  std::map<std::string, LayoutLine> skins;    // what they ask of the texts on them
  std::map<std::string, std::string> colors;  // names for six hex digits
  std::vector<std::string> errors;            // "file:line: what is wrong"

  void read(const std::string& file, std::string_view text);
  void readFolder(const std::string& folder);  // in the order of the files' names
};

}  // namespace Tolvaran::UI
