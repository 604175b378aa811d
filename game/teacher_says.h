#pragma once
#include "core/tasks/task.h"

namespace Tolvaran {

// What the wandering cultivator says, by its number in Settings/Ui/Teacher.txt.
struct TeacherSaying {
  enum {
    Any = -1,
    Fire = 10000,
    Workshop = 10001,
    House = 10002,
    Greeting = 10003,
    Farewell = 10004,
    Praise = 10005,
    Dying = 10006
  };
};

// Ends when the player has heard it; at once where nobody listens.
Task<> teacherSays(int saying);

}  // namespace Tolvaran
