/*
 * JobNpcEngine takes Succeeded as done, the rest as not.
 */
#pragma once

namespace Tolvaran {

enum class g_emJobToilState { Pause, Runing, Succeeded, Interrupt };

}  // namespace Tolvaran
