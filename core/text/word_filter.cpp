/*
 * Keeps the listed words as a tree of characters in nodes_, with the root at 0, and tries it from
 * each position of a text. Texts are decoded first, so that matches and masks go by characters and
 * not by bytes. Case counts.
 */
#include "core/text/word_filter.h"

#include "core/text/unicode.h"

namespace Tolvaran {

WordFilter::WordFilter(const std::vector<std::string_view>& words) {
  for (std::string_view word : words) {
    std::u32string chars = toChars(trimmed(word));
    int node = 0;
    for (char32_t c : chars) {
      // Nodes refer to each other by index, which stays right when nodes_ grows and moves them.
      auto [next, isNew] = nodes_[node].next.try_emplace(c, int(nodes_.size()));
      node = next->second;
      if (isNew) nodes_.emplace_back();
    }
    nodes_[node].end = !chars.empty();
  }
}

size_t WordFilter::longestAt(std::u32string_view text, size_t at) const {
  size_t longest = 0;
  int node = 0;
  for (size_t i = at; i < text.size(); ++i) {
    auto next = nodes_[node].next.find(text[i]);
    if (next == nodes_[node].next.end()) break;
    node = next->second;
    // Goes on after a hit, for a longer word may follow: with "ab" and "abc" listed, "abcd" is
    // masked as "***d".
    if (nodes_[node].end) longest = i + 1 - at;
  }
  return longest;
}

bool WordFilter::finds(std::string_view text) const {
  std::u32string chars = toChars(text);
  for (size_t i = 0; i < chars.size(); ++i) {
    if (longestAt(chars, i) > 0) return true;
  }
  return false;
}

std::string WordFilter::masked(std::string_view text, char mask) const {
  std::u32string chars = toChars(text);
  std::string out;
  for (size_t i = 0; i < chars.size();) {
    size_t length = longestAt(chars, i);
    if (length > 0) {
      out.append(length, mask);
      i += length;
    } else {
      appendChar(out, chars[i++]);
    }
  }
  return out;
}

}  // namespace Tolvaran
