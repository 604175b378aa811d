/*
 * Makes the int and float ranges known through static objects at startup.
 */
#include "core/containers/min_max.h"

namespace Tolvaran {

static const Registered wholeNumbers = MinMaxValue<int>::described();
static const Registered floats = MinMaxValue<float>::described();

}  // namespace Tolvaran
