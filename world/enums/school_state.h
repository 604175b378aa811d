/*
 * Numbers the states of a sect, None at 0 to Die at 3.
 */
#pragma once

namespace Tolvaran {

enum class g_emSchoolState { None, Normal, Close, Die };

}  // namespace Tolvaran
