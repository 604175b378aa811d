#pragma once

namespace Tolvaran {

class ThingDef;

// What a definition and its material make of it
float flammabilityOf(const ThingDef& made, const ThingDef* stuff);

}  // namespace Tolvaran
