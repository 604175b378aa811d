/*
 * Which side a skill's target is on, None being 0.
 */
#pragma once

namespace Tolvaran {

enum class g_emFightSkillTargetTeam { None, Enemy, Friendly };

}  // namespace Tolvaran
