/*
 * Names four states from 0; a zero-initialised one is Close.
 */
#pragma once

namespace Tolvaran {

enum class ZhenState { Close, WaitClose, Open, WaitOpen };

}  // namespace Tolvaran
