#pragma once
#include "core/object/str.h"

namespace Tolvaran {

// What a script has let wait, while it runs, and the mod that the script is of. The text has no file of its own.
struct PlannedText {
  Str text, mod;
};
inline PlannedText plannedText;

}  // namespace Tolvaran
