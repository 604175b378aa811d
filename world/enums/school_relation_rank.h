/*
 * Orders the ranks from Hatred at 1 up to Respect at 6.
 */
#pragma once

namespace Tolvaran {

enum class g_emSchoolRelationRank { None, Hatred, Hostility, Cold, Neutral, Friendly, Respect };

}  // namespace Tolvaran
