/*
 * Numbers the score types; Bad stands above Good, so size means nothing.
 */
#pragma once

namespace Tolvaran {

enum class g_emSchoolScoreType { None, Base, Good, Bad };

}  // namespace Tolvaran
