/*
 * Two waits an item can carry: an egg gathers warm time until it hatches, and a rented item goes
 * back once the world clock has passed ReturnSec. Both end by destroying the item.
 */
#pragma once
#include "things/item_thing.h"
#include "things/steps/step_of.h"

namespace Tolvaran::ThingStep {

class EggBirthStep : public StepOf<ItemThing> {
  GAME_CLASS(EggBirthStep)
 public:
  SAVED Str RaceDefName;
  SAVED float PregnentTime = 0;
  SAVED float RunPregnentTime = 0;
  SAVED int ParentID = 0;
  SAVED bool inBirth = false;

  ThingStepRes OnStep(ItemThing* egg, float dt) override;
};

class ReturnFbToRent : public StepOf<ItemThing> {
  GAME_CLASS(ReturnFbToRent)
 public:
  SAVED double ReturnSec = 0;
  SAVED float Dur = 0;

  ThingStepRes OnStep(ItemThing* item, float dt) override;
};

}  // namespace Tolvaran::ThingStep
