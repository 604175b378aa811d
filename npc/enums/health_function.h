/*
 * Functions of the body that health bears on, from Pain at 1 to Feeling at 6.
 */
#pragma once

namespace Tolvaran {

enum class g_emHealthFunction { None, Pain, Consciousness, Meridian, Movement, Operation, Feeling };

}  // namespace Tolvaran
