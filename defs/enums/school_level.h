/*
 * Ranks schools in rising order, from None (0) to Dong (3).
 */
#pragma once

namespace Tolvaran {

enum class g_emSchoolLevel { None, Zhai, Pai, Dong };

}  // namespace Tolvaran
