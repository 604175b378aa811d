/*
 * Tells for nine parts of a face which field of Npc holds the choice and which picture numbers are
 * on offer, apart for men and for others. The table is built at the first call and then shared by
 * reference.
 */
#include "ui/portraits/face_parts.h"

#include "npc/enums/npc_sex.h"

namespace Tolvaran {

const std::vector<int>& FacePart::idsFor(Npc& npc) const {
  return npc.get_Sex() == g_emNpcSex::Male ? ofMen : ofOthers;
}

const std::array<FacePart, 9>& faceParts() {
  static const std::vector<int> six{1, 2, 3, 4, 5, 6}, seven{1, 2, 3, 4, 5, 6, 7}, eyes{1, 2, 3, 4, 5, 6, 7, 8, 10},
      marks{0, 1, 2, 3, 4, 5};
  // The entries are picture numbers, not positions: eyes skips 9, so its last index, 8, means
  // picture 10. Men have an empty list for ShipinID.
  static const std::array<FacePart, 9> parts{{{&Npc::EyebrowsID, six, seven},
                                              {&Npc::REyesID, seven, eyes},
                                              {&Npc::LEyesID, seven, eyes},
                                              {&Npc::NoseID, {1, 2, 3, 4}, {1, 2, 3, 5, 6}},
                                              {&Npc::MouthID, six, six},
                                              {&Npc::EarID, {1, 3}, {1, 2}},
                                              {&Npc::YinjiID, marks, marks},
                                              {&Npc::BahenID, marks, marks},
                                              {&Npc::ShipinID, {}, {0, 1, 2, 3, 4}}}};
  return parts;
}

}  // namespace Tolvaran
