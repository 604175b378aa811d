/*
 * Names five states; None is 0, the value after zero-initialisation.
 */
#pragma once

namespace Tolvaran {

enum class emFaBaoState { None, Idle, WaitAtk, Atk, KnockBack };

}  // namespace Tolvaran
