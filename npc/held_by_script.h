#pragma once
#include "npc/npc.h"
#include "things/steps/step_of.h"
#include "work/enums/behaviour_work_kind.h"

namespace Tolvaran::ThingStep {

// With one of the player's people whom a mod's script holds still, or keeps off the map or from work, as for a feast.
// Saves keep that, but not how long the script means to wait: after loading nobody may be left who would let him go.
class HeldByScript : public StepOf<Npc> {
  GAME_CLASS(HeldByScript)
 public:
  SAVED Str Mod;                                                                           // null if it isn't known
  SAVED int Ways = 0;                                                                      // bits
  SAVED Dict<g_emBehaviourWorkKind, int> Bans = Dict<g_emBehaviourWorkKind, int>::make();  // from work
  SAVED float Seconds = 0;  // while the script that holds him was there
  SAVED float Alone = 0;    // and since then

  void OnAfterLoad(Npc* npc) override;
  ThingStepRes OnStep(Npc* npc, float dt) override;
  HIDDEN void hold(int way);  // a script does it now
  HIDDEN void banJob(g_emBehaviourWorkKind job, bool ban);

 private:
  void takeHold();
  bool keepsFromWork(Npc* npc, bool ends);

  bool isLeftBehind_ = true;  // by the script, with the game that was saved, until one holds him anew
  bool isModGone_ = false;
};

}  // namespace Tolvaran::ThingStep
