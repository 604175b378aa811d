#pragma once
#include "world/rpg/dlg_mgr.h"

namespace Tolvaran {

// Where the boxes of a dialogue stand: a row for each step from its beginning. `fresh` forgets the places that the
// nodes have. Nodes that nothing leads to are not in it.
Dict<Str, Vec2> layOutDialogue(const Dict<Str, Ref<DlgNode>>& nodes, bool fresh);

inline constexpr const char* DialogueStart = "_start_";

}  // namespace Tolvaran
