#pragma once

namespace Tolvaran {

class BiomeDef;

// The biome gives the lengths of the seasons; none: that of the usual map.
int yearLength(BiomeDef* biome = nullptr);                         // in days
Str dateText(int year, int dayOfYear, BiomeDef* biome = nullptr);  // as the player reads it
Str dayText(int dayOfYear, BiomeDef* biome = nullptr);             // without the year
Str todayText();

}  // namespace Tolvaran
