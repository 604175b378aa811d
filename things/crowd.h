#pragma once

namespace Tolvaran {

class Npc;

// Answers about all people, gathered once in a step, since asking a thousand people takes long. Code that changes such
// an answer during a step calls changed().
class Crowd {
 public:
  // The cells of all people in the order of ThingMgr::NpcList. Since they were gathered, somebody may have walked
  // `Drift` rows.
  static const std::vector<int>& cells();
  static constexpr int Drift = 6;
  // All who may be unable to feed themselves, in the same order.
  static const std::vector<Npc*>& helpless();
  static bool isHelpless(Npc* npc);
  // Whether there is somebody whom to see leaves an impression.
  static bool hasSights();

  static void changed() { known_ = 0; }
  static void moved(int from, int to);  // one of them

 private:
  enum { Cells = 1, Helpless = 2, Sights = 4 };
  static bool gathers(int what);

  static inline int known_ = 0;
  static inline std::vector<int> cells_;
  static inline std::vector<Npc*> helpless_;
  static inline bool sights_ = false;
};

}  // namespace Tolvaran
