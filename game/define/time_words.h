#pragma once

#include "core/object/str.h"

namespace Tolvaran {

Str hoursOrDays(float seconds);  // "3 hours", from a day on "1.5 days"

}  // namespace Tolvaran
