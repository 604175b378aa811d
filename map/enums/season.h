/*
 * Numbers the seasons 1 to 4, leaving zero for None.
 */
#pragma once

namespace Tolvaran {

enum class g_emSeason { None, Spring, Summer, Autumn, Winter };

}  // namespace Tolvaran
