/*
 * Lets the robbing order go when PersonCommand would, and also while its NPC is busy with
 * JobPracticeFeeling.
 */
#include "work/orders/body_arts_commands.h"

#include "work/job_npc_engine.h"
#include "work/orders/apprentice_commands.h"

namespace Tolvaran {

bool CommandRobBody::CheckRemoveAble() {
  return PersonCommand::CheckRemoveAble() ||
         (get_npc()->JobEngine && get_npc()->JobEngine->IsInJob("JobPracticeFeeling"));
}

}  // namespace Tolvaran

#include "work/orders/body_arts_commands.inc"
