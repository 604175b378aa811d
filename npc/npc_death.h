#pragma once

namespace Tolvaran {

class Npc;

// Credits the sect with a dead stranger, if somebody has killed him. At home this is done once he has breathed his
// last.
void countKill(Npc* dead);

}  // namespace Tolvaran
