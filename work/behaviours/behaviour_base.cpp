/*
 * Folds kind, work and priorities into the single number by which behaviours are ordered.
 */
#include "work/behaviours/behaviour_base.h"

#include "work/enums/behaviour_work_kind.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

void BehaviourBase::UpdatePriority() {
  bool first = BehaviourWorkKind == g_emBehaviourWorkKind::None || BehaviourWorkKind == g_emBehaviourWorkKind::OutFire;
  int work = first ? 100 : (int(BehaviourWorkKind) + 1) * 100;
  // Kind 1, main 2, work 400 and child 5 give 120405. A child priority of 100 or more would reach
  // into the next work step.
  Priority = int(BehaviourKind) * 100000 + MainPriority * 10000 + work + ChildPriority;
}

}  // namespace Tolvaran

#include "work/behaviours/behaviour_base.inc"
