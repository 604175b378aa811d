#include "mods/script_hold.h"

#include "game/game_time.h"
#include "mods/mod_faults.h"

namespace Tolvaran {

// What has lasted this long while the script was there is meant to stay.
constexpr float LongHold = 2 * DaySeconds;

void ScriptHold::begin() {
  mod_ = ModFaults::modOfRunningFile();
  alone_ = 0;
  isLeftBehind_ = false;
}

void ScriptHold::pass(float seconds, bool isScriptBack) {
  if (attended_ < LongHold) (isLeftBehind_ && !isScriptBack ? alone_ : attended_) += seconds;
}

bool ScriptHold::isLong() const { return attended_ + alone_ >= LongHold; }
bool ScriptHold::isForgotten() const { return isLong() && attended_ < LongHold; }

}  // namespace Tolvaran
