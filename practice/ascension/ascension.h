#pragma once

namespace Tolvaran {

class Npc;

// Somebody leaves the world for good. Whoever doesn't take the body along leaves it behind as a relic.
void ascend(Npc& npc);
void leaveShell(Npc& npc, const Str& story);  // the relic of an immortal

}  // namespace Tolvaran
