#pragma once
// Timers and waits that belong to one thing.
#include "things/steps/step_of.h"

namespace Tolvaran::ThingStep {

class AutoDestroyStep : public StepOf<Thing> {
  GAME_CLASS(AutoDestroyStep)
 public:
  SAVED float T = 0;  // seconds left

  ThingStepRes OnStep(Thing* t, float dt) override;
};

class TeleportNextStep : public StepOf<Thing> {
  GAME_CLASS(TeleportNextStep)
 public:
  SAVED int key = 0;

  ThingStepRes OnStep(Thing* t, float dt) override;
};

}  // namespace Tolvaran::ThingStep
