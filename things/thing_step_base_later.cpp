// Operations that are declared and not built yet.
#include "things/thing_step_base.h"

namespace Tolvaran {

ThingStepBase::ThingStepBase() {}
ThingStepBase::~ThingStepBase() {}
Ref<SLThingStep> ThingStepBase::GetSaveData() { return LATER("thing step base: get save data"); }

}  // namespace Tolvaran
