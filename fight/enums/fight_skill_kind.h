/*
 * Kinds of fight skill; Count is 7, None included.
 */
#pragma once

namespace Tolvaran {

enum class g_emFightSkillKind { None, Damage, Health, Fabao, Skill, Sheild, Script, Count };

}  // namespace Tolvaran
