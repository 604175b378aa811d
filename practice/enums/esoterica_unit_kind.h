/*
 * Tells what a made-up art grants; teachRandom and GetEffectDesc choose by it.
 */
#pragma once

namespace Tolvaran {

enum class g_emEsotericaUnitKind { None, Property, SkillExp, Flag, FiveBase, FightSkill, Dan, Spell, Refining };

}  // namespace Tolvaran
