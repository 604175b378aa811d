/*
 * Gives managers a slow beat: frame times are added up until an interval is full, and then OnStep
 * does the work. The time waited goes through saves under the class name, so renaming a class
 * loses it.
 */
#include "game/loop_manager.h"

#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "save/records/sl_game.h"

namespace Tolvaran {

bool IManagerModule_LoopInterval::rests() const {
  auto mode = GameWatch::Instance()->Mode;
  if (get_NoFightMap() && mode == g_emGameMode::Fight) return true;
  if (get_NoRPG() && isAdventure(mode)) return true;
  return get_NoFresh() && inLesson();
}

// At most one OnStep per call; what is left over stays for later. With an interval of 10, a wait
// of 9.5 and dt 1, it works and keeps 0.5. A forced step at 4 leaves -6, so the next regular one
// comes 16 seconds later.
void IManagerModule_LoopInterval::Step(float dt) {
  if (rests()) return;
  if (!ForceStepImmediately) {
    fNowWait += dt;
    if (fNowWait < get_LoopInterval()) return;
  }
  fNowWait -= get_LoopInterval();
  OnStep(get_LoopInterval());
  ForceStepImmediately = false;
}

// Definitions are read again only when forced, not yet read, or while ReloadSettings is up.
void IManagerModule_LoopInterval::TryLoadSetting(bool force) {
  if (!force && get_IsLoadSetting() && !GameWatch::Instance()->ReloadSettings) return;
  LoadSetting();
  CheckSetting();
}

void IManagerModule_LoopInterval::Save(SL_GAME* data) { data->LoopIntervalDict[getClass()->name] = fNowWait; }

void IManagerModule_LoopInterval::AfterLoad(SL_GAME* data) {
  const float most = get_LoopInterval();  // below nought after a step that came too early; scripts write anything
  fNowWait = std::clamp(data->LoopIntervalDict.get(getClass()->name, fNowWait), -most, most);
}

}  // namespace Tolvaran

#include "game/loop_manager.inc"
