#pragma once

namespace Tolvaran {

class WeatherMapData;
enum class g_emSeason;

struct Season {
  g_emSeason name;
  int start, length;  // its first day in the year, and how many it has
};

// The climate gives the lengths of the seasons; none: that of the usual map.
Season seasonOn(int dayOfYear, const WeatherMapData* climate = nullptr);
int yearLength();                                                          // in days
Str dateText(int year, int dayOfYear, WeatherMapData* climate = nullptr);  // as the player reads it
Str dayText(int dayOfYear, WeatherMapData* climate = nullptr);             // without the year
Str todayText();

}  // namespace Tolvaran
