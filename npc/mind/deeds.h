#pragma once

namespace Tolvaran {

class Npc;

void finishLesson(int task);  // of the tutorial

// Of the player's own people, guests not among them.
bool ofThePlayer(Npc* npc);

}  // namespace Tolvaran
