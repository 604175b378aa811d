#pragma once

namespace Tolvaran {

class Npc;
enum class g_emGongBottleNeckType;

// What a breakthrough promises, and why.
struct BreakthroughOutlook {
  static constexpr int Neutral = 5, Best = 10;
  struct Factor {
    const char* title;
    int level;  // 0 to Best
    const char* tip;
    Str effect = {};                    // what it does to the outcome; empty: the level says it
    std::function<Str()> bestDay = {};  // for what changes with the seasons; asked when the tip opens
  };

  Str outcome;           // empty for necks where the place makes no difference
  float base = 0;        // of a chance: what all else is reckoned on
  float sum = 0;         // and what comes of it in percent, which can be more than certain
  Str total;             // of a chance, in percent: as `outcome`, but told exactly
  bool perfect = false;  // a god's city of the greatest size
  std::vector<Factor> own, ofPlace;

  // key: the place, 0 for none yet. yin: of a method with two cores, the one of water and night.
  static BreakthroughOutlook of(Npc& npc, g_emGongBottleNeckType kind, int key, bool yin);
  // The level of a value: neutral at `b`, one more or less for each `offset` begun.
  static int GetPlusFlag(float v, float b, float offset);
};

}  // namespace Tolvaran
