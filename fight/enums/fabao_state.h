/*
 * The states that FabaoBase::set_State moves a treasure between.
 */
#pragma once

namespace Tolvaran {

enum class g_emFaBaoState { None, Idle, WaitAtk, Atk, KnockBack, Move2Center, Back };

}  // namespace Tolvaran
