/*
 * The shapes a skill can take, None being 0.
 */
#pragma once

namespace Tolvaran {

enum class g_emSkillShape { None, Missile, Single, Aoe, Link };

}  // namespace Tolvaran
