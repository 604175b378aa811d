#pragma once

namespace Tolvaran {

void finishLesson(int task);  // of the tutorial

// Of the player's own people, guests not among them.
bool ofThePlayer(Npc* npc);

}  // namespace Tolvaran
