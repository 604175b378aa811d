/*
 * Four states of a message's selection, numbered 0 to 3 in order.
 */
#pragma once

namespace Tolvaran {

enum class g_emDwyNetMessageSelectState { None, Waiting, WaitRetry, Complete };

}  // namespace Tolvaran
