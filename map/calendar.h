#pragma once

namespace Tolvaran {

class BiomeDef;

// A date as the player reads it. The lengths of the seasons are the biome's; none: that of the usual map.
Str dateText(int year, int dayOfYear, BiomeDef* biome = nullptr);
Str todayText();

}  // namespace Tolvaran
