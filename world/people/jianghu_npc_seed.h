#pragma once

namespace Tolvaran {

// Nobody of the outer world is stored. Each is a number made of sect, stage of cultivation and an index, and all else
// about them is drawn from that number whenever it is needed.
struct JianghuNpcSeed {
  static constexpr int Indexes = 10000, Stages = 10;
  static constexpr int NoSect = 999;

  int s = 0;  // sect
  int l = 0;  // stage
  int i = 0;  // index

  static JianghuNpcSeed split(int number) {
    return {number / (Indexes * Stages), number / Indexes % Stages, number % Indexes};
  }
  int number() const { return i + Indexes * (l + Stages * (s < 0 ? NoSect : std::min(s, NoSect - 1))); }
  int GetSeed() const;  // for random draws about this person
};

// The same for scripts
class JianghuNpcSeedParts : public Object {
  GAME_CLASS(JianghuNpcSeedParts)
 public:
  int s = 0, l = 0, i = 0;
  int GetSeed() const { return JianghuNpcSeed{s, l, i}.GetSeed(); }
};

// Not the player's, not one of an earlier game.
inline bool isSectOfTheWorld(int sect) { return sect >= 1 && sect <= 499; }

// Seeds are sums that may run over.
inline int seedSum(int64_t a, int64_t b) { return int(uint32_t(a + b)); }

}  // namespace Tolvaran
