#pragma once
// Chains that begin alike are drawn as a tree: each line starts at the last node that an earlier one has passed.
#include <set>

namespace Tolvaran {

class ChainLines {
 public:
  // The nodes of the chain's line, between two of its positions. Fewer than two: there is nothing to draw.
  std::vector<int> next(const List<int>& chain, int first = 0, int last = std::numeric_limits<int>::max()) {
    std::vector<int> nodes;
    for (int i = first; i < chain.Count() && i <= last; ++i) {
      if (!drawn_.insert(chain[i]).second) continue;
      if (nodes.empty() && i > first) nodes.push_back(chain[i - 1]);
      nodes.push_back(chain[i]);
    }
    return nodes;
  }

 private:
  std::set<int> drawn_;
};

}  // namespace Tolvaran
