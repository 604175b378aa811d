/*
 * Numbers the relations between two elements, with None as zero.
 */
#pragma once

namespace Tolvaran {

enum class g_emElementRelation { None, Same, Born, Contrary };

}  // namespace Tolvaran
