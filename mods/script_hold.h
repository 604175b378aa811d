#pragma once
#include "core/object/str.h"

namespace Tolvaran {

// What a mod's script does to somebody until it ends that itself, such as keeping him from work for a feast. Saves keep
// it, but not how long the script means to wait: after loading nobody may be left who would end it.
class ScriptHold {
 public:
  // All three are members of whoever has this, which saves them under names of its own.
  ScriptHold(Str& mod, float& attended, float& alone) : mod_(mod), attended_(attended), alone_(alone) {}
  ScriptHold(const ScriptHold&) = delete;

  void begin();  // by the script that runs now, perhaps once more
  void pass(float seconds, bool isScriptBack = false);
  bool isLong() const;
  bool isForgotten() const;  // no script has ended it since the game was loaded

 private:
  Str& mod_;                  // null if it isn't known
  float& attended_;           // seconds while the script was there
  float& alone_;              // and since then
  bool isLeftBehind_ = true;  // by the script, with the game that was saved, until one begins anew
};

}  // namespace Tolvaran
