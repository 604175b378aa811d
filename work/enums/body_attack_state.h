/*
 * States of a body attack, numbered from None at 0.
 */
#pragma once

namespace Tolvaran {

enum class g_emBodyAttackState { None, AtkBody, AtkFabao, Follow, Def, Back };

}  // namespace Tolvaran
