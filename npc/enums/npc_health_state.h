/*
 * States of health as bits that can be joined; Normal is none of them.
 */
#pragma once

namespace Tolvaran {

enum class g_emNpcHealthState { Normal, Downed = 2, Coma = 4, Dying = 8, Demon = 16 };

}  // namespace Tolvaran
