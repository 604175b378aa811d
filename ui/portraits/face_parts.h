#pragma once
#include <array>

#include "npc/npc.h"

namespace Tolvaran {

// A part of a face, and the pictures of it that the player can choose from.
struct FacePart {
  int Npc::*id;
  std::vector<int> ofMen, ofOthers;

  const std::vector<int>& idsFor(Npc& npc) const;
};

// Eyebrows, right eye, left eye, nose, mouth, ears, mark on the forehead, scar, ornament
const std::array<FacePart, 9>& faceParts();

}  // namespace Tolvaran
