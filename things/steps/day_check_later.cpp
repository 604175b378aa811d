// Operations that are declared and not built yet.
#include "things/steps/day_check.h"

namespace Tolvaran::ThingStep {

bool DayCheck::Check(int) { return LATER("day check: check"); }
void DayCheck::CreateNextCheckDayAndDaySec(int) { LATER("day check: create next check day and day sec"); }
void DayCheck::SetDay(int) { LATER("day check: set day"); }

}  // namespace Tolvaran::ThingStep
