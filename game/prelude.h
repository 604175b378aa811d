#pragma once
// What every file of the game may use without including it, compiled once. No class or enumeration of the game stands
// here: a change of it would compile everything anew.
#include "core/prelude.h"

namespace Tolvaran {

namespace SaveLoad {}   // namespace SaveLoad
namespace ThingStep {}  // namespace ThingStep
using namespace SaveLoad;
using namespace ThingStep;

}  // namespace Tolvaran
