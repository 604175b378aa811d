#pragma once

namespace Tolvaran {

// A copy of a slot in the cloud.
class CloudSlotHead : public Object {
  GAME_CLASS(CloudSlotHead, RECORD)
 public:
  Str SaveName;  // of the main save
  int64_t ID = 0;
  int64_t LastModifier = 0;  // ticks of the newest save
  List<int64_t> GoesOnFrom;  // the same of earlier copies, 0 for the first; null if nobody knows
};

}  // namespace Tolvaran
