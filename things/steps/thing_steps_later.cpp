// Operations that are declared and not built yet.
#include "things/steps/thing_steps.h"

namespace Tolvaran::ThingStep {

ThingStepRes AutoDestroyStep::OnStep(Thing*, float) { return LATER("auto destroy step: on step"); }
ThingStepRes TeleportNextStep::OnStep(Thing*, float) { return LATER("teleport next step: on step"); }

}  // namespace Tolvaran::ThingStep
