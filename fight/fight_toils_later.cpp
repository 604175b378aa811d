// Operations that are declared and not built yet.
#include "fight/fight_toils.h"

namespace Tolvaran {

void ToilSkillAction::OnEnterToil(KStateQUnit*) { LATER("on enter toil"); }
void ToilSkillAction::OnStepToil(float, KStateQUnit*) { LATER("on step toil"); }
void ToilSkillAction::OnLeaveToil(KStateQUnit*) { LATER("on leave toil"); }

}  // namespace Tolvaran
