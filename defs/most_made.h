#pragma once

namespace Tolvaran {

// Things, people or goods that a definition gets made at once. A mod may ask for millions: the game would never begin.
constexpr int MostMade = 5000;

// Of a definition: parent, grandparent ...
constexpr int MostAncestors = 100;

}  // namespace Tolvaran
