#pragma once
#include "mods/script_hold.h"
#include "npc/npc.h"
#include "things/steps/step_of.h"

namespace Tolvaran {
class LockTool;
enum class g_emBehaviourWorkKind;
}  // namespace Tolvaran

namespace Tolvaran::ThingStep {

// With one of the player's people whom a mod's script holds still, or keeps off the map, on another side or from work,
// as for a feast, and with goods, buildings and plants that it keeps from everybody's use. Each hold has a step, and
// with it a time, of its own: a mod may do one thing anew with each start, and forget to end another.
class HeldByScript : public StepOf<Thing> {
  GAME_CLASS(HeldByScript)
 public:
  SAVED Str Mod;                                                                           // null if it isn't known
  SAVED int Ways = 0;                                                                      // bits
  SAVED Dict<g_emBehaviourWorkKind, int> Bans = Dict<g_emBehaviourWorkKind, int>::make();  // from work
  SAVED Dict<int, int> Reserved = Dict<int, int>::make();                                  // of a stack, for whom
  SAVED float Seconds = 0;  // while the script that holds it was there
  SAVED float Alone = 0;    // and since then

  void OnAfterLoad(Thing* thing) override;
  ThingStepRes OnStep(Thing* thing, float dt) override;
  HIDDEN void begin();                                        // by the script that runs now
  HIDDEN bool isLeftBehind() const { return isLeftBehind_; }  // with the game that was saved
  HIDDEN static bool keepsAway(Thing* thing);                 // from the player's people, who haven't lost him

 private:
  bool keepsFromWork(Npc* npc, bool ends);
  bool keepsReserved(LockTool& lock, bool ends);

  ScriptHold hold_{Mod, Seconds, Alone};
  bool isLeftBehind_ = true, isModGone_ = false;
};

}  // namespace Tolvaran::ThingStep
