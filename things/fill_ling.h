/*
 * Brings a thing's ling to its maximum by adding the difference.
 */
#pragma once
#include "things/thing.h"

namespace Tolvaran {

inline void fillLing(Thing* thing) { thing->AddLing(thing->get_MaxLing() - thing->get_LingV()); }

}  // namespace Tolvaran
