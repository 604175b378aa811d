// Operations that are declared and not built yet.
#include "things/steps/item_steps.h"

namespace Tolvaran::ThingStep {

ThingStepRes EggBirthStep::OnStep(ItemThing*, float) { return LATER("egg birth step: on step"); }
ThingStepRes ReturnFbToRent::OnStep(ItemThing*, float) { return LATER("return fb to rent: on step"); }

}  // namespace Tolvaran::ThingStep
