#pragma once

namespace Tolvaran {

class NpcRandomMechine;

// People go to their sect: they are placed on the map, and work is shared out among them. With the first disciples of a
// game, its story begins. Without people, three are made up.
void EnterGame(NpcRandomMechine* people = nullptr, bool first = true);

}  // namespace Tolvaran
