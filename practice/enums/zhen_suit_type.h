/*
 * Numbers the kinds from 0; without a None, a zeroed value means AddMagic.
 */
#pragma once

namespace Tolvaran {

enum class g_emZhenSuitType { AddMagic, AddSkill, AddZhenProperty, AddModifier, Lua };

}  // namespace Tolvaran
