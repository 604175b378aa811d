/*
 * Names causes of damage; a zero-initialised value is None.
 */
#pragma once

namespace Tolvaran {

enum class g_emDamageSource { None, Rot, Fix, Fire, Work, Thunder, NormalAttack, FabaoAttack, SkillAttack };

}  // namespace Tolvaran
