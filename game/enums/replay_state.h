/*
 * Tells replay states apart; a zero-initialised one is Stop.
 */
#pragma once

namespace Tolvaran {

enum class ReplayState { Stop, Recording, Playing };

}  // namespace Tolvaran
