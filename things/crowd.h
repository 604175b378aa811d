#pragma once

namespace Tolvaran {

class Npc;

// What is often asked of everybody, gathered once in a step: to go to a thousand people for it takes long. Whoever
// changes something of it in the middle of a step says so by changed().
class Crowd {
 public:
  // The cells of all people in the order of ThingMgr::NpcList. Since they were gathered, somebody may have walked
  // `Drift` rows.
  static const std::vector<int>& cells();
  static constexpr int Drift = 6;
  // Those who may be unable to feed themselves, in the same order; nobody else is.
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
