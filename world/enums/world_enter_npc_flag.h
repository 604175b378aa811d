/*
 * Gives each flag its own bit, so that several fit one number.
 */
#pragma once

namespace Tolvaran {

enum class g_emWorldEnterNpcFlag { None, NoDisciple, NoWorker, NoDao = 4, NoBody = 8, NoGod = 16 };

}  // namespace Tolvaran
