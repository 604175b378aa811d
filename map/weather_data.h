#pragma once

namespace Tolvaran {

enum class g_emMapProperty;

// A weather that lasts.
class WeatherData : public Object {
  GAME_CLASS(WeatherData, RECORD)
 public:
  Str Kind;  // of each there is only one
  Str Name;
  float EndTime = 0;
  bool Stoped = false;
  int Bind = 0;                              // the thing that holds it
  List<int> ExBind;                          // those that hold it next
  Dict<g_emMapProperty, float> mapProperty;  // what has grown so far
  Dict<g_emMapProperty, float> mapPSpeed;    // in a second
  Dict<g_emMapProperty, float> added;        // at its beginning; its end takes that back, whatever it adds by then
  Str Modifier;                              // that everybody has from it
};

}  // namespace Tolvaran
