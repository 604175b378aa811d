// Operations that are declared and not built yet.
#include "map/weather_map_data.h"

namespace Tolvaran {

void WeatherMapData::Step(float) { LATER("step"); }
void WeatherMapData::Update(float) { LATER("update"); }
bool WeatherMapData::BeginWeather(const Str&, bool, int, bool, Npc*, float) { return LATER("begin weather"); }
bool WeatherMapData::CheckWeatherHappen(const Str&, bool) { return LATER("check weather happen"); }
bool WeatherMapData::CheckWeatherExist(const Str&) const { return LATER("check weather exist"); }
bool WeatherMapData::StopWeather(const Str&) { return LATER("stop weather"); }
bool WeatherMapData::StopWeatherImmediate(const Str&) { return LATER("stop weather immediate"); }
void WeatherMapData::ClearAllWeather(bool) { LATER("clear all weather"); }
void WeatherMapData::UpdateShow() { LATER("update show"); }
bool WeatherMapData::_BeginWeather(Str, bool, int, bool, Npc*, float) { return LATER("begin weather"); }
void WeatherMapData::ApplyWeather(WeatherDef*, Npc*) { LATER("apply weather"); }
void WeatherMapData::UnApplyWeather(WeatherDef*, Npc*) { LATER("un apply weather"); }
void WeatherMapData::CreateMapPropertySpeed(WeatherData*, WeatherDef*) { LATER("create map property speed"); }
void WeatherMapData::IncreateMapProperty(WeatherData*, float) { LATER("increate map property"); }
void WeatherMapData::RemoveIncreateMapProperty(WeatherData*) { LATER("remove increate map property"); }
bool WeatherMapData::ended(WeatherData*) { return LATER("ended"); }
void WeatherMapData::changeModifier(const Str&, bool) { LATER("change modifier"); }
void WeatherMapData::strikeByThunder() { LATER("strike by thunder"); }
void WeatherMapData::UpdateSound() { LATER("update sound"); }
void WeatherMapData::startMusic() { LATER("start music"); }
void WeatherMapData::tellSeason() { LATER("tell season"); }

}  // namespace Tolvaran
