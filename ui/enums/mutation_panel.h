/*
 * Names the panels of a mutation, from trigger to result.
 */
#pragma once

namespace Tolvaran {

enum class g_emMutationPanel { Trigger, Start, Choose, Result };

}  // namespace Tolvaran
