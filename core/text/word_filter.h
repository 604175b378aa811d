#pragma once
// Finds and masks listed words in texts that players write.
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Tolvaran {

class WordFilter {
 public:
  explicit WordFilter(const std::vector<std::string_view>& words);
  bool finds(std::string_view text) const;
  std::string masked(std::string_view text, char mask = '*') const;  // one mask for each character

 private:
  struct Node {
    std::unordered_map<char32_t, int> next;
    bool end = false;
  };
  size_t longestAt(std::u32string_view text, size_t at) const;  // length of the listed word that begins here

  std::vector<Node> nodes_{1};
};

}  // namespace Tolvaran
