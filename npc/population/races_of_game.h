#pragma once
#include "core/object/set.h"

namespace Tolvaran {

inline Set<Str> racesOfGame;  // also if a mod changes them

}  // namespace Tolvaran
