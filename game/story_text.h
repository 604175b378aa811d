#pragma once
#include "core/tasks/task.h"

namespace Tolvaran {

// Shows a text over the whole screen and ends when it is gone.
Task<> tellStory(Str text, float seconds);

}  // namespace Tolvaran
