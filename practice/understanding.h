#pragma once

namespace Tolvaran {

class Npc;

// Whoever has to live as a mortal to break through understands something now and then, until it is enough.
void gatherUnderstanding(Npc& npc);   // each time that he looks about himself
float secondsOfMortalLife(Npc& npc);  // about how long it still takes, or would take if he began now

}  // namespace Tolvaran
