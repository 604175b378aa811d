#pragma once

namespace Tolvaran {

// Lets texts say "[temperature]21.5[/temperature]", or "relativetemperature" for a difference, in degrees Celsius;
// they are shown in the player's unit.
void addTemperatureTags();

Str inDegrees(float celsius);  // with its tag

}  // namespace Tolvaran
