#pragma once
#include "npc/npc.h"
#include "npc/population/reincarnate_data.h"

namespace Tolvaran {

// What a player can choose of a face, and among which pictures.
struct FacePart {
  int Npc::*ofNpc;
  int ReincarnateData::*ofRecord;
  std::vector<int> ofMen, ofOthers;

  const std::vector<int>& idsFor(g_emNpcSex sex) const;
  static const std::array<FacePart, 9>& all();  // eyebrows, right and left eye, nose, mouth, ear, sign, scar, ornament
};

}  // namespace Tolvaran
