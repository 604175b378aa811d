#pragma once
// What people achieve, told to those who keep count of it: achievements, lessons of the tutorial, the handbook.

namespace Tolvaran {

void unlockAchievement(int id);
void countForAchievement(int id, float count = 1);
void finishLesson(int task);

// Of the player's own people, guests not among them.
bool ofThePlayer(Npc* npc);

}  // namespace Tolvaran
