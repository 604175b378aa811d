/*
 * Holds the table of face parts, tying each to its field in a person, its field in a reincarnation
 * record and the picture ids offered per sex.
 */
#include "ui/windows/menu/face_parts.h"

#include "npc/enums/npc_sex.h"

namespace Tolvaran {

// Any sex other than Male gets the second list.
const std::vector<int>& FacePart::idsFor(g_emNpcSex sex) const { return sex == g_emNpcSex::Male ? ofMen : ofOthers; }

const std::array<FacePart, 9>& FacePart::all() {
  using Record = ReincarnateData;
  // Ids can have gaps: eyes leaves out 9, so position 8 means id 10.
  static const std::vector<int> six{1, 2, 3, 4, 5, 6}, seven{1, 2, 3, 4, 5, 6, 7}, eyes{1, 2, 3, 4, 5, 6, 7, 8, 10},
      marks{0, 1, 2, 3, 4, 5};
  // FaceEditor matches its sliders to these rows by index and keeps pointers to them, which stay
  // valid because the table is static. Men have no ornaments to choose from.
  static const std::array<FacePart, 9> parts{{{&Npc::EyebrowsID, &Record::Eyebrows, six, seven},
                                              {&Npc::REyesID, &Record::REyes, seven, eyes},
                                              {&Npc::LEyesID, &Record::LEyes, seven, eyes},
                                              {&Npc::NoseID, &Record::Nose, {1, 2, 3, 4}, {1, 2, 3, 5, 6}},
                                              {&Npc::MouthID, &Record::Mouth, six, six},
                                              {&Npc::EarID, &Record::Ear, {1, 3}, {1, 2}},
                                              {&Npc::YinjiID, &Record::Yinji, marks, marks},
                                              {&Npc::BahenID, &Record::Bahen, marks, marks},
                                              {&Npc::ShipinID, &Record::Shipin, {}, {0, 1, 2, 3, 4}}}};
  return parts;
}

}  // namespace Tolvaran
