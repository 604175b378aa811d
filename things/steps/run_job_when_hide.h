#pragma once
#include "npc/npc.h"
#include "things/steps/step_of.h"
#include "work/job_npc_engine.h"

namespace Tolvaran::ThingStep {

// Hidden NPCs aren't stepped; this one goes on with its work.
class RunJobWhenHide : public StepOf<Npc> {
  GAME_CLASS(RunJobWhenHide)
 public:
  ThingStepRes OnStep(Npc* t, float dt) override {
    if (!t->Hide) return ThingStepRes::emDestroySelf;
    if (t->JobEngine) t->JobEngine->Step(dt);
    return ThingStepRes::emContinue;
  }
};

}  // namespace Tolvaran::ThingStep
