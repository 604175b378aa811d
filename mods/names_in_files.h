#pragma once
#include <deque>
#include <string>
#include <string_view>
#include <unordered_set>

namespace Tolvaran {

// All names that stand in definitions and scripts, of the game and of what is on beside it. Scripts can write any text
// where a name belongs: what goes to other players takes only these along.
class NamesInFiles {
 public:
  NamesInFiles();
  bool contain(std::string_view name) const;

 private:
  void addFolder(const std::string& folder);
  void add(std::string text);
  std::deque<std::string> texts_;
  std::unordered_set<std::string_view> names_;  // in these texts
};

}  // namespace Tolvaran
