#pragma once

#include "core/object/str.h"

namespace Tolvaran {

Str lengthOfTime(float seconds);  // "20 minutes", "3 hours", from a day on "1.5 days"

}  // namespace Tolvaran
