/*
 * The stages of a skill's action, None being 0.
 */
#pragma once

namespace Tolvaran {

enum class SkillActionState { None, Singing, Cast, Casting };

}  // namespace Tolvaran
