#pragma once

namespace Tolvaran {

// Lessons and challenges that the player has finished, in whatever game.
bool isLessonFinished(const Str& name);
void markLessonFinished(const Str& name);

}  // namespace Tolvaran
