#pragma once

namespace Tolvaran {

// Things, people or goods that a definition gets made at once. A mod may ask for millions: the game would never begin.
constexpr int MostMade = 5000;
// Of so many pieces, those that lie in that number of heaps.
constexpr int mostMadeOf(int pieces, int inHeap) { return int(std::min<int64_t>(pieces, int64_t(MostMade) * inHeap)); }

// Of a definition: parent, grandparent ...
constexpr int MostAncestors = 100;

}  // namespace Tolvaran
