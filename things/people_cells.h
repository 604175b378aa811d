#pragma once

namespace Tolvaran {

// The cells of all people in the order of ThingMgr::NpcList, side by side in memory: in a crowd, to ask everybody where
// he stands takes long. They are those of some moment of this step.
class PeopleCells {
 public:
  static const std::vector<int>& get();
  static void forget() { known_ = false; }
  static void moved(int from, int to);  // one of them
  static constexpr int Drift = 6;       // so many rows somebody may have walked since that moment

 private:
  static inline std::vector<int> cells_;
  static inline bool known_ = false;
};

}  // namespace Tolvaran
