#pragma once

namespace Tolvaran {

class WeatherMapData;

// The climate gives the lengths of the seasons; none: that of the usual map.
int yearLength();                                                          // in days
Str dateText(int year, int dayOfYear, WeatherMapData* climate = nullptr);  // as the player reads it
Str dayText(int dayOfYear, WeatherMapData* climate = nullptr);             // without the year
Str todayText();

}  // namespace Tolvaran
