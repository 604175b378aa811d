#pragma once

namespace Tolvaran {

class Npc;

// An ancestor calls a guardian for a god; faith makes up for one that doesn't come or stay. At the latest every tenth
// is of the highest ranks.
void bestowGuardian(Npc& npc);

}  // namespace Tolvaran
